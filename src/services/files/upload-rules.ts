import { type ValueOf } from '@/domain/value-of';

import { type FileKind } from './file-kind';
import { getExtension } from './file-names';

/** How far a file is on its way to the server. */
export const UPLOAD_STATUS = {
  NOT_STARTED: 'not-started',
  IN_PROGRESS: 'in-progress',
  COMPLETED: 'completed',
  ERROR: 'error',
} as const;
export type UPLOAD_STATUS = ValueOf<typeof UPLOAD_STATUS>;

/** How many files one comment, issue or request takes. */
export const ATTACHMENT_LIMIT = 10;

/** The most bytes of one file. */
export const FILE_SIZE_LIMIT = 7_000_000;

export const extensionsByAttachmentType: Readonly<Record<FileKind, readonly string[]>> = {
  photo: ['jpg', 'jpeg', 'png', 'gif'],
  // Some browsers' cameras can record nothing but the last one.
  video: ['mp4', 'mov', 'avi', 'webm'],
  document: ['pdf', 'doc', 'docx', 'xls', 'xlsx', 'csv'],
};

export function getFileKind(name: string): FileKind {
  const extension = getExtension(name).toLowerCase();
  const kinds = Object.keys(extensionsByAttachmentType) as FileKind[];
  return kinds.find((kind) => extensionsByAttachmentType[kind].includes(extension)) ?? 'document';
}

/** Why a file isn't taken. */
export const UploadFileValidationErrorCodeEnum = {
  FILE_COUNT_EXCEEDED: 'FILE_COUNT_EXCEEDED',
  FILE_SIZE_EXCEEDED: 'FILE_SIZE_EXCEEDED',
  FILE_TYPE_INVALID: 'FILE_TYPE_INVALID',
} as const;
export type UploadFileValidationErrorCodeEnum = ValueOf<typeof UploadFileValidationErrorCodeEnum>;

export interface UploadRules {
  maxFiles?: number;
  /** In bytes. */
  maxFileSize?: number;
  /** Further extensions, in lower case. */
  additionalValidTypes?: readonly string[];
}

/** `count` is how many files there are with this one. */
export function findUploadFault(
  { name, size }: { name: string; size: number },
  count: number,
  { maxFiles = ATTACHMENT_LIMIT, maxFileSize = FILE_SIZE_LIMIT, additionalValidTypes = [] }: UploadRules,
): UploadFileValidationErrorCodeEnum | undefined {
  if (count > maxFiles) return UploadFileValidationErrorCodeEnum.FILE_COUNT_EXCEEDED;
  if (size > maxFileSize) return UploadFileValidationErrorCodeEnum.FILE_SIZE_EXCEEDED;
  const validTypes = [...Object.values(extensionsByAttachmentType).flat(), ...additionalValidTypes];
  if (!validTypes.includes(getExtension(name).toLowerCase()))
    return UploadFileValidationErrorCodeEnum.FILE_TYPE_INVALID;
}
