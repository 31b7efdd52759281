/*
 * Runs check-in, check-out and redo against the phone's own storage, with the HTTP client's
 * methods replaced by spies and a clock that the tests set. A typical test puts a copy of a report
 * on the phone, moves the clock, lets the server answer with its version, and then compares the
 * returned report with the copy that is kept. The groups cover a working network, offline mode, a
 * server that times out, and a questionnaire that has a newer version. Storage, mocks and clock
 * are shared, so they start afresh before each test.
 */
import { StorageKey } from '@/audits/questionnaires/storage-key';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { questionnaireRepository } from '@/audits/reports/questionnaire-repository';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { saveInTurn } from '@/audits/reports/report-saves';
import { reportService } from '@/audits/reports/report-service';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { type Question } from '@/domain/question';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { type ScheduleDetailTypes } from '@/domain/schedule-types';
import * as deviceClock from '@/platform/device-clock';
import apiClient from '@/services/api/api-client';
import { type ApiResponse } from '@/services/api/http-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { reportUsecase } from './report-usecase';

jest.mock('@/platform/secure-store');

const { client } = apiClient;
const accepted = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as ApiResponse<never>;
const refused = (data: object) => ({ ok: false, problem: 'CLIENT_ERROR', status: 403, data }) as ApiResponse<never>;

/**
 * The row that the tests start from. It has no `firebaseReportID` and no time window, so a test
 * that needs either adds it through an override.
 */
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
/**
 * The person stands exactly at the site's coordinates, so the distance check passes unless a test
 * moves the site.
 */
const atSite = { coordinates: schedule.siteCoordinates, date: '2026-03-02', type: 'scheduled' };
const startCheckInReportParams = atSite as StartCheckInReportParams;
const organization = { geoPrecision: 'low' };

const answered = (answer: string): Question[] => [{ type: 'open', answer }];
/**
 * Takes a single-digit hour, since the zero before it is fixed: `at(5)` is 05:00 UTC, which is
 * noon in Jakarta.
 */
const at = (hour: number) => `2026-03-02T0${hour}:00:00.000Z`;
/**
 * The server's version of a fresh report, last changed at 03:00. The clock starts at 04:00, so an
 * edit made without moving the clock is later than this draft.
 */
