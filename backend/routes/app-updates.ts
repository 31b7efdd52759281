/*
 * Tells the app whether to offer another version, and remembers per device that the offer was
 * dismissed.
 */
import { z } from 'zod';

import { type Backend, type Routes } from '#backend';
import { signedIn } from '#identity';
import { readJson, readQuery, reply } from '#reply';
import { dayjs } from '@/domain/dates';

const checkSchema = z.strictObject({ appVersion: z.string().min(1), deviceID: z.string().min(1) });
const actionSchema = checkSchema.extend({ action: z.literal('dismiss') });

export const appUpdateRoutes: Routes = (app) => {
  app.get('/v1.0/soft-upgrade/lite/check-indicator', signedIn, (c) => {
    const { backend } = c.var;
    const { appVersion, deviceID } = readQuery(c, checkSchema);
    // With no update stored, the asker's own version counts as the latest, so nothing is offered.
    const { latestVersion, isForced } = backend.data.appUpdates.get('latest') ?? {
      latestVersion: appVersion,
      isForced: false,
    };
    // Any difference in version counts, not only a newer one. A forced update is offered even
    // after a dismissal.
    const isOffered = latestVersion !== appVersion && (isForced || !isDismissed(backend, deviceID));
    return reply(c, { shouldShowIndicator: isOffered, shouldForceUpdate: isOffered && isForced, latestVersion });
  });

  app.post('/v1.0/soft-upgrade/lite', signedIn, async (c) => {
    const { backend } = c.var;
    const { deviceID } = await readJson(c, actionSchema);
    backend.data.dismissedUpdates.put({ deviceID, dismissedAt: backend.now().toISOString() });
    return reply(c, {});
  });
};

function isDismissed(backend: Backend, deviceID: string): boolean {
  const dismissedAt = backend.data.dismissedUpdates.get(deviceID)?.dismissedAt;
  // diff drops fractions of a day: after 23 hours it gives 0 and the offer stays hidden, after 24
  // it gives 1 and the offer returns.
  return dismissedAt !== undefined && dayjs(backend.now()).diff(dismissedAt, 'day') < 1;
}
