/*
 * Runs the overview screen in a router, with a mocked `post` that answers the four requests of an
 * update. `score` is the person's value and the organisation gets half of it, so a test can change
 * it and tell new scores from old ones. The clock is fake and set by hand, because the screen
 * shows when the scores were fetched. Stored scores outlive a test and are forgotten before the
 * next one.
 */
import { userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { onMutationFailure } from '@/services/query/mutation-failure';
import { authStateRepository } from '@/services/session/auth-state';
import { forgetPersonalData } from '@/services/session/personal-data';
import { AppFrame } from '@/testing/app-frame';

import { calcMaxStepValue, getColor, mapToBarChartData } from './chart-scale';
import { OverviewScreen } from './overview-screen';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');

const ok = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
const refused = { ok: false, problem: 'CLIENT_ERROR', status: 403, data: { error: 'Not today' } } as never;

/** The person's own; the organisation has half of it. */
let score: number;
const post = jest.spyOn(apiClient.client, 'post');
const failures = jest.fn();

/**
 * Also runs the timeout of 0 after which the controller asks for missing scores.
 */
const wait = (ms = 300) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string) => {
  await userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync }).press(screen.getByRole('button', { name }));
  await wait();
};

async function open() {
  const Layout = () => (
    <AppFrame>
      <Stack />
    </AppFrame>
  );
  const routes = { _layout: Layout, 'home/overview': OverviewScreen, settings: () => null };
  renderRouter(routes, { initialUrl: '/home/overview' });
  await wait();
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date('2026-03-04T09:12') });
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
  forgetPersonalData({ keepSession: false });
  authStateRepository.setUserId('ana');
  score = 80;
  post.mockReset().mockImplementation(async (path, body) => {
    // A request without user ids is about the whole organisation.
    const value = (body as { userIDs: string[] }).userIDs.length ? score : score / 2;
    // The path of the scores ends in `detail`; the other one gets a list with a single week.
    return ok(path.endsWith('detail') ? { healthScore: value } : [{ week: '2 Mar', score: { healthScore: value } }]);
  });
  failures.mockClear();
});

/**
 * Finds the label of the person's chart, or null when no such score is shown.
 */
const ownScore = (value: number) => screen.queryByLabelText(`My Tasks: ${value}%`);

test('one arrival asks once for what is missing, and the next one for nothing', async () => {
  await open();
  // Scores and weeks, both for the person and for the organisation.
  expect(post).toHaveBeenCalledTimes(4);
  expect(ownScore(80)).toBeOnTheScreen();
  expect(screen.getByLabelText('Company Average: 40%')).toBeOnTheScreen();
  act(() => router.push('/settings'));
  await wait();
  act(() => router.back());
  await wait();
  // Leaving allows the controller to ask again, but the stored scores are complete, so it has no
  // reason to.
  expect(post).toHaveBeenCalledTimes(4);
});

test('a refresh that fails in part is told once, and leaves the scores with their time', async () => {
  await open();
  // A day later, so the time of the old scores is shown with its date, and that of new ones
  // without.
  jest.setSystemTime(new Date('2026-03-05T10:00'));
  score = 60;
  // The answers are used up in the order of the calls: both requests for scores are refused, while
  // those for the weeks succeed. One refusal is enough to keep the whole batch from being stored.
  post.mockResolvedValueOnce(refused).mockResolvedValueOnce(refused);
  const stop = onMutationFailure(failures);
  await press('Refresh');
  stop();
  // Two requests failed, but they belong to one mutation.
  expect(failures).toHaveBeenCalledTimes(1);
  expect(ownScore(80)).toBeOnTheScreen();
  expect(screen.getByText('Last Updated: 04 Mar 2026, 09:12 AM')).toBeOnTheScreen();

  await press('Refresh');
  expect(ownScore(60)).toBeOnTheScreen();
  expect(screen.getByText('Last Updated: 10:00 AM')).toBeOnTheScreen();
});

test('the next person sees nothing of the last one, whose scores may still be on their way', async () => {
  await open();
  let arrive = () => undefined as void;
  // Holds back the first of the four requests, the organisation's scores. The other three are
  // answered, yet nothing is stored before the last one arrives.
  post.mockImplementationOnce(() => new Promise((resolve) => (arrive = () => resolve(ok({ healthScore: 80 })))));
  await press('Refresh');
  // Until then the scores in view keep their time, and nothing moves.
  expect(screen.getByText('Last Updated: 09:12 AM')).toBeOnTheScreen();
  // The person goes while the reply is on its way. When it arrives, `updateScores` finds that the
  // epoch has changed and drops the batch.
  act(() => forgetPersonalData({ keepSession: false }));
  act(() => arrive());
  await wait();
  expect(ownScore(80)).toBeNull();
  expect(screen.queryByText(/Last Updated/)).toBeNull();
});

test('without a network the last scores stay, and without scores the page says why', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  await open();
  expect(screen.getByText('You Are Offline')).toBeOnTheScreen();
  // The effect returns early while offline, so no request is made that would fail.
  expect(post).not.toHaveBeenCalled();
  // The effect depends on the offline state, so the scores are asked for without leaving the
  // screen and coming back.
  act(() => connectivityStateRepository.setEnabledOfflineMode(false));
  await wait();
  expect(ownScore(80)).toBeOnTheScreen();
  act(() => connectivityStateRepository.setEnabledOfflineMode(true));
  expect(ownScore(80)).toBeOnTheScreen();
  expect(screen.queryByRole('button', { name: 'Refresh' })).toBeNull();
});

test('colours and scale follow the scores', () => {
  // A limit belongs to the lower colour: 20 is still red and 50 still yellow, while half a percent
  // more changes it.
  expect([0, 20, 20.5, 50, 50.5].map(getColor)).toEqual([
    ...['indicatorred', 'indicatorred', 'indicatoryellow', 'indicatoryellow', 'indicatorgreen'],
  ]);
  const weeks = (...values: number[]) => values.map((healthScore) => ({ score: { healthScore } }));
  // Three weeks against one: the organisation's missing weeks count as 0, as does the week without
  // a score. Weeks without a name are numbered from 1.
  const bars = mapToBarChartData([...weeks(12, 19), { week: '2 Mar' }], weeks(15));
  expect(bars).toEqual([
    { label: 'Week 1', user: 12, overall: 15 },
    { label: 'Week 2', user: 19, overall: 0 },
    { label: '2 Mar', user: 0, overall: 0 },
  ]);
  // The highest values are 0, 19, 20 and 50. They test both limits: 20 already leaves the smallest
  // scale, and 50 already needs the one to 100.
  const scales = [[], bars, mapToBarChartData(weeks(20), []), mapToBarChartData(weeks(1), weeks(50))];
  expect(scales.map(calcMaxStepValue)).toEqual([
    { maxValue: 20, step: 5 },
    { maxValue: 20, step: 5 },
    { maxValue: 50, step: 20 },
    { maxValue: 100, step: 20 },
  ]);
});
