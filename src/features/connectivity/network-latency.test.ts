import { measureLatency } from './network-latency';

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

const loginPage = '\n<!DOCTYPE html><title>Welcome to our hotel</title>';

/** Replies after so many milliseconds; a slow one only when its request is aborted. */
function answer(delays: number[], body: string) {
  jest.spyOn(globalThis, 'fetch').mockImplementation((_address, init) => {
    const delay = delays.shift() ?? 0;
    return new Promise((resolve, reject) => {
      setTimeout(() => resolve({ ok: delay !== 50, text: async () => body } as Response), delay);
      init?.signal?.addEventListener('abort', () => reject(new Error('Aborted')));
    });
  });
}

test.each<[string, number[], number, string?]>([
  ['the slowest probe counts', [100, 450, 200], 450],
  ['a probe without an answer counts as slow', [120, 300, 60_000], 2500],
  ['so does a quick refusal', [100, 50, 100], 2500],
  ['a network that wants a sign-in is no good one', [100, 100, 100], 2500, loginPage],
])('%s', async (_, delays, latencyMs, body = '{"data":{"status":"ok"}}') => {
  answer(delays, body);
  const measurement = measureLatency();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await measurement).toEqual({ latencyMs });
  expect(fetch).toHaveBeenCalledTimes(3);
});
