/*
 * Mounts the redo hook in a small in-memory router and checks which page the person lands on once
 * the redo succeeds or fails. The router, the query client and the report cache really run, while
 * the two HTTP calls, the position and the secure store are replaced. Each test opens a history of
 * addresses, presses redo on the top page, lets timers and promises run, then reads the current
 * address. The HTTP spies and `onRedone` are shared, so they are reset before each test.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { Navigator, router, Slot, Stack } from 'expo-router';
import { act, fireEvent, renderRouter, screen } from 'expo-router/testing-library';
import { Text } from 'react-native';

import { reportService } from '@/audits/reports/report-service';
import { type SiteScheduleDetail } from '@/domain/schedule';
import apiClient from '@/services/api/api-client';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';

import { useRedoReport } from './questionnaire-version-controller';

jest.mock('@/platform/secure-store');
// A fixed position that resolves at once, so the redo reaches its requests without a device fix.
jest.mock('@/services/location/get-location', () => ({ getLocation: async () => ({ latitude: 1, longitude: 2 }) }));
jest.mock('@/services/location/use-location-controller', () => ({ useLocationController: jest.fn() }));

const onRedone = jest.fn();

/**
 * Stands in for both questionnaire pages, so the hook is exercised from whichever of them is on
 * top.
 */
function Report() {
  const { redoReport } = useRedoReport({ onRedone });
  return <Text onPress={redoReport}>redo</Text>;
}
const List = () => null;
const routes = {
  _layout: () => (
    <QueryClientProvider client={queryClient}>
      <Stack />
    </QueryClientProvider>
  ),
  'home/_layout': () => (
    <Navigator>
      <Slot />
    </Navigator>
  ),
  'home/schedule': List,
  'questionnaire/index': Report,
  'questionnaire/summary': Report,
};

const { client } = apiClient;
const accepted = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as never;
const refused = (message: string) => ({ ok: false, problem: 'CLIENT_ERROR', status: 403, data: { message } }) as never;
/**
 * Moves the fake clock on by 100 ms inside `act`, which lets promises, timers and the renders they
 * cause finish before the next check.
 */
const wait = () => act(async () => void (await jest.advanceTimersByTimeAsync(100)));
const remove = jest.spyOn(client, 'delete');
const checkIn = jest.spyOn(client, 'post');

/**
 * Opens the first address directly and pushes the others on top, so the arguments read as the
 * history from bottom to top.
 */
async function redo(...addresses: string[]) {
  const [initialUrl, ...others] = addresses;
  const app = renderRouter(routes, { initialUrl });
  await wait();
  for (const address of others) {
    act(() => router.push(address as never));
    await wait();
  }
  // Covered screens stay mounted and may have a button as well, so hidden ones are included and
  // the last is taken as the top page's.
  const buttons = screen.getAllByText('redo', { includeHiddenElements: true });
  // Two presses in one batch, before the pending state can render. The tests expect a single
  // delete from them.
  act(() => {
    fireEvent.press(buttons.at(-1)!);
    fireEvent.press(buttons.at(-1)!);
  });
  await wait();
  return app;
}

const list = '/home/schedule?date=2026-03-01';
const answering = '/questionnaire?firebaseReportID=one_report';
const summary = '/questionnaire/summary?firebaseReportID=one_report';

beforeEach(async () => {
  jest.useFakeTimers();
  lastSignedInUser.set('ana');
  const schedule = { scheduleID: 'daily', siteID: 'shop', scheduledDate: '2026-03-01' } as SiteScheduleDetail;
  await reportService.setCache({ firebaseReportID: 'one_report', value: { questions: [], schedule } });
  onRedone.mockReset();
  remove.mockReset().mockResolvedValue(accepted({}));
  const begunAnew = { firebaseReportID: 'new_report', siteID: 'shop', report: { questions: [] } };
  checkIn.mockReset().mockResolvedValue(accepted(begunAnew));
});

test.each([
  ['the answers', [list, answering], list],
  ['the summary', [list, answering, summary], list],
  ['a page that was opened by its address', [summary], '/home/schedule'],
])('the new report takes the place of the old one, redone on %s', async (_, addresses, beneath) => {
  const app = await redo(...addresses);
  expect(app.getPathnameWithParams()).toBe('/questionnaire?firebaseReportID=new_report&siteID=shop');
  expect(remove).toHaveBeenCalledTimes(1);
  expect(onRedone).toHaveBeenCalledTimes(1);
  act(() => router.back());
  await wait();
  expect(app.getPathnameWithParams()).toBe(beneath);
});

test('a redo that fails leads to the list only when the old report is gone', async () => {
  // Only the first delete is refused. The later press falls back to the accepted reply of
  // `beforeEach` and so gets as far as the check-in.
  remove.mockResolvedValueOnce(refused('Not yours'));
  const app = await redo(list, answering, summary);
  expect(app.getPathnameWithParams()).toBe(summary);
  expect(reportService.getCache({ firebaseReportID: 'one_report' })).toBeDefined();

  // The delete now succeeds and the check-in fails. The old report has left the cache by then, so
  // `onError` leads to the list instead of staying on the summary.
  checkIn.mockResolvedValue(refused('Too late'));
  act(() => void fireEvent.press(screen.getAllByText('redo', { includeHiddenElements: true }).at(-1)!));
  await wait();
  expect(app.getPathnameWithParams()).toBe(list);
  expect(onRedone).not.toHaveBeenCalled();
});
