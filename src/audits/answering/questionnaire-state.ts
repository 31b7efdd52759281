import { personalCell } from '@/services/stores/personal-cell';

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

/** The server has told that somebody else emptied the team's section that is being answered. */
export const isSectionResetAtom = personalCell(false);
