import { type FetchAhead } from './contracts';

/** Not every browser tells when it has nothing to do. */
const inPause = (work: () => void) =>
  'requestIdleCallback' in window ? requestIdleCallback(work, { timeout: 2_000 }) : setTimeout(work, 500);

export const fetchAhead: FetchAhead = (load) => {
  const bring = () => load().catch(() => addEventListener('online', bring, { once: true }));
  inPause(() => void bring());
};
