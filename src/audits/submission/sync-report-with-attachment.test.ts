/*
 * Runs the synchronisation through its hook, as a screen would, and looks at what reaches the
 * server and what the phone holds afterwards. The tests set the answers of the HTTP client, the
 * result of an upload to cloud storage and the signed-in user; the use case between them does its
 * own work. A test fills the phone's cache, awaits `run` and compares the recorded calls with that
 * cache. Unless a test says otherwise, the server accepts what it gets and has a draft that is no
 * newer than the phone's.
 */
import { act, renderHook } from '@testing-library/react-native';

import { type CachedReport } from '@/audits/reports/cached-report';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { type Report } from '@/domain/report';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { files } from '@/platform/files';
import apiClient from '@/services/api/api-client';
import { type ApiResponse } from '@/services/api/http-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { putInStorage } from '@/services/files/cloud-storage';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore, RootStoreProvider } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { progressAtom, useSyncInProgressQuestionnaire } from './use-sync-in-progress-questionnaire';

jest.mock('@/platform/secure-store');
jest.mock('@/services/files/cloud-storage', () => ({ putInStorage: jest.fn() }));
// The hook throws when nobody is signed in. The `org` given here comes back in the cloud paths
// that the tests expect, as in `report/org/shop/photo/...`.
jest.mock('@/services/users/use-authed-user', () => ({ useAuthedUser: () => ({ data: { organizationID: 'org' } }) }));

const { client } = apiClient;
const get: jest.SpyInstance = jest.spyOn(client, 'get');
const put: jest.SpyInstance = jest.spyOn(client, 'put');
const patch: jest.SpyInstance = jest.spyOn(client, 'patch');
const post: jest.SpyInstance = jest.spyOn(client, 'post');
const accepted = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as ApiResponse<never>;
/**
 * A refusal is an answer too: the call resolves with `ok: false`. Only a missing answer rejects,
 * as in the last test, and the two count differently when the use case decides whether to go on.
 */
const refused = { ok: false, problem: 'CLIENT_ERROR', status: 400, data: { message: 'No' } } as ApiResponse<never>;

/**
 * Stands both in the reports kept here and in the server's default answer. With equal times the
 * phone's copy still goes out, so a test that wants a newer one on the server must say so.
 */
const begun = '2026-03-02T08:00:00.000Z';
const answered = (comment: string, photos: string[] = []) => [{ type: 'open' as const, comment, photos }];
const onPhone = (firebaseReportID: string) => reportService.getCache({ firebaseReportID })!;
/**
 * The given fields replace the defaults whole: `questions: []` leaves a report without any
 * answers, not with `typed`.
 */
const keep = (firebaseReportID: string, value: Partial<CachedReport> = {}) =>
  reportService.setCache({
    firebaseReportID,
    value: { site: 'shop', status: 'draft', datetimeUpdated: begun, questions: answered('typed'), ...value },
  });

/**
 * Rejects when the synchronisation does, so a test can await either outcome. The provider gives
 * the hook the same store that the tests read directly.
 */
const run = async (): Promise<void> => {
  const { result } = renderHook(useSyncInProgressQuestionnaire, { wrapper: RootStoreProvider });
  await act(result.current.syncInProgressQuestionnaire);
};
const pathsOf = ({ mock }: jest.SpyInstance) => mock.calls.map(([path]) => path.replace('/v1.0/reports/app/lite/', ''));

// Resetting drops the recorded calls along with the answers, so a count such as that of `get`
// concerns one test alone.
beforeEach(() => {
  storage.clear();
  lastSignedInUser.set('ana');
  get.mockReset().mockResolvedValue(accepted({ report: { datetimeUpdated: begun, status: 'draft' } }));
  put.mockReset().mockResolvedValue(accepted({}));
  patch.mockReset().mockResolvedValue(accepted({}));
  // Without an implementation the mock returns undefined, which the upload takes as success. Only
  // a throw makes a file fail.
  jest.mocked(putInStorage).mockReset();
});

// Of five reports the complete one is never chosen, which leaves a total of 4. The empty one has
// nothing to send and still counts as done, so it appears in the progress but not among the paths.
test('a refused report stops no other, and is not counted', async () => {
  await keep('one_report');
  await keep('submitted_report', { status: 'complete' });
  await keep('refused_report', { status: 'ready-to-upload' });
  await keep('empty_report', { questions: [] });
  await keep('last_report');
  put.mockImplementation(async (path) => (path.includes('refused') ? refused : accepted({})));
  const counts: number[][] = [];
  // Listens before the run starts, because the first entry, 0 of 4, comes from `onStarted`. Then
  // `one` gives 1, the refused report leaves it at 1, the empty one gives 2 and the last one 3.
  const stop = rootStateStore.sub(progressAtom, () => {
    const { uploadedReports, totalReports } = rootStateStore.get(progressAtom);
    counts.push([uploadedReports, totalReports]);
  });
  await expect(run()).rejects.toThrow('Reports failed to synchronise');
  stop();
  expect(pathsOf(put)).toEqual(['one', 'refused', 'last'].map((name) => `shop/${name}_report/update`));
  expect(counts).toEqual([0, 1, 1, 2, 3].map((uploaded) => [uploaded, 4]));
});

