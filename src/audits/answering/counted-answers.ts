import { type CachedReport } from '@/audits/reports/cached-report';
import { type Question } from '@/domain/question';
import {
  getActiveQuestionProgress,
  getQuestionnaireProgress,
  type QuestionnaireProgressRecord,
} from '@/domain/questionnaire-progress';

export const countAnswers = (questions: Question[]): QuestionnaireProgressRecord => ({
  ...getQuestionnaireProgress(questions),
  total: questions.length,
});

/** The same after a change, of which most touch one question. */
export function countAgain(
  questions: Question[],
  before: Question[],
  count: QuestionnaireProgressRecord,
): QuestionnaireProgressRecord {
  const changed = questions.flatMap((question, position) => (question === before[position] ? [] : [position]));
  const [position] = changed;
  if (position === undefined && questions.length === before.length) return count;
  if (changed.length !== 1 || questions.length !== before.length) return countAnswers(questions);
  return { ...getActiveQuestionProgress(questions[position!], position!, count), total: questions.length };
}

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
