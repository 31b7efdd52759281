/*
 * Plays many short lives of a phone with a bad connection against a small server held in
 * variables. In each, `work` picks random steps: typing an answer, opening the report, sending it
 * or switching the network. The mocked client passes POST and PUT requests through `answer`, which
 * decides their fate. After every step the answer in the phone's cache must equal the last one
 * typed, whatever the server holds.
 */
import { updateReport } from '@/audits/answering/report-update';
import { reportUsecase } from '@/audits/check-in/report-usecase';
import { StorageKey } from '@/audits/questionnaires/storage-key';
import { type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { reportService } from '@/audits/reports/report-service';
import { scheduleUsecase } from '@/audits/schedules/schedule-usecase';
import { type Report } from '@/domain/report';
import { type SiteScheduleDetail } from '@/domain/schedule';
import apiClient from '@/services/api/api-client';
import { type ApiResponse } from '@/services/api/http-client';
import { organizationSettingsController } from '@/services/organization/organization-settings';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';
import { makeChoice } from '@/testing/make-choice';

jest.mock('@/platform/secure-store');

const { client } = apiClient;
const day = '2026-03-02';
const coordinates = { latitude: 1, longitude: 2 };
const schedule = {
  scheduleID: 'daily',
  questionnaireID: 'opening',
  siteID: 'shop',
  siteCoordinates: coordinates,
  scheduledDate: day,
  scheduleType: 'scheduled',
  siteTimezone: 'Asia/Jakarta',
};
const questionnaire = { questionnaireID: 'opening-1', title: 'Opening', questions: [{ type: 'open' }] };

/**
 * A person answers one question again and again, while requests and replies get lost. Unlike in the random lives, requests
 * may overtake each other, and the server's clock is another one. Gives where an answer was lost.
 */
async function work(seed: number): Promise<string | undefined> {
  const choose = makeChoice(seed);
  // In milliseconds: the server is a minute and a half behind, level or ahead. Its time goes into
  // `datetimeUpdated`, so comparing that with the phone's clock can mislead.
  const clockDifference = choose(-90_000, 0, 90_000);
  const events: string[] = [];
  // Requests the phone has given up on, which may still change the server later.
  const onItsWay: (() => unknown)[] = [];
  let onServer: Partial<Report> | undefined;
  let opened: string | undefined;
  let isOffline = false;
  let typed = 0;

  const type = async () => {
    if (!opened) return;
    // Answers count up from 1, so `typed` is always the newest, and an older number in the cache
    // shows a lost answer.
    events.push(`typed ${++typed}`);
    const questions = [{ type: 'open' as const, answer: typed }];
    await reportService.updateCache({ firebaseReportID: opened, value: { questions } });
  };
  const answer = async (handle: () => unknown): Promise<ApiResponse<never>> => {
    jest.advanceTimersByTime(choose(10, 2000));
    // Typing happens after the request was made and before its reply, so the reply may hold an
    // older answer than the phone.
    if (choose(true, false)) await type();
    // With "loses its reply" the server has changed although the phone sees a failure. With
    // "arrives late" it fails now and changes the server later, or never.
    const fate = choose('arrives', 'arrives', 'is lost', 'loses its reply', 'arrives late');
    events.push(`a request ${fate}`);
    if (fate === 'arrives late') onItsWay.push(handle);
    const hasArrived = fate === 'arrives' || fate === 'loses its reply';
    // Copied before late requests run, so the reply shows the server as it was, and phone and
    // server share no objects. If a PUT with answer 3 is late and one with 4 arrives, the reply
    // says 4, but the server may then go back to 3.
    const data = hasArrived ? JSON.parse(JSON.stringify(handle())) : undefined;
    // A phone goes on sending what nobody waits for any more, and a newer request may overtake it.
    if (hasArrived && choose(true, false)) onItsWay.splice(0).forEach((handleLate) => handleLate());
    if (fate !== 'arrives') throw new Error('Network connection failed');
    return { ok: true, problem: null, status: 200, data: { data } } as never;
  };
  const save = (changes: Partial<Report>) => {
    const datetimeUpdated = new Date(Date.now() + clockDifference).toISOString();
    return (onServer = { ...onServer, ...changes, datetimeUpdated });
  };
  jest.spyOn(client, 'post').mockImplementation((_path, body) =>
    answer(() => {
      const { questions } = (body as StartCheckInReportParams).offlineReport ?? questionnaire;
      // A repeated start gets the report that exists and leaves its answers alone. Only the first
      // creates one, with the questions of the offline report if the phone sent one.
      const report = onServer ?? save({ questions: questions as Report['questions'], status: 'draft', site: 'shop' });
      return { firebaseReportID: 'one_report', siteID: 'shop', report };
    }),
  );
  jest
    .spyOn(client, 'put')
    .mockImplementation((_path, body) => answer(() => save({ questions: (body as Report).questions })));
  // Reading the schedule doesn't go through `answer`, so it can't fail, and nothing is typed
  // meanwhile. The row turns to in-progress as soon as the server has a report.
  jest.spyOn(client, 'get').mockImplementation(async () => {
    const row = onServer ? { status: 'in-progress', firebaseReportID: 'one_report' } : { status: 'not-started' };
    const details = [{ date: day, schedules: { allSchedules: [{ ...schedule, ...row }] } }];
    return { ok: true, problem: null, status: 200, data: { data: { details } } } as never;
  });

  const open = async () => {
    const { details } = await scheduleUsecase.getActiveSchedule({ startDate: day, endDate: day }, isOffline);
    const result = await reportUsecase.startCheckInReport({
      schedule: details[0]!.schedules.allSchedules![0] as SiteScheduleDetail,
      startCheckInReportParams: { coordinates, type: 'scheduled' } as StartCheckInReportParams,
      organization: { geoPrecision: 'low' },
      isOfflineMode: isOffline,
    });
    // A report that has no id from the server yet is known by its `reportID`. As it may get one
    // later, the steps below ask `getPresentID` first.
    opened = result.firebaseReportID || result.reportID;
  };
  const send = async () => {
    const firebaseReportID = reportService.getPresentID(opened ?? '');
    const report = reportService.getCache({ firebaseReportID });
    // An update needs a report that the server knows, so before that this step does nothing.
    if (isOffline || !report || firebaseReportID !== 'one_report') return;
    await updateReport({ siteID: 'shop', firebaseReportID, getPayload: () => ({ questions: report.questions }) });
  };
  const switchNetwork = async () => void (isOffline = !isOffline);

  for (let step = 0; step < 40; step++) {
    jest.advanceTimersByTime(choose(50, 1000, 30_000));
    // Typing and opening stand twice to be picked more often. The functions' names go into the
    // list of events.
    const action = choose(type, type, open, open, send, switchNetwork);
    events.push(`${action.name}${isOffline ? ' offline' : ''}`);
    // Lost requests make steps fail, which is expected here; what counts is the cache afterwards.
    await action().catch(() => undefined);
    const firebaseReportID = reportService.getPresentID(opened ?? '');
    const kept = reportService.getCache({ firebaseReportID })?.questions[0]?.answer ?? 0;
    // Stops at the first loss, so the last event is the step that caused it or brought it to
    // light. Before anything is typed, both sides are 0.
    if (kept !== typed) return `With seed ${seed} the phone has ${kept} after: ${events.join(', ')}`;
  }
  return undefined;
}

test('whatever gets lost on the way, the phone has what was typed last', async () => {
  jest.useFakeTimers();
  jest.spyOn(organizationSettingsController, 'getFeatures').mockResolvedValue(undefined);
  for (let seed = 1; seed <= 300; seed++) {
    // Each life starts at 11:00 on 2 March in Jakarta, and its 40 steps are too short to reach the
    // next day.
    jest.setSystemTime(new Date('2026-03-02T04:00:00Z'));
    storage.clear();
    lastSignedInUser.set('ana');
    // Written after the clearing, which would remove it. The schedule's `opening` leads to
    // `opening-1` and from there to the questionnaire, so a report can be started offline.
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES_MAP, JSON.stringify({ opening: 'opening-1' }));
    storage.set(StorageKey.OFFLINE_QUESTIONNAIRES, JSON.stringify({ 'opening-1': questionnaire }));
    // The message names the multiplied seed: for the second life it says 15838, and `work(15838)`
    // plays it again.
    expect(await work(seed * 7919)).toBeUndefined();
  }
});