const draft = { questions: answered(''), status: 'draft', site: 'shop', datetimeUpdated: at(3) };
const onPhone = (firebaseReportID: string) => reportService.getCache({ firebaseReportID });
/**
 * Writes a whole copy with the answer "typed" unless the value overrides it. Tests use it for what
 * was there before, and `updateCache` for what a person enters afterwards.
 */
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
  // Has to come before the new spies, because it takes off those of the last test, including ones
  // a single test put on `storage` or the device clock.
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
    // The kept copy carries the phone's time of 04:00 in place of the draft's 03:00, and its
    // schedule now holds the ID that the server gave.
    expect(onPhone('one_report')).toMatchObject({
      ...draft,
      datetimeUpdated: at(4),
      schedule: { firebaseReportID: 'one_report' },
    });

    // The network goes before the day is fetched again.
    const [row] = scheduleOfflineRepository.getActiveSchedule({ startDate: '2026-03-02', endDate: '2026-03-02' });
    // The row read back from storage must already name the report. Otherwise this offline check-in
    // could not find the copy and would begin another one.
    expect((await checkIn(row, true)).reportID).toBe('one_report');
  });

  // The message wins over the error when both are there, and a fixed text is used when neither is.
  // A reply that succeeds but lacks an ID counts as a failure too.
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
    // The server has accepted the check-in here, but writing to storage fails. The check-in must
    // reject, or the person would work on a report that is lost on restart.
    jest.spyOn(storage, 'settled').mockRejectedValue(new Error('No room'));
    await expect(checkIn()).rejects.toThrow('No room');
  });

  // Columns are the time of the edit on the phone, what was typed, the answer that wins, and what
  // is sent. The server's draft is from 03:00: an edit at 02:00 or at exactly 03:00 loses to it,
  // and one at 05:00 wins and is put to the server. In the last row the time is later but the
  // answer is still "begun", so nothing was changed and the server's version wins.
  test.each([
    [at(2), 'typed', '', undefined],
    [at(3), 'typed', '', undefined],
    [at(5), 'typed', 'typed', answered('typed')],
    // By a clock that is ahead.
    [at(5), 'begun', '', undefined],
  ])('a copy that was changed at %s to "%s" competes with that of the server', async (time, typed, answer, sent) => {
    // Sets the starting point from which a change is judged. The update below counts as an edit
    // only if its answers differ from these.
    await keep('one_report', { questions: answered('begun'), datetimeUpdated: at(1) });
    jest.setSystemTime(new Date(time));
    const value = { questions: answered(typed), datetimeUpdated: time };
    await reportService.updateCache({ firebaseReportID: 'one_report', value });
    const { report } = await checkIn({ firebaseReportID: 'one_report' });
    expect(report!.questions).toEqual(answered(answer));
    // Is undefined when no put was made, so this also checks that a losing copy is not sent.
    expect(put.mock.lastCall?.[1].questions).toEqual(sent);
    expect(onPhone('one_report')).toMatchObject({ questions: answered(answer), schedule: { scheduleID: 'daily' } });
  });

  // The server's version is later than the phone's, yet its answer is just what this phone sent.
  // It is therefore no foreign change, and the newer typing goes on.
  test('what was typed while a save lost its reply stays', async () => {
    await checkIn();
    const save = (answer: string) =>
      questionnaireRepository.updateQuestionnaire({
        siteID: 'shop',
        firebaseReportID: 'one_report',
        payload: { questions: answered(answer) },
      });
    // The save fails for the phone although the server did store it, as when only the reply gets
    // lost.
    put.mockRejectedValueOnce(new Error('Network connection failed'));
    const failed = save('sent');
    // Typed while the save is still under way, so the phone's copy already differs from what was
    // sent when the failure arrives.
    await reportService.updateCache({ firebaseReportID: 'one_report', value: { questions: answered('typed') } });
    await expect(failed).rejects.toThrow();
    // The server's clock was later when the save arrived.
    const report = { ...draft, questions: answered('sent'), datetimeUpdated: at(5) };
    post.mockResolvedValue(accepted({ firebaseReportID: 'one_report', siteID: 'shop', report }));
    const { report: latest } = await checkIn({ firebaseReportID: 'one_report' });
    expect(latest!.questions).toEqual(answered('typed'));
  });

  test('somebody who only opens and saves the audit elsewhere has changed nothing', async () => {
    await checkIn();
    await reportService.updateCache({ firebaseReportID: 'one_report', value: { questions: answered('typed') } });
    // Only the time moved, to 09:00, while the questions equal those the phone got at check-in. A
    // comparison by time alone would drop what was typed at 04:00.
    const report = { ...draft, datetimeUpdated: at(9) };
    post.mockResolvedValue(accepted({ firebaseReportID: 'one_report', siteID: 'shop', report }));
    const { report: latest } = await checkIn({ firebaseReportID: 'one_report' });
    expect(latest!.questions).toEqual(answered('typed'));
  });

  test("an upload is no answer: another device's later ones stay", async () => {
    // The path of a photo as taken on the phone, and the path it has once uploaded. Swapping one
    // for the other alters the questions but is not something the person answered.
    const [taken, stored] = ['shop/one_report/a.jpg', 'report/org/shop/photo/one_report/a.jpg'];
    const withPhoto = (path: string): Question[] => [{ type: 'open', answer: 'typed', photos: [path] }];
    await keep('one_report', { questions: withPhoto(taken), datetimeUpdated: at(1) });
    const foreign = { ...draft, questions: answered('foreign'), datetimeUpdated: at(5) };
    // The upload ends at 06:00, after the foreign answers of 05:00. The later time must not let
    // the phone's copy win, as the path is all that changed.
    jest.setSystemTime(new Date(at(6)));
    await reportService.updateCache({ firebaseReportID: 'one_report', value: { questions: withPhoto(stored) } });
    post.mockResolvedValue(accepted({ firebaseReportID: 'one_report', siteID: 'shop', report: foreign }));
    expect((await checkIn({ firebaseReportID: 'one_report' })).report!.questions).toEqual(answered('foreign'));
  });

  test('who takes an answer back after another device has saved has changed it, too', async () => {
    await checkIn();
    const report = { ...draft, questions: answered('foreign'), datetimeUpdated: at(5) };
    post.mockResolvedValue(accepted({ firebaseReportID: 'one_report', siteID: 'shop', report }));
    // With the put failing, the check-in can only reject if it tried to send the phone's copy. The
    // rejection thus shows that the phone's version won, and the copy must survive it.
    put.mockRejectedValue(new Error('Network connection failed'));
    // At 06:00 "typed" is entered, and at 07:00 it is emptied again. The empty answer equals the
    // one from the first check-in, but it still has to count as a change against "foreign".
    for (const [index, answer] of ['typed', ''].entries()) {
      jest.setSystemTime(new Date(at(6 + index)));
      await reportService.updateCache({ firebaseReportID: 'one_report', value: { questions: answered(answer) } });
      await expect(checkIn({ firebaseReportID: 'one_report' })).rejects.toThrow();
      expect(onPhone('one_report')!.questions).toEqual(answered(answer));
    }
  });

  describe('after a reset on another phone', () => {
    // Checks in with a row that names no report, while the server answers with the given ID. A
    // second call with another ID looks to the phone like a report that was reset elsewhere.
    const begin = (firebaseReportID: string) => {
      post.mockResolvedValue(accepted({ firebaseReportID, siteID: 'shop', report: draft }));
      return checkIn();
    };
    const enter = (firebaseReportID: string, value: Partial<CachedReport>) =>
      reportService.updateCache({ firebaseReportID, value });
    beforeEach(async () => {
      // Echoes the questions that were sent, so the phone learns that the server holds exactly
      // those.
      put.mockImplementation(async (_, { questions }) => accepted({ ...draft, questions }));
      await begin('first_report');
      const payload = { questions: answered('sent') };
      await enter('first_report', payload);
      // After this "sent" is known to the server. Only what is entered later exists on this phone
      // alone, and the tests below depend on that difference.
      await questionnaireRepository.updateQuestionnaire({ siteID: 'shop', firebaseReportID: 'first_report', payload });
    });

    // The phone's edit is from 04:00. Answers given in the new report at 05:00 are later and stay,
    // while ones from 03:00 give way to what was typed here.
    test.each([
      ['what was answered there since stays', 5, 'anew'],
      ['what was typed here since goes on', 3, 'typed'],
    ])('%s', async (_, hour, answer) => {
      jest.setSystemTime(new Date(at(4)));
      await enter('first_report', { questions: answered('typed') });
      const begun = { ...draft, questions: answered('anew'), totalAnswered: 1, datetimeUpdated: at(hour) };
      // Get and post describe the same new report, so the outcome doesn't depend on which of the
      // two replies is read.
      jest.spyOn(client, 'get').mockResolvedValue(accepted({ report: begun }));
      post.mockResolvedValue(accepted({ firebaseReportID: 'second_report', siteID: 'shop', report: begun }));
      await checkIn({ firebaseReportID: 'second_report', totalAnswered: 1 });
      expect(onPhone('second_report')!.questions).toEqual(answered(answer));
    });

    // Nothing was entered after the save, so the old answers were the server's and went with the
    // reset. Carrying "sent" over would undo it.
    test('what the server had stays away', async () => {
      await begin('second_report');
      expect(onPhone('second_report')!.questions).toEqual(answered(''));
    });

    // Each row is one kind of entry that the server hasn't seen: an answer, a finished audit
    // awaiting upload, a signature, or an email recipient. Any of them alone is enough to carry
    // the old copy over.
    test.each<Partial<CachedReport>>([
      { questions: answered('typed') },
      { datetimeOut: at(4), isPendingUpload: true },
      { signatures: [{ name: 'Ana', position: '', path: 'sign.png', isSigned: true }] },
      { emailTargets: [{ email: 'ben@demo.test', enabled: true, setByAdmin: false, status: 'unsent' }] },
    ])('what only this phone has goes on, like an audit that was begun without a network: %j', async (entered) => {
      await enter('first_report', entered);
      await begin('second_report');
      expect(onPhone('second_report')).toMatchObject(entered);
      // The old ID leads to the new report, so code that still holds the first one can find where
      // the work went on.
      expect(reportService.getPresentID('first_report')).toBe('second_report');
      // The server judges neither place nor time then.
      expect(post.mock.lastCall![1]).toMatchObject({ offlineReport: entered });
    });

    test('what was typed last goes on, and a reset here throws away all of it', async () => {
      // An hour after the first report was saved, so the typing below is the latest entry on the
      // phone.
      jest.setSystemTime(new Date(at(5)));
      await begin('second_report');
      await enter('second_report', { questions: answered('typed') });
      // The answer was typed in the second report and has to reach the third. This checks that
      // entries follow along a chain of reports, not just from the first to its successor.
      await begin('third_report');
      expect(onPhone('third_report')!.questions).toEqual(answered('typed'));

      jest.spyOn(client, 'delete').mockResolvedValue(accepted({}));
      const row = { ...schedule, firebaseReportID: 'third_report' };
      // Unlike the resets elsewhere, this one is the person's own wish on this phone. Nothing of
      // the three earlier reports may turn up in the fourth.
      await scheduleUsecase.resetScheduleReport({ siteId: 'shop', schedule: row, enabledOfflineMode: false });
      await begin('fourth_report');
      expect(onPhone('fourth_report')!.questions).toEqual(answered(''));
    });
  });

  test('a report that is submitted while the server answers does not come back', async () => {
    await keep('one_report', {});
    // Removes the copy between request and reply, which is what a submission does. Saving the
    // reply afterwards would bring the ended report back, so the check-in rejects instead.
    post.mockImplementation(async () => {
      reportService.removeCache({ firebaseReportID: 'one_report' });
      return accepted({ firebaseReportID: 'one_report', report: draft });
    });
    await expect(checkIn({ firebaseReportID: 'one_report' })).rejects.toThrow('has ended');
    expect(onPhone('one_report')).toBeUndefined();
  });

  test('it waits for a save of the same report', async () => {
    // Gets the resolver of the hanging save. Until it is called, the queue for this report stays
    // occupied.
    let arrive = () => undefined as void;
    void saveInTurn('one_report', () => new Promise<void>((resolve) => (arrive = resolve)));
    const started = checkIn({ firebaseReportID: 'one_report' });
    // Moves no time but lets pending promises run, so a check-in that did not wait would have
    // posted by now.
    await jest.advanceTimersByTimeAsync(0);
    expect(post).not.toHaveBeenCalled();
    arrive();
    await started;
    expect(post).toHaveBeenCalledTimes(1);
  });
});

