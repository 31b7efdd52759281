import { atom } from 'jotai';

import { EntryForm } from '@/audits/answering/entry-form';
import { findOpenWork, OpenWork } from '@/audits/answering/open-work';
import { saveInTurn } from '@/audits/reports/report-saves';
import { isSame } from '@/audits/reports/same-content';
import { SKUMovementInType, SKUMovementOutType } from '@/domain/stock-audit-types';
import { isFilled, type MovementType } from '@/domain/stock-counts';
import { type SKUDetail, type SKUReport } from '@/domain/stock-report';
import { files } from '@/platform/files';
import { RefusalError } from '@/services/api/refusal-error';
import { newRequestID } from '@/services/api/request-id';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { isLocalFileExist } from '@/services/files/local-files';
import { sendFiles } from '@/services/files/send-files';
import { isReferenceKey } from '@/services/files/stored-paths';
import { queryClient } from '@/services/query/query-client';
import { forgetAttempt } from '@/services/session/attempts';
import { rootStateStore } from '@/services/stores/root-state-store';

import { joinWithServer } from './entered-product';
import { inventoryRepository } from './inventory-repository';
import { skuQueryKey } from './sku-query-key';
import { isOfProduct, listFiles, StockUploads, type UnfitFile, withKeys, withOwnPaths } from './stock-files';
import { type StockEntries, StockWork } from './stock-work';

/**
 * The server leaves out, or sends as null, what nobody has entered yet. Fields that nobody knows here go back to it, but for
 * the status: older apps wrote one, and it says nothing.
 */
function prepare({ status: _, ...entry }: SKUDetail & { status?: unknown }, { scheduleType }: SKUReport): SKUDetail {
  const { final, isLowStock = false, photos, videos, movementIn, movementOut, totalIn, totalOut } = entry;
  return {
    ...entry,
    final: final ?? undefined,
    isLowStock,
    photos: photos ?? [],
    videos: videos ?? [],
    ...(scheduleType === 'movement' && {
      movementIn: movementIn ?? [],
      movementOut: movementOut ?? [],
      totalIn: totalIn ?? 0,
      totalOut: totalOut ?? 0,
    }),
  };
}

const productsOf = (report: SKUReport) => (report.skuDetails ?? []).map((entry) => prepare(entry, report));

const listPaths = ({ skuDetails, signatures, selfieSignatures }: StockEntries): string[] => [
  ...skuDetails.flatMap(({ photos = [], videos = [] }) => [...photos, ...videos]),
  ...[...signatures, ...selfieSignatures].map(({ attachmentID }) => attachmentID),
];