test('an audit that was begun without a network is checked in and arrives with its photo; a refused one stays here', async () => {
  const begin = async (scheduleID: string) => {
    const schedule = {
      scheduleID,
      questionnaireID: 'opening',
      siteID: 'shop',
      scheduledDate: '2026-03-02',
      scheduleType: 'scheduled',
    } as SiteScheduleDetail;
    const id = reportOfflineUseCase.generateOfflineReportID({ schedule });
    const photo = `shop/${id}/1.jpg`;
    await files.write(photo, '');
    const questions = answered(scheduleID, [photo]);
    await keep(id, { status: 'in-progress', schedule, coordinates: { latitude: 1, longitude: 2 }, questions });
    await reportService.updateCache({ firebaseReportID: id, value: { questions } });
    return id;
  };
  // Both audits differ in their schedule alone, and the answer to the check-in below goes by that.
  const late = await begin('late');
  const inTime = await begin('in-time');
  post.mockImplementation(async (_, { scheduleID }) => {
    const report = { questions: [], site: 'shop', status: 'draft', datetimeUpdated: begun };
    return scheduleID === 'late' ? refused : accepted({ firebaseReportID: 'new_report', report });
  });
  // Resolves although one check-in was refused: a `CheckInRefusal` is logged and passed over, and
  // doesn't join the failures.
  await run();
  // The photo was written under the offline ID. Its cloud path must have the ID that the server
  // gave at check-in.
  const stored = answered('in-time', ['report/org/shop/photo/new_report/1.jpg']);
  expect(put.mock.lastCall.slice(0, 2)).toMatchObject([
    '/v1.0/reports/app/lite/shop/new_report/update',
    { questions: stored },
  ]);
  // Nothing is left under the offline ID of the accepted audit. The refused one keeps its answers
  // and the local path of its photo.
  expect(onPhone(inTime)).toBeUndefined();
  expect(onPhone(late).questions).toEqual(answered('late', [`shop/${late}/1.jpg`]));
});

test("a team's section goes to the server's report, and one that nobody answered here stays", async () => {
  const section = (sectionIndex: number) =>
    ({ firebaseReportID: 'shop_the_report-9', auditType: 'team', sectionIndex }) as const;
  // `setCache` alone doesn't mark a section as entered, so both look like sections that the lobby
  // put there. The update of section 12 below is what makes it count as worked on.
  for (const index of [0, 12]) {
    await reportService.setCache({
      ...section(index),
      value: { site: 'shop', status: 'draft', questions: answered('') },
    });
  }
  await reportService.updateCache({ ...section(12), value: { questions: answered('typed') } });
  await run();
  expect(put).not.toHaveBeenCalled();
  // The site is split off at the first underscore only: `shop_the_report-9` becomes `shop` and
  // `the_report-9`.
  expect(pathsOf(patch)).toEqual(['shop/the_report-9/update-team-audit']);
  expect(patch.mock.lastCall[1]).toMatchObject({ sectionIdx: 12, questions: answered('typed') });
});

test('a file that is gone fails nothing; one that is still there does, and goes with the next attempt', async () => {
  const [first, second, gone] = ['1', '2', 'gone'].map((name) => `shop/one_report/${name}.jpg`) as [
    string,
    string,
    string,
  ];
  // Only two of the three photos are written. The third path has no file behind it, which is what
  // makes it gone.
  await files.write(first, '');
  await files.write(second, '');
  await keep('one_report', { questions: answered('', [first, second, gone]) });
  // The first photo arrives and changes the cached comment on its way; the second is refused by
  // the storage.
  jest.mocked(putInStorage).mockImplementation(async (path) => {
    if (path === second) throw new Error('storage/unauthorized');
    // The person goes on while the files are on their way.
    const questions = answered('typed meanwhile', [first, second, gone]);
    await reportService.updateCache({ firebaseReportID: 'one_report', value: { questions } });
  });
  await expect(run()).rejects.toThrow('Reports failed to synchronise');
  const stored = (name: string) => `report/org/shop/photo/one_report/${name}.jpg`;
  // What is sent is read after the uploads, so it has the later comment together with the new path
  // of the first photo. The other two keep their local paths.
  const expected = answered('typed meanwhile', [stored('1'), second, gone]);
  expect(put.mock.lastCall[1].questions).toEqual(expected);
  expect(onPhone('one_report').questions).toEqual(expected);

  jest.mocked(putInStorage).mockReset();
  // Resolves this time, since the only file that still fails is the one that is gone. The first
  // photo already has its cloud path and isn't uploaded again.
  await run();
  expect(jest.mocked(putInStorage).mock.calls).toEqual([[second, stored('2')]]);
  expect(put.mock.lastCall[1].questions[0].photos).toEqual([stored('1'), stored('2'), gone]);
});

// The first case has the same time as the phone's copy, so its status alone must stop the report.
// In the second the status would allow it, and only the later time stops it.
test.each<[string, Partial<Report>]>([
  ['was submitted, though the reply was lost', { status: 'complete', datetimeUpdated: begun }],
  ['was continued on another phone', { status: 'draft', datetimeUpdated: '2100-01-01T00:00:00.000Z' }],
])('a report that %s takes no more, and the phone keeps its own', async (_, report) => {
  await keep('one_report');
  get.mockResolvedValue(accepted({ report: { questions: answered('elsewhere'), ...report } }));
  await run();
  expect(put).not.toHaveBeenCalled();
  expect(onPhone('one_report').questions).toEqual(answered('typed'));
});

test('without a network nobody waits for each report', async () => {
  for (const name of ['a', 'b', 'c', 'd']) await keep(`${name}_report`);
  get.mockRejectedValue(new NoAnswerError('TIMEOUT_ERROR'));
  await expect(run()).rejects.toThrow('Reports failed to synchronise');
  // Two reports in a row without an answer end the loop, so `c` and `d` are never asked about.
  expect(get).toHaveBeenCalledTimes(2);
});
