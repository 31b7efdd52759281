/*
 * Holds the measured amount of code against the noted figures, and checks that an error reaches
 * the report before the app ends from it.
 */
import { measureMoments, moments, noted } from './how-much-runs';
import { expect, test } from './journey';

/**
 * For 1032 noted modules the limit is 1052.64, so 1052 pass and 1053 fail.
 */
const growthLimit = 1.02;

test('no more of the app runs than is written down', async ({ platform, start }) => {
  const sizes = await measureMoments(await start());
  for (const moment of moments) {
    for (const kind of ['modules', 'characters'] as const) {
      const limit = noted[platform][moment][kind] * growthLimit;
      const what = `${kind} until the ${moment}: phone/how-much-runs.ts says what to do`;
      expect.soft(sizes[moment][kind], what).toBeLessThanOrEqual(limit);
    }
  }
});

test('an error is reported before what reports it has run', async ({ start, expectedFailures }) => {
  // Without this pattern the `start` fixture would fail the test for the error it provokes.
  expectedFailures.push(/Too early/);
  const phone = await start();
  await phone.see('Login');
  phone.throwError('Too early');
  await phone.until(() => phone.failures.includes('The app reported Error: Too early'), 'a report');
  await phone.until(() => phone.failures.some((one) => /^The app ended.*Too early/.test(one)), 'the end of the app');
});