/** Milliseconds before each attempt to send files. After the last one, they wait for the next save or opening. */
const PAUSES = [0, 5_000, 30_000, 120_000];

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
  /** The types that a product gets which has none yet. */
  movementTypes: MovementType[] = [SKUMovementInType.PURCHASE_ORDER, SKUMovementOutType.SALES];
  /** How many products have been counted. */
  readonly filledAtom = atom(0);
  /** The product that the list is to open next, by its id. */
  readonly soughtProductAtom = atom('');
  /** Files that the last submission couldn't take along, by their paths. */
  readonly unfitFilesAtom = atom<Readonly<Record<string, UnfitFile['reason']>>>({});

  private readonly work: OpenWork<OpenStockAudit, StockEntries>;
  private readonly onPhone: StockWork;
  private readonly uploads: StockUploads;
  private places = new Map<string, number>();
  /** As the server has them, with the keys of files. */
  private onServer: SKUDetail[];
  /** The same, with the paths of files that are on this phone. */
  private saved: SKUDetail[];
  /** As the server or the phone has them. */
  private stored: StockEntries;
  private isOver = false;
  /** Since the last save. An earlier visit may have left some, too. */
  private hasFilesBehind = true;
  private lastTurn = 0;

  constructor(public report: SKUReport) {
    this.onPhone = new StockWork(report.reportID, report.siteID);
    const { signatures = [], selfieSignatures = [], emailTargets = [] } = report;
    const entered = {
      ...{ signatures, selfieSignatures, emailTargets, uploaded: {}, uploadIDs: {} },
      ...this.onPhone.readReview(),
      ...this.onPhone.readFiles(),
    };
    this.onServer = productsOf(report);
    this.saved = withOwnPaths(this.onServer, entered);
    this.stored = { ...entered, skuDetails: this.layOverSaved() };
    this.form = new EntryForm(this.stored);
    this.uploads = new StockUploads(this.form, this.checkIsOpen);
    this.work = new OpenWork<OpenStockAudit, StockEntries>(this, {
      form: this.form,
      write: () => this.write(),
      isOver: () => this.isOver,
      files: {
        listPaths: () => listPaths(this.form.getValues()),
        listStoredPaths: () => (this.isOnPhone() ? listPaths(this.form.getValues()) : undefined),
        enterPath: (path, newPath) => this.enterPath(path, newPath),
      },
      onBegin: () => {
        const { uploaded, uploadIDs } = this.form.getValues();
        const isHereAlone = (path: string) => path in uploadIDs && !(path in uploaded);
        this.files.shrinkOriginals(listPaths(this.form.getValues()).filter(isHereAlone));
      },
      onEnd: () => {
        // It is as old as the beginning of the audit: whoever opens that again must not go on from there.
        if (this.isOwn()) queryClient.removeQueries({ queryKey: skuQueryKey.report(this.id) });
      },
    });
    this.count();
  }

  get id(): string {
    return this.report.reportID;
  }

  // What these do, `OpenWork` says.
  get files() {
    return this.work.files;
  }
  get isFailingAtom() {
    return this.work.isFailingAtom;
  }
  hold = () => this.work.hold();
  during = <Result>(work: () => Promise<Result>) => this.work.during(work);
  keep = () => this.work.keep();
  store = () => this.work.store();
  settled = () => this.work.settled();
  isOwn = () => this.work.isOwn();
  isOnPhone = () => this.work.isOnPhone();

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

  /** Its photos or videos. Each new one gets an id, which also tells it from those of other phones when it is gone. */
  setFiles(place: number, kind: 'photos' | 'videos', paths: string[]): void {
    const { uploadIDs } = this.form.getValues();
    const known = this.form.getValues().skuDetails[place]![kind] ?? [];
    const added = paths.filter((path) => !known.includes(path)).map((path) => [path, newRequestID()]);
    this.form.setValue(['uploadIDs'], { ...uploadIDs, ...Object.fromEntries(added) });
    this.changeProduct(place, (entry) => ({ ...entry, [kind]: paths }));
  }

  /** Whether another phone has taken a file, and the server doesn't have it yet. */
  isElsewhere = (path: string): boolean => !isReferenceKey(path) && !(path in this.form.getValues().uploadIDs);

  changeAllProducts(change: (entry: SKUDetail) => SKUDetail): void {
    this.form.setValue(['skuDetails'], this.form.getValues().skuDetails.map(change));
    this.count();
  }

  /** What the names of a product's files begin with. */
  getFileBase = (place: number): string =>
    `${getStockFolder(this.id)}/${fileName(this.form.getValues().skuDetails[place]?.skuID)}`;

  hasUnsaved = (): boolean => !this.isOver && (this.hasUnsavedProducts() || this.hasUnsavedKeys());
  private hasUnsavedProducts = () => this.form.getValues().skuDetails !== this.saved;
  /** Files have arrived, and the server still names them by their paths. */
  private hasUnsavedKeys(): boolean {
    const { uploaded } = this.form.getValues();
    return this.onServer.some(({ photos = [], videos = [] }) =>
      [...photos, ...videos].some((path) => path in uploaded),
    );
  }

  /** Whoever signs out, or throws the audit away, ends all that is on its way. */
  checkIsOpen = (): void => {
    if (!this.isOnPhone()) throw new Error('The audit was thrown away, or somebody else has signed in');
  };

  /** Reads what the server has by now. Another phone may have counted, or the reply to a submission was lost. */
  refresh = async (): Promise<SKUReport> => {
    const report = await inventoryRepository.fetchSKUReport(this.id);
    if (this.isOnPhone()) this.takeOver(report);
    return report;
  };

  /** Gives the file's reference key. */
  upload = (path: string): Promise<string> => this.uploads.send(path);

  /**
   * Brings the products to the server when the earlier saves have ended, and their files after that. Whoever asks twice sends
   * once. False when the audit was submitted before: then the server takes nothing more.
   */
  save = async (): Promise<boolean> => {
    const isTaken = !this.hasUnsavedProducts() || (await this.saveProducts());
    this.hasFilesBehind = true;
    if (isTaken) void this.bringFiles();
    return isTaken;
  };

  /** Sends the files that the last save has left behind, so that another phone can go on with them. Nobody waits for that. */
  bringFiles = (): Promise<void> =>
    this.during(async () => {
      if (!this.hasFilesBehind) return;
      const turn = ++this.lastTurn;
      for (const pause of PAUSES) {
        await new Promise((resolve) => setTimeout(resolve, pause));
        // A later save takes them along.
        if (turn !== this.lastTurn || !this.work.isSendable()) return;
        this.hasFilesBehind = !(await this.sendFiles());
        if (!this.hasFilesBehind) return;
      }
    });

  /** Whether the server has all files of products, and names them by their keys. */
  private async sendFiles(): Promise<boolean> {
    await this.files.allArrived();
    const { uploaded } = this.form.getValues();
    const missing = listFiles(this.form.getValues()).filter((file) => isOfProduct(file) && !(file.path in uploaded));
    const isHere = await Promise.all(missing.map(({ path }) => isLocalFileExist(path)));
    const { arrived, failed } = await sendFiles(
      missing.filter((_, index) => isHere[index]),
      {
        send: ({ path }) => this.upload(path),
        onFailure: ({ path }, error) => observabilitySentry.logError(error, { reportID: this.id, path }),
      },
    );
    if (arrived.size > 0 || this.hasUnsavedKeys()) {
      await this.saveProducts().catch((error: unknown) => observabilitySentry.logError(error));
    }
    return failed.length === 0 && !this.hasUnsavedKeys();
  }

  private saveProducts = (): Promise<boolean> =>
    this.during(() =>
      saveInTurn(this.id, async () => {
        await this.keep();
        if (!this.hasUnsaved() || !this.work.isSendable()) return true;
        // All products are sent: those that another phone has counted meanwhile must be among them.
        const { submittedAt } = await this.refresh();
        if (!this.isOnPhone()) return true;
        if (submittedAt) return false;
        const { skuDetails } = this.form.getValues();
        const removeSent = this.onPhone.markProducts();
        await this.send(skuDetails);
        // The card of its schedule tells how far it has come.
        void queryClient.invalidateQueries({ queryKey: skuQueryKey.allSchedules });
        this.stored = { ...this.stored, skuDetails: this.saved };
        if (!this.isOwn()) return true;
        // What was entered meanwhile stands on what was sent from now on. The phone has it already, should it refuse that.
        if (this.hasUnsavedProducts()) await this.write().catch(() => undefined);
        // It may also have taken meanwhile what it had refused before.
        const remove = this.hasUnsavedProducts() ? removeSent : this.onPhone.markProducts();
        remove();
        return true;
      }),
    );

  /** Nobody waits for it: the phone has the products until it succeeds. False when there is nothing to send, or no way. */
  saveBehind = (onSubmitted: () => void): boolean => {
    if (!this.hasUnsaved() || !this.work.isSendable()) return false;
    this.save()
      .then((isTaken) => isTaken || onSubmitted())
      .catch((error: unknown) => observabilitySentry.logError(error));
    return true;
  };

  /** Whether the server's report, as it was read last, lacks something that was entered for a product. */
  hasOwnProducts = (): boolean => !isSame(this.getSendable(), this.onServer);
  /** Whether something was entered at the end of the audit. */
  hasOwnReview = (): boolean => this.onPhone.readReview() !== undefined;

  /** The server's report is there anew. What it doesn't have yet stays. */
  takeOver(report: SKUReport): void {
    void this.keep();
    const { skuDetails: _, ...others } = this.form.getValues();
    this.report = report;
    this.onServer = productsOf(report);
    this.saved = withOwnPaths(this.onServer, others);
    const skuDetails = this.layOverSaved();
    this.stored = { ...this.stored, skuDetails };
    this.work.startAnew({ ...others, skuDetails });
    this.count();
  }

  /** What was entered here, joined with what the server has. */
  private layOverSaved(): SKUDetail[] {
    const entered = this.onPhone.readProducts();
    if (entered.size === 0) return this.saved;
    const joined: SKUDetail[] = [];
    const others: SKUDetail[] = [];
    const products = this.saved.map((onServer) => {
      const own = entered.get(onServer.ID);
      if (!own) return onServer;
      const entry = joinWithServer(own, onServer, this.report.updatedAt);
      if (entry !== own.entry) {
        joined.push(entry);
        others.push(onServer);
      }
      return entry;
    });
    // What another phone had counted by now is no newer when it saves the next time. A refusal is reported.
    if (joined.length > 0) this.onPhone.addProducts(joined, others).catch(() => undefined);
    return products;
  }

  /** Nothing of it is kept any more. */
  end(): void {
    this.isOver = true;
    this.work.stop();
  }

  private getSendable(): SKUDetail[] {
    const entries = this.form.getValues();
    return withKeys(entries.skuDetails, entries);
  }

  /** A lost reply is no failure where the server has everything. */
  private async send(skuDetails: SKUDetail[]): Promise<void> {
    const sendable = this.getSendable();
    const save = async () => {
      await inventoryRepository.updateSKUReport(this.id, { skuDetails: sendable });
      this.saved = skuDetails;
      this.onServer = sendable;
    };
    try {
      await save();
    } catch (error) {
      if (error instanceof RefusalError) throw error;
      // A second try would bring these counts over those that others have made meanwhile.
      const isRead = await this.refresh().then(
        () => true,
        () => false,
      );
      if (!isRead || this.hasOwnProducts()) throw error;
      this.saved = this.form.getValues().skuDetails;
    }
  }

  private enterPath(path: string, newPath: string): void {
    const { skuDetails } = this.form.getValues();
    const place = skuDetails.findIndex(({ photos }) => photos?.includes(path));
    const photos = skuDetails[place]?.photos?.map((one) => (one === path ? newPath : one));
    if (photos) this.setFiles(place, 'photos', photos);
  }

  private count(): void {
    const { skuDetails } = this.form.getValues();
    this.places = new Map(skuDetails.map(({ ID }, place) => [ID, place]));
    rootStateStore.set(this.filledAtom, skuDetails.filter((one) => isFilled(one, this.report.scheduleType)).length);
  }

  private async write(): Promise<void> {
    if (this.isOver) return;
    const entries = this.form.getValues();
    const { skuDetails, uploaded, uploadIDs, ...review } = entries;
    const files = { uploaded, uploadIDs };
    const before = this.stored;
    const products = skuDetails.filter((entry, place) => entry !== before.skuDetails[place]);
    const onServer = products.map(({ ID }) => this.saved[this.places.get(ID)!]!);
    // `onPhone` itself brings along what the phone refuses of them.
    const noted = { ...before, skuDetails };
    this.stored = noted;
    const hasChanged = (part: Partial<StockEntries>) =>
      (Object.keys(part) as (keyof StockEntries)[]).some((name) => part[name] !== before[name]);
    await Promise.all([
      this.onPhone.addProducts(products, onServer),
      hasChanged(review) && this.onPhone.writeReview(review),
      hasChanged(files) && this.onPhone.writeFiles(files),
    ]);
    // Otherwise it comes along the next time, as it does when the phone has refused it.
    if (this.stored === noted) this.stored = entries;
  }
}

const findOpen = (reportID: string) => findOpenWork(OpenStockAudit).find(({ id }) => id === reportID);

/** A person's one object of a stock audit, for as long as anybody holds it. */
export const openStockAudit = (report: SKUReport): OpenStockAudit =>
  findOpen(report.reportID) ?? new OpenStockAudit(report);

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

/** That of its submission. */
export const getAttemptName = (reportID: string) => `stock-audit/${reportID}`;

/** It was submitted, or thrown away: the phone needs nothing of it any more. */
export function endStockAudit(reportID: string): void {
  findOpen(reportID)?.end();
  new StockWork(reportID).removeAll();
  forgetAttempt(getAttemptName(reportID));
  files.remove(getStockFolder(reportID)).catch((error: unknown) => observabilitySentry.logError(error));
}

/** Throws the audit away, here and on the server. */
export const resetStockReport = (reportID: string): Promise<void> =>
  saveInTurn(reportID, async () => {
    await inventoryRepository.resetSKUReport(reportID);
    endStockAudit(reportID);
  });
