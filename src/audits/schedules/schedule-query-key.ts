/** Every key begins with "schedules", except that of the automatic download, which isn't part of the lists. */
export const scheduleQueryKey = {
  ACTIVE_SCHEDULES: ['schedules', 'active'],
  ALL_DAILY: ['schedules', 'active', 'daily'],
  DAILY_SCHEDULES: (params: object) => ['schedules', 'active', 'daily', params],
  /** Without parameters: the screen asks again whenever it gets the focus. */
  GET_ACTIVE_SCHEDULE_PROGRESS: ['schedules', 'active', 'progress'],
  GET_ACTIVE_SCHEDULE_INDICATOR: (params: object) => ['schedules', 'active', 'indicator', params],
  ALL_PERIODS: ['schedules', 'active-period-schedules'],
  ALL_ACTIVE_PERIOD: (params: object) => ['schedules', 'active-period-schedules', 'active', params],
  AUTO_DOWNLOAD_TEAM_AUDIT_IN_PROGRESS: ['schedule', 'auto-download-team-audit-in-progress'],
} as const;
