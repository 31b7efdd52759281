import { getConditionalQuestions } from '@/domain/conditional-questions';
import { type Question } from '@/domain/question';
import { calculateQuestionProgress } from '@/domain/questionnaire-progress';

/** A question as the lists of a report show it. */
export interface ListedQuestion {
  /** "3", and "3a" for its first follow-up question. */
  no: string;
  /** In the report, from 0. A follow-up question has that of the question it belongs to. */
  position: number;
  isFollowUp: boolean;
  question: Question;
  /** With its own files, and without its follow-up questions. */
  isCompleted: boolean;
}

/** All questions that a person sees, each followed by those that its answer opens. */
export const listQuestions = (questions: Question[]): ListedQuestion[] =>
  questions.flatMap((question, position) => {
    const no = String(position + 1);
    const { isCompleted, conditionalQuestionProgress } = calculateQuestionProgress(question).progressDetail;
    const followUps = getConditionalQuestions(question).map((followUp, place) => ({
      no: no + String.fromCharCode(97 + place),
      position,
      isFollowUp: true,
      question: followUp,
      isCompleted: conditionalQuestionProgress[place]!.isCompleted,
    }));
    return [{ no, position, isFollowUp: false, question, isCompleted }, ...followUps];
  });

/** Whether a report can be reviewed: nothing that is required may be open. */
export const isReviewAllowed = (questions: Question[]): boolean =>
  questions.length > 0 &&
  listQuestions(questions).every(({ question, isCompleted }) => isCompleted || !question.answerRequired);
