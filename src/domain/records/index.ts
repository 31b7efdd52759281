/**
 * The whole domain by name, for whoever takes it as one package. It loads every file below: the app, and the files here,
 * import what they need from its own file.
 */
export * as helper from '@/domain/lists';

export * as services from './condition-encoder';
export * as enums from './enums';
export * as functional from './functional';
export * as internalStatistic from './internal-statistic';
export * as statistic from './statistic';
/** The seventh namespace has no members so far. */
export const internal = {};

export { Kind } from '@/domain/file-repository';
export {
  IssueEscalationType,
  IssueGenericTypeEnum,
  IssueStatusEnum,
  SecondaryIssueStatusEnum,
} from '@/domain/issue-status';
export { userRoles } from '@/domain/roles';
export * from './schedule-activity';
export * from '@/domain/stock-audit-types';

export * from './activity';
export * from './competitors';
export * from './course';
export * from './customer-feedback';
export * from './department';
export * from './error-code';
export * from './formula';
export * from './gallery';
export * from './irf';
export * from './issue';
export * from './issue-events';
export * from './issue-settings';
export * from './issue-statistics';
export * from './journey';
export * from './learner-activity';
export * from './notification';
export * from './nps';
export * from './organization';
export * from './platform';
export * from './platform-overview';
export * from './question';
export * from './questionnaire';
export * from './quiz';
export * from './report';
export * from './report-maps';
export * from './report-queries';
export * from './repository';
export * from './site';
export * from './site-schedule';
export * from './soft-upgrade';
export * from './stock';
export * from './total-stats';
export * from './trade';
export * from './user';
