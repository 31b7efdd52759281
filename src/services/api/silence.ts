import { afterWaiting } from './patience';

/** What begins the wait of each open request anew, in the order in which they were sent. */
let waits: (() => void)[] = [];

/**
 * Gives a request up when nothing has come in for so many milliseconds. A slow line may take as long as it needs. Phones and
 * browsers send only a few requests at a time, so a byte of an earlier one is a sign for those behind it, too.
 */
export function endWhenSilent(request: XMLHttpRequest, milliseconds: number, giveUp: () => void): void {
  let cancel = () => {};
  const wait = () => {
    cancel();
    cancel = afterWaiting(milliseconds, giveUp);
  };
  const onSign = () => {
    // The end of a request that was given up or cut off is no sign: it has no status.
    if (request.status) waits.slice(waits.indexOf(wait)).forEach((begin) => begin());
  };
  wait();
  waits.push(wait);
  // The first tells of the answer's beginning, the second of all that follows. Phones send neither unless somebody listens.
  request.addEventListener('readystatechange', onSign);
  request.addEventListener('progress', onSign);
  request.addEventListener('loadend', () => {
    waits = waits.filter((one) => one !== wait);
    cancel();
  });
}
