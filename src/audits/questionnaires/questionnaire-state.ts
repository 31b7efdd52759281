import { type Question } from '@/domain/question';
import { type SelfieSignature, type Signature } from '@/domain/signatures';
import { personalCell } from '@/services/stores/personal-cell';

import {
  type QuestionAttachmentError,
  type SelfieAttachmentError,
  type SignatureAttachmentError,
} from './attachment-error-record';

/** What the screens of one audit share, and the next person on this phone must not find. */

/** The question that the answering screen shows, from 0. Set it just before the screen is opened on another one. */
export const activeQuestionIndexAtom = personalCell(0);

export const QuestionnaireOverviewTab = { UNANSWERED: 'unanswered', ANSWERED: 'answered' } as const;
export type QuestionnaireOverviewTab = (typeof QuestionnaireOverviewTab)[keyof typeof QuestionnaireOverviewTab];

export const activeTabAtom = personalCell<QuestionnaireOverviewTab>(QuestionnaireOverviewTab.UNANSWERED);
export const showRequiredQuestionsOnlyAtom = personalCell(false);

/** The list of the questions with one flag colour. */
export const isQuestionListOpenAtom = personalCell<{ isOpen: boolean; flagColor: 'green' | 'yellow' | 'red' }>({
  isOpen: false,
  flagColor: 'green',
});

/** "small", "medium", "large", "original", or the organisation's own value. */
export const selectedCameraResolutionAtom = personalCell('original');
/** The organisation decides the resolution, not the person. */
export const isDefaultCameraResolutionAtom = personalCell(true);
/** The camera asks for the resolution by itself, once for each audit that is opened. */
export const shouldShowMediaQualitySelectorAtom = personalCell(true);

/** True while a submission runs. */
export const isSubmitReportDisabledButtonAtom = personalCell(false);
/** True while a checked-out report is being synchronised. */
export const isQuestionnaireSyncingAtom = personalCell(false);
export const questionnaireTotalAttachmentsAtom = personalCell(0);
/** Files uploaded so far; -1 at the end of a submission without files. */
export const questionnaireUploadProgressAtom = personalCell(0);
export const isQuestionnaireUploadProgressOpenAtom = personalCell(false);
export const isAttachmentUploadErrorOpenAtom = personalCell(false);

/** What a submission had uploaded when its last step failed. */
export const submitPromiseAtom = personalCell<{
  questions: Question[];
  signatures: Signature[];
  selfieSignature: SelfieSignature[];
}>({ questions: [], signatures: [], selfieSignature: [] });

/** Files that were missing at the last submission, by the position of their question or slot. */
export const questionAttachmentErrorsByIndexAtom = personalCell<Record<number, QuestionAttachmentError[]>>({});
export const signatureAttachmentErrorsByIndexAtom = personalCell<Record<number, SignatureAttachmentError[]>>({});
export const selfieSignatureAttachmentErrorsByIndexAtom = personalCell<Record<number, SelfieAttachmentError[]>>({});
export const isAttachmentErrorModalOpenAtom = personalCell(false);
export const isAttachmentErrorListOpenAtom = personalCell(false);

/** The server has told that somebody else emptied the team's section that is being answered. */
export const isSectionResetAtom = personalCell(false);
