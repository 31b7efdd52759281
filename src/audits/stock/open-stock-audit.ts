import { atom } from 'jotai';

import { EntryForm } from '@/audits/answering/entry-form';
import { EntryKeeper } from '@/audits/answering/entry-keeper';
import { Holders } from '@/audits/answering/holders';
import { FileKeeper } from '@/audits/attachments/file-keeper';
import { saveInTurn } from '@/audits/reports/report-saves';
import { SKUMovementInType, SKUMovementOutType } from '@/domain/stock-audit-types';
import { isFilled, type MovementType } from '@/domain/stock-counts';
import { type SKUDetail, type SKUReport } from '@/domain/stock-report';
import { files } from '@/platform/files';
import { tabTurn } from '@/platform/tab-turn';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { queryClient } from '@/services/query/query-client';
import { authState, authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';

import { inventoryRepository } from './inventory-repository';
import { skuQueryKey } from './sku-query-key';
import { type ReviewEntries, StockWork } from './stock-work';

export interface StockEntries extends ReviewEntries {
  /** Their order never changes while the audit is open. */
  skuDetails: SKUDetail[];
}

/**
 * The server leaves out, or sends as null, what nobody has entered yet. Fields that nobody knows here go back to it, but for
 * the status: older apps wrote one, and it says nothing.
 */
function prepare({ status: _, ...entry }: SKUDetail & { status?: unknown }, { scheduleType }: SKUReport): SKUDetail {
  const { final, isLowStock = false, photos, videos, movementIn, movementOut, totalIn, totalOut } = entry;
  return {
    ...entry,
    ...{ final: final ?? undefined, isLowStock, photos: photos ?? [], videos: videos ?? [] },
    ...(scheduleType === 'movement' && {
      ...{ movementIn: movementIn ?? [], movementOut: movementOut ?? [] },
      ...{ totalIn: totalIn ?? 0, totalOut: totalOut ?? 0 },
    }),
  };
}

const productsOf = (report: SKUReport) => (report.skuDetails ?? []).map((entry) => prepare(entry, report));

/** What was entered takes the place of what the server has. A count that was cleared is missing in its entry. */
const layOver = (products: SKUDetail[], entered: Map<string, SKUDetail>) =>
  entered.size === 0
    ? products
    : products.map((entry) => {
        const own = entered.get(entry.ID);
        return own ? { ...entry, final: undefined, ...own } : entry;
      });

const listPaths = ({ skuDetails, signatures, selfieSignatures }: StockEntries): string[] => [
  ...skuDetails.flatMap(({ photos = [], videos = [] }) => [...photos, ...videos]),
  ...[...signatures, ...selfieSignatures].map(({ attachmentID }) => attachmentID),
];

/** Letters, digits, "-" and "_": codes of products, and ids, may hold anything else. */
const fileName = (text = '') => text.replace(/[^\w-]/g, '');

/** Holds all files of one audit, until it is submitted or thrown away. */
export const getStockFolder = (reportID: string) => `inventory/${fileName(reportID)}`;

/**
 * A stock audit that somebody works on. All its screens share this object, and so does a save that goes on behind them.
 * What was entered is on the phone half a second later, and goes to the server when somebody asks for it.
 */
export class OpenStockAudit {
  readonly form: EntryForm<StockEntries>;
  /** Those that a product gets which has none yet. */
  movementTypes: MovementType[] = [SKUMovementInType.PURCHASE_ORDER, SKUMovementOutType.SALES];
  /** How many products have been counted. */
  readonly filledAtom = atom(0);
  /** The product that the list is to open next, by its id. */
  readonly soughtProductAtom = atom('');
  /** Paths of files that the last submission didn't find on the phone. */
  readonly lostFilesAtom = atom<readonly string[]>([]);
  readonly files = new FileKeeper({
    hold: () => this.hold(),
    store: () => this.store(),
    listPaths: () => listPaths(this.form.getValues()),
    listStoredPaths: () => (this.isOnPhone() ? listPaths(this.form.getValues()) : undefined),
    enterPath: (path, newPath) => this.enterPath(path, newPath),
  });

  private readonly personID = lastSignedInUser.get();
  private readonly work: StockWork;
  private readonly keeper: EntryKeeper<StockEntries>;
  private readonly holders = new Holders(
    () => this.begin(),
    () => void this.endUnlessHeld(),
  );
  private places = new Map<string, number>();
  /** As the server has them. */
  private saved: SKUDetail[];
  /** As the server or the phone has them. */
  private stored: StockEntries;
  private isOver = false;

  constructor(public report: SKUReport) {
    this.work = new StockWork(report.reportID);
    this.saved = productsOf(report);
    const { signatures = [], selfieSignatures = [], emailTargets = [] } = report;
    this.stored = {
      skuDetails: layOver(this.saved, this.work.readProducts()),
      ...{ signatures, selfieSignatures, emailTargets, uploaded: {} },
      ...this.work.readReview(),
    };
    this.form = new EntryForm(this.stored);
    this.keeper = new EntryKeeper(this.form, () => this.write());
    this.count();
  }

  get id(): string {
    return this.report.reportID;
  }

  /** The last write failed: what was entered since then is on the screen alone. */
  get isFailingAtom() {
    return this.keeper.isFailingAtom;
  }

  /** For as long as somebody works on it. Gives the operation that lets go, which may be called again. */
  hold = (): (() => void) => this.holders.hold();
  during = <Result>(work: () => Promise<Result>): Promise<Result> => this.holders.during(work);

  isOwn = (): boolean => lastSignedInUser.get() === this.personID;
  /** Not when it was submitted, or thrown away. */
  isOnPhone = (): boolean => this.isOwn() && !this.isOver;

  /** Where a product stands in the form. Nothing when the audit doesn't have it. */
  placeOf = (productID: string): number | undefined => this.places.get(productID);

  /** The way to change one product, whatever the number of others. */
  changeProduct(place: number, change: (entry: SKUDetail) => SKUDetail): void {
    const before = this.form.getValues().skuDetails[place]!;
    const after = change(before);
    this.form.setValue(['skuDetails', place], after);
    const { scheduleType } = this.report;
    const difference = Number(isFilled(after, scheduleType)) - Number(isFilled(before, scheduleType));
    if (difference) rootStateStore.set(this.filledAtom, (filled) => filled + difference);
  }

  changeAllProducts(change: (entry: SKUDetail) => SKUDetail): void {
    this.form.setValue(['skuDetails'], this.form.getValues().skuDetails.map(change));
    this.count();
  }

  /** At once. Resolves when the phone has stored everything, or has refused to; `store` fails then. */
  keep = (): Promise<void> => this.keeper.keep();
  store = (): Promise<void> => this.keeper.store();

  /** Resolves when each file is in its place, and everything is on the phone. */
  async settled(): Promise<void> {
    await this.files.allArrived();
    await this.keep();
  }

  /** What the names of a product's files begin with. */
  getFileBase = (place: number): string =>
    `${getStockFolder(this.id)}/${fileName(this.form.getValues().skuDetails[place]?.skuID)}`;

  hasUnsaved = (): boolean => !this.isOver && this.form.getValues().skuDetails !== this.saved;

  /** Brings the products to the server when the earlier saves have ended. Whoever asks twice sends once. */
  save = (): Promise<void> =>
    this.during(() =>
      saveInTurn(this.id, async () => {
        await this.keep();
        if (!this.hasUnsaved() || !this.isSendable()) return;
        const { skuDetails } = this.form.getValues();
        const pieces = this.work.listProducts();
        await inventoryRepository.updateSKUReport(this.id, { skuDetails });
        this.saved = skuDetails;
        if (this.isOwn()) this.work.removeProducts(pieces);
      }),
    );

  /** Nobody waits for it: the phone has the products until it succeeds. False when there is nothing to send, or no way. */
  saveBehind = (): boolean => {
    if (!this.hasUnsaved() || !this.isSendable()) return false;
    this.save().catch((error: unknown) => observabilitySentry.logError(error));
    return true;
  };

  /** The server's report is there anew. What it doesn't have yet stays. */
  takeOver(report: SKUReport): void {
    void this.keep();
    const { skuDetails, ...review } = this.form.getValues();
    const unsaved = skuDetails.filter((entry, place) => entry !== this.saved[place]);
    this.report = report;
    this.saved = productsOf(report);
    const entries = { ...review, skuDetails: layOver(this.saved, new Map(unsaved.map((entry) => [entry.ID, entry]))) };
    this.stored = { ...this.stored, skuDetails: this.saved };
    this.keeper.startAnew(entries);
    this.count();
  }

  /** Nothing of it is kept any more. */
  end(): void {
    this.isOver = true;
    this.keeper.stop();
  }

  private enterPath(path: string, newPath: string): void {
    const { skuDetails } = this.form.getValues();
    const place = skuDetails.findIndex(({ photos }) => photos?.includes(path));
    if (place < 0) return;
    const replace = (one: string) => (one === path ? newPath : one);
    this.changeProduct(place, (entry) => ({ ...entry, photos: entry.photos?.map(replace) }));
  }

  private isSendable(): boolean {
    const isSignedOut = authStateRepository.getStatus() === 'unauthenticated';
    return !connectivityStateRepository.getEnabledOfflineMode() && !isSignedOut && this.isOwn();
  }

  private begin(): void {
    openAudits.add(this);
    if (!this.isOver) this.keeper.start();
  }

  private async endUnlessHeld(): Promise<void> {
    await this.keep();
    if (this.holders.hasAny() || !(this.isOver || this.keeper.hasKeptAll())) return;
    this.keeper.stop();
    openAudits.delete(this);
    // It is as old as the beginning of the audit: whoever opens that again must not go on from there.
    if (this.isOwn()) queryClient.removeQueries({ queryKey: skuQueryKey.report(this.id) });
  }

  private count(): void {
    const { skuDetails } = this.form.getValues();
    this.places = new Map(skuDetails.map(({ ID }, place) => [ID, place]));
    rootStateStore.set(this.filledAtom, skuDetails.filter((one) => isFilled(one, this.report.scheduleType)).length);
  }

  private async write(): Promise<void> {
    if (this.isOver) return;
    if (!this.isOwn()) throw new Error('Somebody else has signed in');
    const entries = this.form.getValues();
    const { skuDetails, ...review } = entries;
    const before = this.stored;
    const products = skuDetails.filter((entry, place) => entry !== before.skuDetails[place]);
    const names = Object.keys(review) as (keyof ReviewEntries)[];
    await Promise.all([
      products.length > 0 && this.work.addProducts(products),
      names.some((name) => review[name] !== before[name]) && this.work.writeReview(review),
    ]);
    // Otherwise it comes along the next time, as it does when the phone has refused it.
    if (this.stored === before) this.stored = entries;
  }
}

const openAudits = new Set<OpenStockAudit>();

const findOpen = (reportID: string) => [...openAudits].find((audit) => audit.isOwn() && audit.id === reportID);

rootStateStore.sub(authState.status, () => {
  if (authStateRepository.getStatus() === 'unauthenticated') openAudits.forEach((audit) => void audit.keep());
});

tabTurn.beforeEnd(async () => {
  const audits = [...openAudits];
  await Promise.all(audits.map((audit) => audit.keep()));
  await Promise.all(audits.map((audit) => audit.settled()));
});

/** A person's one object of a stock audit, for as long as anybody holds it. */
export function openStockAudit(report: SKUReport): OpenStockAudit {
  const open = findOpen(report.reportID) ?? new OpenStockAudit(report);
  openAudits.add(open);
  return open;
}

/** As the server has it after all saves of this phone. */
export const fetchStockReport = (reportID: string): Promise<SKUReport> =>
  saveInTurn(reportID, async () => {
    const report = await inventoryRepository.fetchSKUReport(reportID);
    findOpen(reportID)?.takeOver(report);
    return report;
  });

/** An audit begins. When its draft has been open on this phone, a save may have overtaken the server's reply. */
export async function beginStockReport(of: Parameters<typeof inventoryRepository.createSKUReport>[0]) {
  const report = await inventoryRepository.createSKUReport(of);
  return findOpen(report.reportID) ? fetchStockReport(report.reportID) : report;
}

/** It was submitted, or thrown away: the phone needs nothing of it any more. */
export function endStockAudit(reportID: string): void {
  findOpen(reportID)?.end();
  new StockWork(reportID).removeAll();
  files.remove(getStockFolder(reportID)).catch((error: unknown) => observabilitySentry.logError(error));
}

/** Throws the audit away, here and on the server. */
export const resetStockReport = (reportID: string): Promise<void> =>
  saveInTurn(reportID, async () => {
    await inventoryRepository.resetSKUReport(reportID);
    endStockAudit(reportID);
  });
