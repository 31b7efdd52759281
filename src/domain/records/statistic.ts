export { PeriodTypes } from '@/domain/statistic-periods';

export * from './completion-statistics';
export * from './flag-statistics';
export * from './site-ranks';