describe('without a network', () => {
  // Made from the schedule alone, so the tests can know the ID that an offline check-in of the
  // same row will give.
  const offlineID = reportOfflineUseCase.generateOfflineReportID({ schedule });
  const questionnaire = { questionnaireID: 'opening-2', title: 'Opening', questions: answered('') };

  beforeEach(() => {
    // A row names a questionnaire and this map leads to its downloaded version: "opening" gives
    // "opening-2", which is the key in the second store.
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES_MAP, JSON.stringify({ opening: 'opening-2' }));
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES, JSON.stringify({ 'opening-2': questionnaire }));
  });
  // Holds for the whole group: in offline mode no check-in may post, whether it succeeds or is
  // refused.
  afterEach(() => expect(post).not.toHaveBeenCalled());

  test('a report begins with the downloaded questionnaire, once', async () => {
    const { report, ...ids } = await checkIn({}, true);
    expect(ids).toEqual({ reportID: offlineID, scheduleID: 'daily', siteID: 'shop' });
    expect(report).toMatchObject({
      questionnaire: 'opening-2',
      questionnaireName: 'Opening',
      coordinates: atSite.coordinates,
    });
    // The schedule asks for two signatures, and an offline report gets its places for them at the
    // beginning.
    expect(report!.signatures).toHaveLength(2);

    await reportService.updateCache({ firebaseReportID: offlineID, value: { questions: answered('typed') } });
    const before = onPhone(offlineID);
    // A minute passes, so a second check-in that wrote anything with a new time would make the
    // copy differ from `before`.
    jest.advanceTimersByTime(60_000);
    await checkIn({}, true);
    expect(onPhone(offlineID)).toEqual(before);
  });

  test("a report of the server goes on from the phone's copy, and never from a blank one", async () => {
    // The questionnaire is downloaded, but the row names a report of the server that has no copy
    // here. Beginning a blank one could later overwrite real answers, so this is refused.
    await expect(checkIn({ firebaseReportID: 'one_report' }, true)).rejects.toThrow();
    expect(onPhone('one_report')).toBeUndefined();
    // With no questionnaire left, the answers below can only come from the kept copy.
    storage.remove(StorageKey.OFFLINE_QUESTIONNAIRES);
    await keep('one_report', {});
    expect((await checkIn({ firebaseReportID: 'one_report' }, true)).report!.questions).toEqual(answered('typed'));
  });

  // The row names no report in either case. An adhoc audit can be done again, so a noted
  // submission makes room for a new one, while a scheduled audit exists once and goes on with its
  // copy.
  test.each<[ScheduleDetailTypes, object]>([
    ['adhoc', { reportID: expect.stringMatching(/^offline-report-/), report: { questions: answered('') } }],
    ['scheduled', { reportID: 'one_report', report: { questions: answered('typed') } }],
  ])('after a submission whose reply was lost, an %s audit begins with %j', async (scheduleType, begun) => {
    await keep('one_report', { schedule: { ...schedule, scheduleType } });
    await questionnaireRepository.noteTimes('one_report', { submittedAt: at(4) });
    expect(await checkIn({ scheduleType }, true)).toMatchObject(begun);
  });

  // Times are minutes since midnight at the site, so the window runs from 480 to 600.
  const window = { startTime: 8 * 60, endTime: 10 * 60, enforceCheckIn: true, enforceCheckOut: true };
  // Both messages count from the start of the window. At 06:30, minute 390, it is 480 - 390 = 90
  // minutes early. At 10:01, minute 601, it is 601 - 480 = 121 minutes late, although the window
  // closed only a minute ago. Adhoc audits pass at any time.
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
    // The offset of +07:00 gives the times in the table as clocks in Jakarta show them.
    jest.setSystemTime(new Date(`2026-03-02T${time}:00+07:00`));
    const started = checkIn(row, true);
    await (reason ? expect(started).rejects.toThrow(reason) : started);
  });

  test('an audit ends once, and again only after it was modified', async () => {
    await keep(offlineID, { schedule });
    const end = async (hour: number) => {
      jest.setSystemTime(new Date(at(hour)));
      await reportOfflineUseCase.checkOutOfflineReport({ reportId: offlineID });
      return new Date(onPhone(offlineID)!.datetimeOut!).toISOString();
    };
    // The check-out at 05:00 keeps the time of the first one, so repeating it cannot move the end
    // of an audit.
    expect([await end(4), await end(5)]).toEqual([at(4), at(4)]);
    // Changing the copy after its check-out opens it again, and the next check-out, at 06:00, sets
    // a new time.
    await reportService.updateCache({ firebaseReportID: offlineID, value: { checkInAt: at(5) } });
    expect(await end(6)).toBe(at(6));
  });

  const end = { startTime: 8 * 60, endTime: 10 * 60, enforceCheckOut: true };
  // The end itself still counts as in time: 10:00:00 passes and one second later is refused.
  // Without a site timezone the check-out is refused, whereas a check-in falls back to Jakarta.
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
    // The mark for upload may be set only when the check-out succeeded. A refused one has to leave
    // the copy as an unfinished audit.
    expect(onPhone(offlineID)!.isPendingUpload).toBe(reason ? undefined : true);
  });

  test('a clock that a person may have set is refused where times count', async () => {
    jest.spyOn(deviceClock, 'isClockAutomatic').mockReturnValue(false);
    await expect(checkIn(window, true)).rejects.toThrow('Please enable auto date-time and auto time zone');
    // The same clock is accepted for a row without a time window, because no limit depends on it
    // there.
    await checkIn({}, true);
  });
});

