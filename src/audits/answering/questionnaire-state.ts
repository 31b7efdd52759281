import { personalCell } from '@/services/stores/personal-cell';

/** What the screens of one audit share, and the next person on this phone must not find. */

export const QuestionnaireOverviewTab = { UNANSWERED: 'unanswered', ANSWERED: 'answered' } as const;
export type QuestionnaireOverviewTab = (typeof QuestionnaireOverviewTab)[keyof typeof QuestionnaireOverviewTab];

export const activeTabAtom = personalCell<QuestionnaireOverviewTab>(QuestionnaireOverviewTab.UNANSWERED);
export const showRequiredQuestionsOnlyAtom = personalCell(false);
