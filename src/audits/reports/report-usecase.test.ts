import { StorageKey } from '@/audits/reports/storage-key';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { type StartCheckInReportParams } from '@/audits/schedules/schedule-repository';
import { type Question } from '@/domain/question';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { type ScheduleDetailTypes } from '@/domain/schedule-types';
import * as deviceClock from '@/platform/device-clock';
import apiClient from '@/services/api/api-client';
import { type ApiResponse } from '@/services/api/http-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { type CachedReport } from './cached-report';
import { questionnaireRepository } from './questionnaire-repository';
import { reportOfflineUseCase } from './report-offline-usecase';
import { saveInTurn } from './report-saves';
import { reportService } from './report-service';
import { reportUsecase } from './report-usecase';

jest.mock('@/platform/secure-store');

const { client } = apiClient;
const accepted = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as ApiResponse<never>;
const refused = (data: object) => ({ ok: false, problem: 'CLIENT_ERROR', status: 403, data }) as ApiResponse<never>;

const schedule: SiteScheduleDetail = {
  scheduleID: 'daily',
  questionnaireID: 'opening',
  siteID: 'shop',
  scheduledDate: '2026-03-02',
  scheduleType: 'scheduled',
  status: 'not-started',
  siteTimezone: 'Asia/Jakarta',
  siteCoordinates: { latitude: -6.2, longitude: 106.8 },
  signatures: 2,
};
const atSite = { coordinates: schedule.siteCoordinates, date: '2026-03-02', type: 'scheduled' };
const startCheckInReportParams = atSite as StartCheckInReportParams;
const organization = { geoPrecision: 'low' };

const answered = (answer: string): Question[] => [{ type: 'open', answer }];
const at = (hour: number) => `2026-03-02T0${hour}:00:00.000Z`;
const draft = { questions: answered(''), status: 'draft', site: 'shop', datetimeUpdated: at(3) };
const onPhone = (firebaseReportID: string) => reportService.getCache({ firebaseReportID });
const keep = (firebaseReportID: string, value: Partial<CachedReport>) =>
  reportService.setCache({ firebaseReportID, value: { questions: answered('typed'), ...value } });

const checkIn = (row: Partial<SiteScheduleDetail> = {}, isOfflineMode = false) =>
  reportUsecase.startCheckInReport({
    startCheckInReportParams,
    schedule: { ...schedule, ...row },
    organization,
    isOfflineMode,
  });

let post: jest.SpyInstance;
let put: jest.SpyInstance;

beforeEach(() => {
  jest.restoreAllMocks();
  jest.useFakeTimers({ now: new Date(at(4)) });
  storage.clear();
  lastSignedInUser.set('ana');
  const reply = { firebaseReportID: 'one_report', reportID: 'one_report', siteID: 'shop', report: draft };
  post = jest.spyOn(client, 'post').mockResolvedValue(accepted(reply));
  put = jest.spyOn(client, 'put').mockResolvedValue(accepted(draft));
});

