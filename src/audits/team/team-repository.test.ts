import apiClient from '@/services/api/api-client';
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
