import { stepZoom } from './pinch-zoom';

const pinch = (value: number, ...scales: number[]) => scales.reduce(stepZoom, { value, reference: 0 }).value;

test.each([
  ['a small spread does nothing', 0, [1.1, 1.19], 0],
  ['each fifth of spread is a step in', 0, [1.2, 1.3, 1.4], 0.2],
  ['each tenth of pinching is a step out', 0.5, [0.9, 0.85, 0.8], 0.3],
  ['going back from a spread is a step out', 0.5, [1.4, 1.2], 0.5],
  ['it ends at both ends', 0.9, [1.2, 1.4, 1.6], 1],
  ['and at the other', 0.1, [0.9, 0.8, 0.7], 0],
])('%s', (_, value, scales, result) => expect(pinch(value, ...scales)).toBeCloseTo(result));
