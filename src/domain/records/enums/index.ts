export { AnswerFlag, AnswerText } from '@/domain/answer-flag';
export { RepositoryItemOperations, RepositoryListEnum, RepositorySortByOptionsEnum } from '@/domain/file-repository';
export { Permission } from '@/domain/permissions';
export { PriorityEnum } from '@/domain/priority';
export { QuestionTypes } from '@/domain/question-types';
export { ReportStatusLevel } from '@/domain/report-status';
export { RoleResources } from '@/domain/resources';
export { ScheduleSiteStatus } from '@/domain/schedule-status';
export { ActiveScheduleViewByEnum, ScheduleDetailTypes, ScheduleTypes } from '@/domain/schedule-types';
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
export { DataVisibility } from './data-visibility';
export { LMSAccessType, QuizViewDetailsConfig } from './learning';
export { NotificationFrequency, NotificationRecipient, NotificationTrigger } from './notification-rules';
export { OrganizationOnboardingProgress, OrganizationOnboardingProgressGroup } from './organization-onboarding';
export { OrganizationClassification, ReportsHubTopics } from './organization-tiers';
export { PassingTypes } from './passing-types';
export { ReportFileMetadataUsageEnum, ReportFileTypeEnum, ReportType } from './report-files';
export { ResourceEnum } from './resources';
export { LMSUserRole, RoleLevel, RoleOrder, UserSiteRole } from './roles';
export { Comparator, ConditionType, Expression } from './rule-conditions';
export { ReminderPeriod, RepeatingTypes } from './schedule-repetition';
export { ScheduleLevelToStatusMap, ScheduleStatusLevel, ScheduleStatusToLevelMap } from './schedule-status-levels';
export { PeriodTypes, TimeIntervals } from './statistic-periods';
export { UnitOfTimeEnum } from './time-units';
