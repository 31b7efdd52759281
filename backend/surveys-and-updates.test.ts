/*
 * Checks over HTTP, against a server started once, when a survey and an app update are offered to
 * a person. Days pass by moving the server's clock, never by waiting. The tests share `server` and
 * `now`, which `beforeEach` sets back, so they have to run one after another.
 */
import { type RunningServer } from './server';
import { post, sendAs, start } from './testing';

const DAY = 86_400_000;
let server: RunningServer;
let now: number;

/**
 * Waits add up within a test, since `now` keeps the sum: 89 days and then 1 make 90.
 */
const wait = async (days: number) => {
  now += days * DAY;
  await post(`${server.url}/_dev/clock`, { now: new Date(now).toISOString() });
};

beforeAll(async () => {
  server = await start();
});
beforeEach(async () => {
  // What is sent takes some time.
  now = Date.now() + 60_000;
  await post(`${server.url}/_dev/reset`, {});
});

test('whoever is due is asked until they answer or dismiss, and not again for 90 days', async () => {
  const ana = { organizationID: 'juniper-corner', respondentId: 'ayu', deviceDetails: { deviceId: 'phone' } };
  const isDue = async () => (await sendAs(server, 'ayu', 'POST', '/nps/triggerNps', ana)).data.triggerNps;
  expect(await isDue()).toBe(false);
  await post(`${server.url}/_dev/survey`, { userID: 'ayu' });
  expect(await isDue()).toBe(true);
  await sendAs(server, 'ayu', 'POST', '/nps/nps-report', { ...ana, actionType: 'dismissed' });
  // The spare minute in `now` doesn't spoil this: 89 days and a minute are still short of 90 days.
  await wait(89);
  expect(await isDue()).toBe(false);
  await wait(1);
  expect(await isDue()).toBe(true);

  // Bram sends Ayu's `respondentId`, and nobody may answer for somebody else.
  const forAna = sendAs(server, 'bram', 'POST', '/nps/nps-report', { ...ana, actionType: 'dismissed' });
  await expect(forAna).rejects.toThrow('403');
});

test('a dismissed update rests for a day on its device alone, and a forced one never does', async () => {
  const offerTo = async (deviceID: string) => {
    const path = `/soft-upgrade/lite/check-indicator?appVersion=1.0.0&deviceID=${deviceID}`;
    // One value for three outcomes; `forced` wins over whatever the indicator says.
    const { shouldShowIndicator, shouldForceUpdate } = (await sendAs(server, 'ayu', 'GET', path)).data;
    return shouldForceUpdate ? 'forced' : shouldShowIndicator;
  };
  expect(await offerTo('phone')).toBe(false);
  await post(`${server.url}/_dev/app-update`, { latestVersion: '1.1.0' });
  const dismissal = { action: 'dismiss', appVersion: '1.0.0', deviceID: 'phone' };
  await sendAs(server, 'ayu', 'POST', '/soft-upgrade/lite', dismissal);
  expect([await offerTo('phone'), await offerTo('tablet')]).toEqual([false, true]);
  await wait(1);
  expect(await offerTo('phone')).toBe(true);
  // Dismissed afresh, so that the forced offer below comes in spite of a dismissal that still
  // holds.
  await sendAs(server, 'ayu', 'POST', '/soft-upgrade/lite', dismissal);
  await post(`${server.url}/_dev/app-update`, { latestVersion: '1.1.0', isForced: true });
  expect(await offerTo('phone')).toBe('forced');
});
