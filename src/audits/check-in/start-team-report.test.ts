/*
 * Runs startTeamReport against stubbed repositories or a stubbed HTTP client, once for each way a
 * start can end. Online, it checks which error reaches the caller and how a start without an
 * answer is settled from the day's list and the members. Offline, it fills the query cache step by
 * step until the lobby opens. The cache is shared by the tests, so it is emptied after each one.
 */
import { scheduleRepository } from '@/audits/schedules/schedule-repository';
import { teamReportQueryKeys } from '@/audits/team/team-query-keys';
import { teamRepository } from '@/audits/team/team-repository';
import { reportID } from '@/audits/team/testing';
import { type SiteScheduleDetail } from '@/domain/schedule';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';

import { startTeamReport } from './start-team-report';

jest.mock('@/platform/secure-store');

const ofRow = { siteID: 'shop', siteName: 'Shop', scheduleID: 'daily' };
const row = { ...ofRow, firebaseReportID: 'a_b', scheduledDate: '2026-03-02' } as SiteScheduleDetail;
/**
 * The reply says reportID and scheduleID, the lobby's address reportId and scheduleId, so
 * comparing with this also covers the renaming.
 */
const lobby = { reportId: reportID, scheduleId: 'daily', siteID: 'shop', siteName: 'Shop' };
const start = () => startTeamReport(row, { latitude: 1, longitude: 2 });
const goOffline = (isOffline: boolean) =>
  jest.spyOn(connectivityStateRepository, 'getEnabledOfflineMode').mockReturnValue(isOffline);

afterEach(() => queryClient.clear());

test('a start that fails says why', async () => {
  goOffline(false);
  const send = jest.spyOn(teamRepository, 'startReport').mockResolvedValueOnce({ reportID, ...ofRow });
  expect(await start()).toEqual(lobby);
  send.mockRejectedValueOnce(new RefusalError('You are too far from the site'));
  await expect(start()).rejects.toThrow('You are too far from the site');
  send.mockRejectedValueOnce(new Error('socket hang up'));
  await expect(start()).rejects.toMatchObject({ code: 'checkInApiFailed' });
  // An empty reply isn't a rejection, so it gets past the catch and ends with a code of its own.
  send.mockResolvedValueOnce(undefined);
  await expect(start()).rejects.toMatchObject({ code: 'reportStartFailed' });
});

test('a start of which nobody hears has succeeded if the person is in the team of an audit under way', async () => {
  goOffline(false);
  lastSignedInUser.set('ana');
  jest.restoreAllMocks();
  // Without "Once", so that the post goes unanswered in all three starts below.
  jest.spyOn(apiClient.client, 'post').mockRejectedValue(new NoAnswerError('TIMEOUT_ERROR'));
  const begun = { ...row, auditType: 'team', status: 'in-progress' };
  const days = (one: object) => ({ details: [{ date: row.scheduledDate, schedules: { allSchedules: [one] } }] });
  const getDay = jest.spyOn(scheduleRepository, 'getActiveSchedule');
  const answer = (one: object) =>
    getDay.mockResolvedValueOnce({ ok: true, status: 200, data: { data: days(one) } } as never);
  const getMembers = jest.spyOn(teamRepository, 'getMembers');
  const withMember = (userID: string) => getMembers.mockResolvedValueOnce({ auditors: [{ userID }] } as never);

  answer(begun);
  withMember('ana');
  expect(await start()).toEqual(lobby);

  // The ids match, but the audit isn't under way, so the members are never asked for. An answer
  // queued for them here would be left over for the next start.
  answer({ ...begun, status: 'not-started' });
  await expect(start()).rejects.toMatchObject({ code: 'checkInApiFailed' });
  answer(begun);
  withMember('bram');
  await expect(start()).rejects.toMatchObject({ code: 'checkInApiFailed' });
});

test('without a network the lobby opens when the phone has both its lists', async () => {
  goOffline(true);
  await expect(start()).rejects.toMatchObject({ code: 'offlineLobbyDataMissing' });
  // An empty list is enough, because only undefined counts as missing. The sections are looked at
  // before the members, so the code now changes to that of the members.
  queryClient.setQueryData(teamReportQueryKeys.reportSections(reportID), []);
  await expect(start()).rejects.toMatchObject({ code: 'offlineMemberDataMissing' });
  queryClient.setQueryData(teamReportQueryKeys.reportMembers(reportID), { auditors: [] });
  expect(await start()).toEqual(lobby);
});
