/*
 * Runs the lobby in a test router with fake timers and a mocked repository. The first test checks
 * that polls with equal answers cause no render and that a changed one does show. The second
 * checks that a lobby whose report has been submitted gives way to the schedule. Time moves on
 * only inside act, so that queries and effects settle before anything is expected.
 */
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { Profiler } from 'react';

import { submittedReportAtom } from '@/audits/team/submitted-report';
import { teamRepository } from '@/audits/team/team-repository';
import { formWith, freeSection, reportID } from '@/audits/team/testing';
import { useNetworkState } from '@/platform/network-state';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';

import { TeamLobbyScreen } from './team-lobby-screen';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/services/organization/organization-settings', () => ({ useUserOrganizationQuery: () => ({}) }));
jest.mock('@/services/users/use-authed-user', () => ({ useAuthedUser: () => ({ data: { userID: 'ana' } }) }));

beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
});
// The query client is shared by the tests; without this, the second would start with the sections
// cached by the first.
afterEach(() => queryClient.clear());

test('a poll without news draws nothing, and the next one shows what is new', async () => {
  // A function, so that each poll gets new objects with equal contents, as from a server. A shared
  // object would pass even if the code compared references only.
  const auditors = () => [{ userID: 'ana', displayName: 'Ana', photoUrl: '', performingAudit: false }];
  jest.spyOn(teamRepository, 'getMembers').mockImplementation(async () => {
    return { auditors: auditors(), leaderId: 'ana', message: '' };
  });
  const ask = jest.spyOn(teamRepository, 'getSections').mockImplementation(async () => [{ ...freeSection }]);
  jest.spyOn(teamRepository, 'getSectionForms').mockResolvedValue([formWith('')]);
  const draw = jest.fn();
  const index = () => (
    <AppFrame>
      <Profiler id="lobby" onRender={draw}>
        <TeamLobbyScreen />
      </Profiler>
    </AppFrame>
  );
  renderRouter({ index }, { initialUrl: `/?reportId=${reportID}&siteID=shop` });
  const wait = (ms: number) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
  await wait(5_000);
  expect(screen.getByText('Tap to start')).toBeOnTheScreen();

  // The first load has drawn and asked by now. Clearing both mocks leaves just the polls to be
  // counted.
  draw.mockClear();
  ask.mockClear();
  // Two calls in 20 seconds fit a poll every 10. With the 5 seconds before, this ends at 25, short
  // of the download indicator's 30 second tick, which would draw by itself.
  await wait(20_000);
  expect(ask).toHaveBeenCalledTimes(2);
  expect(draw).not.toHaveBeenCalled();

  ask.mockImplementation(async () => [{ ...freeSection, userID: 'ben', displayName: 'Ben', percentage: 40 }]);
  await wait(10_000);
  expect(screen.getByText('40%')).toBeOnTheScreen();
  expect(draw).toHaveBeenCalled();
});

test('from the result of the submission, the way back leads past the lobby', async () => {
  // The same report, no longer news, and no submission running: these together make the lobby
  // leave.
  rootStateStore.set(submittedReportAtom, { reportID, isNews: false });
  const index = () => (
    <AppFrame>
      <TeamLobbyScreen />
    </AppFrame>
  );
  // The schedule needs a route of its own here, even an empty one, for the lobby to have somewhere
  // to go.
  const app = renderRouter(
    { index, 'home/schedule': () => null },
    { initialUrl: `/?reportId=${reportID}&siteID=shop` },
  );
  await act(async () => void (await jest.advanceTimersByTimeAsync(1_000)));
  expect(app.getPathname()).toBe('/home/schedule');
  // The store outlives the test, so the atom is emptied again.
  rootStateStore.set(submittedReportAtom, null);
});
