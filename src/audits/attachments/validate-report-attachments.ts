import { isLocalFileExist } from '@/services/files/local-files';
import { isStoredPath } from '@/services/files/stored-paths';

import {
  AttachmentErrorType,
  type ConditionalFileError,
  type QuestionAttachmentError,
  type SelfieAttachmentError,
  type SignatureAttachmentError,
} from './missing-file-record';
import { listReportFiles, type QuestionFile, type ReportFile, type ReportFiles } from './report-files';

const messages = {
  [AttachmentErrorType.EMPTY_ATTACHMENT_URL]: () => 'Cannot validate an empty attachment url',
  [AttachmentErrorType.MISSING_LOCAL_FILE]: (path: string) => `Local attachment url ${path} not found.`,
};

const describe = ({ path }: ReportFile) => {
  const type = path ? AttachmentErrorType.MISSING_LOCAL_FILE : AttachmentErrorType.EMPTY_ATTACHMENT_URL;
  return { type, message: messages[type](path), attachmentUrl: path };
};

const positionNames = {
  photos: 'attachmentIndexPhoto',
  videos: 'attachmentIndexVideo',
  documents: 'attachmentIndexDocument',
} as const;

const describeInQuestion = (file: QuestionFile) => ({
  ...describe(file),
  attachmentType: file.kind,
  [positionNames[file.kind]]: file.position,
});

/** Those of a question's follow-up questions are one entry, after those of its own files. */
function addFollowUpError(errors: QuestionAttachmentError[], error: ConditionalFileError) {
  let entry = errors.find((one) => 'conditionalQuestionsByIndex' in one);
  if (!entry) {
    entry = {
      type: AttachmentErrorType.CONDITIONAL_QUESTION_ATTACHMENT_ERROR,
      message: 'Conditional question attachment errors',
      questionIndex: error.parentQuestionIndex,
      conditionalQuestionsByIndex: {},
    };
    errors.push(entry);
  }
  (entry.conditionalQuestionsByIndex[error.conditionalQuestionIndex] ??= []).push(error);
}

/** The missing files of a report, by the positions of their questions and slots: what the state cells hold. */
export class ValidateReportAttachmentsError extends Error {
  override readonly name = 'ValidateReportAttachmentsError';
  readonly questionAttachmentErrorsByIndex: Record<number, QuestionAttachmentError[]> = {};
  readonly signatureAttachmentErrorsByIndex: Record<number, SignatureAttachmentError[]> = {};
  readonly selfieSignatureAttachmentErrorsByIndex: Record<number, SelfieAttachmentError[]> = {};

  constructor(missing: ReportFile[]) {
    super('Error validating report attachments');
    for (const file of missing) {
      const { kind, position } = file;
      if ('questionIndex' in file) {
        this.addToQuestion(file);
      } else if (kind === 'signatures') {
        this.signatureAttachmentErrorsByIndex[position] = [{ ...describe(file), signatureIndex: position }];
      } else {
        this.selfieSignatureAttachmentErrorsByIndex[position] = [{ ...describe(file), selfieSignatureIndex: position }];
      }
    }
  }

  private addToQuestion(file: QuestionFile) {
    const { questionIndex, followUp } = file;
    const errors = (this.questionAttachmentErrorsByIndex[questionIndex] ??= []);
    if (followUp) {
      addFollowUpError(errors, {
        ...describeInQuestion(file),
        parentQuestionIndex: questionIndex,
        conditionalQuestionIndex: followUp.index,
        parentQuestionAnswer: followUp.parentAnswer,
      });
    } else {
      errors.push({ ...describeInQuestion(file), questionIndex });
    }
  }
}

/** Whatever isn't in cloud storage must be on the phone. Fails with a `ValidateReportAttachmentsError`. */
export async function validateReportAttachments(report: ReportFiles): Promise<void> {
  const all = listReportFiles(report);
  const isThere = await Promise.all(all.map(({ path }) => isStoredPath(path) || isLocalFileExist(path)));
  const missing = all.filter((_, index) => !isThere[index]);
  if (missing.length) throw new ValidateReportAttachmentsError(missing);
}
