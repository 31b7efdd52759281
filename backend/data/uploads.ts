import { table } from '#store';

/** What is known of an uploaded file; its content lies in `backend.files` under the same key. */
export interface Upload {
  referenceKey: string;
  userID: string;
  organizationID: string;
  name: string;
  type: string;
  size: number;
  /** SHA-256 as hexadecimal text. */
  checksum: string;
}

export const uploads = table<Upload>({
  id: (upload) => upload.referenceKey,
  sample: () => [],
  inState: ({ organizationID: _, ...upload }) => upload,
});
