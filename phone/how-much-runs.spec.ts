import { measureMoments, moments, noted } from './how-much-runs';
import { expect, test } from './journey';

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
