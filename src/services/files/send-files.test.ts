import { sendFiles } from './send-files';

const names = Array.from({ length: 12 }, (_, index) => ({ name: index }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/** Each file takes the time, and what happens to it is up to `send`. */
async function run(time: number, send: (file: { name: number }) => string | undefined) {
  let [running, most] = [0, 0];
  const [onProgress, onFailure] = [jest.fn(), jest.fn()];
  const sending = sendFiles(names, {
    send: async (file) => {
      most = Math.max(most, ++running);
      await new Promise((resolve) => setTimeout(resolve, time));
      running -= 1;
      return send(file);
    },
    onProgress,
    onFailure,
  });
  await jest.advanceTimersByTimeAsync(12 * time);
  return { ...(await sending), most, onProgress, onFailure };
}

test('a few are sent at a time; one that is gone or refused stops no other, however long it takes', async () => {
  const { arrived, failed, most, onProgress } = await run(31_000, ({ name }) => {
    if (name === 9) throw new Error('Refused');
    return name === 2 ? undefined : `stored-${name}`;
  });
  expect(most).toBe(4);
  expect(failed).toEqual([
    { file: names[2], isGone: true },
    { file: names[9], isGone: false },
  ]);
  expect(arrived.get(names[11]!)).toBe('stored-11');
  expect(onProgress).toHaveBeenLastCalledWith(10, 12);
});

test.each([
  ['a dead line', 30_000, 4],
  ['an unwilling server', 1000, 12],
])('of %s the person hears as soon as it is clear', async (_, time, tried) => {
  const { failed, onFailure } = await run(time, () => {
    throw new Error('Not sent');
  });
  expect([failed.length, onFailure.mock.calls.length]).toEqual([12, tried]);
});
