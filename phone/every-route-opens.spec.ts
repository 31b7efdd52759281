/*
 * Signs in once and then opens the routes one after the other on the same phone, checking that
 * each shows texts and that nothing is too large or too low.
 */
import { readRoutes } from '../scripts/routes';
import { expect, test } from './journey';
import { closeFirstNotice, signIn } from './steps';

test('every route opens, with room for all texts, and no button lies beneath the bar of the system', async ({
  start,
}) => {
  const phone = await start();
  const { height, bar } = phone.hardware;
  // Routes that end on the same page add the same joined texts, so they count once.
  const screens = new Set<string>();
  // Gathered until the end, so that one run names the faults of all routes.
  const faults: string[] = [];
  const look = (route: string) =>
    faults.push(
      ...[...phone.screen.findBelow(height - bar), ...phone.screen.findTooLarge()].map((name) => `${route}: ${name}`),
    );

  await phone.see('Login');
  await phone.settle();
  look('/login');
  await signIn(phone);
  await closeFirstNotice(phone);
  for (const route of readRoutes()) {
    phone.openLink(route);
    await phone.settle();
    const texts = phone.screen.read();
    expect(texts, route).not.toHaveLength(0);
    expect(texts, route).not.toContain('Unmatched Route');
    screens.add(texts.join());
    look(route);
  }
  // Some lead on to the home page when somebody is signed in, or without an audit.
  expect(screens.size).toBeGreaterThan(readRoutes().length / 2);
  expect(faults).toEqual([]);
});
