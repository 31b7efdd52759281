/*
 * Works out how far a questionnaire is filled in and which flags its answers raise. A question is
 * complete when its answer, its attachments and its direct follow-up questions are.
 * calculateQuestionProgress puts these checks together for one question. getQuestionnaireProgress
 * runs it over the whole list, and getActiveQuestionProgress runs it for one position and merges
 * the result into an earlier record. Both derive the counts from the finished maps, so counts and
 * maps agree.
 */
import { AnswerFlag, AnswerText, type FlagCount, isAnswerFlag } from './answer-flag';
import { getConditionalQuestions } from './conditional-questions';
import { checkDateFormat } from './date-format';
import { noFlags } from './flag-counts';
import { hasAnswer } from './has-answer';
import { hasEnoughFiles } from './has-enough-files';
import { isFloat } from './is-float';
import { type Question } from './question';
import { getQuestionFlagColor, hasRedChoice } from './question-flag';

export interface QuestionProgressDetail {
  /** The question's own answer and attachments, without its follow-up questions. */
  isCompleted: boolean;
  /**
   * True as well when the current answer has no follow-up questions.
   */
  isConditionalQuestionCompleted: boolean;
  /** By position among the follow-up questions of the current answer. */
  conditionalQuestionProgress: Record<number, { flagColor: AnswerFlag | undefined; isCompleted: boolean }>;
}

/** Its maps are keyed by the position of a question in the report. */
export interface QuestionnaireProgressRecord {
  /** Complete with its follow-up questions. */
  progress: Record<number, boolean>;
  progressDetail: Record<number, QuestionProgressDetail>;
  /**
   * The number of true entries in progress.
   */
  count: number;
  flagColors: Record<number, AnswerFlag | undefined>;
  /** Without follow-up questions. `getQuestionFlagCount` has them. */
  flagCount: FlagCount;
  /** 0 until whoever keeps the record sets it to the number of questions. */
  total: number;
}

/**
 * Also what getQuestionnaireProgress returns for an empty list, as this same object. Copy it
 * before changing anything, or the change shows up wherever it is used.
 */
export const initialQuestionnaireProgress: QuestionnaireProgressRecord = {
  progress: {},
  progressDetail: {},
  count: 0,
  flagColors: {},
  flagCount: noFlags(),
  total: 0,
};

/** Whether the answer is all there: anything but green needs a comment. */
export function checkProgressBasedOnType(question: Question): boolean {
  const { type, answer, answers } = question;
  const hasComment = Boolean(question.comment);
  // Comes before the checks by type, since this text would fail as a number or a date.
  if (answer === AnswerText.NOT_APPLICABLE) return true;
  // Must come before the check for an answer: a comment alone completes an open question whose
  // answer is empty.
  if (type === 'open' && hasComment) return true;
  // Answers are kept in answer or, for lists such as a checklist, in answers. From here on at
  // least one of them is filled.
  if (!hasAnswer(question) && !answers?.length) return false;
  switch (type) {
    case 'binary':
    case 'binary-with-red-flag':
    case 'multiple-choice-score':
      // A choice without any flag is treated like a red one: it is complete once it has a comment.
      return getQuestionFlagColor(question) === AnswerFlag.GREEN_FLAG || hasComment;
    case 'range-flag':
    case 'score': {
      const flag = getQuestionFlagColor(question);
      // Stricter than the choices above: without a flag, a comment doesn't help. On a scale from 0
      // to 10 the answer 11 gets no flag and stays incomplete.
      return flag === AnswerFlag.GREEN_FLAG || (flag !== undefined && hasComment);
    }
    case 'checklist':
      // The presence of checklistsV2 decides, not its length. An empty array is truthy, so it
      // takes the first branch, has no red choice and is complete without a unit.
      return question.checklistsV2 ? !hasRedChoice(question) || hasComment : hasUnit(question);
    case 'number':
      // An answer such as '1O', with a letter in it, is present but isn't a number, so it fails
      // here.
      return isFloat(answer) && hasUnit(question);
    case 'date-time':
      // Only false means a wrong format, so the result is compared with false instead of being
      // tested for truth.
      return checkDateFormat(String(answer)) !== false;
    default:
      return true;
  }
}

/**
 * A question that offers no units needs none. With uomOptions ['kg'] it is incomplete until uom is
 * set.
 */
export const hasUnit = ({ uom, uomOptions }: Question) => !uomOptions?.length || Boolean(uom);

/** How many videos a question needs is its `videoLimit`, not its `videoMinimum`. */
export function checkIsAttachmentValid(question: Question): boolean {
  const { answer, photos, photoMinimum, videos, videoLimit, documents, documentMinimum } = question;
  return (
    answer === AnswerText.NOT_APPLICABLE ||
    (hasEnoughFiles(photos, photoMinimum) &&
      hasEnoughFiles(videos, videoLimit) &&
      hasEnoughFiles(documents, documentMinimum))
  );
}

