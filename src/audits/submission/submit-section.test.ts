import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { reportService } from '@/audits/reports/report-service';
import { keyOfSection } from '@/audits/team/take-section';
import { teamRepository } from '@/audits/team/team-repository';
import { formWith, freeSection, reportID } from '@/audits/team/testing';
import { type Question } from '@/domain/question';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { forgetSubmitted, submitSection } from './submit-section';

jest.mock('@/platform/secure-store');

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
