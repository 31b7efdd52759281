import { table } from '#store';

/** A file that comes in pieces. Kept after its last one, too: the phone may not have got the answer. */
export interface UploadSession {
  /** Also the key of the content in `backend.files`. */
  uploadID: string;
  path: string;
  type: string;
  metadata: Record<string, string>;
  size: number;
  startedAt: string;
  isFinished: boolean;
}

export const uploadSessions = table<UploadSession>({ id: (upload) => upload.uploadID, sample: () => [] });
