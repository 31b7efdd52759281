import { personalCell } from '@/services/stores/personal-cell';

import {
  type QuestionAttachmentError,
  type SelfieAttachmentError,
  type SignatureAttachmentError,
} from './missing-file-record';

/** How many files have arrived in the running upload. */
export const questionnaireUploadProgressAtom = personalCell(0);

/** Files that were missing at the last submission, by the position of their question or slot. */
export const questionAttachmentErrorsByIndexAtom = personalCell<Record<number, QuestionAttachmentError[]>>({});
export const signatureAttachmentErrorsByIndexAtom = personalCell<Record<number, SignatureAttachmentError[]>>({});
export const selfieSignatureAttachmentErrorsByIndexAtom = personalCell<Record<number, SelfieAttachmentError[]>>({});
