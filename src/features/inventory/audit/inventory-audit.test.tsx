/*
 * Opens the audit of one report in an in-memory router and checks what a person sees: the stock
 * that follows from typed movements, how the number box treats slips, the search, and loading that
 * fails or waits for a network. The repository's two fetches are mocked in `beforeEach`. The tests
 * go through `open`, which renders the route and runs the fake clock until the first load has
 * settled.
 */
import { fireEvent } from '@testing-library/react-native';
import { Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { inventoryRepository } from '@/audits/stock/inventory-repository';
import { type SKUReport } from '@/domain/stock-report';
import { useNetworkState } from '@/platform/network-state';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { AppFrame } from '@/testing/app-frame';

import { InventoryAudit } from './inventory-audit';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
// An empty factory keeps the real module, and whatever that imports, from being loaded.
jest.mock('@/services/files/cloud-storage', () => ({}));
jest.mock('@/features/attachments/video-player', () => ({}));
// Nothing has a size here, and a list without one draws no rows.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => ({
  ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
  // The list is 900 high and a row 100, so the one product lies well within view.
  measureParentSize: () => ({ x: 0, y: 0, width: 400, height: 900 }),
  measureFirstChildLayout: () => ({ x: 0, y: 0, width: 400, height: 900 }),
  measureItemLayout: () => ({ x: 0, y: 0, width: 100, height: 100 }),
}));

const report: SKUReport = {
  reportID: 'one',
  siteID: 'shop',
  scheduleID: 'weekly',
  scheduleType: 'movement',
  skuDetails: [{ ID: 'milk', skuID: 'DA/1', name: 'Milk', count: 10, threshold: 5 }],
};
/**
 * The same product as in the report, as the stock list gives it: `_id` here equals `ID` there.
 */
const milk = { _id: 'milk', skuID: 'DA/1', name: 'Milk', uom: 'carton', threshold: 5 };
const fetchReport = jest.spyOn(inventoryRepository, 'fetchSKUReport');

const wait = (milliseconds = 500) => act(async () => void (await jest.advanceTimersByTimeAsync(milliseconds)));

async function open() {
  const Layout = () => (
    <AppFrame>
      <Stack />
    </AppFrame>
  );
  const app = renderRouter(
    { _layout: Layout, 'inventory/audit': InventoryAudit },
    { initialUrl: '/inventory/audit?draftReportID=one' },
  );
  await wait();
  return app;
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  authStateRepository.setStatus('authenticated');
  lastSignedInUser.set('ana');
  fetchReport.mockResolvedValue(report);
  // There has been a sale since the audit began.
  const sites = [{ siteID: 'shop', count: 3, price: 1 }];
  jest.spyOn(inventoryRepository, 'fetchSKUs').mockResolvedValue([{ category: 'Dairy', skus: [{ ...milk, sites }] }]);
});

// Otherwise the next test could be served this one's report from the cache and never reach its own
// mocked reply.
afterEach(() => queryClient.clear());

test('movements add up from the stock that is shown before them', async () => {
  await open();
  fireEvent.press(screen.getByText('Milk'));
  // The report's 10 has to show, not the 3 that the site has by now.
  expect(screen.getByText('10')).toBeOnTheScreen();
  fireEvent.changeText(screen.getByLabelText('Sales: Milk'), '10');
  // 10 - 10 = 0, which is under the threshold of 5 and therefore low.
  expect(screen.getByText('0')).toBeOnTheScreen();
  expect(screen.getByText('Low')).toBeOnTheScreen();
});

test('a slip is not counted, and whoever leaves the box sees what was', async () => {
  // Numbers formatted with `toLocaleString` now read "1.5", which makes this a phone with a
  // decimal point.
  const writeNumber = jest.spyOn(Number.prototype, 'toLocaleString').mockReturnValue('1.5');
  await open();
  fireEvent.press(screen.getByText('Milk'));
  // Looks the field up anew at each call, because leaving it can put another box in its place.
  // `before` holds on to the first one for comparison.
  const box = () => screen.getByLabelText('Sales: Milk');
  const before = box();
  fireEvent(before, 'focus');
  fireEvent.changeText(before, '1,50');
  // Two digits after the comma can't be a group of thousands, so 1.5 is taken: 10 - 1.5 = 8.5.
  expect(screen.getByText('8.5')).toBeOnTheScreen();
  fireEvent.changeText(before, '1,505');
  // With three digits the comma may separate thousands on this phone, so the entry must not be
  // read as 1.505.
  expect(screen.queryByText('8.495')).toBeNull();
  // On other phones a comma is always a decimal one: their keypads have no point.
  writeNumber.mockReturnValue('1,5');
  fireEvent.changeText(before, '1,505x');
  // The "x" is dropped and the comma is now a decimal one: 10 - 1.505 = 8.495, written with a
  // comma as well.
  expect(screen.getByText('8,495')).toBeOnTheScreen();
  // Nothing takes the text away from under the finger.
  expect(box()).toBe(before);
  fireEvent(before, 'blur');
  // The number taken would be written "1,505", which differs from the typed "1,505x", so
  // `CountField` replaces the box on blur.
  expect(box()).toHaveDisplayValue('1,505');
  const corrected = box();
  fireEvent(corrected, 'blur');
  // This time the text already equals what was taken, so leaving the box doesn't replace it.
  expect(box()).toBe(corrected);
});

test('a search that finds nothing stays in its field', async () => {
  await open();
  const search = screen.getByPlaceholderText('Search by SKU name');
  fireEvent.changeText(search, 'bread');
  await wait(1_000);
  expect(screen.getByText('No Inventory Items')).toBeOnTheScreen();
  // Looked up again on purpose: had the empty list rebuilt its search field, the new one would
  // have lost the word.
  expect(screen.getByPlaceholderText('Search by SKU name')).toHaveDisplayValue('bread');
  fireEvent.changeText(search, 'milk');
  await wait(1_000);
  expect(screen.getByText('Milk')).toBeOnTheScreen();
});

test("an audit that can't be loaded says why, and opens when that is over", async () => {
  // Fails once only. The next call falls back to the report set in `beforeEach`, so the retry
  // succeeds.
  fetchReport.mockRejectedValueOnce(new Error('Closed for stocktaking'));
  await open();
  expect(screen.getByText('Closed for stocktaking')).toBeOnTheScreen();
  fireEvent.press(screen.getByText('Retry'));
  await wait();
  expect(screen.getByText('Milk')).toBeOnTheScreen();
});

test('without a network an audit that is not on the phone says so at once, and opens when there is one', async () => {
  jest.mocked(useNetworkState).mockReturnValue({ connected: false, internetReachable: false });
  connectivityStateRepository.setEnabledOfflineMode(true);
  await open();
  expect(screen.getByText('Cannot retrieve report data')).toBeOnTheScreen();
  expect(screen.getByText('Please go online to continue')).toBeOnTheScreen();
  // Only the offline mode is lifted. The mocked network state stays as it was, so the audit has to
  // load on this change alone, without a press on a button.
  act(() => connectivityStateRepository.setEnabledOfflineMode(false));
  await wait();
  expect(screen.getByText('Milk')).toBeOnTheScreen();
});
