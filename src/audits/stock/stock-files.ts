import { type EntryForm } from '@/audits/answering/entry-form';
import { type SKUDetail } from '@/domain/stock-report';
import { RefusalError } from '@/services/api/refusal-error';
import { newRequestID } from '@/services/api/request-id';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { getMimeType } from '@/services/files/file-names';
import { isReferenceKey } from '@/services/files/stored-paths';
import { uploadAttachment } from '@/services/files/upload-attachment';

import { type OwnFiles, type StockEntries } from './stock-work';

export interface StockFile {
  kind: 'photos' | 'videos' | 'signatures' | 'selfieSignatures';
  /** On the phone. */
  path: string;
  /** The place of the product or slot that it belongs to, in its list. */
  place: number;
}

/** The submission can't take it along. */
export interface UnfitFile extends StockFile {
  /** The phone no longer has it, or the server will never take it. */
  reason: 'lost' | 'refused';
}

export const isOfProduct = ({ kind }: StockFile): boolean => kind === 'photos' || kind === 'videos';

/** Those that lie on a phone, on this one or another: the server names all others by their keys. */
export function listFiles({ skuDetails, signatures, selfieSignatures }: StockEntries): StockFile[] {
  const inSlots = (kind: StockFile['kind'], slots: { attachmentID: string }[]) =>
    slots.map(({ attachmentID: path }, place) => ({ kind, path, place }));
  const files = skuDetails.flatMap(({ photos = [], videos = [] }, place): StockFile[] => [
    ...photos.map((path) => ({ kind: 'photos' as const, path, place })),
    ...videos.map((path) => ({ kind: 'videos' as const, path, place })),
  ]);
  return [...files, ...inSlots('signatures', signatures), ...inSlots('selfieSignatures', selfieSignatures)].filter(
    ({ path }) => path !== '' && !isReferenceKey(path),
  );
}

const mapFiles = (products: SKUDetail[], change: (file: string) => string): SKUDetail[] =>
  products.map((entry) => {
    const { photos = [], videos = [] } = entry;
    if (photos.length + videos.length === 0) return entry;
    return { ...entry, photos: photos.map(change), videos: videos.map(change) };
  });

/** Files that have arrived go by their keys, so that other phones find them. */
export const withKeys = (products: SKUDetail[], { uploaded }: OwnFiles): SKUDetail[] =>
  mapFiles(products, (path) => uploaded[path] ?? path);

/** The phone that has taken a file goes on showing its own, also without a network. */
export function withOwnPaths(products: SKUDetail[], { uploaded }: OwnFiles): SKUDetail[] {
  const paths = new Map(Object.entries(uploaded).map(([path, key]) => [key, path]));
  return paths.size === 0 ? products : mapFiles(products, (key) => paths.get(key) ?? key);
}

/** The server has judged the file itself. A person who may not send it, or an address that isn't there, may pass. */
export const isRefusedForGood = (error: unknown): boolean =>
  error instanceof RefusalError && [400, 413, 415, 422].includes(error.status ?? 0);

/** Sends the files of one audit. Whoever wants one that is on its way already waits for it. */
export class StockUploads {
  private readonly underWay = new Map<string, Promise<string>>();

  /** `checkIsOpen` throws when nothing of the audit may be sent any more. */
  constructor(
    private readonly form: EntryForm<StockEntries>,
    private readonly checkIsOpen: () => void,
  ) {}

  /** Gives the file's reference key. */
  send = (path: string): Promise<string> => {
    const sending = this.underWay.get(path) ?? this.upload(path).finally(() => this.underWay.delete(path));
    this.underWay.set(path, sending);
    return sending;
  };

  private async upload(path: string): Promise<string> {
    this.checkIsOpen();
    // Otherwise each of them would wait for the network.
    if (connectivityStateRepository.getEnabledOfflineMode()) throw new Error('The network has gone');
    const name = path.slice(path.lastIndexOf('/') + 1);
    const type = getMimeType(name) || 'application/octet-stream';
    const requestID = this.form.getValues().uploadIDs[path] ?? newRequestID();
    this.form.setValue(['uploadIDs', path], requestID);
    const { referenceKey } = await uploadAttachment({ path, name, type, requestID });
    this.form.setValue(['uploaded', path], referenceKey);
    return referenceKey;
  }
}
