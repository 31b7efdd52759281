import { confirmed } from './confirmed';
import { HeldRequestError, NoAnswerError } from './no-answer-error';
import { RefusalError } from './refusal-error';

const cutOff = new NoAnswerError('NETWORK_ERROR');
const silence = new NoAnswerError('TIMEOUT_ERROR');
const refusal = new RefusalError('No longer there');
const held = new HeldRequestError();
const nobodyKnows = new Error('The look failed, too');

type Look = boolean | Error;

/** Each try ends with the next of `tries`, each look with the next of `looks`. Gives the outcome and the number of tries. */
async function outcomeOf(tries: (string | Error)[], looks: Look[], isRepeated = false) {
  const options: unknown[] = [];
  const next = <Step>(steps: (Step | Error)[]) => {
    const step = steps.shift();
    if (step === undefined) throw new Error('Nobody expected this step');
    if (step instanceof Error) throw step;
    return step;
  };
  const send = async (sameRequest: object) => {
    options.push(sameRequest);
    return next(tries);
  };
  const outcome = await confirmed(send, async () => next(looks), isRepeated).catch((error: unknown) => error);
  expect(new Set(options.map((one) => JSON.stringify(one))).size).toBe(1);
  return [outcome, options.length];
}

test.each<[string, (string | Error)[], Look[], unknown, number]>([
  ['an answer is all it takes', ['done'], [], 'done', 1],
  ['a first refusal is final', [refusal], [], refusal, 1],
  ['it arrived, and the reply got lost', [cutOff], [true], undefined, 1],
  ['it got lost itself: again, as the same request', [cutOff, 'done'], [false], 'done', 2],
  ['it arrived while somebody looked', [cutOff, refusal], [false, true], undefined, 2],
  ['the second try is refused for a reason of its own', [cutOff, refusal], [false, false], refusal, 2],
  ['a refusal that may mean that it is done', [cutOff, refusal], [nobodyKnows, nobodyKnows], cutOff, 2],
  ['the network has gone: nobody waits for more requests', [cutOff], [held], cutOff, 1],
  ['the network goes after the look', [cutOff, held], [false, true], cutOff, 2],
  ['there was no network from the start', [held], [true], held, 1],
  ['after a silence nobody waits as long again', [silence], [false], silence, 1],
])('%s', async (_, tries, looks, outcome, count) => {
  expect(await outcomeOf(tries, looks)).toEqual([outcome, count]);
});

test('a refusal proves nothing when an earlier call got no answer', async () => {
  expect(await outcomeOf([refusal], [true], true)).toEqual([undefined, 1]);
  expect(await outcomeOf([refusal], [false], true)).toEqual([refusal, 1]);
  expect(await outcomeOf([refusal], [held], true)).toEqual([held, 1]);
  expect(await outcomeOf([refusal], [new RefusalError('You may not look')], true)).toEqual([refusal, 1]);
});