// Here the phone believes it has a network, so `openReport` gets no offline flag and has to fall
// back by itself when the request times out.
describe('while the server does not answer, with a network', () => {
  const open = (row: Partial<SiteScheduleDetail> = {}) =>
    reportUsecase.openReport({ startCheckInReportParams, schedule: { ...schedule, ...row }, organization });
  beforeEach(() => {
    post.mockResolvedValue({ ok: false, problem: 'TIMEOUT_ERROR', status: null, data: null });
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES_MAP, JSON.stringify({ opening: 'opening-2' }));
    const questionnaire = { questionnaireID: 'opening-2', title: 'Opening', questions: answered('') };
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES, JSON.stringify({ 'opening-2': questionnaire }));
  });

  test('an audit begins and goes on with what is on the phone', async () => {
    const { reportID } = await open();
    await reportService.updateCache({ firebaseReportID: reportID!, value: { questions: answered('typed') } });
    // The report begun during the timeout has an offline ID. Opening it by that ID must find the
    // answers typed since, not begin again.
    expect((await open({ firebaseReportID: reportID })).report!.questions).toEqual(answered('typed'));

    await keep('one_report', {});
    expect((await open({ firebaseReportID: 'one_report' })).report!.questions).toEqual(answered('typed'));
  });

  test('it goes on, too, when its last save hangs', async () => {
    await keep('hung_report', {});
    // Never resolves, so waiting for this report's turn without a limit would keep the audit shut
    // forever.
    void saveInTurn('hung_report', () => new Promise(() => undefined));
    const opened = open({ firebaseReportID: 'hung_report' });
    // After five seconds the copy on the phone is opened instead. No post is made, because the
    // earlier save still holds the turn.
    await jest.advanceTimersByTimeAsync(5_000);
    expect((await opened).reportID).toBe('hung_report');
    expect(post).not.toHaveBeenCalled();
  });

  // Without a downloaded questionnaire there is nothing to fall back on, so the timeout itself is
  // reported. A refusal is a real answer of the server and must not be bypassed, even though the
  // questionnaire is on the phone in that case.
  test.each([
    ['the questionnaire is not on the phone', { questionnaireID: 'closing' }, undefined, 'Request timed out'],
    ['the server refuses it', {}, refused({ message: 'Too early' }), 'Too early'],
  ])('no audit begins when %s', async (_, row, reply, reason) => {
    if (reply) post.mockResolvedValue(reply);
    await expect(open(row)).rejects.toThrow(reason);
  });
});

