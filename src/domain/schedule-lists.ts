import { arrayToMapArray } from './lists';
import { type SiteScheduleDetail } from './schedule';

export interface ScheduleFilter {
  search?: string;
  status?: string[];
  types?: string[];
  /** Audit types, in spite of its name. */
  scheduleType?: string[];
  sortFields?: string;
  /** Anything but "asc" is descending. */
  sortDirections?: string;
}

type Rows = SiteScheduleDetail[];

/** What needs the auditor comes first. */
export const scheduleStatusOrder: string[] = ['in-progress', 'not-started', 'overdue', 'completed', 'none'];

function getStatusRank({ status }: SiteScheduleDetail): number {
  const rank = scheduleStatusOrder.indexOf(status);
  return rank < 0 ? scheduleStatusOrder.length : rank;
}

const sortFields = new Map<string | undefined, keyof SiteScheduleDetail>([
  ['siteName', 'siteName'],
  ['status', 'status'],
  ['type', 'scheduleType'],
]);

/** By character codes. */
function compareTexts(left: string, right: string): number {
  if (left === right) return 0;
  return left < right ? -1 : 1;
}

/** A new list. Without a known sort field it has the order of `scheduleStatusOrder`. */
export function sortFilterScheduleDetails(rows: Rows, filter: ScheduleFilter): Rows {
  const search = filter.search?.toLowerCase() ?? '';
  const allows = (allowed: string[] | undefined, value: string) => !allowed?.length || allowed.includes(value);
  const kept = rows.filter(
    (row) =>
      [row.questionnaireName, row.siteName].some((name) => (name ?? '').toLowerCase().includes(search)) &&
      allows(filter.status, row.status) &&
      allows(filter.types, row.scheduleType) &&
      (!row.auditType || allows(filter.scheduleType, row.auditType)),
  );
  const field = sortFields.get(filter.sortFields);
  if (!field) return kept.sort((left, right) => getStatusRank(left) - getStatusRank(right));
  const direction = filter.sortDirections === 'asc' ? 1 : -1;
  return kept.sort((left, right) => direction * compareTexts(String(left[field] ?? ''), String(right[field] ?? '')));
}

export const sortScheduleStatus = (groups: Partial<Record<string, Rows>>, all: Rows) => ({
  'not-started': groups['not-started'] ?? [],
  'in-progress': groups['in-progress'] ?? [],
  completed: groups.completed ?? [],
  overdue: groups.overdue ?? [],
  all,
});

export const sortScheduleType = ({ single = [], team = [] }: Partial<Record<string, Rows>>) => ({ single, team });

export const sortMapKey = <Value>(record: Record<string, Value>, compare = compareTexts): Record<string, Value> =>
  Object.fromEntries(Object.entries(record).sort(([left], [right]) => compare(left, right)));

/** The groups that a schedule list shows; `view` is an `ActiveScheduleViewByEnum`, anything else leaves one group. */
export function groupByScheduleDetails(rows: Rows, view: string): Record<string, Rows> {
  switch (view) {
    case 'status':
      return sortScheduleStatus(arrayToMapArray(rows, 'status'), rows);
    case 'location':
      return sortMapKey(arrayToMapArray(rows, 'siteName'));
    case 'scheduleType':
      return sortScheduleType(arrayToMapArray(rows, 'auditType'));
    default:
      return { allSchedules: rows };
  }
}
