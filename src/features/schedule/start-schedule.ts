import { type SiteScheduleDetail } from '@/domain/schedule';

/** What a press on a row of the schedule lists does. Nothing yet: without a function, rows can't be pressed. */
export function useStartSchedule(): ((schedule: SiteScheduleDetail) => void) | undefined {
  return undefined;
}
