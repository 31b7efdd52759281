import { z } from 'zod';

import { dayjs } from '@/domain/dates';
import { IssueFlagType, IssuePriorityTypeEnum, IssueTypeEnum } from '@/features/issues/data/issue-enums';
import { testDateBeforeNow } from '@/features/issues/fields/date-time-field';
import { rule } from '@/ui/use-schema-validation';

type Time = string | undefined;

export const testDateBeforeOneMonth = (time: Time) => !time || dayjs(time).isAfter(dayjs().subtract(1, 'month'));

/** When an issue ends that is reported without an end: with the day on which it starts, or with today. */
export const getEndDate = (startDate: Time, endDate: Time): string =>
  endDate ?? dayjs(startDate).endOf('day').toISOString();

const time = z.string().optional();
const choice = z.string().min(1);

const common = {
  questionText: z.string().trim().min(10).max(200),
  comment: z.string().max(255),
  priorityV2: z.enum(IssuePriorityTypeEnum),
  dueDate: time.refine(testDateBeforeNow, rule('dateBeforeNow')),
};

export const operationalIssueSchema = z.object({
  ...common,
  category: choice,
  siteID: choice,
  assignedDepartments: z.array(choice).min(1),
  /** The reporter's. */
  department: choice,
  severity: z.enum(IssueFlagType),
  assignedTo: choice,
});
export type OperationalIssue = z.input<typeof operationalIssueSchema>;

const { EXPENSE, LEAVE, TASKS, OTHERS } = IssueTypeEnum;
export const genericCategories = [EXPENSE, LEAVE, TASKS, OTHERS] as const;

export const genericIssueSchema = z
  .object({
    ...common,
    category: z.string().refine((text) => genericCategories.some((one) => one === text), rule('required')),
    assignedTo: z.string(),
    startDate: time.refine(testDateBeforeOneMonth, rule('dateBeforeOneMonth')),
    endDate: time,
  })
  .refine(({ startDate, endDate }) => !startDate || !endDate || dayjs(endDate).isAfter(startDate), {
    ...rule('endDateBeforeStartDate'),
    path: ['endDate'],
  })
  .refine(({ endDate }) => testDateBeforeOneMonth(endDate), { ...rule('dateBeforeOneMonth'), path: ['endDate'] });
export type GenericIssue = z.input<typeof genericIssueSchema>;

const emptyIssue = {
  questionText: '',
  comment: '',
  category: '',
  priorityV2: IssuePriorityTypeEnum.MEDIUM,
  assignedTo: '',
} as const;

export const emptyOperationalIssue: OperationalIssue = {
  ...emptyIssue,
  siteID: '',
  assignedDepartments: [],
  department: '',
  severity: IssueFlagType.YELLOW,
};

export const emptyGenericIssue: GenericIssue = emptyIssue;
