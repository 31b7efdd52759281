/*
 * Builds an issue by choosing a table of fill rules by mode and running it over the source.
 * `stored` is the base table from which the other two derive, so a field added there reaches them
 * as well. `IssueOfMode` looks up the table, fills the record with a single time and, for a
 * request, sets the two ids last. `Issue` is that class under a cast, because the compiler can't
 * see the fields that `fill` assigns at run time. `Issue_Firebase` stands apart and goes through
 * `record`.
 */
import { type IssueGenericTypeEnum, type IssueStatusEnum } from '@/domain/issue-status';

import { always, type FillRule, or, unchanged } from './fill-rules';
import { type Fields, fill, type Filled, record, without } from './record';
import { dateOrNow, dateOrNull, now, toDate } from './times';

function inAWeek(_: unknown, time: Date): Date {
  // Copied first, because `setDate` changes a date in place and the same `time` serves other
  // fields of the record.
  const date = new Date(time);
  // Days past the month's end roll over: 26 December gives day 33, which becomes 2 January of the
  // next year.
  date.setDate(date.getDate() + 7);
  return date;
}

/** An issue from a customer's feedback is never due. */
export const setDueData = (type = 'manual-addition', dueDate?: unknown) =>
  type === 'customer-feedback' ? null : toDate(dueDate);

/**
 * Looks at the type in the source, before any default is applied. A source without one counts as
 * `manual-addition` and keeps its date, or gets a week from now. For `customer-feedback` the
 * result is null even if a date was given.
 */
const newDueDate: FillRule<Date | null> = (given, { source, now }) =>
  setDueData(source.type as string | undefined, given ?? inAWeek(source, now));

/**
 * The fallback of `dueDate` counts from the time of filling, not from the issue's `createdAt`.
 */
const stored = {
  issueID: or(''),
  assignedDepartments: or<string[]>([]),
  assignedTo: or(''),
  category: or(''),
  childQuestionIdx: or(''),
  createdAt: dateOrNow,
  createdBy: or(''),
  customerFeedbackQuestionnaireID: or(''),
  department: or(''),
  dueDate: or<Date | null>(inAWeek),
  escalationProgress: or(0),
  members: or<Record<string, true>>({}),
  organizationID: or(''),
  photoLimit: or(0),
  priority: or('normal'),
  priorityV2: or(''),
  questionIndex: or(0),
  questionText: or(''),
  answer: or(''),
  questionnaireID: or(''),
  recurring: or(0),
  resolvedAt: dateOrNull,
  resolvedBy: or(''),
  section: or(0),
  severity: or('red'),
  siteID: or(''),
  status: or<IssueStatusEnum>('open'),
  updatedAt: or(now),
  type: or('report'),
  slaNotification: or(0),
  sequenceNumber: or(1),
  surveyName: or(''),
  respondentID: or(''),
  cfissueNumber: or(1),
  escalationType: or('normal'),
  issueGenericType: unchanged<IssueGenericTypeEnum>(),
  startDate: or(now),
  endDate: or(now),
  questionDescription: or<string | undefined>(''),
};

/**
 * The spread must stay first, since the entries after it replace those of `stored`. Fields under
 * `always` disregard the source: a request that sends its own `createdAt` still gets the current
 * time. The two numbers are dropped, so a new issue has neither until they are set elsewhere.
 */
const requested = {
  ...without(stored, 'sequenceNumber', 'cfissueNumber'),
  createdAt: always(now),
  dueDate: newDueDate,
  escalationProgress: always(0),
  updatedAt: always(now),
  type: or('manual-addition'),
  attachments: or([]),
  comment: or('this is an auto generated message'),
  slaNotification: always(0),
  questionDescription: unchanged<string>(),
};

/**
 * In a Map, a mode such as `toString` finds nothing, where a plain object would return an
 * inherited function.
 */
const modes = new Map<string | null, Fields>([
  ['default', stored],
  ['CustomerFeedback', { ...stored, type: or('customer-feedback') }],
  ['CreateIssueRequest', requested],
]);

/** The fields of one mode alone are optional. */
type IssueFields = Filled<Omit<typeof stored, 'sequenceNumber' | 'cfissueNumber'>> &
  Partial<Filled<typeof stored & Pick<typeof requested, 'attachments' | 'comment'>>>;

class IssueOfMode {
  /**
   * The default mode stands in for undefined alone. A null mode stays null, matches no table and
   * gives a record without fields.
   */
  constructor(
    mode: string | null = 'default',
    source: object,
    issueID?: string,
    organizationID?: string,
    now = new Date(),
  ) {
    fill(this, modes.get(mode) ?? {}, source, now);
    // Comes after `fill` so that the arguments win over ids in the source. An id that isn't passed
    // ends up undefined, not ''.
    if (mode === 'CreateIssueRequest') Object.assign(this, { issueID, organizationID });
  }
}

/**
 * Refers to people, sites and questionnaires by id, and has dates. A reply names them, and has texts.
 *
 * The modes "default" and "CustomerFeedback" take an issue that exists, "CreateIssueRequest" makes a new one and needs the
 * two ids. In any other mode the record has no fields.
 */
export class Issue extends (IssueOfMode as new (...given: ConstructorParameters<typeof IssueOfMode>) => IssueFields) {}

/**
 * Has `site` and `questionnaire` where `stored` has `siteID` and `questionnaireID`, and no id of
 * the issue or organisation, so the two shapes can't be swapped without mapping.
 */
export class Issue_Firebase extends record({
  assignedDepartments: unchanged<string[]>(),
  assignedTo: unchanged<string>(),
  category: unchanged<string>(),
  childQuestionIdx: unchanged<string>(),
  createdAt: unchanged(),
  createdBy: unchanged<string>(),
  department: unchanged<string>(),
  dueDate: unchanged(),
  escalationProgress: unchanged<number>(),
  members: unchanged<Record<string, true>>(),
  photoLimit: unchanged<number>(),
  priority: unchanged<string>(),
  priorityV2: unchanged<string>(),
  questionIndex: unchanged<number>(),
  questionText: unchanged<string>(),
  answer: unchanged<string>(),
  questionnaire: unchanged<string>(),
  recurring: or(0),
  resolvedAt: unchanged(),
  resolvedBy: unchanged<string>(),
  severity: unchanged<string>(),
  status: unchanged<IssueStatusEnum>(),
  site: unchanged<string>(),
  section: unchanged<number>(),
  slaNotification: or(0),
  updatedAt: unchanged(),
  escalationType: or('normal'),
}) {}
