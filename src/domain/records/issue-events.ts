/*
 * Declares the records for an issue's messages, read states, history and origin as tables of
 * fields, each handed to `record`, whose result the class extends. An entry pairs a field name
 * with the rule that fills it, often a fallback. The Mongo variants spread the static `fields` of
 * the plain record, so a rule changed there changes in both.
 */
import { type IssueMessage as IssueMessageData, type MessageReaction, type ReactionName } from '@/domain/issue-message';
import { type IssueStatusEnum } from '@/domain/issue-status';
import { type ValueOf } from '@/domain/value-of';

import { or, unchanged } from './fill-rules';
import { type FieldsOf, record } from './record';
import { dateText, now, nowAsText } from './times';

/**
 * A name added to `ReactionName` stops `noReactions` from compiling until it has a list there.
 */
type Reactions = Record<ReactionName, MessageReaction[]> & { createdAt: string; updatedAt: string };

/**
 * Makes new arrays on every call, so two messages without reactions don't share a list that one of
 * them might push into. Both stamps get the same `time`.
 */
const noReactions = (_: unknown, time: Date): Reactions => ({
  like: [],
  unlike: [],
  fire: [],
  clap: [],
  astonished: [],
  thinking: [],
  createdAt: nowAsText(_, time),
  updatedAt: nowAsText(_, time),
});

export class IssueMessage
  extends record({
    attachments: or([]),
    createdAt: dateText,
    createdBy: or(''),
    createdByName: or(''),
    entity: or<{ actionType: string; payload: unknown }>({ actionType: 'default', payload: '' }),
    issueId: or(''),
    message: or(''),
    messageType: or('comment'),
    photos: or([]),
    videos: or([]),
    documents: or([]),
    severity: or('red'),
    status: or<IssueStatusEnum>('open'),
    updatedAt: dateText,
    replies: or({}),
    parentComment: or(''),
    parentCommentKey: or(''),
    parentCommentUserName: or(''),
    reactions: or(noReactions),
  })
  implements FieldsOf<IssueMessageData> {}

/**
 * The ids stand before the spread, so a field of the same name added to `IssueMessage` would win
 * over them.
 */
export class IssueMessageMongo extends record({
  issueMessageID: or(''),
  organizationID: or(''),
  ...IssueMessage.fields,
}) {}

/** Needs a source with `issues` or `total`. */
export class IssueUserReadStatus extends record({
  issues: unchanged<Record<string, unknown>>(),
  total: or(({ issues }: { issues: object }) => Object.keys(issues).length),
}) {}

/**
 * The ids have no fallback here, unlike those of `IssueMessageMongo`. `total` comes along with the
 * spread: `issues` with two keys and no total gives 2.
 */
export class IssueUserReadStatusMongo extends record({
  organizationID: unchanged<string>(),
  userID: unchanged<string>(),
  ...IssueUserReadStatus.fields,
}) {}

/**
 * Without `as const` the values would be typed as plain strings, and the type below would accept
 * any text.
 */
export const IssueHistoryTypeEnum = {
  CREATE: 'create',
  UPDATE: 'update',
  REOPEN: 'reopen',
  RESOLVE: 'resolve',
  IN_REVIEW: 'in-review',
  IN_PROGRESS: 'in-progress',
  BLOCKED: 'blocked',
} as const;
export type IssueHistoryTypeEnum = ValueOf<typeof IssueHistoryTypeEnum>;

export const IssueHistorySourceEnum = {
  APP: 'app',
  ADMIN: 'admin',
  REPORT: 'report',
  ESCALATION: 'escalation',
  CUSTOMDEADLINE: 'customDeadline',
  CUSTOMERFEEDBACK: 'customerFeedback',
} as const;
export type IssueHistorySourceEnum = ValueOf<typeof IssueHistorySourceEnum>;

/**
 * An entry without a type reads as `create` and one without a source as `admin`, so a caller that
 * logs anything else has to name both.
 */
export class IssueHistory extends record({
  organizationID: or(''),
  issueID: or(''),
  type: or<IssueHistoryTypeEnum>('create'),
  snapshot: or({}),
  source: or<IssueHistorySourceEnum>('admin'),
  createdAt: or(now),
  createdBy: or(''),
  updatedAt: or(now),
  origin: unchanged(),
  severity: unchanged<string>(),
}) {}

/** The report, or the customer's feedback, that raised an issue. */
export class IssueReport extends record({
  organizationID: or(''),
  issueID: or(''),
  reportID: or(''),
  customerFeedbackReportID: or(''),
  date: or(''),
  flag: or('red'),
  auditor: or(''),
  createdAt: or(now),
  updatedAt: or(now),
}) {}
