import { type CachedReport } from '@/audits/reports/cached-report';
import { type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { saveInTurn } from '@/audits/reports/report-saves';
import { reportService } from '@/audits/reports/report-service';
import { getFingerprint } from '@/audits/reports/same-content';
import { type ActiveScheduleDetails, type SiteScheduleDetail } from '@/domain/schedule';
import { groupByScheduleDetails, sortFilterScheduleDetails } from '@/domain/schedule-lists';
import apiClient from '@/services/api/api-client';
import { type ApiResponse } from '@/services/api/http-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { organizationSettingsController } from '@/services/organization/organization-settings';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { NotOnPhoneError, scheduleOfflineRepository } from './schedule-offline-repository';
import { type ScheduleQueryParams, scheduleRepository } from './schedule-repository';
import { scheduleUsecase } from './schedule-usecase';

jest.mock('@/platform/secure-store');

const date = '2026-03-02';
const today = { startDate: date, endDate: date };
const row = (siteName: string, more: Partial<SiteScheduleDetail> = {}): SiteScheduleDetail => ({
  scheduleID: `at-${siteName}`,
  questionnaireID: 'opening',
  questionnaireName: 'Opening',
  siteID: siteName,
  siteName,
  scheduledDate: date,
  scheduleType: 'scheduled',
  auditType: 'single',
  status: 'not-started',
  ...more,
});
const rows = [row('Bern'), row('Aarau', { status: 'completed' }), row('Chur', { scheduleType: 'adhoc' })];

const { client } = apiClient;
const reply = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as ApiResponse<never>;
const refused = { ok: false, problem: 'CLIENT_ERROR', status: 403, data: { message: 'Not yours' } } as never;
const serverGives = (some: SiteScheduleDetail[], viewBy = 'none') =>
  jest
    .spyOn(client, 'get')
    .mockResolvedValue(reply({ details: [{ date, schedules: groupByScheduleDetails(some, viewBy) }] }));

const online = (query: ScheduleQueryParams = {}) => scheduleUsecase.getActiveSchedule({ ...today, ...query }, false);
async function offline(query: ScheduleQueryParams = {}) {
  const { details } = await scheduleUsecase.getActiveSchedule({ ...today, ...query }, true);
  return Object.entries(details[0]!.schedules).map(([group, some]) => [group, ...some.map(({ siteID }) => siteID)]);
}

beforeEach(() => {
  jest.restoreAllMocks();
  storage.clear();
  lastSignedInUser.set('ana');
  jest.spyOn(organizationSettingsController, 'getFeatures').mockResolvedValue(undefined);
});

test('the day is asked for under the names of the server, from the path that the organisation uses', async () => {
  const get = serverGives(rows);
  await online({ siteIds: ['Bern'], statuses: 'completed', search: 'be' });
  expect(get.mock.lastCall).toEqual([
    '/v1.0/schedules/lite',
    { ...today, sites: ['Bern'], status: 'completed', search: 'be' },
  ]);
  jest
    .spyOn(organizationSettingsController, 'getFeatures')
    .mockResolvedValue({ features: { devFeatures: { teamAudit: { APP_V1_TO_V2_MIGRATION: true } } } });
  await online();
  expect(get.mock.lastCall![0]).toBe('/v1.0/schedules/lite/v2');
});

test.each(['none', 'status', 'location'])(
  'a day grouped by %s is there offline with all its audits',
  async (viewBy) => {
    serverGives(rows, viewBy);
    await online({ viewBy });
    expect(await offline()).toEqual([['allSchedules', 'Bern', 'Chur', 'Aarau']]);
  },
);

test.each<ScheduleQueryParams>([{ viewBy: 'location' }, { sortFields: 'siteName', sortDirections: 'asc' }])(
  'a reply to %j moves no row of the day, and brings new ones behind the others',
  async (query) => {
    serverGives([row('Chur'), row('Bern'), row('Genf')]);
    await online();
    serverGives([row('Basel'), row('Bern'), row('Chur')], query.viewBy);
    await online(query);
    expect(await offline()).toEqual([['allSchedules', 'Chur', 'Bern', 'Basel']]);
  },
);

test.each<ScheduleQueryParams>([
  { search: 'bern' },
  { siteIds: ['Bern'] },
  { statuses: 'completed' },
  { types: ['adhoc'] },
  { scheduleType: ['team'] },
  { viewBy: 'scheduleType' },
])('a reply to %j hides no audits later', async (query) => {
  serverGives(rows);
  await online();
  serverGives([rows[0]!], query.viewBy);
  await online(query);
  await scheduleUsecase.getActivePeriodSchedule({ ...today, types: ['scheduled'] });
  expect((await offline())[0]).toHaveLength(1 + rows.length);
});

test.each<[ScheduleQueryParams, string[][]]>([
  [{ search: 'BERN' }, [['allSchedules', 'Bern']]],
  [{ statuses: ['completed'] }, [['allSchedules', 'Aarau']]],
  [{ siteIds: ['Bern', 'Chur'], types: ['adhoc'] }, [['allSchedules', 'Chur']]],
  [{ sortFields: 'siteName', sortDirections: 'asc' }, [['allSchedules', 'Aarau', 'Bern', 'Chur']]],
  [
    { viewBy: 'location' },
    [
      ['Aarau', 'Aarau'],
      ['Bern', 'Bern'],
      ['Chur', 'Chur'],
    ],
  ],
])('offline, %j is applied to the copy of the day', async (query, groups) => {
  serverGives(rows);
  await online();
  expect(await offline(query)).toEqual(groups);
});

test('a day that was never shown, and a refusal, are failures of their own', async () => {
  const get = jest.spyOn(client, 'get').mockResolvedValue(refused);
  await expect(online()).rejects.toThrow('Not yours');
  get.mockClear();
  await expect(offline()).rejects.toThrow(NotOnPhoneError);
  expect(get).not.toHaveBeenCalled();
});

describe('after midnight', () => {
  const typed = [{ type: 'open' as const, answer: 'Wet' }];
  const confirmed = getFingerprint(typed);
  const keep = (
    firebaseReportID: string,
    siteID: string,
    scheduledDate: string,
    phoneTimes: CachedReport['phoneTimes'],
    more: object = {},
  ) => {
    const schedule = row(siteID, { scheduledDate });
    const value = { schedule, status: 'draft', questions: typed, totalAnswered: 1, phoneTimes, ...more };
    return reportService.setCache({ firebaseReportID, value: value as unknown as CachedReport });
  };
  const [lastWeek, lastNight] = [new Date(2026, 1, 23, 12), new Date(2026, 2, 1, 23, 50)].map((at) => at.toISOString());
  const shown = ({ details }: ActiveScheduleDetails) =>
    details[0]!.schedules.allSchedules!.map(({ siteID, firebaseReportID, isPendingUpload }) =>
      [siteID, firebaseReportID, isPendingUpload && 'waits'].filter(Boolean).join(' '),
    );

  beforeEach(async () => {
    jest.useFakeTimers({ now: new Date(2026, 2, 2, 0, 5), doNotFake: ['setImmediate', 'nextTick'] });
    const offlineID = reportOfflineUseCase.generateOfflineReportID({
      schedule: row('Glarus', { scheduledDate: '2026-02-28' }),
    });
    await keep(
      offlineID,
      'Glarus',
      '2026-02-28',
      { enteredAt: lastWeek },
      { status: 'in-progress', isPendingUpload: true },
    );
    await keep('sent_yesterday', 'Olten', '2026-03-01', { enteredAt: lastNight, confirmed });
    await keep('unsent_newer', 'Thun', '2026-02-23', { enteredAt: lastNight });
    await keep('unsent_older', 'Thun', '2026-02-23', { enteredAt: lastWeek });
    await keep('sent_before', 'Uster', '2026-02-23', { enteredAt: lastWeek, confirmed });
    await keep('one_team_report-0', 'Vevey', '2026-03-01', { enteredAt: lastNight });
    await keep('of_today', 'Bern', date, { enteredAt: lastNight });
  });
  afterEach(() => jest.useRealTimers());

  const glarus = 'Glarus offline-report-at-Glarus-opening-Glarus-2026-02-28-scheduled waits';

  test("today's list also has what this phone holds unsubmitted of earlier days", async () => {
    serverGives(rows);
    const earlier = ['Thun unsent_newer', glarus, 'Olten sent_yesterday'];
    expect(shown(await online())).toEqual([...earlier, 'Bern', 'Chur', 'Aarau']);
    expect(shown(await online({ search: 'glar' }))).toEqual([glarus]);
    expect(shown(scheduleUsecase.getExpectedSchedule(today)!)).toEqual([...earlier, 'Bern', 'Chur', 'Aarau']);
    expect(shown(await scheduleUsecase.getActivePeriodSchedule(today))).toEqual(['Bern', 'Chur', 'Aarau']);
    const yesterday = { startDate: '2026-03-01', endDate: '2026-03-01' };
    expect(shown(await scheduleUsecase.getActiveSchedule(yesterday, false))).toEqual(['Bern', 'Chur', 'Aarau']);

    // The copy of the day has only its own audits: the others go with their reports.
    reportService.listCacheKeys().forEach((id) => reportService.removeCache({ firebaseReportID: id }));
    expect(shown(await scheduleUsecase.getActiveSchedule(today, true))).toEqual(['Bern', 'Chur', 'Aarau']);
  });

  test('an audit whose submission arrived without an answer is no longer among them', async () => {
    const submission = { enteredAt: lastNight, pressedAt: lastNight, submittedAt: lastNight };
    await keep('arrived', 'Wil', '2026-03-01', submission);
    await keep('lost', 'Zug', '2026-03-01', submission);
    await keep('changed', 'Zuoz', '2026-03-01', { ...submission, pressedAt: undefined });
    const ofYesterday = ['Wil', 'Zug', 'Zuoz'].map((siteID) =>
      row(siteID, { scheduledDate: '2026-03-01', status: siteID === 'Zug' ? 'in-progress' : 'completed' }),
    );
    jest.spyOn(client, 'get').mockImplementation(async (_, query) => {
      const { startDate } = query as ScheduleQueryParams;
      return reply({ details: [{ date, schedules: { allSchedules: startDate === date ? [] : ofYesterday } }] });
    });
    expect(shown(await online())).toEqual([
      'Thun unsent_newer',
      glarus,
      'Olten sent_yesterday',
      'Zug lost',
      'Zuoz changed',
    ]);
  });

  test('who has travelled back over midnight finds the audit that is under way', async () => {
    await keep('of_tomorrow', 'Wil', '2026-03-03', { enteredAt: lastNight });
    serverGives([]);
    expect(shown(await online())).toContain('Wil of_tomorrow');
  });

  describe('of a team', () => {
    const ofTeam = (siteID: string, scheduledDate: string, more: Partial<SiteScheduleDetail> = {}) =>
      row(siteID, {
        scheduledDate,
        auditType: 'team',
        status: 'in-progress',
        firebaseReportID: `${siteID}_r`,
        ...more,
      });
    let ofServer: SiteScheduleDetail[];

    beforeEach(() => {
      reportService.listCacheKeys().forEach((id) => reportService.removeCache({ firebaseReportID: id }));
      const teamAudit = { TEAM_AUDIT_CHECKIN: true };
      const features = { features: { devFeatures: { teamAudit } } };
      jest.spyOn(organizationSettingsController, 'getFeatures').mockResolvedValue(features);
      jest.spyOn(client, 'get').mockImplementation(async (_, query) => {
        const {
          startDate = '',
          endDate = '',
          status,
          scheduleType = [],
          viewBy = 'none',
        } = query as {
          [key in 'startDate' | 'endDate' | 'viewBy']?: string;
        } & { status?: string[]; scheduleType?: string[] };
        const found = sortFilterScheduleDetails(ofServer, { status, scheduleType });
        const inRange = found.filter((one) => one.scheduledDate >= startDate && one.scheduledDate <= endDate);
        return reply({ details: [{ date: startDate, schedules: groupByScheduleDetails(inRange, viewBy) }] });
      });
    });

    test('a phone that never saw the day has it, also among groups and without a network, until it is done', async () => {
      ofServer = [row('Bern'), ofTeam('Vevey', '2026-03-01'), ofTeam('Zug', '2026-02-23'), ofTeam('Wil', '2026-02-22')];
      const { details } = await online({ viewBy: 'location' });
      expect(Object.keys(details[0]!.schedules)).toEqual(['Bern', 'Vevey', 'Zug']);
      expect(shown(await online())).toEqual(['Vevey Vevey_r', 'Zug Zug_r', 'Bern']);
      expect(shown(await scheduleUsecase.getActiveSchedule(today, true))).toEqual([
        'Vevey Vevey_r',
        'Zug Zug_r',
        'Bern',
      ]);

      scheduleOfflineRepository.setReportSubmitted('Zug_r');
      expect(shown(await scheduleUsecase.getActiveSchedule(today, true))).toEqual(['Vevey Vevey_r', 'Bern']);
      ofServer = [row('Bern'), ofTeam('Vevey', '2026-03-01', { status: 'completed' })];
      expect(shown(await online())).toEqual(['Bern']);
    });

    test('the day waits three seconds for it, keeps what it knows, and shows the rest with the next look', async () => {
      ofServer = [row('Bern'), ofTeam('Vevey', '2026-03-01')];
      await online();
      ofServer.push(ofTeam('Zug', '2026-02-23'));
      const answerAtOnce = jest.mocked(client.get).getMockImplementation()!;
      let answer = () => {};
      const silence = new Promise<void>((resolve) => (answer = resolve));
      jest.mocked(client.get).mockImplementation(async (path, query) => {
        if ((query as { scheduleType?: string[] }).scheduleType) await silence;
        return answerAtOnce(path, query);
      });
      const list = online();
      await jest.advanceTimersByTimeAsync(3_000);
      expect(shown(await list)).toEqual(['Vevey Vevey_r', 'Bern']);
      answer();
      await jest.advanceTimersByTimeAsync(0);
      expect(shown(await online())).toEqual(['Vevey Vevey_r', 'Zug Zug_r', 'Bern']);
    });

    test('on a slow line the day waits for it, too', async () => {
      ofServer = [row('Bern'), ofTeam('Zug', '2026-02-23')];
      const answerAtOnce = jest.mocked(client.get).getMockImplementation()!;
      jest.mocked(client.get).mockImplementation(async (path, query) => {
        const isOfTeams = Boolean((query as { scheduleType?: string[] }).scheduleType);
        await new Promise((resolve) => setTimeout(resolve, isOfTeams ? 5_000 : 4_000));
        return answerAtOnce(path, query);
      });
      const list = online();
      await jest.advanceTimersByTimeAsync(20_000);
      expect(shown(await list)).toEqual(['Zug Zug_r', 'Bern']);
    });

    test('it stays longer on a phone that has answers for it', async () => {
      const vevey = ofTeam('Vevey', '2026-02-01');
      scheduleOfflineRepository.setBegun({ ...vevey, status: 'not-started' }, 'Vevey_r');
      ofServer = [row('Bern'), vevey];
      await keep('Vevey_Vevey_r-0', 'Vevey', '2026-02-01', { enteredAt: lastWeek });
      expect(shown(await online())).toEqual(['Vevey Vevey_r', 'Bern']);
      reportService.removeCache({ firebaseReportID: 'Vevey_Vevey_r-0' });
      expect(shown(await online())).toEqual(['Bern']);
    });
  });

  test('they are there without a network, though the phone knows nothing of the new day', async () => {
    const answer = await scheduleUsecase.getActiveSchedule(today, true);
    expect(shown(answer)).toEqual(['Thun unsent_newer', glarus, 'Olten sent_yesterday']);
    expect(answer.isDayMissing).toBe(true);
    expect(scheduleUsecase.getExpectedSchedule(today)).toBeUndefined();
  });
});

test.each([
  ['a day without schedules', { details: [{ date, schedules: null }] }],
  ['no details', {}],
])('%s is an empty list', async (_, data) => {
  jest.spyOn(client, 'get').mockResolvedValue(reply(data));
  const { details } = await online();
  expect(details.flatMap(({ schedules }) => Object.values(schedules))).toEqual([]);
});

test('the audits of a period show what was done since without a network, and what was thrown away', async () => {
  serverGives(rows);
  const period = await scheduleUsecase.getActivePeriodSchedule(today);
  const [schedule] = rows as [SiteScheduleDetail];
  const firebaseReportID = reportOfflineUseCase.generateOfflineReportID({ schedule });
  const work = { status: 'in-progress', totalAnswered: 4, isPendingUpload: true };
  await reportService.setCache({ firebaseReportID, value: { questions: [], ...work } });
  const done = scheduleUsecase.withWorkOfPhone(period, today);
  expect(done.details[0]!.schedules.allSchedules![0]).toMatchObject({ firebaseReportID, ...work });

  connectivityStateRepository.setEnabledOfflineMode(true);
  reportOfflineUseCase.resetOfflineReport({ schedule });
  const [row] = scheduleUsecase.withWorkOfPhone(done, today).details[0]!.schedules.allSchedules!;
  expect(row).toEqual({ ...schedule, totalAnswered: 0 });
  connectivityStateRepository.setEnabledOfflineMode(false);
});

describe('with a report on the phone', () => {
  const [schedule] = rows as [SiteScheduleDetail];
  const firebaseReportID = reportOfflineUseCase.generateOfflineReportID({ schedule });
  const report = { questions: [], totalAnswered: 4, isPendingUpload: true };

  test('rows show what was done without a network and come in its order, also in the active period', async () => {
    expect(firebaseReportID).toBe('offline-report-at-Bern-opening-Bern-2026-03-02-scheduled');
    await reportService.setCache({ firebaseReportID, value: { ...report, status: 'in-progress' } });
    serverGives([rows[2]!, rows[1]!, rows[0]!]);
    const shown = { status: 'in-progress', firebaseReportID, totalAnswered: 4, isPendingUpload: true };
    for (const { details } of [await online(), await scheduleUsecase.getActivePeriodSchedule(today)]) {
      expect(details[0]!.schedules.allSchedules).toEqual([{ ...schedule, ...shown }, rows[2], rows[1]]);
    }
    expect(await offline({ statuses: 'in-progress' })).toEqual([['allSchedules', 'Bern']]);

    await reportService.updateCache({ firebaseReportID, value: { totalAnswered: 5 } });
    expect((await online()).details[0]!.schedules.allSchedules![0]!.totalAnswered).toBe(5);
  });

  test('an audit that the server believes not begun is found where it belongs', async () => {
    await reportService.setCache({ firebaseReportID, value: { ...report, status: 'in-progress' } });
    jest.spyOn(client, 'get').mockImplementation(async (_, query) => {
      const { status, viewBy = 'none' } = query as { status?: string; viewBy?: string };
      const found = rows.filter((row) => !status || row.status === status);
      return reply({ details: [{ date, schedules: groupByScheduleDetails(found, viewBy) }] });
    });
    const find = async (query: ScheduleQueryParams) => {
      const answers = [await online(query), await scheduleUsecase.getActivePeriodSchedule({ ...today, ...query })];
      return answers.map(({ details }) => details.map(({ schedules }) => schedules));
    };
    const begun = expect.objectContaining({ siteID: 'Bern' });
    const inProgress = [{ allSchedules: [begun] }];
    expect(await find({ statuses: 'in-progress' })).toEqual([inProgress, inProgress]);
    const notStarted = [{ allSchedules: [rows[2]] }];
    expect(await find({ statuses: ['not-started'] })).toEqual([notStarted, notStarted]);
    expect(await find({ statuses: 'overdue' })).toEqual([[{ allSchedules: [] }], []]);
    const groups = [expect.objectContaining({ 'in-progress': [begun], 'not-started': [rows[2]] })];
    expect(await find({ viewBy: 'status' })).toEqual([groups, groups]);
  });

  test('until the server answers, rows stand where the answer will put them', async () => {
    await reportService.setCache({ firebaseReportID, value: { ...report, status: 'in-progress' } });
    serverGives([rows[2]!, rows[0]!, rows[1]!]);
    const answer = await online();
    expect(scheduleUsecase.getExpectedSchedule(today)).toEqual(answer);
    expect(await offline()).toEqual([['allSchedules', 'Bern', 'Chur', 'Aarau']]);
  });

  test('a report that goes with a check-in leaves out what only the phone needs', async () => {
    await reportService.setCache({ firebaseReportID, value: report });
    const post = jest.spyOn(client, 'post').mockResolvedValue(reply({}));
    const offlineReport = reportService.getCache({ firebaseReportID });
    await scheduleRepository.startCheckInReport({ scheduleID: 'one', offlineReport } as StartCheckInReportParams);
    const { phoneTimes, ...sent } = offlineReport!;
    expect(phoneTimes).toBeDefined();
    expect(post.mock.lastCall![1]).toStrictEqual({ scheduleID: 'one', offlineReport: sent });
  });

  test("a draft of the server keeps the row's own status", async () => {
    await reportService.setCache({ firebaseReportID: 'one_report', value: { ...report, status: 'draft' } });
    const begun = { ...schedule, status: 'in-progress', firebaseReportID: 'one_report' } as const;
    expect(reportOfflineUseCase.patchSiteScheduleDetailWithOfflineReport([begun])).toEqual([
      { ...begun, totalAnswered: 4, isPendingUpload: true },
    ]);
    // Its submission arrived, and only the reply was lost.
    const done = { ...begun, status: 'completed' } as const;
    expect(reportOfflineUseCase.patchSiteScheduleDetailWithOfflineReport([done])).toEqual([done]);
  });

  test('a reset removes the answers only after the server has deleted the report', async () => {
    const begun = { ...schedule, firebaseReportID: 'one_report' };
    await reportService.setCache({ firebaseReportID: 'one_report', value: report });
    const remove = jest.spyOn(client, 'delete').mockResolvedValue(refused);
    const reset = (row: SiteScheduleDetail) =>
      scheduleUsecase.resetScheduleReport({ siteId: 'Bern', schedule: row, enabledOfflineMode: false });
    await expect(reset(begun)).rejects.toThrow('Not yours');
    expect(reportService.getCache({ firebaseReportID: 'one_report' })).toBeDefined();

    remove.mockClear().mockResolvedValue(reply({}));
    const save = saveInTurn('one_report', async () => {
      await new Promise(setImmediate);
      expect(remove).not.toHaveBeenCalled();
    });
    await reset(begun);
    await save;
    expect(remove.mock.lastCall).toEqual(['/v1.0/reports/app/Bern/one_report']);
    expect(reportService.getCache({ firebaseReportID: 'one_report' })).toBeUndefined();

    // The reply got lost, and the second try found nothing to delete. The day's list tells that.
    await reportService.setCache({ firebaseReportID: 'one_report', value: report });
    remove.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR')).mockResolvedValueOnce(refused);
    serverGives([]);
    await expect(reset(begun)).rejects.toThrow('Not yours');
    remove.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR')).mockResolvedValueOnce(refused);
    serverGives([schedule]);
    await reset(begun);
    expect(reportService.getCache({ firebaseReportID: 'one_report' })).toBeUndefined();

    remove.mockClear();
    await reportService.setCache({ firebaseReportID, value: report });
    await reset(schedule);
    expect(reportService.getCache({ firebaseReportID })).toBeUndefined();
    expect(remove).not.toHaveBeenCalled();
  });
});
