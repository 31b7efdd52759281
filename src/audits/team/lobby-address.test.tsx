/*
 * Opens a section by its address, as a reload does, and checks that `returnToLobby` leaves the
 * lobby as the only screen.
 */
import { router as screens } from 'expo-router';
import { act, renderRouter } from 'expo-router/testing-library';

import { returnToLobby } from './lobby-address';

test('after a reload within a section, the lobby has nothing beneath it', () => {
  const Empty = () => null;
  const routes = { 'questionnaire/index': Empty, 'questionnaire/overview': Empty, 'questionnaire/team-lobby': Empty };
  const app = renderRouter(routes, { initialUrl: '/questionnaire?sectionIndex=0' });
  act(() => screens.push('/questionnaire/overview'));
  // No lobby is open here, so `replaceAll` must clear both the section and the overview above it.
  act(() => returnToLobby({ reportId: 'one', siteID: 'shop' }));
  expect(app.getPathnameWithParams()).toBe('/questionnaire/team-lobby?reportId=one&siteID=shop');
  expect(screens.canGoBack()).toBe(false);
});
