/*
 * Lets a signed-in person read the people and roles of their own organisation and change their own
 * record. `signedIn` has to run before each handler, because the handlers take `user` from the
 * context. People are read through `colleagues` or `findColleague`, which both compare
 * `organizationID`. The writes all go through `change` with the signed-in user, so no route here
 * changes somebody else's row.
 */
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Backend, type Routes } from '#backend';
import { roleID } from '#data/roles';
import { type User } from '#data/users';
import { signedIn } from '#identity';
import { colleagueRecord, isVisibleTo, may, ownRecord } from '#people';
import { flag } from '#query-fields';
import { readJson, readQuery, reply } from '#reply';
import { RoleResources } from '@/domain/resources';

const visibilityQuery = z.strictObject({ withDataVisibility: flag.optional() });
const reviewersQuery = z.strictObject({ requesterID: z.string() });

/** The app may send the whole record; the rest of it isn't the person's to change. */
const profileSchema = z.object({
  targetEmail: z.string(),
  displayName: z.string().trim().min(1),
  phoneNumber: z.string(),
  language: z.enum(['en', 'id', 'pt', 'es', 'th', 'ko', 'km']).optional(),
  enableTips: z.boolean().optional(),
  whatsappNumber: z.string().optional(),
  whatsappAdvanceNotification: z.boolean().optional(),
});
const photoSchema = z.strictObject({ fileMetaDataID: z.string() });
/**
 * The parsed body is spread into the stored row, so each key that is added here becomes one that
 * people can write.
 */
const downloadModeSchema = z.strictObject({ downloadModes: z.enum(['auto', 'manual']) });

export const userRoutes: Routes = (app) => {
  app.get('/v1.0/users', signedIn, (c) => {
    const { backend, user } = c.var;
    const people = colleagues(backend, user).filter(({ status }) => status === 'active');
    const { withDataVisibility } = readQuery(c, visibilityQuery);
    // Without the flag, every active colleague is listed, whatever their data visibility.
    const visible = withDataVisibility ? people.filter(isVisibleTo(backend, user)) : people;
    return reply(
      c,
      visible.map((person) => colleagueRecord(backend, person)),
    );
  });

  app.get('/v1.0/issues/issueApproval/approvers-list', signedIn, (c) => {
    const { backend, user } = c.var;
    const requester = findColleague(backend, user, readQuery(c, reviewersQuery).requesterID);
    // The permission is asked of each candidate, not of the person who sends the request. The
    // requester is left out even if they may approve.
    const approvers = colleagues(backend, user).filter(
      (person) =>
        person.status === 'active' &&
        person.userID !== requester.userID &&
        may(backend, person, RoleResources.ISSUETRACKER_ISSUES_APPROVE),
    );
    return reply(
      c,
      approvers.map(({ userID, displayName, email }) => ({ _id: userID, displayName, email })),
    );
  });

  app.get('/v1.0/user-roles/all', signedIn, (c) => {
    const { backend, user } = c.var;
    return reply(
      c,
      backend.data.roles.all().filter((role) => role.organizationID === user.organizationID),
    );
  });

  app.get('/v1.0/user-roles/role-for-user', signedIn, (c) =>
    reply(c, c.var.backend.data.roles.get(roleID(c.var.user))),
  );

  app.post('/v1.0/users/update', signedIn, async (c) => {
    const { backend, user } = c.var;
    // `z.object` drops the fields that the schema doesn't name, so a `userID` or role in a whole
    // record never reaches `change`. `targetEmail` is split off here and isn't stored either.
    const { targetEmail, ...changes } = await readJson(c, profileSchema);
    if (targetEmail !== user.email) throw new HTTPException(403, { message: 'You can change only your own profile' });
    return reply(c, ownRecord(backend, change(backend, user, changes)));
  });

  app.post('/v1.0/users/profile-photo', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { fileMetaDataID } = await readJson(c, photoSchema);
    const upload = backend.data.uploads.get(fileMetaDataID);
    // An unknown id makes `upload` undefined, which differs from the user's id, so this one
    // comparison refuses both a missing upload and somebody else's. Of the person's own,
    // "image/png" passes and "video/mp4" gets a 400.
    if (upload?.userID !== user.userID || !upload.type.startsWith('image/')) {
      throw new HTTPException(400, { message: 'Upload a picture first' });
    }
    // The row keeps the key of the file; the address is made from it for the answer.
    change(backend, user, { photo: upload.referenceKey });
    return reply(c, { signedUrl: backend.fileAddress(upload.referenceKey) });
  });

  app.put('/v1.0/users/download-modes', signedIn, async (c) => {
    const { backend, user } = c.var;
    // The body is awaited before `change` is called, so nothing can come between its reading and
    // writing of the row.
    return reply(c, ownRecord(backend, change(backend, user, await readJson(c, downloadModeSchema))));
  });

  app.get('/v1.0/users/:id', signedIn, (c) => {
    const { backend, user } = c.var;
    // Status isn't checked, so an inactive colleague can still be looked up here though the list
    // leaves them out.
    const person = findColleague(backend, user, c.req.param('id'));
    return reply(c, person.userID === user.userID ? ownRecord(backend, person) : colleagueRecord(backend, person));
  });
};

/**
 * Includes the person themselves and inactive people; callers narrow it.
 */
const colleagues = ({ data }: Backend, user: User) =>
  data.users.all().filter(({ organizationID }) => organizationID === user.organizationID);

/** A person of another organisation is answered like one that doesn't exist. */
function findColleague({ data }: Backend, user: User, userID: string): User {
  const person = data.users.get(userID);
  if (person?.organizationID !== user.organizationID) throw new HTTPException(404, { message: 'User not found' });
  return person;
}

/** Changes the row as it is now: another request may have changed it since this one came in. */
function change(backend: Backend, { userID }: User, changes: Partial<User>): User {
  const user = backend.data.users.get(userID);
  if (!user) throw new HTTPException(404, { message: 'User not found' });
  // The time comes last, so `changes` can't override it. Optional fields that weren't sent are no
  // keys of `changes`, and their stored values stay.
  const changed = { ...user, ...changes, updatedAt: backend.now().toISOString() };
  backend.data.users.put(changed);
  return changed;
}
