/*
 * Exercises how `getLatestReport` picks among copies that may be undefined, and which of the
 * phone's entries survive when the server's copy wins. The builders give the phone's copies a
 * `totalAnswered` of 2 and the server's a 1, so that number tells which one was picked. The
 * fingerprint tests belong here because `unanswered` saves are kept only as fingerprints.
 */
import { type CachedReport } from './cached-report';
import { getLatestReport } from './latest-report';
import { getFingerprint } from './same-content';

const at = (hour: number) => `2026-03-02T${String(hour).padStart(2, '0')}:00:00.000Z`;
const report = (totalAnswered: number, hour: number, more: Partial<CachedReport> = {}): CachedReport => ({
  questions: [],
  totalAnswered,
  datetimeUpdated: at(hour),
  ...more,
});
const onPhone = (hour: number, phoneTimes: CachedReport['phoneTimes'], more: Partial<CachedReport> = {}) =>
  report(2, hour, { phoneTimes, ...more });

// The last column is the winner's `totalAnswered`. With `serverUpdatedAt` at 9, a server copy of 9
// is the phone's own save, so the phone wins although it was entered at 8; a server copy of 10 is
// somebody else's, and wins.
test.each([
  ['the only one', [undefined, onPhone(8, {})], 2],
  ['the later one', [report(1, 9), onPhone(8, {})], 1],
  ["the server's of equal ones", [report(1, 8), onPhone(8, {})], 1],
  ['what was entered after the last whole save', [report(1, 9), onPhone(8, { enteredAt: at(10) })], 2],
  ["the phone's after its own save", [report(1, 9), onPhone(8, { enteredAt: at(8), serverUpdatedAt: at(9) })], 2],
  [
    "the phone's, where a reply to a later save has overtaken",
    [report(1, 8), onPhone(7, { serverUpdatedAt: at(9) })],
    2,
  ],
  [
    "the phone's, where the server has left out the questions",
    [report(1, 9), onPhone(8, {}, { questions: [{ type: 'open', answer: 'yes' }] })],
    2,
  ],
  ["another device's save after that", [report(1, 10), onPhone(8, { enteredAt: at(8), serverUpdatedAt: at(9) })], 1],
])('the latest copy is %s', (_, copies, totalAnswered) => {
  expect(getLatestReport(copies).totalAnswered).toBe(totalAnswered);
});

test('a save whose reply was lost is not taken for the work of another device', () => {
  const sent = { type: 'open', answer: 'sent', photos: ['a.jpg', 'b.jpg'] } as const;
  // The server fills in its own fields, in its own order.
  const server = {
    ...report(1, 9),
    questions: [{ comment: '', photos: [...sent.photos], answer: 'sent', type: 'open' as const }],
  };
  // The first of these must match the server's copy despite its extra empty `comment` and its
  // other order of keys.
  const unanswered = [
    { ...sent, photos: [...sent.photos] },
    { type: 'open', answer: 'typed at 8' },
  ].map((question) => getFingerprint([question]));
  // Equals neither unanswered save, so the phone holds newer work than what arrived.
  const questions = [{ type: 'open' as const, answer: 'typed since' }];
  const phone = onPhone(8, { enteredAt: at(8), serverUpdatedAt: at(7), unanswered }, { questions });
  expect(getLatestReport([server, phone]).totalAnswered).toBe(2);
  const foreign = { ...server, questions: [{ type: 'open' as const, answer: 'foreign' }] };
  expect(getLatestReport([foreign, phone]).totalAnswered).toBe(1);
});

test('answers keep the fingerprint that phones have stored of them', () => {
  const conditionalQuestion = { conditions: { 'red-flag': [{ type: 'open' }] } };
  const questions = [
    { type: 'open', comment: 'a', photos: [], answer: undefined },
    { type: 'binary', answer: 'green-flag', conditionalQuestion },
  ];
  // Literal values, because phones compare new fingerprints with stored ones: another result would
  // make saved answers look changed.
  expect(getFingerprint(questions)).toBe('139-2465782887-3071134925');
  expect([getFingerprint([]), getFingerprint(undefined)]).toEqual(['2-2914-1575045396', '0-0-0']);
});

test('two answers have two fingerprints', () => {
  // "Aa" and "BB" collide in the common times-31 string hash: 65 × 31 + 97 = 66 × 31 + 66 = 2112.
  expect(getFingerprint('Shelf Aa')).not.toBe(getFingerprint('Shelf BB'));
});

test("what only the phone can have stays when the server's copy is later", () => {
  const signature = (name: string, path: string) => ({ name, position: '', path, isSigned: path !== '' });
  const ana = { email: 'ana@demo.test', enabled: true, setByAdmin: false, status: 'unsent' } as const;
  const entered = {
    emailTargets: [ana],
    checkInAt: at(7),
    datetimeOut: at(8),
    isPendingUpload: true,
  };
  const phone = onPhone(8, {}, { ...entered, signatures: [signature('Ana', 'a.png'), signature('', '')] });
  const server = report(1, 9, {
    signatures: [signature('', ''), signature('Ben', 'b.png')],
    selfieSignatures: [{ title: 'Manager', path: '' }],
    emailTargets: [],
  });
  // Signatures merge slot by slot: Ana's comes from the phone, Ben's from the server, as the
  // phone's second slot has no path. The phone's `phoneTimes` must not come along.
  expect(getLatestReport([server, phone])).toEqual({
    ...server,
    ...entered,
    signatures: [signature('Ana', 'a.png'), signature('Ben', 'b.png')],
  });
});

test('no copy at all is an error', () => expect(() => getLatestReport([undefined])).toThrow('No reports available'));
