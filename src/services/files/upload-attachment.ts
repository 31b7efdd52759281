import { files } from '@/platform/files';
import { dataOf } from '@/services/api/data-of';
import { withRequestID } from '@/services/api/request-id';
import { ServerError } from '@/services/api/server-error';

import { attachmentRepository } from './attachment-repository';
import { getPathOnPhone } from './local-files';
import { STALL_TIME } from './send-files';

/** One that lies on the phone. */
export interface SendableFile {
  path: string;
  /** As the person knows it. Its extension tells the kind. */
  name: string;
  /** The MIME type. */
  type: string;
  /** In bytes. */
  size: number;
  /** The same for each attempt, so that a back end that knows it stores the file once. */
  requestID?: string;
}

/** What the server says of a file that it has. */
export interface UploadedFile {
  /** By it, what is sent later names the file. */
  referenceKey: string;
}

/** Sends one file to the server. Throws unless the server has it. */
export async function uploadAttachment(
  { path, name, type, requestID }: Omit<SendableFile, 'size'>,
  cancelled?: AbortSignal,
): Promise<UploadedFile> {
  const call = new AbortController();
  const giveUp = () => call.abort();
  cancelled?.addEventListener('abort', giveUp);
  let stall = setTimeout(giveUp, STALL_TIME);
  const onUploadProgress = () => {
    clearTimeout(stall);
    stall = setTimeout(giveUp, STALL_TIME);
  };
  try {
    const file = await files.formPart(getPathOnPhone(path), { name, type });
    const options = { ...(requestID && withRequestID(requestID)), signal: call.signal, onUploadProgress };
    const reply = await attachmentRepository.uploadProfilePicture(file, options);
    const uploaded = dataOf(reply)?.attachment;
    // Without a key nobody can ever name the file.
    if (!uploaded?.referenceKey) throw new ServerError(reply.status, undefined);
    return uploaded;
  } finally {
    clearTimeout(stall);
    cancelled?.removeEventListener('abort', giveUp);
  }
}
