import { drawing } from './plain-views';

/** A line icon for the rows of long lists: paths on a square of 24 × 24, always in the same size and colour. */
export const lineSign = (size: number, stroke: string, ...paths: string[]) =>
  drawing({
    width: size,
    height: size,
    scale: 24,
    paths: paths.map((d) => ({ d, stroke, strokeWidth: 2, strokeLinecap: 'round', strokeLinejoin: 'round' })),
  });

// Lucide's (lucide.dev, ISC License).
export const mapPin =
  'M20 10c0 4.993-5.539 10.193-7.399 11.799a1 1 0 0 1-1.202 0C9.539 20.193 4 14.993 4 10a8 8 0 0 1 16 0M15 10a3 3 0 1 1-6 0a3 3 0 0 1 6 0';
