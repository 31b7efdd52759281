export const userQueryKey = {
  GET_ALL: ['users', 'all'],
  GET_ALL_WITH_DATA_VISIBILITY: ['users', 'all', 'with-data-visibility'],
  GET_ALL_USERS: ['users'],
  GET_ISSUE_REVIEWER_USERS: ['get-issue-reviewer-users'],
  GET_USER_BY_ID: (id: string) => ['user', id] as const,
} as const;