/**
 * Shared by questions and their follow-ups, so both are held to the same rules.
 */
const isOwnPartCompleted = (question: Question) =>
  checkProgressBasedOnType(question) && checkIsAttachmentValid(question);

/** Only the follow-up questions themselves: theirs don't count. */
export function checkConditionalQuestionCompletion(question: Question) {
  const conditionalProgress: QuestionProgressDetail['conditionalQuestionProgress'] = {};
  let isConditionalQuestionCompleted = true;
  getConditionalQuestions(question).forEach((followUp, position) => {
    // Computed before the running result is updated, so every follow-up gets its entry even after
    // an earlier one has failed.
    const isCompleted = isOwnPartCompleted(followUp);
    conditionalProgress[position] = { flagColor: getQuestionFlagColor(followUp), isCompleted };
    // Once false it stays false: true, false, true gives false.
    isConditionalQuestionCompleted &&= isCompleted;
  });
  return { isConditionalQuestionCompleted, conditionalProgress };
}

export function calculateQuestionProgress(question: Question | undefined): {
  flagColor: AnswerFlag | undefined;
  isCompleted: boolean;
  progressDetail: QuestionProgressDetail;
} {
  // A missing question is incomplete, but it has no follow-up questions that could be open.
  if (!question) {
    const progressDetail = {
      isCompleted: false,
      isConditionalQuestionCompleted: true,
      conditionalQuestionProgress: {},
    };
    return { flagColor: undefined, isCompleted: false, progressDetail };
  }
  const isCompleted = isOwnPartCompleted(question);
  const { isConditionalQuestionCompleted, conditionalProgress } = checkConditionalQuestionCompletion(question);
  // The two isCompleted values differ on purpose. The outer one includes the follow-ups, the one
  // in progressDetail doesn't. The flag is that of the question alone.
  return {
    flagColor: getQuestionFlagColor(question),
    isCompleted: isCompleted && isConditionalQuestionCompleted,
    progressDetail: {
      isCompleted,
      isConditionalQuestionCompleted,
      conditionalQuestionProgress: conditionalProgress,
    },
  };
}

/** A nested map counts when nothing in it is false. */
export function getProgressCount(progress: Record<number, boolean | Record<string, unknown>>): number {
  // For example, { 0: true, 1: false, 2: {} } gives 2, because an empty map contains no false.
  return Object.values(progress).filter((entry) =>
    typeof entry === 'object' ? !Object.values(entry).includes(false) : entry,
  ).length;
}

export function getFlagCount(flagColors: Record<number, unknown>): FlagCount {
  const count = noFlags();
  // Questions without a flag are skipped, so the three counts can add up to less than the number
  // of questions.
  for (const flag of Object.values(flagColors)) if (isAnswerFlag(flag)) count[flag] += 1;
  return count;
}

/** The whole questionnaire. After one changed answer `getActiveQuestionProgress` does less. */
export function getQuestionnaireProgress(questions: Question[] | undefined): QuestionnaireProgressRecord {
  if (!questions?.length) return initialQuestionnaireProgress;
  const progress: QuestionnaireProgressRecord['progress'] = {};
  const progressDetail: QuestionnaireProgressRecord['progressDetail'] = {};
  const flagColors: QuestionnaireProgressRecord['flagColors'] = {};
  questions.forEach((question, position) => {
    const result = calculateQuestionProgress(question);
    progress[position] = result.isCompleted;
    progressDetail[position] = result.progressDetail;
    flagColors[position] = result.flagColor;
  });
  return {
    progress,
    progressDetail,
    count: getProgressCount(progress),
    flagColors,
    flagCount: getFlagCount(flagColors),
    total: 0,
  };
}

/** The previous record with one question computed anew. Leaves `total` to whoever keeps the record. */
export function getActiveQuestionProgress(
  question: Question | undefined,
  position: number,
  previous: QuestionnaireProgressRecord,
): Omit<QuestionnaireProgressRecord, 'total'> {
  // The position must still mean the same question as in the previous record. After questions are
  // added, removed or moved, the whole record has to be computed again.
  const result = calculateQuestionProgress(question);
  // The maps are copied, so the previous record stays as it was. Counting the new map again,
  // instead of adding or taking off one, gives the right count even when the same answer is
  // computed twice.
  const progress = { ...previous.progress, [position]: result.isCompleted };
  const flagColors = { ...previous.flagColors, [position]: result.flagColor };
  return {
    progress,
    progressDetail: { ...previous.progressDetail, [position]: result.progressDetail },
    count: getProgressCount(progress),
    flagColors,
    flagCount: getFlagCount(flagColors),
  };
}
