import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { saveInTurn } from '@/audits/reports/report-saves';
import { reportService } from '@/audits/reports/report-service';
import apiClient from '@/services/api/api-client';
import { RefusalError } from '@/services/api/refusal-error';
import { ServerError } from '@/services/api/server-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { loseResetSection, lostSectionAtom } from './lost-section';
import { resetSection } from './reset-section';
import { claimSection, keyOfSection, takeSection } from './take-section';
import { teamReportQueryKeys } from './team-query-keys';
import { type SectionForm, type TeamSection } from './team-records';
import { teamRepository } from './team-repository';
import { findSection, showSubmitted } from './team-sections';
import { formWith, freeSection, reportID } from './testing';

jest.mock('@/platform/secure-store');

const ana = { userID: 'ana', displayName: 'Ana' };
const key = keyOfSection(reportID, 0);
const onPhone = () => reportService.getCache(key)?.questions[0]?.comment;
const section = () => findSection(reportID, 0)!;
const take = () => takeSection(reportID, section(), ana);
const reset = (isLeader = false) => resetSection(reportID, 0, { userID: 'ana', isLeader });
const enter = (comment: string) =>
  reportService.updateCache({ ...key, value: { questions: [{ ...formWith('').questions[0]!, comment }] } });
const goOffline = (isOffline: boolean) =>
  jest.spyOn(connectivityStateRepository, 'getEnabledOfflineMode').mockReturnValue(isOffline);
const list = (patch: Partial<TeamSection> = {}) =>
  queryClient.setQueryData(teamReportQueryKeys.reportSections(reportID), [{ ...freeSection, ...patch }]);
const download = (form: SectionForm) =>
  queryClient.setQueryData(teamReportQueryKeys.sectionForms(reportID), { 0: form });

let check: jest.SpyInstance;

afterAll(() => queryClient.clear());

beforeEach(() => {
  jest.restoreAllMocks();
  storage.clear();
  queryClient.clear();
  lastSignedInUser.set('ana');
  rootStateStore.set(lostSectionAtom, null);
  goOffline(false);
  list();
  check = jest.spyOn(teamRepository, 'takeSection');
});

test('who goes on with a section that was answered elsewhere gets those answers, and not an old copy', async () => {
  check.mockResolvedValueOnce(formWith('')).mockResolvedValueOnce(formWith('By Ben', '2026-03-02T04:00:00Z'));
  await take();
  await take();
  expect(onPhone()).toBe('By Ben');
});

test('who has just taken a section holds it, also when the network goes before the list comes again', async () => {
  check.mockResolvedValue(formWith(''));
  await take();
  expect(section()).toMatchObject({ userID: 'ana', displayName: 'Ana', checkInAt: expect.any(String) });
});

test('what the server never had wins over what it has', async () => {
  check.mockResolvedValue(formWith(''));
  await take();
  await enter('By Ana');
  await take();
  expect(onPhone()).toBe('By Ana');
});

test('what the server never had wins over a copy that only looks newer, with and without a network', async () => {
  const earlier = formWith('Earlier', '2099-01-01T00:00:00Z');
  check.mockResolvedValueOnce(formWith('')).mockResolvedValueOnce(earlier);
  await take();
  await enter('By Ana');
  await take();
  expect(onPhone()).toBe('By Ana');
  download(earlier);
  goOffline(true);
  await take();
  expect(onPhone()).toBe('By Ana');
});

test('answers whose save lost its reply stay when an older copy was downloaded', async () => {
  check.mockResolvedValueOnce(formWith('')).mockResolvedValueOnce(formWith('Tidy', '2026-03-02T05:00:00Z'));
  await take();
  await enter('Tidy');
  jest.spyOn(apiClient.client, 'patch').mockResolvedValue({ ok: false, problem: 'NETWORK_ERROR' });
  const save = { ...key, siteID: 'shop', payload: { questions: reportService.getCache(key)!.questions } };
  await expect(questionnaireUsecase.updateQuestionnaire(save)).rejects.toThrow();
  await take();
  download(formWith('Ti', '2026-03-02T04:00:00Z'));
  goOffline(true);
  await take();
  expect(onPhone()).toBe('Tidy');
});

