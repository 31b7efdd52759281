import { dataOf } from '@/services/api/data-of';

import {
  type ActionPermissions,
  type AuthedUser,
  type PermissionsMap,
  type Resource,
  type ServerUser,
  type UserRole,
} from './authed-user';
import { type DownloadModeUpdate, type ProfileUpdate, userRepository, userRoleRepository } from './user-repository';

export class UserUsecase {
  /** Joins a user with what the organisation allows their role. */
  patchUserWithRolePermissions(user: ServerUser, roles: UserRole[] | undefined): AuthedUser {
    if (!roles) {
      throw new Error('Roles not found');
    }
    const role = roles.find((each) => each.role === user.role);
    if (!role) {
      throw new Error('Role not found');
    }
    return { ...user, roleDetails: { ...role, permissionMap: this.mapResourcesToActionPermissions(role.resources) } };
  }

  async getUserWithRoleById(id: string): Promise<AuthedUser> {
    const [user, roles] = await Promise.all([userRepository.getUserById({ id }), userRoleRepository.getUserRoles()]);
    if (!user) {
      throw new Error('User not found');
    }
    return this.patchUserWithRolePermissions(user, dataOf(roles, 'Roles not found'));
  }

  getUserById(id: string, token?: string) {
    return userRepository.getUserById({ id, token });
  }

  getAllUsers() {
    return userRepository.getAllUsers();
  }

  getAllWithDataVisibility() {
    return userRepository.getAllWithDataVisibility();
  }

  getOverAllUsers() {
    return userRepository.getOverAllUsers();
  }

  getIssueReviewerUsers(requesterID: string) {
    return userRepository.getIssueReviewerUsers(requesterID);
  }

  getLoggedDevice(token?: string) {
    return userRepository.getLoggedDevice(token);
  }

  updateNotificationToken(pushToken: string) {
    return userRepository.upsertNotificationToken({ pushToken });
  }

  updateUser(profile: ProfileUpdate) {
    return userRepository.updateUser(profile);
  }

  updateDownloadMode(mode: DownloadModeUpdate) {
    return userRepository.updateDownloadMode(mode);
  }

  /** Takes the key of an uploaded picture. Gives the address under which everybody sees it, if the server says it. */
  async setProfilePicture(referenceKey: string): Promise<string | undefined> {
    return (await userRepository.setProfilePicture(referenceKey))?.signedUrl;
  }

  /** When a resource is named twice, the later entry counts. */
  mapResourcesToActionPermissions(resources: Resource[]): PermissionsMap {
    return Object.fromEntries(
      resources.map(({ resource, permission }): [string, ActionPermissions] => [
        resource,
        {
          view: permission.includes('view'),
          edit: permission.includes('edit'),
          delete: permission.includes('delete'),
          create: permission.includes('create'),
        },
      ]),
    );
  }
}

export const userUsecase = new UserUsecase();
