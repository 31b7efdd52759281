import { openReport } from '@/audits/answering/open-report';
import { areNeverSent } from '@/audits/reports/cached-report';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { reportService } from '@/audits/reports/report-service';
import { getFingerprint } from '@/audits/reports/same-content';
import { keyOfSection } from '@/audits/team/take-section';
import { teamReportQueryKeys } from '@/audits/team/team-query-keys';
import { teamRepository } from '@/audits/team/team-repository';
import { findSection } from '@/audits/team/team-sections';
import { formWith, freeSection, reportID } from '@/audits/team/testing';
import { type Question } from '@/domain/question';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { submitReport } from './submit-report';
import { forgetSubmitted, submitSection } from './submit-section';

jest.mock('@/platform/secure-store');
jest.mock('@/services/files/cloud-storage', () => ({}));

const key = keyOfSection(reportID, 0);
const answered = (comment: string) => formWith(comment).questions;
/** What the server has, and whether its replies arrive. */
const server = { questions: answered(''), isSubmitted: false, isHeard: true };
const send = jest.spyOn(questionnaireUsecase, 'updateQuestionnaire');
const enter = (comment: string) => reportService.updateCache({ ...key, value: { questions: answered(comment) } });

beforeEach(async () => {
  storage.clear();
  lastSignedInUser.set('ana');
  Object.assign(server, { questions: answered(''), isSubmitted: false, isHeard: true });
  const hear = () => {
    if (!server.isHeard) throw new NoAnswerError('NETWORK_ERROR');
  };
  send.mockReset().mockImplementation(async ({ payload }) => {
    Object.assign(server, { questions: payload.questions as Question[], isSubmitted: true });
    throw new NoAnswerError('NETWORK_ERROR');
  });
  jest.spyOn(teamRepository, 'getSections').mockImplementation(async () => {
    hear();
    return [{ ...freeSection, userID: 'ana', isSubmitted: server.isSubmitted }];
  });
  jest.spyOn(teamRepository, 'getSectionForms').mockImplementation(async () => [{ questions: server.questions }]);
  await reportService.setCache({ ...key, value: formWith('') });
  await enter('Fine');
});

test('a submission whose reply was lost is found, and not sent again', async () => {
  await submitSection(reportID, 0, answered('Fine'));
  expect(send).toHaveBeenCalledTimes(1);
});

test('what is changed while nobody knows whether it arrived goes as a submission of its own', async () => {
  server.isHeard = false;
  await expect(submitSection(reportID, 0, answered('Fine'))).rejects.toThrow(NoAnswerError);
  await enter('Fine, but for a dent');
  server.isHeard = true;
  await submitSection(reportID, 0, answered('Fine, but for a dent'));
  expect(server.questions).toEqual(answered('Fine, but for a dent'));
  const [first, second] = send.mock.calls.map(([{ requestID }]) => requestID);
  expect(send).toHaveBeenCalledTimes(2);
  expect(second).not.toBe(first);
});

test('a section that proves to be submitted leaves the phone, unless it was changed since', async () => {
  Object.assign(server, { questions: answered('Fine'), isSubmitted: true });
  await enter('One more comment');
  await forgetSubmitted(reportID, 0);
  expect(reportService.hasCache(key)).toBe(true);
  await enter('Fine');
  await forgetSubmitted(reportID, 0);
  expect(reportService.hasCache(key)).toBe(false);
});

test('a section that is opened while the phone looks for its submission stays there', async () => {
  Object.assign(server, { questions: answered('Fine'), isSubmitted: true });
  const looking = forgetSubmitted(reportID, 0);
  const letGo = openReport({ kind: 'section', teamReportID: reportID, index: 0 })!.hold();
  await looking;
  expect(reportService.hasCache(key)).toBe(true);
  letGo();
});

test('a change that was sent after the submission, and never arrived, is known as unsent', async () => {
  Object.assign(server, { questions: answered('Fine'), isSubmitted: true });
  const { questions } = formWith('Fine, but for a dent');
  const phoneTimes = {
    enteredAt: '2026-03-02T05:00:00Z',
    unanswered: [answered('Fine'), questions].map((sent) => getFingerprint(sent)),
  };
  await reportService.setCache({ ...key, value: { questions, phoneTimes } });
  await forgetSubmitted(reportID, 0);
  const onPhone = reportService.getCache(key)!;
  expect(onPhone.questions).toEqual(questions);
  expect(areNeverSent(onPhone)).toBe(true);
});

test('a section that was submitted just before the network went is not offered anew', async () => {
  queryClient.setQueryData(teamReportQueryKeys.reportSections(reportID), [{ ...freeSection, userID: 'ana' }]);
  const report = openReport({ kind: 'section', teamReportID: reportID, index: 0 })!;
  const uploadFiles = async () => ({ stored: new Map<string, string>(), failed: [] });
  expect(await submitReport({ report, uploadFiles }, 'asked-about')).toMatchObject({ state: 'submitted' });
  expect(findSection(reportID, 0)).toMatchObject({ isSubmitted: true });
  queryClient.clear();
});
