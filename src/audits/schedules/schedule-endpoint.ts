import { pathSegment } from '@/services/api/path-segment';

type OfReport = { reportId: string };

export const scheduleEndpoint = {
  GET_ACTIVE_SCHEDULE: '/v1.0/schedules/lite',
  GET_ACTIVE_SCHEDULE_V2: '/v1.0/schedules/lite/v2',
  GET_ACTIVE_PERIOD_SCHEDULES: '/v1.0/schedules/lite/active-period',
  GET_ACTIVE_SCHEDULE_PROGRESS: '/v1.0/schedules/lite/progress',
  GET_ACTIVE_SCHEDULE_INDICATOR: '/v1.0/schedules/lite/indicator',
  START_CHECK_IN_REPORT: '/v1.0/schedules/lite/check-in-report',

  START_CHECK_IN_TEAM_REPORT: '/v1.0/schedules/lite/team-audit-checkin',
  GET_TEAM_MEMBERS: ({ reportId }: OfReport) => `/v1.0/schedules/lite/audit-members/${pathSegment(reportId)}`,
  ALL_SECTIONS: ({ reportId }: OfReport) => `/v1.0/schedules/lite/sections-progress/${pathSegment(reportId)}`,
  RESET_SECTION: '/v1.0/schedules/lite/reset-section-progress',
  CHECK_IN_REPORT_SECTION: '/v1.0/schedules/lite/section-checkin',
  POST_APPROVAL_STATUS: '/v1.0/schedules/lite/review-section',
  ALL_REPORT_SECTIONS: ({ reportId }: OfReport) => `/v1.0/schedules/lite/all-report-sections/${pathSegment(reportId)}`,
};
