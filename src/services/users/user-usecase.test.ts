import apiClient from '@/services/api/api-client';

import { type ServerUser, type UserRole } from './authed-user';
import { userUsecase } from './user-usecase';

const auditor: UserRole = {
  role: 'Store auditor',
  origin: 'auditor',
  resources: [
    { resource: 'issue-tracker:assignment:create-issue', permission: ['view'] },
    { resource: 'issue-tracker:assignment:create-issue', permission: ['create', 'edit'] },
    { resource: 'application:photo-source:live-camera', permission: [] },
  ],
};
const roles: UserRole[] = [{ role: 'Admin', resources: [] }, auditor, { ...auditor, resources: [] }];
const user = { userID: 'ana-1', role: 'Store auditor', joinedTeams: ['north'], points: '007' } as unknown as ServerUser;

const failed = { ok: false, problem: 'CLIENT_ERROR', status: 403, data: { message: 'Not for you' } };
const ok = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } });

/** The back end's replies by path. */
function answer(replies: { [path: string]: unknown }) {
  return jest.spyOn(apiClient.client, 'get').mockImplementation(async (path) => replies[path] as never);
}

test('a user gets the permissions of their role, and all else stays as the server sent it', async () => {
  answer({ '/v1.0/users/ana-1': ok(user), '/v1.0/user-roles/all': ok(roles) });
  expect(await userUsecase.getUserWithRoleById('ana-1')).toEqual({
    ...user,
    roleDetails: {
      ...auditor,
      permissionMap: {
        'issue-tracker:assignment:create-issue': { view: false, edit: true, delete: false, create: true },
        'application:photo-source:live-camera': { view: false, edit: false, delete: false, create: false },
      },
    },
  });
});

test.each([
  ['the user is refused', failed, ok(roles), 'Not for you'],
  ['the reply has no user', ok(undefined), ok(roles), 'User not found'],
  ['the roles are refused', ok(user), failed, 'Not for you'],
  ['the reply has no roles', ok(user), ok(undefined), 'Roles not found'],
  ["the user's role is unknown", ok(user), ok([roles[0]]), 'Role not found'],
])('without permissions there is no user: %s', async (_, userReply, rolesReply, reason) => {
  answer({ '/v1.0/users/ana-1': userReply, '/v1.0/user-roles/all': rolesReply });
  await expect(userUsecase.getUserWithRoleById('ana-1')).rejects.toThrow(reason);
});
