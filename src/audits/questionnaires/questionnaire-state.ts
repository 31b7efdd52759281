import { personalCell } from '@/services/stores/personal-cell';

import {
  type QuestionAttachmentError,
  type SelfieAttachmentError,
  type SignatureAttachmentError,
} from './attachment-error-record';

/** What the screens of one audit share, and the next person on this phone must not find. */

/** The question that the answering screen shows, from 0. */
export const activeQuestionIndexAtom = personalCell(0);

export const QuestionnaireOverviewTab = { UNANSWERED: 'unanswered', ANSWERED: 'answered' } as const;
export type QuestionnaireOverviewTab = (typeof QuestionnaireOverviewTab)[keyof typeof QuestionnaireOverviewTab];

export const activeTabAtom = personalCell<QuestionnaireOverviewTab>(QuestionnaireOverviewTab.UNANSWERED);
export const showRequiredQuestionsOnlyAtom = personalCell(false);

/** "small", "medium", "large", "original", or the organisation's own value. */
export const selectedCameraResolutionAtom = personalCell('original');
/** The organisation decides the resolution, not the person. */
export const isDefaultCameraResolutionAtom = personalCell(true);
/** The camera asks for the resolution by itself, once for each audit that is opened. */
export const shouldShowMediaQualitySelectorAtom = personalCell(true);

/** How many files have arrived in the running upload. */
export const questionnaireUploadProgressAtom = personalCell(0);

/** Files that were missing at the last submission, by the position of their question or slot. */
export const questionAttachmentErrorsByIndexAtom = personalCell<Record<number, QuestionAttachmentError[]>>({});
export const signatureAttachmentErrorsByIndexAtom = personalCell<Record<number, SignatureAttachmentError[]>>({});
export const selfieSignatureAttachmentErrorsByIndexAtom = personalCell<Record<number, SelfieAttachmentError[]>>({});

/** The server has told that somebody else emptied the team's section that is being answered. */
export const isSectionResetAtom = personalCell(false);
