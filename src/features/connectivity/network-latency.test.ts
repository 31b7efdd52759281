import { measureLatency } from './network-latency';

beforeEach(() => jest.useFakeTimers());
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

/** Replies after so many milliseconds; a slow one only when its request is aborted. */
function answer(...delays: number[]) {
  jest.spyOn(globalThis, 'fetch').mockImplementation((_address, init) => {
    const delay = delays.shift() ?? 0;
    return new Promise((resolve, reject) => {
      setTimeout(() => resolve({ ok: delay !== 50 } as Response), delay);
      init?.signal?.addEventListener('abort', () => reject(new Error('Aborted')));
    });
  });
}

test.each([
  ['the slowest probe counts', [100, 450, 200], 450],
  ['a probe without an answer counts as slow', [120, 300, 60_000], 2500],
  ['so does a quick refusal', [100, 50, 100], 2500],
])('%s', async (_, delays, latencyMs) => {
  answer(...delays);
  const measurement = measureLatency();
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await measurement).toEqual({ latencyMs });
  expect(fetch).toHaveBeenCalledTimes(3);
});
