import { table } from '#store';

/** A file in the cloud storage. */
export interface StoredFile {
  /** "report/", then organisation, site, kind, report and file name; or "issue/", organisation, issue, kind, upload, name. */
  path: string;
  /** The key of its content in `backend.files`. */
  key: string;
  organizationID: string;
  userID: string;
  type: string;
  size: number;
  /** SHA-256 as hexadecimal text. */
  checksum: string;
  /** What the app says of it. */
  metadata: Record<string, string>;
  /** Whoever knows it can read the file. */
  downloadToken: string;
  createdAt: string;
  updatedAt: string;
}

export const storedFiles = table<StoredFile>({
  id: (file) => file.path,
  sample: () => [],
  inState: ({ path, userID, type, size, checksum }) => ({ path, userID, type, size, checksum }),
});
