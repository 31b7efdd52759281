import { table } from '#store';

/** A file that comes to the repository in pieces, of which any may come first, or twice. */
export interface RepositoryUpload {
  /** The app's own, fresh for each try. */
  storageReferenceID: string;
  /** The key of the content in `backend.files`. */
  key: string;
  userID: string;
  mimeType: string;
  size: number;
  /** What has arrived, from the first byte to the one after the last; in order, none touches the next. */
  ranges: readonly (readonly [number, number])[];
  startedAt: string;
}

export const repositoryUploads = table<RepositoryUpload>({
  id: (upload) => upload.storageReferenceID,
  sample: () => [],
});
