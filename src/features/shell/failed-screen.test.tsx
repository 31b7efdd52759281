import { Stack } from 'expo-router';
import { renderRouter, screen } from 'expo-router/testing-library';

import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { AppFrame } from '@/testing/app-frame';

import { FailedApp, FailedScreen } from './failed-screen';

const fault = new Error('No such section');
const Broken = () => {
  throw fault;
};
const Home = () => null;
const Frame = () => (
  <AppFrame>
    <Stack />
  </AppFrame>
);
/**
 * The router puts this boundary around each screen inside the layout, so the frame itself stays
 * up.
 */
const frame = { default: Frame, unstable_settings: { screenErrorBoundary: FailedScreen } };

test.each([
  ['a screen', { _layout: frame, broken: Broken, 'home/home-page': Home }],
  ['what stands around the screens', { _layout: { default: Broken, ErrorBoundary: FailedApp }, broken: Home }],
])('a fault in %s is told to the person and reported', (_, routes) => {
  // Both cases spy on the same method, so without the reset the second would also count the first
  // one's report.
  const report = jest.spyOn(observabilitySentry, 'logError').mockReset();
  const silence = jest.spyOn(console, 'error').mockImplementation(() => undefined);
  renderRouter(routes, { initialUrl: '/broken' });
  silence.mockRestore();
  expect(screen.getByText("This page can't be shown")).toBeOnTheScreen();
  expect(report.mock.calls).toEqual([[fault]]);
});