describe('with a network', () => {
  test('the report is on the phone with its schedule, which names it', async () => {
    scheduleOfflineRepository.saveActiveSchedule(
      { startDate: '2026-03-02', endDate: '2026-03-02' },
      { details: [{ date: '2026-03-02', schedules: { allSchedules: [schedule] } }] },
    );
    expect(await checkIn()).toMatchObject({ firebaseReportID: 'one_report', siteID: 'shop' });
    expect(post.mock.calls).toEqual([
      ['/v1.0/schedules/lite/check-in-report', startCheckInReportParams, expect.anything()],
    ]);
    expect(onPhone('one_report')).toMatchObject({
      ...draft,
      datetimeUpdated: at(4),
      schedule: { firebaseReportID: 'one_report' },
    });

    // The network goes before the day is fetched again.
    const [row] = scheduleOfflineRepository.getActiveSchedule({ startDate: '2026-03-02', endDate: '2026-03-02' });
    expect((await checkIn(row, true)).reportID).toBe('one_report');
  });

  test.each([
    [refused({ message: 'Too early', error: 'x' }), 'Too early'],
    [refused({ error: 'Closed' }), 'Closed'],
    [refused({}), 'Failed to start report'],
    [accepted({ report: draft }), 'Failed to start report. Unable to get report ID'],
  ])('a refusal %# says why', async (reply, reason) => {
    post.mockResolvedValue(reply);
    await expect(checkIn()).rejects.toThrow(reason);
  });

  test("a report that can't be kept is no check-in", async () => {
    jest.spyOn(storage, 'settled').mockRejectedValue(new Error('No room'));
    await expect(checkIn()).rejects.toThrow('No room');
  });

  test.each([
    [at(2), ''],
    [at(3), ''],
    [at(5), 'typed'],
  ])('a copy of %s on the phone competes with that of the server', async (datetimeUpdated, answer) => {
    jest.setSystemTime(new Date(datetimeUpdated));
    await keep('one_report', { datetimeUpdated: at(1) });
    const { report } = await checkIn();
    expect(report!.questions).toEqual(answered(answer));
    expect(put.mock.lastCall![1].questions).toEqual(answered(answer));
    expect(onPhone('one_report')).toMatchObject({ questions: answered(answer), schedule: { scheduleID: 'daily' } });
  });

  test('what was typed while a save lost its reply stays', async () => {
    await checkIn();
    const save = (answer: string) =>
      questionnaireRepository.updateQuestionnaire({
        ...{ siteID: 'shop', firebaseReportID: 'one_report' },
        payload: { questions: answered(answer) },
      });
    put.mockRejectedValueOnce(new Error('Network connection failed'));
    const failed = save('sent');
    await reportService.updateCache({ firebaseReportID: 'one_report', value: { questions: answered('typed') } });
    await expect(failed).rejects.toThrow();
    // The server's clock was later when the save arrived.
    const report = { ...draft, questions: answered('sent'), datetimeUpdated: at(5) };
    post.mockResolvedValue(accepted({ firebaseReportID: 'one_report', siteID: 'shop', report }));
    expect((await checkIn()).report!.questions).toEqual(answered('typed'));
  });

  test.each([
    ['what was typed since the last save goes on', 'typed', 'opening-1', 'typed'],
    ['what the reset has thrown away stays away', 'sent', 'opening-1', ''],
    ['another version begins blank', 'typed', 'opening-2', ''],
  ])('after a reset on another phone %s', async (_, answer, questionnaire, expected) => {
    const begin = (firebaseReportID: string, of: string) => {
      const report = { ...draft, questionnaire: of };
      post.mockResolvedValue(accepted({ firebaseReportID, siteID: 'shop', report }));
      return checkIn();
    };
    await begin('one_report', 'opening-1');
    const saved = { questions: answered('sent') };
    await reportService.updateCache({ firebaseReportID: 'one_report', value: saved });
    await questionnaireRepository.updateQuestionnaire({
      siteID: 'shop',
      firebaseReportID: 'one_report',
      payload: saved,
    });
    await reportService.updateCache({ firebaseReportID: 'one_report', value: { questions: answered(answer) } });

    expect((await begin('other_report', questionnaire)).report!.questions).toEqual(answered(expected));
    expect(onPhone('other_report')!.questions).toEqual(answered(expected));
  });

  test('it waits for a save of the same report', async () => {
    let arrive = () => undefined as void;
    void saveInTurn('one_report', () => new Promise<void>((resolve) => (arrive = resolve)));
    const started = checkIn({ firebaseReportID: 'one_report' });
    await jest.advanceTimersByTimeAsync(0);
    expect(post).not.toHaveBeenCalled();
    arrive();
    await started;
    expect(post).toHaveBeenCalledTimes(1);
  });
});

