/*
 * Checks that a throwing screen leads to the error text and to exactly one report.
 */
import { renderRouter, screen } from 'expo-router/testing-library';

import { observabilitySentry } from '@/services/error-reports/observability-sentry';

import { ErrorBoundary } from './error-boundary';

test('a screen that fails while it is drawn is told to the person and reported', () => {
  const fault = new Error('No such section');
  const report = jest.spyOn(observabilitySentry, 'logError');
  // React writes the caught error to the console too. The silence ends right after the drawing, so
  // later errors still show.
  const silence = jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const Broken = () => {
    throw fault;
  };
  renderRouter({ index: { default: Broken, ErrorBoundary } }, { initialUrl: '/' });
  silence.mockRestore();
  expect(screen.getByText('Something went wrong')).toBeOnTheScreen();
  expect(report.mock.calls).toEqual([[fault]]);
});
