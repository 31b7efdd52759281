import { type ReportFiles } from '@/audits/attachments/report-files';
import { ReportSubmittedError, submittedReportAtom } from '@/audits/team/submitted-report';
import { type TeamSummary } from '@/audits/team/team-records';
import { teamRepository } from '@/audits/team/team-repository';
import { reportID } from '@/audits/team/testing';
import { type Signature } from '@/domain/signatures';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { leaderEntries, withEntries } from './leader-entries';
import { getWhatIsMissing, submitTeamReport } from './submit-team-report';

jest.mock('@/platform/secure-store');
jest.mock('@/services/files/cloud-storage', () => ({}));

const slot: Signature = { name: '', position: '', path: '', isSigned: false };
const signed = { name: 'Ana', position: 'Lead', path: 'shop/a_b/sign.png', isSigned: true };
const owner = { email: 'owner@demo.test', enabled: true, setByAdmin: true, status: 'unsent' } as const;
const section = { approvalIndex: 0, sectionIndex: 0, sectionName: 'Racking' };
const summary: TeamSummary = {
  auditName: 'Safety',
  reportID,
  siteName: 'Shop',
  siteID: 'shop',
  datetimeIn: '2026-03-02T03:00:00Z',
  flagCount: { red: 0, yellow: 0, green: 1 },
  sections: [{ ...section, isRequired: true, approvalStatus: 'approved' }],
  signatures: [slot, slot],
  emailTargets: [owner],
};
const payoff = { siteName: 'Shop', flagCount: summary.flagCount, dateOfVisit: '', timeOfVisit: '', duration: '' };
const submit = (isArriving = true, isGone = false) =>
  submitTeamReport(summary, {
    leaderID: 'ana',
    uploadFiles: async ({ signatures }: ReportFiles) => ({
      stored: new Map(isArriving ? signatures!.map(({ path }) => [path, `report/org/${path}`]) : []),
      failed: isArriving ? [] : [{ file: { kind: 'signatures', path: signed.path, position: 0 }, isGone }],
    }),
  });

let post: jest.SpyInstance;

beforeEach(async () => {
  storage.clear();
  lastSignedInUser.set('ana');
  rootStateStore.set(submittedReportAtom, null);
  post = jest.spyOn(teamRepository, 'submitReport').mockReset().mockResolvedValue(payoff);
  await leaderEntries.change(reportID, () => ({ signatures: { 0: signed, 1: signed }, emails: ['boss@demo.test'] }));
});

test("the leader's entries go with the report, and leave the phone when the server has answered", async () => {
  post.mockRejectedValueOnce(new Error('No network'));
  await expect(submit()).rejects.toThrow('No network');
  expect(rootStateStore.get(submittedReportAtom)).toBeNull();

  expect(await submit()).toBe(payoff);
  expect(post).toHaveBeenLastCalledWith(reportID, 'shop', {
    signatures: [1, 2].map(() => ({ ...signed, path: 'report/org/shop/a_b/sign.png' })),
    emailTargets: [owner, { email: 'boss@demo.test', enabled: true, setByAdmin: false, status: 'unsent' }],
    checkOutAt: expect.stringMatching(/:\d\d[+-]\d\d:\d\d$/),
    submittedAt: expect.stringMatching(/:\d\d[+-]\d\d:\d\d$/),
    leaderId: 'ana',
  });
  expect(leaderEntries.read(reportID)).toEqual({ signatures: {}, emails: [] });
});

test('nothing is submitted without a signature that failed to arrive, and one whose file is gone is asked for anew', async () => {
  await expect(submit(false)).rejects.toThrow('Signature failed to upload');
  expect(post).not.toHaveBeenCalled();
  expect(leaderEntries.read(reportID).signatures[0]).toEqual(signed);

  await expect(submit(false, true)).rejects.toThrow('Signature failed to upload');
  expect(getWhatIsMissing(withEntries(summary, leaderEntries.read(reportID)))).toBe('notSigned');
});

test('a lobby that asks before the reply has come tells the leader no news', async () => {
  post.mockImplementation(async () => {
    expect(rootStateStore.get(submittedReportAtom)).toEqual({ reportID, isNews: false });
    throw new ReportSubmittedError();
  });
  await expect(submit()).rejects.toThrow(ReportSubmittedError);
  expect(rootStateStore.get(submittedReportAtom)).toEqual({ reportID, isNews: true });
});

test('each slot must be signed and each required section approved, before anything is asked', () => {
  const entries = leaderEntries.read(reportID);
  const complete = withEntries(summary, entries);
  const judged = (sections: Partial<(typeof summary.sections)[number]>[]) =>
    getWhatIsMissing({ ...complete, sections: sections.map((one) => ({ ...summary.sections[0]!, ...one })) });
  expect(getWhatIsMissing(withEntries(summary, { ...entries, signatures: { 1: signed } }))).toBe('notSigned');
  expect(judged([{}, { isRequired: false, approvalStatus: 'rejected' }])).toBeUndefined();
  expect(judged([{ approvalStatus: 'pending' }])).toBe('notApproved');
});
