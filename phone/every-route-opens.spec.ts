import { readRoutes } from '../scripts/routes';
import { expect, test } from './journey';
import { signIn } from './steps';

test('every route opens', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  const screens = new Map<string, string>();
  for (const route of readRoutes()) {
    phone.openLink(route);
    await phone.settle();
    const texts = phone.screen.read();
    expect(texts, route).not.toHaveLength(0);
    expect(texts, route).not.toContain('Unmatched Route');
    screens.set(texts.join(), route);
  }
  // Some lead on to the home page when somebody is signed in, or without an audit.
  expect(screens.size).toBeGreaterThan(readRoutes().length / 2);
});
