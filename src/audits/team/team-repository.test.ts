import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { ServerError } from '@/services/api/server-error';
import * as openScreen from '@/services/navigation/open-screen';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';

import { ReportSubmittedError, submittedReportAtom } from './submitted-report';
import { teamRepository } from './team-repository';
import { formWith, freeSection, reportID } from './testing';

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

describe('a step of which nobody hears for 15 seconds', () => {
  const silence = new NoAnswerError('TIMEOUT_ERROR');
  const summary = {
    message: '',
    data: {
      ...{ auditName: '', reportID, siteName: '', siteID: '', datetimeIn: '', signatures: null, emailTargets: null },
      flagCount: { red: 0, green: 0, yellow: 0 },
      sections: [
        { approvalIndex: 0, sectionIndex: 1, sectionName: '', isRequired: true, approvalStatus: 'approved' },
        { approvalIndex: 1, sectionIndex: 0, sectionName: '', isRequired: true, approvalStatus: 'rejected' },
      ],
    },
  };
  const sections = [freeSection, { ...freeSection, sectionIdx: 1, userID: 'ana' }];
  const forms = { data: { reports: [null, formWith('as the server has it')] } };

  beforeEach(() => {
    lastSignedInUser.set('ana');
    for (const method of ['post', 'patch'] as const) jest.spyOn(client, method).mockReset().mockRejectedValue(silence);
    jest.spyOn(client, 'get').mockImplementation(async (path) => {
      const ofSections = path.includes('progress') ? { sections, full: false, message: '' } : forms;
      return { ok: true, status: 200, data: path.includes('/reports/') ? summary : ofSections } as never;
    });
  });

  test.each([
    ['a reset', (index: number) => teamRepository.resetSection(reportID, index), 0],
    ['an approval', (index: number) => teamRepository.reviewSection(reportID, index, 'approved'), 0],
    ['a rejection', (index: number) => teamRepository.reviewSection(reportID, index, 'rejected'), 1],
    ['a check-in', (index: number) => teamRepository.takeSection(reportID, index), 1],
  ])('%s has succeeded if the server says so, and failed otherwise', async (_name, step, made) => {
    await step(made);
    await expect(step(1 - made)).rejects.toThrow(silence);
  });

  test('who took a section so has its form', async () => {
    const form = await teamRepository.takeSection(reportID, 1);
    expect(form?.questions).toEqual(formWith('as the server has it').questions);
  });
});

test('a list opens though a server sends null for what it leaves out, and keeps the times that are null', async () => {
  const member = { userID: 'ana', displayName: null, photoUrl: null };
  const body = { auditors: [member], leaderId: 'ana', sections: [{ ...freeSection, email: null }] };
  const reply = { ok: true, status: 200, data: { ...body, full: false, message: '' } };
  jest.spyOn(client, 'get').mockResolvedValue(reply as never);
  expect((await teamRepository.getMembers(reportID)).auditors).toMatchObject([{ displayName: 'N/A', photoUrl: '' }]);
  expect(await teamRepository.getSections(reportID)).toEqual([freeSection]);
});

test('also a server in trouble may say that the report is submitted', async () => {
  jest.spyOn(client, 'get').mockRejectedValue(new ServerError(500, 'reportsubmitted'));
  await expect(teamRepository.getSections(reportID)).rejects.toThrow(ReportSubmittedError);
});

test.each([
  ['lost', () => Promise.reject(new NoAnswerError('TIMEOUT_ERROR'))],
  ['a 204', async () => ({ ok: true, status: 204, data: '' })],
])(
  'when the reply to a submission is %s, it counts if the server says that the report is done',
  async (_name, answer) => {
    refuse('reportsubmitted');
    jest.spyOn(client, 'post').mockImplementation(answer as never);
    expect(await teamRepository.submitReport(reportID, 'shop', submission)).toBeUndefined();
    const sections = { sections: [], full: false, message: '' };
    jest.spyOn(client, 'get').mockResolvedValue({ ok: true, data: sections } as never);
    await expect(teamRepository.submitReport(reportID, 'shop', submission)).rejects.toThrow();
  },
);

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
