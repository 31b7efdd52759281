import { onlineManager } from '@tanstack/react-query';

import { files } from '@/platform/files';

import { CHUNK_SIZE, sendInPieces } from './piece-upload';

jest.mock('@/platform/life-cycle', () => ({ isAppActive: () => true, onAppActiveChange: () => () => {} }));

/** A status, or what becomes of a request that gets none. */
type Answer = number | 'lost' | 'stalled' | 'login page';

/** The far end: it answers each piece as `answer` says, and remembers what it was sent. */
class FarEnd {
  static answer: (range: string, attempt: number) => Answer;
  static ranges: string[] = [];
  static aborted = 0;
  static open = 0;
  static mostOpen = 0;
  status = 0;
  responseText = '';
  upload: { onprogress?: (event: { loaded: number }) => void } = {};
  onload?: () => void;
  onerror?: () => void;
  onabort?: () => void;
  private range = '';
  private isOpen = false;

  open() {}
  setRequestHeader(name: string, value: string) {
    if (name === 'Content-Range') this.range = value;
  }
  send(content: Uint8Array) {
    this.isOpen = true;
    FarEnd.mostOpen = Math.max(FarEnd.mostOpen, ++FarEnd.open);
    FarEnd.ranges.push(this.range);
    const attempt = FarEnd.ranges.filter((range) => range === this.range).length;
    const answer = FarEnd.answer(this.range, attempt);
    if (answer === 'stalled') return;
    setTimeout(() => {
      if (!this.isOpen) return;
      this.close();
      this.upload.onprogress?.({ loaded: content.length });
      if (answer === 'lost') return this.onerror?.();
      if (answer === 'login page') this.responseText = '<html>Sign in to this network</html>';
      this.status = answer === 'login page' ? 200 : answer;
      this.onload?.();
    }, 10);
  }
  abort() {
    if (!this.isOpen) return;
    FarEnd.aborted += 1;
    this.close();
    this.onabort?.();
  }
  private close() {
    this.isOpen = false;
    FarEnd.open -= 1;
  }
}

const size = 5 * CHUNK_SIZE + 1;
const file = { path: 'a.pdf', name: 'a.pdf', type: 'application/pdf', size };
const first = `bytes 0-${CHUNK_SIZE - 1}/${size}`;
const last = `bytes ${size - 1}-${size - 1}/${size}`;
const taken = (range: string) => (range === last ? 200 : 308);

beforeEach(() => {
  jest.useFakeTimers();
  Object.assign(FarEnd, { ranges: [], aborted: 0, open: 0, mostOpen: 0, answer: taken });
  globalThis.XMLHttpRequest = FarEnd as unknown as typeof XMLHttpRequest;
  jest.spyOn(files, 'part').mockImplementation(async (_, _start, length) => new Uint8Array(length));
});
afterEach(() => jest.useRealTimers());

function start(cancelled = new AbortController().signal, sent = file) {
  const progress: number[] = [];
  const outcome = sendInPieces('address', sent, { cancelled, onProgress: (each) => progress.push(each) }).then(
    () => 'arrived',
    () => 'failed',
  );
  return { progress, outcome };
}

test('two files share four places, and their pieces cover each of them', async () => {
  const [one, other] = [start(), start()];
  await jest.advanceTimersByTimeAsync(1_000);
  expect(await Promise.all([one.outcome, other.outcome])).toEqual(['arrived', 'arrived']);
  expect(FarEnd.mostOpen).toBe(4);
  expect(FarEnd.ranges.slice(0, 1)).toEqual([first]);
  expect(new Set(FarEnd.ranges).size).toBe(6);
  expect(one.progress.at(-1)).toBe(100);
});

test('an empty file arrives', async () => {
  FarEnd.answer = () => 200;
  const { outcome, progress } = start(undefined, { ...file, size: 0 });
  await jest.advanceTimersByTimeAsync(1_000);
  expect(await outcome).toBe('arrived');
  expect(FarEnd.ranges).toEqual(['bytes */0']);
  expect(progress.at(-1)).toBe(100);
});

test.each<[string, Answer]>([
  ['gets no answer', 'lost'],
  ['gets none in Firefox, and counts as loaded', 0],
  ['is answered 503', 503],
  ['is answered 429', 429],
  ['does not move for a minute', 'stalled'],
  ['never gets past the network', 'login page'],
])('a piece that %s goes again', async (_, answer) => {
  FarEnd.answer = (range, attempt) => (range === first && attempt === 1 ? answer : taken(range));
  const { outcome } = start();
  await jest.advanceTimersByTimeAsync(65_000);
  expect(await outcome).toBe('arrived');
  expect(FarEnd.ranges).toHaveLength(7);
});

test('a refused piece ends the upload at once, and the pieces beside it', async () => {
  FarEnd.answer = (range) => (range === first ? 403 : 'stalled');
  const { outcome } = start();
  await jest.advanceTimersByTimeAsync(20);
  expect(await outcome).toBe('failed');
  expect(FarEnd.ranges).toHaveLength(4);
  expect(FarEnd.aborted).toBe(3);
  // Their places are free again.
  FarEnd.answer = taken;
  const next = start();
  await jest.advanceTimersByTimeAsync(1_000);
  expect(await next.outcome).toBe('arrived');
});

test('a line that stays dead fails after half a minute; an absent network is waited for', async () => {
  FarEnd.answer = () => 'lost';
  const dead = start();
  await jest.advanceTimersByTimeAsync(31_000);
  expect(await dead.outcome).toBe('failed');

  onlineManager.setOnline(false);
  const waiting = start();
  await jest.advanceTimersByTimeAsync(600_000);
  FarEnd.answer = taken;
  onlineManager.setOnline(true);
  await jest.advanceTimersByTimeAsync(1_000);
  expect(await waiting.outcome).toBe('arrived');
});

test('an upload of which no answer says that the file is whole has failed', async () => {
  FarEnd.answer = () => 308;
  const { outcome } = start();
  await jest.advanceTimersByTimeAsync(1_000);
  expect(await outcome).toBe('failed');
});

test('whoever cancels it ends what is on its way', async () => {
  FarEnd.answer = () => 'stalled';
  const session = new AbortController();
  const { outcome } = start(session.signal);
  await jest.advanceTimersByTimeAsync(20);
  session.abort();
  await jest.advanceTimersByTimeAsync(20);
  expect(await outcome).toBe('failed');
  expect(FarEnd.open).toBe(0);
});
