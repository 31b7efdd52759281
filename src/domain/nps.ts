import { type ValueOf } from './value-of';

/** Where people were when they were asked how satisfied they are. */
export const NpsGoogleTagManagerSource = {
  SINGLE_AUDIT: 'Report Submission (Single Audit)',
  TEAM_AUDIT: 'Report Submission (Team Audit)',
  NEW_ISSUE: 'New Issue',
  RESOLVED_ISSUE: 'Resolved Issue',
} as const;
export type NpsGoogleTagManagerSource = ValueOf<typeof NpsGoogleTagManagerSource>;

/** A question of the survey. */
export interface NpsQuestion {
  content: string;
  type: 'score' | 'open' | 'checklist';
  /** The options of a check list. */
  checklists?: string[];
  /** Whether it has follow-ups. Only a score chooses among them. */
  isConditional?: boolean;
  /** By the scores that lead to them: one, as "7", or all from the first to the last, as "0-6". */
  conditionalQuestion?: { conditions?: Record<string, NpsQuestion[]> };
}

export interface NpsQuestionnaire {
  questionnaireID: string;
  questions: NpsQuestion[];
}

export const isChecklistOtherOptions = (option: string) =>
  ['Others (Please specify)', 'Lainnya (mohon beritahu kami)'].includes(option);

/** What stands for the person's own words among the chosen options of a check list. */
export const OTHER = 'other';

export type NpsAnswer =
  | { type: 'score'; score: number }
  | { type: 'open'; text: string }
  /** In the order in which they were chosen. `otherText` belongs to `OTHER`. */
  | { type: 'checklist'; options: string[]; otherText: string };

/** By the ids of their pages. */
export type NpsAnswers = Record<string, NpsAnswer | undefined>;

export interface NpsPage {
  /** Begins with that of the page that it follows up. */
  id: string;
  /** By it the back end knows the answer. All follow-ups of one score have the same. */
  questionID: string;
  question: NpsQuestion;
  isFollowUp: boolean;
}

const isNumber = (key: string) => /^\d+$/.test(key);

function matches(condition: string, score: number): boolean {
  const [first, last = first] = condition.split('-');
  return Boolean(first) && score >= Number(first) && score <= Number(last);
}

/** The condition that a score meets. One that names a single score comes before all ranges. */
export function findCondition({ type, isConditional, conditionalQuestion }: NpsQuestion, score: number) {
  if (type !== 'score' || !isConditional) return undefined;
  const conditions = Object.keys(conditionalQuestion?.conditions ?? {});
  return [...conditions.filter(isNumber), ...conditions.filter((key) => !isNumber(key))].find((key) =>
    matches(key, score),
  );
}

/** Nobody could answer a check list without options, and so get past it. */
const canBeAnswered = ({ type, checklists }: NpsQuestion) =>
  type === 'score' || type === 'open' || (type === 'checklist' && Boolean(checklists?.length));

/** The page that is followed up, the first part of its answer's id, and the condition that its score meets. */
interface Followed {
  pageID: string;
  root: string;
  condition: string;
}

function listPagesOf(questions: NpsQuestion[], answers: NpsAnswers, followed?: Followed): NpsPage[] {
  return questions.flatMap((question, position) => {
    if (!canBeAnswered(question)) return [];
    const start = followed ? `${followed.pageID}_CQ` : 'Q';
    const id = `${start}${String(position).padStart(3, '0')}_${question.type.toUpperCase()}`;
    const root = followed?.root ?? `${position}_1`;
    const questionID = followed ? `${root}_${followed.condition}` : root;
    const page = { id, questionID, question, isFollowUp: followed !== undefined };
    const answer = answers[id];
    const condition = answer?.type === 'score' ? findCondition(question, answer.score) : undefined;
    if (condition === undefined) return [page];
    const followUps = question.conditionalQuestion?.conditions?.[condition] ?? [];
    return [page, ...listPagesOf(followUps, answers, { pageID: id, root, condition })];
  });
}

/** Each question with the follow-ups that its answer calls for. */
export const listPages = (questions: NpsQuestion[], answers: NpsAnswers): NpsPage[] => listPagesOf(questions, answers);

/** A new score begins its follow-ups anew, also when the questions are the same. */
export function answerPage(answers: NpsAnswers, { id }: NpsPage, answer: NpsAnswer): NpsAnswers {
  const known = answers[id];
  const isSameScore = known?.type === 'score' && answer.type === 'score' && known.score === answer.score;
  const kept = Object.entries(answers).filter(([other]) => isSameScore || !other.startsWith(`${id}_`));
  return { ...Object.fromEntries(kept), [id]: answer };
}

export const LONGEST_TEXT = 500;

/** Why a page can't be left yet. */
export function findFault(
  { id, question }: NpsPage,
  answers: NpsAnswers,
): 'chooseOne' | 'noEmpty' | 'maxCharacterExceeded' | undefined {
  const answer = answers[id];
  if (question.type === 'open') {
    const { length } = answer?.type === 'open' ? answer.text : '';
    if (length > LONGEST_TEXT) return 'maxCharacterExceeded';
    return length === 0 ? 'noEmpty' : undefined;
  }
  if (!answer || (answer.type === 'checklist' && answer.options.length === 0)) return 'chooseOne';
  const lacksText = answer.type === 'checklist' && answer.options.includes(OTHER) && !answer.otherText.trim();
  return lacksText ? 'noEmpty' : undefined;
}

export interface NpsResponseDetail {
  answer: string[];
  questionId: string;
  questionText: string;
}

function textsOf(answer: NpsAnswer | undefined): string[] {
  switch (answer?.type) {
    case 'score':
      return [String(answer.score)];
    case 'open':
      return answer.text ? [answer.text] : [];
    case 'checklist':
      return answer.options.map((option) => (option === OTHER ? answer.otherText : option));
    default:
      return [];
  }
}

/** What the back end gets of the answers: the questions of the questionnaire come first, then their follow-ups. */
export function getResponseDetails(questions: NpsQuestion[], answers: NpsAnswers): NpsResponseDetail[] {
  const pages = listPages(questions, answers);
  return [...pages.filter(({ isFollowUp }) => !isFollowUp), ...pages.filter(({ isFollowUp }) => isFollowUp)].map(
    ({ id, questionID, question }) => ({
      answer: textsOf(answers[id]),
      questionId: questionID,
      questionText: question.content,
    }),
  );
}
