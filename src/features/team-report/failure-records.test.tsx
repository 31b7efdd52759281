/*
 * Makes one call of the team repository fail at a time and checks what reaches the reporting
 * client: the error, its details, and the breadcrumbs that were left before it. Each row of the
 * table pairs the method to break with a flow that runs into it, either a function of the audits
 * or presses in the rendered lobby. The fake client collects into two arrays at the top, which are
 * emptied before each test. The last test checks the opposite: a refusal is shown on the screen
 * and leaves no report.
 */
import { act, fireEvent, renderRouter, screen } from 'expo-router/testing-library';

import { startTeamReport } from '@/audits/check-in/start-team-report';
import { prepareTeamAudits } from '@/audits/team/prepare-team-audits';
import { teamRepository } from '@/audits/team/team-repository';
import { formWith, freeSection, reportID } from '@/audits/team/testing';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { useNetworkState } from '@/platform/network-state';
import { reportingClient } from '@/platform/reporting-client';
import { RefusalError } from '@/services/api/refusal-error';
import { ServerError } from '@/services/api/server-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { AppFrame } from '@/testing/app-frame';

import { TeamLobbyScreen } from './team-lobby-screen';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/services/organization/organization-settings', () => ({ useUserOrganizationQuery: () => ({}) }));
jest.mock('@/services/users/use-authed-user', () => ({ useAuthedUser: () => ({ data: { userID: 'ana' } }) }));

const trail: string[] = [];
const reports: object[] = [];
const client = {
  addBreadcrumb: ({ message }: { message: string }) => trail.push(message),
  // The trail is copied at the moment of the report, so breadcrumbs that come after the failure
  // don't get into it.
  captureException: (error: unknown, { contexts }: { contexts: { error_details: object } }) =>
    reports.push({ error, details: contexts.error_details, trail: [...trail] }),
  setTag: () => undefined,
  setContext: () => undefined,
};

const row = {
  ...{ status: 'in-progress', auditType: 'team', scheduledDate: '2026-03-02' },
  ...{ siteID: 'shop', firebaseReportID: 'a_b', scheduleID: 'daily' },
} as SiteScheduleDetail;
const start = () => startTeamReport(row, { latitude: 1, longitude: 2 });
const prepare = () => prepareTeamAudits([row]);
/**
 * Fake timers stand still until they are told to move. Running two seconds inside act lets
 * requests settle and React render before the next line looks at the screen.
 */
const wait = () => act(async () => void (await jest.advanceTimersByTimeAsync(2_000)));

/**
 * Gives back a function, so that the table can hold the flow before anything is rendered.
 * 'Racking' is pressed before the given buttons: pressInLobby('Reset', 'Yes') makes three presses,
 * with a wait after each.
 */
const pressInLobby =
  (...buttons: string[]) =>
  async () => {
    const index = () => (
      <AppFrame>
        <TeamLobbyScreen />
      </AppFrame>
    );
    renderRouter({ index }, { initialUrl: `/?reportId=${reportID}&siteID=shop` });
    await wait();
    for (const name of ['Racking', ...buttons]) {
      fireEvent.press(screen.getAllByText(name).at(-1)!);
      await wait();
    }
  };

beforeEach(() => {
  jest.useFakeTimers();
  trail.length = 0;
  reports.length = 0;
  // The client is shared by the tests. Sections cached by one test could otherwise answer the
  // next, and the mocked repository wouldn't be asked.
  queryClient.clear();
  jest.spyOn(reportingClient, 'use').mockImplementation((action) => action(client as never));
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
  // By default these calls succeed. A test that makes one of them fail replaces the mock
  // afterwards, so the other two still answer.
  jest.spyOn(teamRepository, 'getMembers').mockResolvedValue({ auditors: [], leaderId: 'ana', message: '' });
  jest.spyOn(teamRepository, 'getSections').mockResolvedValue([{ ...freeSection, percentage: 10 }]);
  jest.spyOn(teamRepository, 'getSectionForms').mockResolvedValue([formWith('')]);
});
afterAll(() => queryClient.clear());

const ofDownload = { error_type: 'auto_download_pre_cache_error', reportID };
const ofSection = { reportID, sectionIdx: 0 };

test.each([
  {
    call: 'startReport',
    run: start,
    details: { error_type: 'start_team_check_in_report_error', scheduleID: 'daily', siteID: 'shop' },
    before: [],
  },
  {
    call: 'getMembers',
    run: prepare,
    details: { ...ofDownload, step: 'cache.populate' },
    before: ['sections_download', 'auto_download_team_audit'],
  },
  {
    call: 'getSectionForms',
    run: prepare,
    details: { ...ofDownload, step: 'sections.download' },
    before: ['auto_download_team_audit'],
  },
  {
    call: 'takeSection',
    run: pressInLobby('Check In'),
    details: { ...ofSection, error_type: 'section_report_fetch_error' },
    before: ['sections_download'],
  },
  {
    call: 'resetSection',
    run: pressInLobby('Reset', 'Yes'),
    details: { ...ofSection, error_type: 'section_reset_error' },
    before: ['sections_download', 'team_section.reset'],
  },
] as const)('when $call fails, the report says of which audit, and what came before', async (flow) => {
  const error = new ServerError(500, undefined);
  jest.spyOn(teamRepository, flow.call).mockRejectedValue(error);
  // Some flows may pass the failure on and others may handle it. Only the report counts here, so a
  // rejection is dropped.
  await flow.run().catch(() => undefined);
  // The whole list is compared, so a failure that is reported twice fails the test too.
  expect(reports).toEqual([{ error, details: flow.details, trail: flow.before }]);
});

test('a refusal that names a person is told to the auditor, and not reported', async () => {
  jest.spyOn(teamRepository, 'takeSection').mockRejectedValue(new RefusalError('Ben is working on this section'));
  await pressInLobby('Check In')();
  expect(screen.getByText('Ben is working on this section')).toBeOnTheScreen();
  expect(reports).toEqual([]);
});
