/*
 * Checks that working out flags, scores and progress for a large report costs less than parsing
 * that report from JSON. The report is invented, turned into text and parsed again, so the rules
 * work on plain parsed data; then each round times the rules once and the parsing once. With the
 * parsing as the yardstick, the result depends less on the speed of the machine. The medians
 * decide it: 0 below the limit, otherwise 1.
 */
import { runScript } from '../scripts/processes';
import { getQuestionFlagCount, getQuestionFlagCountPerCategory } from '../src/domain/flag-counts';
import { type Question } from '../src/domain/question';
import { getQuestionnaireProgress } from '../src/domain/questionnaire-progress';
import { type Report } from '../src/domain/report';
import { getFinalScorePercentage } from '../src/domain/scores';

const questionCount = 300;
const rounds = 401;

/** What the server sends with each question, whatever its type. */
const everyQuestion: Omit<Question, 'type'> = {
  reference: '',
  photoLimit: 5,
  photoMinimum: 0,
  photos: [],
  videoLimit: 0,
  videoMinimum: 0,
  videos: [],
  documentLimit: 0,
  documentMinimum: 0,
  documents: [],
  potentialRemedies: [],
  multipleChoices: [],
  checklists: [],
  answer: '',
  answers: [],
  comment: '',
  score: 0,
  scoreWeight: 0,
  answerRequired: true,
  remedy: '',
  sku: '',
  inventory: null,
  rangeOptions: [],
  minRange: 0,
  maxRange: 0,
  flagLabel: null,
  isConditional: false,
  conditionalQuestion: null,
  checklistsV2: [],
  multipleChoiceScore: [],
  priority: '',
  isTriggerIssue: false,
  allowGallery: false,
  negativeScoreToggle: false,
  categoryWeights: null,
  uom: '',
  uomOptions: [],
};

const comment = 'The shelf beside the door was empty at opening time';

/**
 * `makeQuestion` goes through these nine in turn, so position 12 takes the one at index 3, the
 * range. Each entry overrides only some of the common fields.
 */
const answered: Question[] = [
  { type: 'binary', answer: 'green-flag' },
  { type: 'binary-with-red-flag', answer: 'yellow-flag', comment },
  { type: 'score', answer: 7, score: 10, scoreWeight: 20 },
  {
    type: 'range-flag',
    answer: 4.5,
    minRange: -10,
    maxRange: 40,
    rangeOptions: [
      { rangeFrom: 0, rangeTo: 5, flag: 'green' },
      { rangeFrom: 5, rangeTo: 10, flag: 'yellow' },
    ],
  },
  {
    type: 'multiple-choice-score',
    answer: 'Half full',
    flag: 'yellow-flag',
    comment,
    multipleChoiceScore: [
      { label: 'Full', score: 10, flag: 'green' },
      { label: 'Half full', score: 5, flag: 'yellow' },
      { label: 'Empty', score: 0, flag: 'red' },
    ],
  },
  {
    type: 'checklist',
    answer: 'Floor, Counter',
    answers: ['Floor', 'Counter'],
    checklistsV2: ['Floor', 'Counter', 'Windows', 'Store room'].map((label) => ({ label, hasRedFlag: false })),
  },
  { type: 'number', answer: 12, uom: 'kg', uomOptions: ['kg', 'boxes'] },
  { type: 'date-time', answer: '31-12-2025 08:30' },
  { type: 'open', comment },
];

/**
 * Every tenth question, from position 0, carries the next two as follow-ups, filed under the
 * answer it was given. Position 30 has the answer 4.5 and gets 31 and 32 under the key '4.5'.
 * Follow-ups are never at a multiple of ten themselves, so the recursion stops after one level.
 */
function makeQuestion(position: number): Question {
  const question: Question = {
    ...everyQuestion,
    ...(answered[position % answered.length] as Question),
    content: `Question ${position + 1}: is everything at its place and ready for the first customers?`,
    category: `Category ${Math.floor(position / 25) + 1}`,
  };
  if (position % 10 !== 0) return question;
  const followUps = [makeQuestion(position + 1), makeQuestion(position + 2)];
  return {
    ...question,
    isConditional: true,
    conditionalQuestion: { conditions: { [`${question.answer}`]: followUps } },
  };
}

function applyRules({ questions }: Report) {
  return [
    getQuestionFlagCount(questions),
    getQuestionFlagCountPerCategory(questions),
    getFinalScorePercentage(questions),
    getQuestionnaireProgress(questions),
  ];
}

function measure(run: () => unknown): number {
  const start = performance.now();
  run();
  return performance.now() - start;
}

/**
 * Sorts the array it is given, in place. With 401 times the middle is index 200; an empty list
 * gives NaN.
 */
const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? NaN;

runScript(async () => {
  const questions = Array.from({ length: questionCount }, (_, position) => makeQuestion(position));
  const text = JSON.stringify({ questions } satisfies Report);
  const report: Report = JSON.parse(text);
  const rules: number[] = [];
  const parsing: number[] = [];
  for (let round = 0; round < rounds; round++) {
    // Both are timed in every round, so a busy spell of the machine touches the two lists alike.
    rules.push(measure(() => applyRules(report)));
    parsing.push(measure(() => JSON.parse(text)));
  }

  // 0.4 ms for the rules against 0.8 ms for the parsing gives 0.50, which passes; a share of
  // exactly 1 fails.
  const share = median(rules) / median(parsing);
  console.log(`
Flags, scores and progress of ${questionCount} questions (median of ${rounds}, taking turns)
  the rules                          ${median(rules).toFixed(3).padStart(6)} ms
  JSON.parse of the same report      ${median(parsing).toFixed(3).padStart(6)} ms (${Math.round(text.length / 1000)} kB)
  ${share.toFixed(2)} of the parsing; the limit is 1`);
  return share < 1 ? 0 : 1;
});
