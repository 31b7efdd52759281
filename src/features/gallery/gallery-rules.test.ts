/*
 * Pins the gallery's rules to worked examples: addresses, the days in force, headings, the joining
 * of pages, grid rows, ticking, download limits and failure texts. The functions are called
 * directly, without drawing a screen. Tests that depend on today set a fake clock, and the real
 * one is put back after each test.
 */
import { DownloadError } from '@/platform/download-error';
import { NoAnswerError } from '@/services/api/no-answer-error';

import { type GalleryAttachment, getGalleryThumbnailUrl } from './data/attachments';
import { getDays } from './data/gallery-params';
import { joinPages } from './data/gallery-queries';
import { queryText } from './data/gallery-repository';
import { failureOf, isBeyondLimits, requestOf } from './download/gallery-download';
import { followPicture, getGridRows, type GridRow } from './grid/grid-rows';
import { getSectionLabel } from './grid/section-label';
import { countAttachments, type Selection, tickedOf, toggleAttachment, toggleGroup } from './library/selection';
import { startCase } from './listing/start-case';

const MiB = 1024 * 1024;

/**
 * The cast lets a test name just the fields that its rule reads; another field would be undefined.
 */
const picture = (id: string, more: Partial<GalleryAttachment> = {}) => ({ id, ...more }) as GalleryAttachment;

afterEach(() => jest.useRealTimers());

test('an address is written as the services read it', () => {
  const filter = { type: ['video'], siteID: ["a'b", 'c d'], search: '', page: 2, auditors: undefined, deptIDs: null };
  // Keys come in alphabetical order, lists get an index in brackets and undefined is dropped,
  // while null leaves a bare key. The apostrophe must become %27, which encodeURIComponent alone
  // doesn't do.
  expect(queryText(filter)).toBe('deptIDs&page=2&search=&siteID[0]=a%27b&siteID[1]=c%20d&type[0]=video');
  expect(getGalleryThumbnailUrl({ thumbnailPath: '', attachmentPath: 'a/b.jpg' }, 129.5)).toMatch(
    /\/a\/b\.jpg\?h=129\.5%&129\.5%&q=60$/,
  );
});

test.each([
  ['nothing chosen', {}, '2026-12-16', '2026-12-23'],
  ['a range', { startDate: '2026-11-01', endDate: '2026-11-05' }, '2026-11-01', '2026-11-05'],
  ['one day alone', { startDate: '2026-11-01' }, '2026-11-01', '2026-11-01'],
  ['only an end', { endDate: '2026-11-08' }, '2026-11-01', '2026-11-08'],
])('the days in force with %s', (_, filter, startDate, endDate) => {
  // Months count from 0, so this is 23 December. Without a choice the range starts seven days
  // before today, and with only an end, seven days before that: 8 November gives 1 November.
  jest.useFakeTimers({ now: new Date(2026, 11, 23, 15) });
  expect(getDays(filter)).toEqual({ startDate, endDate });
});

test.each([
  ['2026-07-15', 'Today'],
  ['2026-07-14', 'Yesterday'],
  ['2026-07-08', 'Wednesday'],
  ['2026-07-07', 'July 7'],
  ['2025-12-31', 'December 31, 2025'],
])('%s is called "%s"', (day, label) => {
  // On Wednesday 15 July, the 8th is seven days back and still goes by its weekday; the 7th is
  // eight back and gets a date.
  jest.useFakeTimers({ now: new Date(2026, 6, 15, 15) });
  expect(getSectionLabel(day)).toBe(label);
});

test('yesterday may have been another year', () => {
  jest.useFakeTimers({ now: new Date(2027, 0, 2, 9) });
  // 31 December is two days back, yet gets its full date instead of a weekday because it lies in
  // another year.
  expect(['2027-01-01', '2026-12-31'].map(getSectionLabel)).toEqual(['Yesterday', 'December 31, 2026']);
});

// Hyphens and changes of case split words, while "ID" stays whole and letters outside ASCII aren't
// broken up.
test.each([
  ['north-east outlet', 'North East Outlet'],
  ['issueID', 'Issue ID'],
  ['05 Mar 2024', '05 Mar 2024'],
  ['Café Sudirman', 'Café Sudirman'],
  ['카페 연남', '카페 연남'],
])('"%s" is headed "%s"', (title, heading) => expect(startCase(title)).toBe(heading));

test('a day that goes on with the next page is one section, and nothing in it comes twice', () => {
  const groups = joinPages([
    { results: { '2026-12-23': [picture('a')], '2026-12-22': [picture('b'), picture('c')] } },
    { results: { '2026-12-22': [picture('c'), picture('d')] } },
  ]);
  expect(groups.map(({ attachments }) => attachments.map(({ id }) => id))).toEqual([['a'], ['b', 'c', 'd']]);
  // Plain objects inherit a `constructor`, so a group of that name must not be taken for one
  // already there.
  expect(joinPages([{ results: { constructor: [picture('a')] } }])).toMatchObject([{ key: 'constructor' }]);

  // A collapsed section keeps its header and loses its tiles; the three pictures of the other fill
  // rows of 2 and 1.
  const rows = getGridRows(groups, { tilesPerRow: 2, hasHeaders: true, collapsed: new Set(['2026-12-23']) });
  expect(rows.map((row) => (row.kind === 'header' ? row.key : row.attachments.length))).toEqual([
    '2026-12-23',
    '2026-12-22',
    2,
    1,
  ]);
});

