import { type ScheduleSiteStatus } from '@/domain/schedule-status';

/** The higher, the more a status asks for attention. */
export enum ScheduleStatusLevel {
  OVERDUE = 4,
  IN_PROGRESS = 3,
  NOT_STARTED = 2,
  COMPLETED = 1,
  NONE = 0,
}

/** From a status to its level. */
export const ScheduleLevelToStatusMap = {
  none: 0,
  completed: 1,
  'not-started': 2,
  'in-progress': 3,
  overdue: 4,
} as const satisfies Record<ScheduleSiteStatus, ScheduleStatusLevel>;

/** From a level to its status. */
export const ScheduleStatusToLevelMap = ['none', 'completed', 'not-started', 'in-progress', 'overdue'] as const;
