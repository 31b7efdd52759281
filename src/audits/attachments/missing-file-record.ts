/** Why a file of a report can't be uploaded. */
export const AttachmentErrorType = {
  MISSING_LOCAL_FILE: 'MISSING_LOCAL_FILE',
  EMPTY_ATTACHMENT_URL: 'EMPTY_ATTACHMENT_URL',
  /** The files of follow-up questions are at fault, not those of the question itself. */
  CONDITIONAL_QUESTION_ATTACHMENT_ERROR: 'CONDITIONAL_QUESTION_ATTACHMENT_ERROR',
  UNKNOWN: 'UNKNOWN',
} as const;
export type AttachmentErrorType = (typeof AttachmentErrorType)[keyof typeof AttachmentErrorType];

interface AttachmentError {
  type: AttachmentErrorType;
  message: string;
}

/** Of the three positions, the one of its kind. */
export interface FileError extends AttachmentError {
  /** The path as it stands in the question. */
  attachmentUrl: string;
  attachmentType: 'photos' | 'videos' | 'documents';
  attachmentIndexPhoto?: number;
  attachmentIndexVideo?: number;
  attachmentIndexDocument?: number;
}

export interface ConditionalFileError extends FileError {
  parentQuestionIndex: number;
  conditionalQuestionIndex: number;
  /** The parent's answer when the files were checked. */
  parentQuestionAnswer: string | number;
}

export type QuestionFileError = FileError & { questionIndex: number };

/** At most one for each question, after those of its own files. */
export interface ConditionalQuestionError extends AttachmentError {
  type: typeof AttachmentErrorType.CONDITIONAL_QUESTION_ATTACHMENT_ERROR;
  questionIndex: number;
  conditionalQuestionsByIndex: Record<number, ConditionalFileError[]>;
}

export type QuestionAttachmentError = QuestionFileError | ConditionalQuestionError;

export interface SignatureAttachmentError extends AttachmentError {
  signatureIndex: number;
  attachmentUrl: string;
}

export interface SelfieAttachmentError extends AttachmentError {
  selfieSignatureIndex: number;
  attachmentUrl: string;
}
