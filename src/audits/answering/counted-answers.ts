import { type CachedReport } from '@/audits/reports/cached-report';
import { type Question } from '@/domain/question';
import { getQuestionnaireProgress, type QuestionnaireProgressRecord } from '@/domain/questionnaire-progress';

export const countAnswers = (questions: Question[]): QuestionnaireProgressRecord => ({
  ...getQuestionnaireProgress(questions),
  total: questions.length,
});

/** What the phone keeps of the count. */
export const countedFields = ({
  progress,
  progressDetail,
  count,
  flagCount,
  flagColors,
}: QuestionnaireProgressRecord) =>
  ({
    questionnaireProgress: progress,
    questionnaireProgressDetail: progressDetail,
    questionnaireFlags: { flagCount, flagColors },
    totalAnswered: count,
  }) satisfies Partial<CachedReport>;
