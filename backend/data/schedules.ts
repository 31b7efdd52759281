import { table } from '#store';
import { type AuditType, type ScheduleWindow } from '@/domain/schedule';
import { type ScheduleTypes } from '@/domain/schedule-types';
import { type SelfieSignature } from '@/domain/signatures';

import { manySchedules } from './many-audits';
import { organizationID } from './organizations';
import { daysBefore } from './sampling';
import { sites } from './sites';

/** A plan from which the audits of each day follow. Its dates are days at the site, as "YYYY-MM-DD". */
export interface Schedule extends ScheduleWindow {
  scheduleID: string;
  organizationID: string;
  questionnaireIndexID: string;
  siteID: string;
  /** Whose audits they are. The first one leads a team audit. */
  auditors: string[];
  auditType: AuditType;
  /** Nobody plans when it is done: it can be started on any day. */
  isAdhocOnly?: boolean;
  type: Exclude<ScheduleTypes, 'never'>;
  startDate?: string;
  /** The days of a weekly one, 0 for Sunday up to 6 for Saturday. */
  daysOfWeek?: number[];
  /** The days of a monthly one. */
  datesOfMonth?: number[];
  /** The days of a custom one. */
  datesCustom?: string[];
  signatures?: number;
  selfieSignatures?: SelfieSignature[];
  emailTargets?: string[];
}

export function isDueOn(schedule: Schedule, date: string): boolean {
  const { type, startDate = '', daysOfWeek, datesOfMonth, datesCustom } = schedule;
  if (date < startDate) return false;
  switch (type) {
    case 'daily':
      return true;
    case 'weekly':
      return Boolean(daysOfWeek?.includes(new Date(date).getUTCDay()));
    case 'monthly':
      return Boolean(datesOfMonth?.includes(Number(date.slice(-2))));
    case 'custom':
      return Boolean(datesCustom?.includes(date));
  }
}

type Plan = Pick<Schedule, 'questionnaireIndexID' | 'type'> &
  Partial<Schedule> & {
    /** It is done at the sites that belong to these. */
    departments: string[];
  };

const everyShop = ['coffee-bar', 'shop-floor'];

const plans: Plan[] = [
  {
    questionnaireIndexID: 'store-standards',
    departments: everyShop,
    type: 'daily',
    signatures: 2,
    selfieSignatures: [{ title: 'Auditor at the entrance', path: '' }],
    emailTargets: ['operations@demo.test'],
  },
  {
    questionnaireIndexID: 'opening-check',
    departments: ['coffee-bar'],
    type: 'daily',
    startTime: 6 * 60,
    endTime: 11 * 60,
    enforceCheckIn: true,
    enforceCheckOut: true,
  },
  {
    questionnaireIndexID: 'closing-check',
    departments: ['shop-floor'],
    type: 'daily',
    startTime: 20 * 60,
    endTime: 23 * 60 + 30,
    enforceCheckIn: true,
  },
  { questionnaireIndexID: 'food-safety', departments: everyShop, type: 'weekly', daysOfWeek: [1, 3, 5], signatures: 1 },
  { questionnaireIndexID: 'coffee-quality', departments: ['coffee-bar'], type: 'daily' },
  { questionnaireIndexID: 'incident-report', departments: ['shop-floor'], type: 'daily', isAdhocOnly: true },
  {
    questionnaireIndexID: 'warehouse-safety',
    departments: ['warehouse'],
    type: 'daily',
    auditType: 'team',
    auditors: ['bram', 'citra', 'ayu'],
    signatures: 1,
  },
];

/** At each site by its own auditor, unless the plan names others. */
export const schedules = table<Schedule>({
  id: (schedule) => schedule.scheduleID,
  sample: (sampling) => {
    if (sampling.scenario === 'large') return manySchedules(sampling.now);
    return plans.flatMap(({ departments, ...plan }) =>
      sites
        .sample(sampling)
        .filter(({ primaryDepartment = '' }) => departments.includes(primaryDepartment))
        .map(({ siteID, assignedAuditor = '' }) => ({
          scheduleID: `${plan.questionnaireIndexID}-${siteID}`,
          organizationID,
          siteID,
          auditors: [assignedAuditor],
          auditType: 'single',
          startDate: daysBefore(sampling.now, 7).slice(0, 10),
          ...plan,
        })),
    );
  },
});
