export { AnswerFlag, AnswerText } from '@/domain/answer-flag';
export { RepositoryItemOperations, RepositoryListEnum, RepositorySortByOptionsEnum } from '@/domain/file-repository';
export { Permission } from '@/domain/permissions';
export { PriorityEnum } from '@/domain/priority';
export { PassingTypes, QuestionTypes } from '@/domain/question-types';
export { ReportStatusLevel } from '@/domain/report-status';
export { ResourceEnum, RoleResources } from '@/domain/resources';
export { LMSUserRole, RoleLevel, RoleOrder, UserSiteRole } from '@/domain/roles';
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
export { AuthTypeEnum } from '@/domain/user';

export { ActivityType, Entity } from './activity-log';
export { AppIDEnum } from './app-id';
export { AutoApprovalAction } from './approval';
export { BaseStatus } from './base-status';
export {
  DashboardPeriodEnum,
  DataTrendsEnum,
  DataTrendsPeriodEnum,
  DownloadDashboardFileType,
  DrillByEnum,
  GroupByEnum,
  IssueDashboardDownloadConfig,
  ReportDashboardDownloadConfig,
} from './dashboards';
export { DataVisibility } from '@/domain/records/functional/data-visibility';
export { LMSAccessType, QuizViewDetailsConfig } from './learning';
export { NotificationFrequency, NotificationRecipient, NotificationTrigger } from './notification-rules';
export { OrganizationOnboardingProgress, OrganizationOnboardingProgressGroup } from './organization-onboarding';
export { OrganizationClassification, ReportsHubTopics } from './organization-tiers';
export { ReportFileMetadataUsageEnum, ReportFileTypeEnum, ReportType } from './report-files';
export { Comparator, ConditionType, Expression } from './rule-conditions';
export { PeriodTypes, TimeIntervals } from './statistic-periods';
export { UnitOfTimeEnum } from './time-units';
