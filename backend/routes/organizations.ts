/*
 * Gives signed-in users their own organisation, its issue tracker settings and the few fields of
 * it that concern signing in. Two handlers take an ID from the address and compare it with the
 * user's organizationID; the third takes the ID from the user.
 */
import { HTTPException } from 'hono/http-exception';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import { reply } from '#reply';

export const organizationRoutes: Routes = (app) => {
  app.get('/v1.0/organizations/id/:id', signedIn, (c) => {
    const { backend, user } = c.var;
    const id = c.req.param('id');
    // Compared before anything is looked up: the ID of another organisation is answered as if
    // there were none.
    if (id !== user.organizationID) throw new HTTPException(404, { message: 'Organization not found' });
    return reply(c, backend.data.organizations.get(id));
  });

  app.get('/v1.0/organizations/:id/issue-tracker-settings', signedIn, (c) => {
    const { backend, user } = c.var;
    const id = c.req.param('id');
    if (id !== user.organizationID) throw new HTTPException(404, { message: 'Organization not found' });
    return reply(c, backend.data.issueTrackerSettings.get(id));
  });

  app.get('/v1.0/organizations/features/user-auth', signedIn, (c) => {
    const organization = c.var.backend.data.organizations.get(c.var.user.organizationID);
    if (!organization) throw new HTTPException(404, { message: 'Organization not found' });
    // Named one by one, so that a field added to the organisation doesn't reach this reply by
    // itself.
    const { isAutoCoolingPeriod, coolingPeriod, devFeatures } = organization;
    return reply(c, { features: { isAutoCoolingPeriod, coolingPeriod, devFeatures } });
  });
};
