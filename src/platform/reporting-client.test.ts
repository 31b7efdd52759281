/*
 * Checks what the browser's reporting client keeps while its library isn't loaded, and in which
 * order it hands that over. The library is replaced by mocks that record the calls.
 */
import type * as webTwin from './reporting-client.web';
import * as library from './reporting-sdk.web';

jest.mock('./reporting-sdk.web', () => ({ setTag: jest.fn(), addBreadcrumb: jest.fn(), captureException: jest.fn() }));

test('a tab without a network keeps what sets the client up, the errors, and the latest steps', async () => {
  // Before the module is loaded, since loading it already starts a timer.
  jest.useFakeTimers();
  Object.assign(window, { addEventListener: () => undefined, removeEventListener: () => undefined });
  const { reportingClient } = jest.requireActual<typeof webTwin>('./reporting-client.web');
  reportingClient.use((client) => client.setTag('appVersion', '1'));
  for (let step = 0; step < 1000; step += 1) {
    reportingClient.use((client) => client.addBreadcrumb({ message: String(step) }), 'trail');
    // This starts the loading, but the import can't finish while the loop runs, so the later steps
    // still have to wait.
    if (step === 500) reportingClient.use((client) => client.captureException('fault'), 'error');
  }
  await jest.advanceTimersByTimeAsync(5000);
  expect(library.setTag).toHaveBeenCalledTimes(1);
  expect(library.captureException).toHaveBeenCalledTimes(1);
  const messages = jest.mocked(library.addBreadcrumb).mock.calls.map(([{ message }]) => Number(message));
  // Of the steps 0 to 999, each one past the hundredth pushes out the oldest, which leaves 900 to
  // 999.
  expect(messages).toEqual(Array.from({ length: 100 }, (_, index) => 900 + index));
});
