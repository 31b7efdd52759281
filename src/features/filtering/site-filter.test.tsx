/*
 * Plays one visit to the site filter with a mocked service and fake timers: the fetch is refused,
 * tried again by hand, searched, and one site is saved. The helpers press by role and then let 300
 * ms pass, so that what a press sets off is done before the next check.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, screen, userEvent } from '@testing-library/react-native';
import { useState } from 'react';

import { siteUsecase } from '@/services/look-ups/sites';
import { queryClient } from '@/services/query/query-client';
import { renderInKit } from '@/ui/testing';

import { SiteFilter } from './site-filter';

// Nothing has a size in Jest, and the list draws only what it has room for.
jest.mock('@shopify/flash-list/dist/recyclerview/utils/measureLayout', () => {
  // Made inside the factory, because Jest lifts the mock above the imports and the other constants
  // of the module. With rows of 70 in a window of 700 there is room for ten, so both sites are
  // drawn.
  const size = { x: 0, y: 0, width: 390, height: 700 };
  return {
    ...jest.requireActual('@shopify/flash-list/dist/recyclerview/utils/measureLayout'),
    measureParentSize: () => size,
    measureFirstChildLayout: () => size,
    measureItemLayout: () => ({ ...size, height: 70 }),
  };
});

const sites = [
  { siteID: 'depot', name: 'Riverside Depot', address: '1 Quay Road', locationName: 'North' },
  { siteID: 'kiosk', name: 'Airport Kiosk', address: 'Gate 4', locationName: 'East' },
];

/**
 * Holds the choice as a screen would, so that what is saved comes back to the filter as its value.
 */
function Filter() {
  const [siteIDs, setSiteIDs] = useState<string[]>([]);
  return (
    <QueryClientProvider client={queryClient}>
      <SiteFilter value={siteIDs} onChange={setSiteIDs} />
    </QueryClientProvider>
  );
}

const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
const settle = () => act(async () => void (await jest.advanceTimersByTimeAsync(300)));
const press = async (name: string | RegExp, role = 'button') => {
  await user.press(screen.getByRole(role as 'button', { name }));
  await settle();
};
/**
 * Goes through the sites in the order above, so it tells which are on the screen and not how they
 * are sorted.
 */
const shown = () => sites.filter(({ name }) => screen.queryByText(name)).map(({ siteID }) => siteID);

test('sites that could not be fetched come with another try, and are found by name, address and location', async () => {
  jest.useFakeTimers();
  const refused = { ok: false, data: { error: 'Being rebuilt' } } as never;
  // Refuses every call until another reply is set below, not just the first.
  const getSites = jest.spyOn(siteUsecase, 'getAllSite').mockResolvedValue(refused);
  renderInKit(<Filter />);
  await settle();
  await press('Site');
  expect(getSites).toHaveBeenCalledTimes(2);
  expect(screen.getByText('Failed to obtain data. Please try later.')).toBeOnTheScreen();

  getSites.mockResolvedValue({ ok: true, data: { data: sites } } as never);
  await press('Retry');
  expect(shown()).toEqual(['depot', 'kiosk']);
  const search = screen.getByPlaceholderText('Search By Site Name');
  // In turn these are found by the name in another case, by the address "1 Quay Road", and by the
  // location "East", which is a keyword.
  for (const [text, siteID] of [
    ['DEPOT', 'depot'],
    ['quay', 'depot'],
    ['east', 'kiosk'],
  ] as const) {
    await user.clear(search);
    await user.type(search, text);
    // The text is compared along with the result, so a failure names the search that went wrong.
    expect([text, shown()]).toEqual([text, [siteID]]);
  }
  await press(/Airport Kiosk/, 'checkbox');
  await press('Save');
  // A string has to match a whole text, so the address "1 Quay Road" can't pass for this count.
  expect(screen.getByText('1')).toBeOnTheScreen();
});
