import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { type ApiResponse, type CallOptions } from '@/services/api/http-client';
import { type DeviceInfo } from '@/services/device/device-info';

import { type ServerUser, type UserRole } from './authed-user';
import { userEndpoint, userRolesEndpoint } from './user-endpoint';

/** What a user may change of their own record. */
export interface ProfileUpdate {
  displayName: string;
  email: string;
  language: string;
  /** Empty when there is none. */
  phoneNumber: string;
  role: string;
  /** The address of the account that is changed. */
  targetEmail: string;
  enableTips?: boolean;
  whatsappAdvanceNotification?: boolean;
  /** "-" when there is none. */
  whatsappNumber?: string;
}

export interface IssueReviewer {
  _id: string;
  displayName: string;
  email: string;
}

export type DownloadModeUpdate = { downloadModes: 'auto' | 'manual' };

export type GetUserRoleResponse = ApiResponse<UserRole[]>;

/** Operations that hand on a refusal, not throw it, say so. */
export class UserRepository {
  private readonly client = apiClient.client;

  /** A token is needed only for a session that isn't stored yet. */
  async getUserById({ id, token }: { id: string; token?: string }) {
    const path = userEndpoint.GET_USER_BY_ID({ id });
    return dataOf(await this.client.get<ServerUser>(path, undefined, this.getClientConfig(token)));
  }

  /** Hands on a refusal. */
  getAllUsers() {
    return this.client.get<ServerUser[]>(userEndpoint.GET_USER);
  }

  async getAllWithDataVisibility(): Promise<ServerUser[]> {
    const reply = await this.client.get<ServerUser[]>(userEndpoint.GET_USER, { withDataVisibility: true });
    return dataOf(reply) ?? [];
  }

  /** Also those whose data the user may not see. Hands on a refusal. */
  getOverAllUsers() {
    return this.client.get<ServerUser[]>(userEndpoint.GET_USER, { withDataVisibility: false });
  }

  /** Some servers send the list without the usual envelope. */
  async getIssueReviewerUsers(requesterID: string) {
    const reply = await this.client.get<IssueReviewer[]>(userEndpoint.GET_ISSUE_REVIEWER_USERS, { requesterID });
    const list = dataOf(reply) ?? reply.data;
    return Array.isArray(list) ? list : [];
  }

  async upsertNotificationToken(body: { pushToken: string }) {
    return dataOf(await this.client.post(userEndpoint.UPSERT_NOTIFICATION_TOKEN, body));
  }

  async updateUser(profile: ProfileUpdate) {
    return dataOf(await this.client.post(userEndpoint.POST_USER, profile));
  }

  async getLoggedDevice(token?: string) {
    return dataOf(await this.client.get(userEndpoint.GET_LOGGED_DEVICE, undefined, this.getClientConfig(token)));
  }

  async upsertLoggedDevice(device: DeviceInfo, token?: string) {
    return dataOf(await this.client.post(userEndpoint.UPSERT_LOGGED_DEVICE, device, this.getClientConfig(token)));
  }

  getClientConfig(token?: string): CallOptions | undefined {
    return token ? { headers: { Authorization: token } } : undefined;
  }

  async setProfilePicture(fileMetaDataID: string) {
    const body = { fileMetaDataID };
    return dataOf(await this.client.post<{ signedUrl?: string }>(userEndpoint.POST_USER_PROFILE_PHOTO, body));
  }

  /** Hands on a refusal. */
  getUserRole() {
    return this.client.get<UserRole>(userEndpoint.GET_USER_ROLE);
  }

  async updateDownloadMode(mode: DownloadModeUpdate) {
    return dataOf(await this.client.put(userEndpoint.SET_OFFLINE_QUESTIONNAIRE_DOWNLOAD_MODE, mode));
  }
}

export const userRepository = new UserRepository();

export class UserRoleRepository {
  /** Hands on a refusal. */
  getUserRoles(): Promise<GetUserRoleResponse> {
    return apiClient.client.get(userRolesEndpoint.GET_ALL_USER_ROLES);
  }
}

export const userRoleRepository = new UserRoleRepository();
