import { pathSegment } from '@/services/api/path-segment';

export const userEndpoint = {
  GET_LOGGED_DEVICE: '/v1.0/users/loggedDevice/tavelo-app',
  GET_USER: '/v1.0/users',
  GET_ISSUE_REVIEWER_USERS: '/v1.0/issues/issueApproval/approvers-list',
  GET_USER_BY_ID: ({ id }: { id: string }) => `/v1.0/users/${pathSegment(id)}`,
  UPSERT_LOGGED_DEVICE: '/v1.0/users/loggedDevice/tavelo-app',
  UPSERT_NOTIFICATION_TOKEN: '/v1.0/users/pushToken',
  POST_USER: '/v1.0/users/update',
  POST_USER_PROFILE_PHOTO: '/v1.0/users/profile-photo',
  GET_USER_ROLE: '/v1.0/user-roles/role-for-user',
  SET_OFFLINE_QUESTIONNAIRE_DOWNLOAD_MODE: '/v1.0/users/download-modes',
};

export const userRolesEndpoint = {
  GET_ALL_USER_ROLES: '/v1.0/user-roles/all',
};