test.each([
  { name: 'taken', act: take, method: 'takeSection' as const },
  { name: 'emptied', act: reset, method: 'resetSection' as const },
])('no answers are sent while a section is being $name', async ({ act, method }) => {
  list({ userID: 'ana' });
  let answer: (form: SectionForm) => void = () => undefined;
  const reply = new Promise<SectionForm>((resolve) => (answer = resolve));
  jest.spyOn(teamRepository, method).mockReturnValue(reply as Promise<never>);
  const steps: string[] = [];
  const acting = act().then(() => steps.push('done'));
  await new Promise((resolve) => setTimeout(resolve));
  const saving = saveInTurn(reportID, async () => steps.push('saves'));
  await new Promise((resolve) => setTimeout(resolve));
  expect(steps).toEqual([]);
  answer(formWith(''));
  await Promise.all([acting, saving]);
});

test('a section whose submission waits for an earlier save is not taken again after it', async () => {
  list({ userID: 'ana' });
  check.mockResolvedValue(formWith('By Ana'));
  const saving = saveInTurn(reportID, () => new Promise((resolve) => setTimeout(resolve)));
  const taking = take();
  const submitting = saveInTurn(reportID, async () => showSubmitted(reportID, 0));
  expect(await taking).toBe(false);
  expect(check).not.toHaveBeenCalled();
  await Promise.all([saving, submitting]);
});

test('a section that was prepared is taken without a network, and its answers go to the server under her name', async () => {
  download(formWith(''));
  goOffline(true);
  await take();
  expect(section()).toMatchObject({ userID: 'ana', _offlineCheckInBy: 'ana' });
  await enter('By Ana');

  goOffline(false);
  check.mockResolvedValue(formWith(''));
  await claimSection(reportID, 0);
  expect(onPhone()).toBe('By Ana');
  expect(section()).not.toHaveProperty('_offlineCheckIn');
  await claimSection(reportID, 0);
  expect(check).toHaveBeenCalledTimes(1);
});

test('who comes second keeps the answers, and reads who was first', async () => {
  download(formWith(''));
  goOffline(true);
  await take();
  await enter('By Ana');
  goOffline(false);
  check.mockRejectedValue(new RefusalError('Ben is working on this section'));
  await expect(claimSection(reportID, 0)).rejects.toThrow('Ben is working on this section');
  expect(rootStateStore.get(lostSectionAtom)?.description).toContain('Ben is working on this section');
  expect(onPhone()).toBe('By Ana');

  // Ben has given it back.
  check.mockResolvedValue(formWith(''));
  await take();
  expect(rootStateStore.get(lostSectionAtom)).toBeNull();
  expect(onPhone()).toBe('By Ana');
});

test('a server with too many requests says nothing of who was first', async () => {
  download(formWith(''));
  goOffline(true);
  await take();
  goOffline(false);
  check.mockRestore();
  const busy = { ok: false, problem: 'CLIENT_ERROR', status: 429, data: { message: 'Too many requests' } } as never;
  jest.spyOn(apiClient.client, 'post').mockResolvedValue(busy);
  await expect(claimSection(reportID, 0)).rejects.toThrow(ServerError);
  expect(rootStateStore.get(lostSectionAtom)).toBeNull();
});

test('a section that was taken without a network is told to the server also after a sign-out', async () => {
  download(formWith(''));
  goOffline(true);
  await take();
  await enter('By Ana');
  queryClient.clear();
  goOffline(false);
  check.mockResolvedValue(formWith(''));
  await claimSection(reportID, 0);
  expect(check).toHaveBeenCalledTimes(1);
  expect(onPhone()).toBe('By Ana');
});

