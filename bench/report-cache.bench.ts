/*
 * Compares how long it takes to store one changed answer when a report is alone in the cache and
 * when it lies among thirty. Two caches are filled over separate in-memory stores, then the same
 * update of the first report is timed in one and the other by turns. The ratio of the two medians
 * decides between 0 and 1 as the result. Each update stays stored, so a round starts from what the
 * round before it left.
 */
import { runScript } from '../scripts/processes';
import { type CachedReport } from '../src/audits/reports/cached-report';
import { QuestionnaireCacheRepository } from '../src/audits/reports/questionnaire-cache-repository';
import { type Question } from '../src/domain/question';
import { type KeyValueStore } from '../src/platform/contracts';

const questionCount = 200;
/**
 * An odd number, so that the median is one measured time: index 150, with 150 times on either
 * side.
 */
const rounds = 301;
const limit = 2;

/** In memory, but with the part of a store's work that grows with an entry: its text becomes bytes and text again. */
function memoryStore(): KeyValueStore {
  const entries = new Map<string, Buffer>();
  return {
    isLost: false,
    getString: (key) => entries.get(key)?.toString(),
    getNumber: () => undefined,
    getBoolean: () => undefined,
    set: (key, value) => void entries.set(key, Buffer.from(String(value))),
    remove: (key) => void entries.delete(key),
    clear: () => entries.clear(),
    keys: () => [...entries.keys()],
    settled: async () => undefined,
    onWriteFailure: () => () => undefined,
  };
}

/**
 * Positions 0 to 24 fall into category 1 and position 199 into category 8, so 200 questions make
 * eight categories of 25.
 */
const makeQuestion = (position: number): Question => ({
  type: 'binary-with-red-flag',
  content: `Question ${position + 1}: is everything at its place and ready for the first customers?`,
  category: `Category ${Math.floor(position / 25) + 1}`,
  answer: 'yellow-flag',
  comment: 'The shelf beside the door was empty at opening time',
  flagLabel: { green: 'Good', yellow: 'Fair', red: 'Bad' },
  photos: [`site-1/report-1/photo-${position}.jpg`],
  photoLimit: 5,
  potentialRemedies: ['Fill the shelf', 'Tell the manager'],
});

async function makeCache(reportCount: number) {
  const observability = { logError: (error: unknown) => console.error(error), logEvent: () => undefined };
  const cache = new QuestionnaireCacheRepository({ storage: memoryStore(), getUserID: () => 'ana', observability });
  const questions = Array.from({ length: questionCount }, (_, position) => makeQuestion(position));
  for (let number = 0; number < reportCount; number++) {
    await cache.setQuestionnaireCache(`report-${number}`, { questions } satisfies CachedReport);
  }
  return cache;
}

/** One more answer, in the middle of the questionnaire. */
async function timeAnswer(cache: QuestionnaireCacheRepository, round: number): Promise<number> {
  const questions = cache.getQuestionnaireCache('report-0')!.questions.slice();
  // The text differs by round, so no update repeats what is already stored. The index is 100 here;
  // an odd question count would give a fraction.
  questions[questionCount / 2] = { ...questions[questionCount / 2]!, comment: `Seen at ${round}` };
  // The clock starts after the read and the copy, so only the update itself is measured.
  const start = performance.now();
  await cache.updateQuestionnaireCache('report-0', { questions });
  return performance.now() - start;
}

/**
 * Sorts the given array in place. An empty one gives NaN, which fails the comparison at the end.
 */
const median = (times: number[]) => times.sort((a, b) => a - b)[Math.floor(times.length / 2)] ?? NaN;

runScript(async () => {
  const [one, thirty] = [await makeCache(1), await makeCache(30)];
  const [withOne, withThirty]: number[][] = [[], []];
  for (let round = 0; round < rounds; round++) {
    withOne!.push(await timeAnswer(one, round));
    withThirty!.push(await timeAnswer(thirty, round));
  }

  const share = median(withThirty!) / median(withOne!);
  console.log(`
Storing one answer of a report of ${questionCount} questions (median of ${rounds}, taking turns)
  alone in the cache                 ${median(withOne!).toFixed(3).padStart(6)} ms
  among 30 such reports              ${median(withThirty!).toFixed(3).padStart(6)} ms
  ${share.toFixed(2)} times as long; the limit is ${limit}`);
  return share < limit ? 0 : 1;
});
