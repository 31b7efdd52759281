/*
 * Holds the settings of the issue tracker and unwraps its assignment maps. The setting classes
 * built on `Copy` take whatever they are given, with no list of fields and no defaults, while
 * `IssueTrackerSettings` is filled through a table of fallbacks. The two assignment classes first
 * reduce their map to one entry and then fill their fields from that.
 */
import { type AutoApprovalAction } from '@/domain/records/enums/approval';
import { type ReminderPeriod } from '@/domain/records/enums/schedule-repetition';

import { from, ifAbsent, or } from './fill-rules';
import { record } from './record';

/** Takes over every field of its source. */
class Copy {
  constructor(source?: object | null) {
    // `Object.assign` skips null and undefined, so a missing source gives an empty object. The
    // copy is shallow: nested objects stay shared with the source.
    Object.assign(this, source);
  }
}

export class PrioritySetting extends Copy {}

export class DueDatePriority extends Copy {}

export class AutoDueDate extends Copy {}

/** Where an assignee is looked for, from the first place to the last. */
const autoAssignmentDefaultHierarchy = [
  'conditional',
  'question',
  'category',
  'questionnaire',
  'dept_escalation',
  'site',
  'schedule',
  'department',
  'reporter',
];

/**
 * `duration` is a bare number and means nothing without the unit in `durationPeriod`.
 */
interface ApprovalSLA {
  useAutoApproval: boolean;
  duration: number;
  durationPeriod: ReminderPeriod;
  action: AutoApprovalAction;
}

/**
 * Both latest numbers start at 1, the value `Issue` falls back on for its own two numbers.
 */
export class IssueTrackerSettings extends record({
  issueTrackerSettingsID: or(''),
  organizationID: or(''),
  autoAssignmentHierarchy: or(autoAssignmentDefaultHierarchy),
  useAutoDueDate: or(false),
  priorities: or<Record<string, PrioritySetting>>({}),
  useAutoAssignment: or(false),
  highlightRecurringIssues: or(false),
  highlightRecurringIssuesCount: or(0),
  allowAutoEscalationIssue: or(false),
  allowAuditorEditIssueMeta: or(false),
  organizationPrefix: or(''),
  latestIssueSequenceNumber: or(1),
  latestCFissueNumber: or(1),
  approvalSLA: or<ApprovalSLA>({ useAutoApproval: false, duration: 0, durationPeriod: 'days', action: 'approved' }),
  createdAt: or(0),
  createdBy: or(''),
  updatedAt: or(0),
  updatedBy: or(''),
  issueApprovers: or([]),
}) {}

/** An assignment map is read by its first entry alone. */
const firstEntry = (map: object): object => Object.values(map)[0] ?? {};

export class DepartmentUsersAssignmentClass extends record({
  usersEmails: ifAbsent(null),
  departmentId: ifAbsent(''),
  departmentUserIds: ifAbsent(null),
}) {
  constructor(map: object) {
    // An empty map gives `{}`, so the defaults apply. Keys that look like integers come first in
    // ascending order, whatever the order of insertion: of `{ b: x, 1: y }` the entry `y` is used.
    super(firstEntry(map));
  }
}

/**
 * `questionAssignedTo` is filled from the key `questionAssignTo`, so the source and the record
 * spell it differently.
 */
export class CategoryAssignmentClass extends record({
  categoryAssignmentType: or(''),
  categoryAssignedTo: or(''),
  categoryMembers: or(''),
  questionAssignmentType: or(''),
  questionAssignedTo: from('questionAssignTo', or('')),
  questionMembers: or(''),
}) {
  constructor(map: object) {
    super(firstEntry(map));
  }
}
