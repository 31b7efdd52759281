import { type SKUDetail, type SKUReport } from '@/domain/stock-report';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';
import { UnsentWork } from '@/services/stores/unsent-work';

import { type EnteredProduct, enterProduct } from './entered-product';

/** What a person enters at the end of an audit. */
export type ReviewEntries = Required<Pick<SKUReport, 'signatures' | 'selfieSignatures' | 'emailTargets'>>;

/** What is known of the files that were taken on this phone, by their paths. */
export interface OwnFiles {
  /** The reference keys of those that have arrived. */
  uploaded: Record<string, string>;
  /** The ids under which they are sent: a back end that knows one stores its file once. */
  uploadIDs: Record<string, string>;
}

export interface StockEntries extends ReviewEntries, OwnFiles {
  /** Their order never changes while the audit is open. */
  skuDetails: SKUDetail[];
}

/** Products that were entered since the write before. */
interface Change {
  products?: SKUDetail[];
  /** What the server had of each of them. */
  before?: SKUDetail[];
  /** An ISO date. */
  enteredAt?: string;
}

interface Piece extends Change {
  /** Earlier versions of the app haven't noted it. */
  siteID?: string;
  /** What the phone had refused until then, the oldest first. */
  earlier?: Change[];
  /** Earlier versions of the app kept the files there, too. */
  review?: ReviewEntries & Partial<OwnFiles>;
  files?: OwnFiles;
}

const work = new UnsentWork<Piece>('stock-audits', {
  storage,
  getUserID: lastSignedInUser.get,
  onUnreadable: (name) => observabilitySentry.logError(new Error('Entries of a stock audit are unreadable'), { name }),
  onRefused: (cause, size) =>
    observabilitySentry.logError(new Error('Entries of a stock audit were refused', { cause }), { size }),
});

/** The audits of the site of which the phone keeps something of this person's, by their ids. */
export function listStockWork(siteID: string): string[] {
  const keys = new Map(work.keys().map((key) => [key.slice(0, key.lastIndexOf('/')), key]));
  return [...keys].flatMap(([reportID, key]) => ((work.read(key)?.siteID ?? siteID) === siteID ? reportID : []));
}

/**
 * What the phone keeps of one stock audit until the server has it. Products lie there in pieces, one for each write: a
 * count costs the same among fifty and among five thousand.
 */
export class StockWork {
  private lastPiece: number;
  /** Changes that the phone doesn't have yet, or has refused: they come along the next time. */
  private unwritten: Change[] = [];

  /** Who only reads or removes needs no site. */
  constructor(
    private readonly reportID: string,
    private readonly siteID?: string,
  ) {
    this.lastPiece = this.listProducts().at(-1) ?? 0;
  }

  /** The numbers of the pieces, the oldest first. */
  listProducts(): number[] {
    const names = this.listNames().filter((name) => name !== REVIEW && name !== FILES);
    return names.map(Number).sort((one, other) => one - other);
  }

  /**
   * Each product as it was entered last, by its id, also when the phone has refused it. A piece that can't be read is left out.
   */
  readProducts(): Map<string, EnteredProduct> {
    const entered = new Map<string, EnteredProduct>();
    const written = this.listProducts().flatMap((piece): Change[] => {
      const { earlier = [], ...latest } = work.read(this.keyOf(piece)) ?? {};
      return [...earlier, latest];
    });
    for (const { products = [], before, enteredAt } of [...written, ...this.unwritten]) {
      products.forEach((entry, place) =>
        entered.set(entry.ID, enterProduct(entry, before?.[place], enteredAt, entered.get(entry.ID))),
      );
    }
    return entered;
  }

  async addProducts(products: SKUDetail[], before: SKUDetail[]): Promise<void> {
    if (products.length > 0) {
      this.unwritten = [...this.unwritten, { products, before, enteredAt: new Date().toISOString() }];
    }
    const changes = this.unwritten;
    if (changes.length === 0) return;
    this.lastPiece += 1;
    await this.write(this.lastPiece, { ...changes.at(-1), earlier: changes.slice(0, -1) });
    this.forget(changes);
  }

  /** Gives the operation that removes what is there of products now, and nothing that is entered until then. */
  markProducts(): () => void {
    const [pieces, changes] = [this.listProducts(), this.unwritten];
    return () => {
      pieces.forEach((piece) => work.remove(this.keyOf(piece)));
      this.forget(changes);
    };
  }

  readReview = (): Piece['review'] => work.read(this.keyOf(REVIEW))?.review;
  writeReview = (review: ReviewEntries): Promise<void> => this.write(REVIEW, { review });

  readFiles = (): OwnFiles | undefined => work.read(this.keyOf(FILES))?.files;
  writeFiles = (files: OwnFiles): Promise<void> => this.write(FILES, { files });

  /** After submission or reset. */
  removeAll(): void {
    this.listNames().forEach((name) => work.remove(this.keyOf(name)));
  }

  private forget(changes: Change[]): void {
    this.unwritten = this.unwritten.filter((one) => !changes.includes(one));
  }

  private write = (name: string | number, piece: Piece): Promise<void> =>
    work.write(this.keyOf(name), { ...piece, siteID: this.siteID });

  private listNames(): string[] {
    const beginning = this.keyOf('');
    const keys = work.keys().filter((key) => key.startsWith(beginning));
    return keys.map((key) => key.slice(beginning.length));
  }

  private keyOf = (name: string | number) => `${this.reportID}/${name}`;
}

const REVIEW = 'review';
const FILES = 'files';