describe('without a network', () => {
  const offlineID = reportOfflineUseCase.generateOfflineReportID({ schedule });
  const questionnaire = { questionnaireID: 'opening-2', title: 'Opening', questions: answered('') };

  beforeEach(() => {
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES_MAP, JSON.stringify({ opening: 'opening-2' }));
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES, JSON.stringify({ 'opening-2': questionnaire }));
  });
  afterEach(() => expect(post).not.toHaveBeenCalled());

  test('a report begins with the downloaded questionnaire, once', async () => {
    const { report, ...ids } = await checkIn({}, true);
    expect(ids).toEqual({ reportID: offlineID, scheduleID: 'daily', siteID: 'shop' });
    expect(report).toMatchObject({
      questionnaire: 'opening-2',
      questionnaireName: 'Opening',
      coordinates: atSite.coordinates,
    });
    expect(report!.signatures).toHaveLength(2);

    await reportService.updateCache({ firebaseReportID: offlineID, value: { questions: answered('typed') } });
    const before = onPhone(offlineID);
    jest.advanceTimersByTime(60_000);
    await checkIn({}, true);
    expect(onPhone(offlineID)).toEqual(before);
  });

  test("a report of the server goes on from the phone's copy, and never from a blank one", async () => {
    await expect(checkIn({ firebaseReportID: 'one_report' }, true)).rejects.toThrow('Failed to get offline report');
    storage.remove(StorageKey.OFFLINE_QUESTIONNAIRES);
    await keep('one_report', {});
    expect((await checkIn({ firebaseReportID: 'one_report' }, true)).report!.questions).toEqual(answered('typed'));
  });

  test.each<[ScheduleDetailTypes, object]>([
    ['adhoc', { reportID: expect.stringMatching(/^offline-report-/), report: { questions: answered('') } }],
    ['scheduled', { reportID: 'one_report', report: { questions: answered('typed') } }],
  ])('after a submission whose reply was lost, an %s audit begins with %j', async (scheduleType, begun) => {
    await keep('one_report', { schedule: { ...schedule, scheduleType } });
    post.mockRejectedValue(new Error('Network connection failed'));
    const submission = { siteID: 'shop', firebaseReportID: 'one_report', payload: {} };
    await expect(questionnaireRepository.submitQuestionnaire(submission)).rejects.toThrow();
    post.mockClear();
    expect(await checkIn({ scheduleType }, true)).toMatchObject(begun);
  });

  const window = { startTime: 8 * 60, endTime: 10 * 60, enforceCheckIn: true, enforceCheckOut: true };
  test.each<[string, string | undefined, string, Partial<SiteScheduleDetail>]>([
    ['without the questionnaire', 'Offline Questionnaire is not found', '09:00', { questionnaireID: 'closing' }],
    ['far away', 'You are outside the site radius', '09:00', { siteCoordinates: { latitude: 0, longitude: 0 } }],
    ['too early', 'You are 1 hour 30 minutes early for check-in.', '06:30', window],
    ['at the first moment', undefined, '08:00', window],
    ['too late', 'You are 2 hours 1 minute late for check-in.', '10:01', window],
    ['late, when only the beginning counts', undefined, '10:01', { ...window, enforceCheckOut: false }],
    ['adhoc', undefined, '06:30', { ...window, scheduleType: 'adhoc' }],
    ['by the clocks of Jakarta, when the site has none', undefined, '09:00', { ...window, siteTimezone: undefined }],
  ])('a check-in %s: %s', async (_, reason, time, row) => {
    jest.setSystemTime(new Date(`2026-03-02T${time}:00+07:00`));
    const started = checkIn(row, true);
    await (reason ? expect(started).rejects.toThrow(reason) : started);
  });

  const end = { startTime: 8 * 60, endTime: 10 * 60, enforceCheckOut: true };
  test.each<[string, string | undefined, string, Partial<SiteScheduleDetail>]>([
    ['at the last moment', undefined, '10:00:00', end],
    ['after it', 'Past the check-out time', '10:00:01', end],
    ['after it, when nobody minds', undefined, '10:00:01', { ...end, enforceCheckOut: false }],
    ['after it, adhoc', undefined, '10:00:01', { ...end, scheduleType: 'adhoc' }],
    ['where nobody knows the time', 'timezone or site schedule is not found', '09:00:00', { siteTimezone: undefined }],
  ])('a check-out %s: %s', async (_, reason, time, row) => {
    await keep(offlineID, { schedule: { ...schedule, ...row } });
    jest.setSystemTime(new Date(`2026-03-02T${time}+07:00`));
    const ended = reportOfflineUseCase.checkOutOfflineReport({ reportId: offlineID });
    await (reason ? expect(ended).rejects.toThrow(reason) : ended);
    expect(onPhone(offlineID)!.isPendingUpload).toBe(reason ? undefined : true);
  });

  test('a clock that a person may have set is refused where times count', async () => {
    jest.spyOn(deviceClock, 'isClockAutomatic').mockReturnValue(false);
    await expect(checkIn(window, true)).rejects.toThrow('Please enable auto date-time and auto time zone');
    await checkIn({}, true);
  });
});

describe('a questionnaire with a newer version', () => {
  test.each([
    [{ opening: 'v1' }, { latestQuestionnaire: true }],
    [{ opening: 'v2' }, { latestQuestionnaire: false }],
  ])('is told by %j', async (questionnaireMap, verdict) => {
    await keep('one_report', { questionnaire: 'v1', schedule, datetimeScheduled: '2026-03-02' });
    post.mockResolvedValue(accepted({ questionnaireMap }));
    expect(await reportUsecase.checkNewVersionOfQuestionnaire('one_report')).toEqual(verdict);
    const query = { startDate: '2026-03-02', endDate: '2026-03-02' };
    expect(post.mock.lastCall![1]).toEqual({ query, questionnaireMap: { opening: 'v1' } });
  });

  test('the redo of a report that was checked in for the first time deletes it on the server, then checks in', async () => {
    await checkIn();
    const remove = jest.spyOn(client, 'delete').mockResolvedValue(accepted({}));
    const begunAnew = { firebaseReportID: 'other_report', siteID: 'shop', report: draft };
    post.mockClear().mockResolvedValue(accepted(begunAnew));
    const { coordinates } = startCheckInReportParams;
    await reportUsecase.redoReportWithUpdatedQuestionnaire({ firebaseReportID: 'one_report', coordinates });
    expect(remove.mock.calls).toEqual([['/v1.0/reports/app/shop/one_report']]);
    expect(post.mock.lastCall![1]).toMatchObject({ scheduleID: 'daily', date: '2026-03-02', onlyCreateReport: false });
    expect(onPhone('one_report')).toBeUndefined();
    expect(onPhone('other_report')).toMatchObject({ schedule: { firebaseReportID: 'other_report' } });
  });
});
