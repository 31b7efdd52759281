/**
 * Completion without comments, flags and units. It differs on purpose from what the auditor sees
 * (`questionnaire-progress.ts`), also where a function has the same name.
 */
import { getConditionalQuestions } from '@/domain/conditional-questions';
import { hasEnoughFiles } from '@/domain/has-enough-files';
import { type Question } from '@/domain/question';

export type NestedProgress = { [position: number]: boolean | NestedProgress };

/** An answer that is absent passes; one that was emptied doesn't. */
export function basicCheck(question: Question): boolean {
  const { answer, photos, photoMinimum, videos, videoMinimum, documents, documentMinimum } = question;
  return (
    answer !== '' &&
    hasEnoughFiles(photos, photoMinimum) &&
    hasEnoughFiles(videos, videoMinimum) &&
    hasEnoughFiles(documents, documentMinimum)
  );
}

export const getTotalQuestionsAnswered = (questions: Question[]) =>
  questions.filter((question) => basicCheck(question) && getConditionalQuestions(question).every(basicCheck)).length;

/** Writes into the given map. A conditional question has a map of its follow-up questions, at every depth. */
export function getQuestionnaireProgress(questions: Question[], progress: NestedProgress = {}): NestedProgress {
  questions.forEach((question, position) => {
    const isAnswered = basicCheck(question);
    progress[position] =
      isAnswered && question.isConditional ? getQuestionnaireProgress(getConditionalQuestions(question)) : isAnswered;
  });
  return progress;
}
