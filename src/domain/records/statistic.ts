export { PeriodTypes } from '@/domain/records/enums/statistic-periods';

export * from './completion-statistics';
export * from './flag-statistics';
export * from './site-ranks';