describe('a questionnaire with a newer version', () => {
  // The copy was made with version "v1". The same version in the reply means it is the latest, and
  // "v2" means it is not.
  test.each([
    [{ opening: 'v1' }, { latestQuestionnaire: true }],
    [{ opening: 'v2' }, { latestQuestionnaire: false }],
  ])('is told by %j', async (questionnaireMap, verdict) => {
    await keep('one_report', { questionnaire: 'v1', schedule, datetimeScheduled: '2026-03-02' });
    post.mockResolvedValue(accepted({ questionnaireMap }));
    expect(await reportUsecase.checkNewVersionOfQuestionnaire('one_report')).toEqual(verdict);
    const query = { startDate: '2026-03-02', endDate: '2026-03-02' };
    // The request covers just the report's scheduled day and pairs the schedule's questionnaire
    // with the version that the copy holds.
    expect(post.mock.lastCall![1]).toEqual({ query, questionnaireMap: { opening: 'v1' } });
  });

  test('the redo of a report that was checked in for the first time deletes it on the server, then checks in', async () => {
    await checkIn();
    const remove = jest.spyOn(client, 'delete').mockResolvedValue(accepted({}));
    const begunAnew = { firebaseReportID: 'other_report', siteID: 'shop', report: draft };
    // Forgets the call of the first check-in, so the last call examined below can only be that of
    // the redo.
    post.mockClear().mockResolvedValue(accepted(begunAnew));
    const { coordinates } = startCheckInReportParams;
    await reportUsecase.redoReportWithUpdatedQuestionnaire({ firebaseReportID: 'one_report', coordinates });
    expect(remove.mock.calls).toEqual([['/v1.0/reports/app/shop/one_report']]);
    expect(post.mock.lastCall![1]).toMatchObject({ scheduleID: 'daily', date: '2026-03-02', onlyCreateReport: false });
    // The old copy must be gone and the new one must name itself in its schedule, or a later
    // check-in from that schedule would look for the deleted report.
    expect(onPhone('one_report')).toBeUndefined();
    expect(onPhone('other_report')).toMatchObject({ schedule: { firebaseReportID: 'other_report' } });
  });
});
