export { ActivityType, Entity } from '@/domain/activity-log';
export { AnswerFlag, AnswerText } from '@/domain/answer-flag';
export { AppIDEnum } from '@/domain/app-id';
export { AutoApprovalAction } from '@/domain/approval';
export { BaseStatus } from '@/domain/base-status';
export {
  DashboardPeriodEnum,
  DataTrendsEnum,
  DataTrendsPeriodEnum,
  DownloadDashboardFileType,
  DrillByEnum,
  GroupByEnum,
  IssueDashboardDownloadConfig,
  ReportDashboardDownloadConfig,
} from '@/domain/dashboards';
export { DataVisibility } from '@/domain/data-visibility';
export { RepositoryItemOperations, RepositoryListEnum, RepositorySortByOptionsEnum } from '@/domain/file-repository';
export { LMSAccessType, QuizViewDetailsConfig } from '@/domain/learning';
export { NotificationFrequency, NotificationRecipient, NotificationTrigger } from '@/domain/notification-rules';
export { OrganizationOnboardingProgress, OrganizationOnboardingProgressGroup } from '@/domain/organization-onboarding';
export { OrganizationClassification, ReportsHubTopics } from '@/domain/organization-tiers';
export { Permission } from '@/domain/permissions';
export { PriorityEnum } from '@/domain/priority';
export { PassingTypes, QuestionTypes } from '@/domain/question-types';
export { ReportFileMetadataUsageEnum, ReportFileTypeEnum, ReportType } from '@/domain/report-files';
export { ReportStatusLevel } from '@/domain/report-status';
export { ResourceEnum, RoleResources } from '@/domain/resources';
export { LMSUserRole, RoleLevel, RoleOrder, UserSiteRole } from '@/domain/roles';
export { Comparator, ConditionType, Expression } from '@/domain/rule-conditions';
export {
  ScheduleLevelToStatusMap,
  ScheduleSiteStatus,
  ScheduleStatusLevel,
  ScheduleStatusToLevelMap,
} from '@/domain/schedule-status';
export {
  ActiveScheduleViewByEnum,
  ReminderPeriod,
  RepeatingTypes,
  ScheduleDetailTypes,
  ScheduleTypes,
} from '@/domain/schedule-types';
export { PeriodTypes, TimeIntervals } from '@/domain/statistic-periods';
export { UnitOfTimeEnum } from '@/domain/time-units';
export { AuthTypeEnum } from '@/domain/user';