test('a ticked day is asked for as this phone calls it, in whatever zone the server writes it', () => {
  // 23:30 at -08:00 is 07:30 UTC on the 5th, so the first expected day needs a test machine at
  // UTC-7 or further east.
  const days = ['2026-03-04T23:30:00-08:00', '2026-03-04 12:15'].map((submittedDate) => picture('', { submittedDate }));
  expect(requestOf(days, 'months')).toEqual({ days: ['2026-03-05', '2026-03-04'] });
});

test('tiles of another size begin with the picture that was at the top', () => {
  const groups = joinPages([
    { results: { today: [...'abcdefgh'].map((id) => picture(id)), yesterday: [picture('i')] } },
  ]);
  const drawnIn = (tilesPerRow: number) => ({
    rows: getGridRows(groups, { tilesPerRow, hasHeaders: true, collapsed: new Set() }),
    // Tiles are 30 high in twos and 20 in threes, so "e" moves from the row at 70 to the one at
    // 30.
    heightOf: (row: GridRow) => (row.kind === 'header' ? 10 : 60 / tilesPerRow),
  });
  // In twos, "e" and "f" are the third row below the header.
  expect(followPicture(10 + 2 * 30 + 5, drawnIn(2), drawnIn(3))).toBe(10 + 20);
  // Offset 135 lies in the header of the second section, which starts at 130 in twos and at 70 in
  // threes.
  expect(followPicture(10 + 4 * 30 + 5, drawnIn(2), drawnIn(3))).toBe(10 + 3 * 20);
  expect(followPicture(0, drawnIn(2), drawnIn(3))).toBe(0);
});

test('a ticked section counts each picture once, and tells when one was taken out', () => {
  const [first, second] = [picture('a', { noOfAttachments: 12 }), picture('b', { noOfAttachments: 3 })];
  const month = { key: 'December 2026', attachments: [first, second] };
  let selection: Selection = { attachments: new Map(), groups: new Set() };
  selection = toggleAttachment(selection, first);
  // Ticking one picture doesn't tick its section, hence 'none' beside a count of 12.
  expect([tickedOf(selection, month), countAttachments(selection)]).toEqual(['none', 12]);
  selection = toggleGroup(selection, month);
  expect([tickedOf(selection, month), countAttachments(selection)]).toEqual(['all', 15]);
  selection = toggleAttachment(selection, second);
  expect([tickedOf(selection, month), countAttachments(selection)]).toEqual(['some', 12]);
  // A section ticked in part is cleared by the next toggle, not filled up, so "a" goes too.
  selection = toggleGroup(selection, month);
  expect([tickedOf(selection, month), selection.attachments.size]).toEqual(['none', 0]);
});

const many = (count: number, fileSize: number) =>
  Array.from({ length: count }, (_, id) => picture(`${id}`, { fileSize }));

// Both limits are inclusive: 15 items pass, and so do exactly 30 MiB. Fifteen times 2,000,000 is
// 30,000,000 bytes, below the 31,457,280 allowed. A site counts as size 0, and a year is refused
// whatever its size.
test.each([
  ['15 pictures of 2 MB', many(15, 2_000_000), 'all', false],
  ['16 small ones', many(16, 1), 'all', true],
  ['one of exactly 30 MiB', many(1, 30 * MiB), 'all', false],
  ['one a byte larger', many(1, 30 * MiB + 1), 'all', true],
  ['a site whose first picture is large', many(1, 40 * MiB), 'sites', false],
  ['a year', many(1, 1), 'years', true],
] as const)('the limits of a download: %s', (_, attachments, selected, isBeyond) => {
  expect(isBeyondLimits(attachments, selected)).toBe(isBeyond);
});

// The order of the checks shows here: the service's own reason wins over the status, and a cause
// of `NoAnswerError` over the words of the message. "Session ended" matches by `session`; "Not
// today" matches no pattern and gets the general reason.
test.each([
  ['the line breaks', new DownloadError('network', ''), { reason: 'networkError' }],
  ['no room is left', new DownloadError('storage', ''), { reason: 'storageError' }],
  ['the archive is damaged', new DownloadError('archive', ''), { reason: 'zipError' }],
  ['a phone is refused', new DownloadError('refused', '', { status: 403 }), { reason: 'authError' }],
  ['the service is down', new DownloadError('refused', '', { status: 502 }), { reason: 'genericError' }],
  ['the service says why', new DownloadError('refused', '', { status: 404, reason: 'Gone' }), { text: 'Gone' }],
  [
    'no token comes without a network',
    new Error('Failed to get JWT token: ', { cause: new NoAnswerError('NETWORK_ERROR') }),
    { reason: 'networkError' },
  ],
  ['no token is given', new Error('Failed to get JWT token: Session ended'), { reason: 'authError' }],
  ['nobody knows', new Error('Failed to get JWT token: Not today'), { reason: 'genericError' }],
])('what is said when %s', (_, error, failure) => expect(failureOf(error)).toEqual(failure));
