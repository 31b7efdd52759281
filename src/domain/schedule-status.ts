import { type ValueOf } from './value-of';

/** The status of a schedule, and of its report, on one day. */
export const ScheduleSiteStatus = {
  NOT_STARTED: 'not-started',
  IN_PROGRESS: 'in-progress',
  COMPLETED: 'completed',
  OVERDUE: 'overdue',
  NONE: 'none',
} as const;
export type ScheduleSiteStatus = ValueOf<typeof ScheduleSiteStatus>;