test('the leader who empties the section of whoever was first keeps the answers that came too late', async () => {
  jest.spyOn(teamRepository, 'resetSection').mockResolvedValue();
  download(formWith(''));
  goOffline(true);
  await take();
  await enter('By Ana');
  goOffline(false);
  list({ userID: 'ben' });
  await reset(true);
  expect(onPhone()).toBe('By Ana');
  check.mockResolvedValue(formWith('', '2099-01-01T00:00:00Z'));
  await take();
  expect(onPhone()).toBe('By Ana');
  list({ userID: 'ana' });
  await reset(true);
  expect(onPhone()).toBeUndefined();
});

test('a section that was emptied while its answers were on the phone alone gets them', async () => {
  check.mockResolvedValueOnce(formWith('Saved'));
  await take();
  await enter('By Ana');
  check.mockResolvedValueOnce(formWith('', '2099-01-01T00:00:00Z'));
  await take();
  expect(onPhone()).toBe('By Ana');
});

test('whose section somebody else has begun anew keeps the answers', async () => {
  check.mockResolvedValue(formWith(''));
  await take();
  await enter('By Ana');
  list({ userID: 'ben', displayName: 'Ben' });
  expect(() => loseResetSection(key, "Section may have been reset by another user'")).toThrow();
  expect(onPhone()).toBe('By Ana');
});

test('the answers of a section that somebody has reset leave the phone', async () => {
  check.mockResolvedValue(formWith(''));
  await take();
  await enter('By Ana');
  expect(() => loseResetSection(key, 'The server is busy')).not.toThrow();
  expect(onPhone()).toBe('By Ana');
  expect(() => loseResetSection(key, "Section may have been reset by another user'")).toThrow();
  expect(onPhone()).toBeUndefined();
});

test('who takes a section again without a network, after somebody has reset it, has it on the server before any answer', async () => {
  check.mockResolvedValue(formWith(''));
  await take();
  expect(() => loseResetSection(key, "Section may have been reset by another user'")).toThrow();
  download(formWith(''));
  goOffline(true);
  await take();
  goOffline(false);
  await enter('By Ana');
  await claimSection(reportID, 0);
  expect(check).toHaveBeenCalledTimes(2);
  expect(onPhone()).toBe('By Ana');
});

test('nobody takes a section without a network that is held, or that the phone lacks', async () => {
  goOffline(true);
  await expect(take()).rejects.toMatchObject({ code: 'offlineSectionDataMissing' });
  download(formWith(''));
  list({ userID: 'ben' });
  await expect(take()).rejects.toMatchObject({ code: 'offlineAccessRestricted' });
});

test('a reset that the server refuses leaves the answers', async () => {
  check.mockResolvedValue(formWith(''));
  await take();
  await enter('By Ana');
  const send = jest.spyOn(teamRepository, 'resetSection').mockRejectedValueOnce(new RefusalError('Not yours'));
  await expect(reset()).rejects.toThrow('Not yours');
  expect(onPhone()).toBe('By Ana');
  send.mockResolvedValueOnce();
  await reset();
  expect(onPhone()).toBeUndefined();
});

test('only the leader resets what somebody else has', async () => {
  const send = jest.spyOn(teamRepository, 'resetSection').mockResolvedValue();
  list({ userID: 'ben' });
  await expect(reset()).rejects.toMatchObject({ code: 'insufficientPermissions' });
  expect(send).not.toHaveBeenCalled();
  await reset(true);
  expect(section().userID).toBe('');
});

test('without a network, only what was begun without one is reset, and can be taken again', async () => {
  goOffline(true);
  await expect(reset()).rejects.toMatchObject({ code: 'offlineResetNotAllowed' });
  list({ userID: 'ana', checkInAt: '2026-03-02T03:00:00Z' });
  await expect(reset()).rejects.toMatchObject({ code: 'offlineResetOnlineStartedSection' });
  list();
  download(formWith(''));
  await take();
  await enter('By Ana');
  await reset();
  await take();
  expect(onPhone()).toBe('');
});
