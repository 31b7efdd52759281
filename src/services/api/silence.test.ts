import { endWhenSilent } from './silence';

/** A request of which nobody has heard yet. Given up, it ends as in browsers and on phones. */
class Request extends EventTarget {
  status = 0;
  hasEnded = false;

  constructor() {
    super();
    endWhenSilent(this as unknown as XMLHttpRequest, 30_000, () => this.end());
  }
  hear() {
    this.status = 200;
    this.dispatchEvent(new Event('progress'));
  }
  end() {
    this.hasEnded = true;
    this.status = 0;
    this.dispatchEvent(new Event('readystatechange'));
    this.dispatchEvent(new Event('loadend'));
  }
}

test('a request waits as long as those before it get something, and no longer', () => {
  jest.useFakeTimers();
  const [silent, slow, next, last] = [new Request(), new Request(), new Request(), new Request()];
  const ended = () => [silent, slow, next, last].map(({ hasEnded }) => hasEnded);
  jest.advanceTimersByTime(20_000);
  slow.hear();
  jest.advanceTimersByTime(29_000);
  expect(ended()).toEqual([true, false, false, false]);
  jest.advanceTimersByTime(1_000);
  expect(ended()).toEqual([true, true, true, true]);
});

test('a phone that slept waits for the answer anew', () => {
  jest.useFakeTimers();
  const request = new Request();
  jest.advanceTimersByTime(20_000);
  // An hour goes by in which no timer runs.
  jest.setSystemTime(Date.now() + 3_600_000);
  jest.advanceTimersByTime(39_000);
  expect(request.hasEnded).toBe(false);
  jest.advanceTimersByTime(1_000);
  expect(request.hasEnded).toBe(true);
});
