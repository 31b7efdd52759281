import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import * as openScreen from '@/services/navigation/open-screen';
import { rootStateStore } from '@/services/stores/root-state-store';

import { ReportSubmittedError, submittedReportAtom } from './submitted-report';
import { teamRepository } from './team-repository';
import { reportID } from './testing';

jest.mock('@/platform/secure-store');
jest.mock('@/services/navigation/open-screen');

const { client } = apiClient;
const refuse = (message: string) => {
  const reply = { ok: false, problem: 'CLIENT_ERROR', status: 403, data: { message } } as never;
  for (const method of ['get', 'post', 'patch'] as const) jest.spyOn(client, method).mockResolvedValue(reply);
};

test.each([
  ['a reset', () => teamRepository.resetSection(reportID, 1)],
  ['an approval', () => teamRepository.reviewSection(reportID, 1, 'approved')],
  ['a check-in', () => teamRepository.takeSection(reportID, 1)],
  ['a list', () => teamRepository.getSections(reportID)],
])('%s that the server refuses fails with its reason', async (_name, call) => {
  refuse('Only the leader can do this');
  await expect(call()).rejects.toThrow(/^Only the leader can do this$/);
});

const submission = { signatures: [], emailTargets: [], checkOutAt: '', submittedAt: '', leaderId: 'ana' };

test.each([
  ['a reset', () => teamRepository.resetSection(reportID, 1)],
  ['an approval', () => teamRepository.reviewSection(reportID, 1, 'approved')],
  ['a check-in', () => teamRepository.takeSection(reportID, 1)],
  ['a submission', () => teamRepository.submitReport(reportID, 'shop', submission)],
])('%s whose reply is lost is sent again, and one that is refused is not', async (_name, call) => {
  const reply = { ok: true, data: { data: {} } } as never;
  const sent = (['post', 'patch'] as const).map((method) =>
    jest
      .spyOn(client, method)
      .mockReset()
      .mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'))
      .mockResolvedValue(reply),
  );
  const count = () => sent.reduce((sum, { mock }) => sum + mock.calls.length, 0);
  await call();
  expect(count()).toBe(2);
  refuse('Only the leader can do this');
  await expect(call()).rejects.toThrow('Only the leader can do this');
  expect(count()).toBe(3);
});

test('who has the lobby open is told once that the report is submitted, and nobody else is', async () => {
  refuse('reportsubmitted');
  const ask = () => expect(teamRepository.getSections(reportID)).rejects.toThrow(ReportSubmittedError);
  await ask();
  expect(rootStateStore.get(submittedReportAtom)).toBeNull();

  jest.mocked(openScreen.getOpenScreen).mockReturnValue({ reportId: reportID });
  await ask();
  expect(rootStateStore.get(submittedReportAtom)).toEqual({ reportID, isNews: true });
  rootStateStore.set(submittedReportAtom, { reportID, isNews: false });
  await ask();
  expect(rootStateStore.get(submittedReportAtom)).toEqual({ reportID, isNews: false });
});
