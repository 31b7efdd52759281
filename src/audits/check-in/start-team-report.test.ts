import { teamReportQueryKeys } from '@/audits/team/team-query-keys';
import { teamRepository } from '@/audits/team/team-repository';
import { reportID } from '@/audits/team/testing';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { RefusalError } from '@/services/api/refusal-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';

import { startTeamReport } from './start-team-report';

jest.mock('@/platform/secure-store');

const ofRow = { siteID: 'shop', siteName: 'Shop', scheduleID: 'daily' };
const row = { ...ofRow, firebaseReportID: 'a_b', scheduledDate: '2026-03-02' } as SiteScheduleDetail;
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
  send.mockResolvedValueOnce(undefined);
  await expect(start()).rejects.toMatchObject({ code: 'reportStartFailed' });
});

test('without a network the lobby opens when the phone has both its lists', async () => {
  goOffline(true);
  await expect(start()).rejects.toMatchObject({ code: 'offlineLobbyDataMissing' });
  queryClient.setQueryData(teamReportQueryKeys.reportSections(reportID), []);
  await expect(start()).rejects.toMatchObject({ code: 'offlineMemberDataMissing' });
  queryClient.setQueryData(teamReportQueryKeys.reportMembers(reportID), { auditors: [] });
  expect(await start()).toEqual(lobby);
});
