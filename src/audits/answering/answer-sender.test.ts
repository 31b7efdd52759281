import { ensureFirebaseReportID } from '@/audits/check-in/ensure-firebase-report-id';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { reportService } from '@/audits/reports/report-service';
import { type Question } from '@/domain/question';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { type OpenReport, openReport } from './open-report';

jest.mock('@/platform/secure-store');
jest.mock('@/audits/check-in/ensure-firebase-report-id', () => ({ ensureFirebaseReportID: jest.fn() }));

const reportID = 'offline-report-1';
const update = jest.spyOn(questionnaireUsecase, 'updateQuestionnaire');
const logError = jest.spyOn(observabilitySentry, 'logError');
const ensureServerID = jest.mocked(ensureFirebaseReportID);
let report: OpenReport;
let letGo: () => void;

const type = (comment: string) => report.form.setValue(['questions', 0, 'comment'], comment);
/** Under which id each request went, and with what. */
const sent = () => update.mock.calls.map(([{ firebaseReportID, payload }]) => [firebaseReportID, payload]);

/** A request that the test answers. */
function slowly() {
  let answer = () => undefined as void;
  update.mockImplementationOnce(() => new Promise((resolve) => (answer = () => resolve(undefined))));
  return () => answer();
}

beforeEach(async () => {
  jest.useFakeTimers();
  storage.clear();
  lastSignedInUser.set('ana');
  connectivityStateRepository.setEnabledOfflineMode(false);
  authStateRepository.setStatus('authenticated');
  update.mockReset().mockResolvedValue(undefined);
  logError.mockReset();
  ensureServerID.mockReset().mockResolvedValue('from_server');
  const questions: Question[] = [{ type: 'open', comment: 'a' }];
  await reportService.setCache({ firebaseReportID: reportID, value: { questions } });
  report = openReport({ kind: 'single', reportID })!;
  letGo = report.hold();
});

afterEach(async () => {
  letGo();
  await jest.runAllTimersAsync();
});

test('one save goes at a time, with the answers as they are then', async () => {
  const answerFirst = slowly();
  const first = report.send();
  await jest.advanceTimersByTimeAsync(0);
  type('b');
  const others = [report.send(), report.send()];
  type('c');
  await jest.advanceTimersByTimeAsync(60_000);
  expect(sent()).toEqual([['from_server', { questions: [{ type: 'open', comment: 'a' }] }]]);

  answerFirst();
  expect(await Promise.all([first, ...others])).toEqual([true, true, true]);
  expect(sent().slice(1)).toEqual([['from_server', { questions: [{ type: 'open', comment: 'c' }] }]]);
});

test('a save that failed holds up none of the later ones', async () => {
  ensureServerID.mockRejectedValueOnce(new Error('No network'));
  await expect(report.send()).rejects.toThrow('No network');
  update.mockRejectedValueOnce(new Error('Being rebuilt'));
  await expect(report.send()).rejects.toThrow('Being rebuilt');
  expect(await report.send()).toBe(true);
});

test('the save that nobody asked for waits for two quiet seconds, or until it is brought forward', async () => {
  report.sendSoon();
  await jest.advanceTimersByTimeAsync(1_900);
  report.sendSoon();
  await jest.advanceTimersByTimeAsync(1_900);
  expect(sent()).toEqual([]);
  await jest.advanceTimersByTimeAsync(100);
  expect(sent()).toHaveLength(1);

  report.sendPending();
  report.sendSoon();
  update.mockRejectedValueOnce(new Error('No network'));
  report.sendPending();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(sent()).toHaveLength(2);
  expect(logError).toHaveBeenCalledTimes(1);
});

test('it is put off while the person types, for half a second at most', async () => {
  report.sendSoon();
  await jest.advanceTimersByTimeAsync(1_900);
  type('b');
  await jest.advanceTimersByTimeAsync(200);
  expect(sent()).toEqual([]);
  type('bc');
  await jest.advanceTimersByTimeAsync(400);
  expect(sent()).toEqual([[expect.anything(), { questions: [{ type: 'open', comment: 'bc' }] }]]);
});

test('nothing is sent without a network or a session, nor of a report that was submitted', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  expect(await report.send()).toBe(false);
  connectivityStateRepository.setEnabledOfflineMode(false);
  authStateRepository.setStatus('unauthenticated');
  expect(await report.send()).toBe(false);
  authStateRepository.setStatus('authenticated');
  reportService.removeCache({ firebaseReportID: reportID });
  expect(await report.send()).toBe(false);
  expect(ensureServerID).not.toHaveBeenCalled();
});
