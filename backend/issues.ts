/*
 * Reads, changes and raises the issues in `data.issues`, replacing records with fresh copies
 * instead of altering them in place. A change for one issue or many, or a resolution, takes the
 * same path: findIssue looks within the user's organisation, the judge functions throw an
 * HTTPException on a refusal, and applyChange writes, records and tells the members. applyChange
 * checks nothing itself, so the judges have to run first. Flagged answers of a report become
 * issues through findFlagged and raiseIssues, and issueWriter turns stored issues into the app's
 * shape.
 */
import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { AnswerFlag } from '@/domain/answer-flag';
import { getConditionalQuestions } from '@/domain/conditional-questions';
import { dayjs } from '@/domain/dates';
import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { getNextIssueStatuses } from '@/domain/issue-transitions';
import { type Question } from '@/domain/question';
import { getQuestionFlagColor } from '@/domain/question-flag';
import { RoleResources } from '@/domain/resources';

import { type Backend } from './backend';
import { type StoredIssue } from './data/issues';
import { type AuditReport } from './data/reports';
import { type Access } from './data/roles';
import { type User } from './data/users';
import { hasAnswers, isUnderApproval, takeFollowingStatus } from './issue-approvals';
import { recordChange, recordCreation } from './issue-messages';
import { may } from './people';
import { readAnswer } from './read-answer';
import { signedAddress } from './stored-files';
import { tellPerson } from './tell-person';

const { RESOLVED, BLOCKED } = IssueStatusEnum;

/** As an ISO 8601 text in UTC. */
export const time = z.iso.datetime({ offset: true }).transform((text) => new Date(text).toISOString());

/** What people may change of one issue. */
export const changeSchema = z.strictObject({
  status: z.enum(IssueStatusEnum).optional(),
  /** A comment says why the issue is invalid. */
  hasBlockedReason: z.boolean().optional(),
  severity: z.enum(['red', 'yellow']).optional(),
  priorityV2: z.enum(['p0', 'p1', 'p2']).optional(),
  assignedTo: z.string().optional(),
  assignedDepartments: z.array(z.string()).optional(),
  /** All of them. */
  members: z.record(z.string(), z.literal(true)).optional(),
  dueDate: time.optional(),
  startDate: time.optional(),
  endDate: time.optional(),
  triggerNotification: z.boolean(),
});
/**
 * The output type: `time` has already turned the dates into UTC text of one format, so they can be
 * compared as strings. "2030-05-01T09:00:00+07:00" arrives as "2030-05-01T02:00:00.000Z".
 */
export type IssueChange = z.output<typeof changeSchema>;

export const issuesOf = ({ data }: Backend, { organizationID }: User): StoredIssue[] =>
  data.issues.all().filter((issue) => issue.organizationID === organizationID);

/** As people know it. */
export const issueNumber = ({ type, sequenceNumber }: StoredIssue) =>
  `${type === 'customer-feedback' ? 'CF' : 'JC'}-${sequenceNumber}`;

/** An issue of another organisation is answered like one that doesn't exist. */
export function findIssue({ data }: Backend, { organizationID }: User, issueID: string): StoredIssue {
  const issue = data.issues.get(issueID);
  // An unknown id gives undefined, which differs from the organisation's id too, so one test
  // refuses both cases.
  if (issue?.organizationID !== organizationID) throw new HTTPException(404, { message: 'Issue not found' });
  return issue;
}

/** Whether it is done, or was done, in time; "" when it is never due. */
export function getTimeliness({ dueDate, status, resolvedAt }: StoredIssue, now: Date) {
  if (!dueDate) return '';
  // Both are UTC text of one format, so the order of the strings is the order in time, and the due
  // moment itself is still in time. A resolved issue is measured by resolvedAt, whatever `now` is.
  if (status === RESOLVED) return resolvedAt <= dueDate ? 'on-time' : 'behind-time';
  return now.toISOString() <= dueDate ? 'on-time' : 'overdue';
}

/** Gives the issue as the person's app has it, with names. The addresses of its files end after some time. */
export function issueWriter(backend: Backend, user: User) {
  const { data } = backend;
  const nameOf = (userID: string) => data.users.get(userID)?.displayName ?? '';
  const titles = new Map(data.questionnaires.all().map((one) => [one.questionnaireIndexID, one.title]));

  return async (issue: StoredIssue): Promise<Issue> => {
    // Names what the app gets in another form or not at all. The rest goes out as stored, so a new
    // field of StoredIssue reaches the app unless it is taken out here.
    const {
      sequenceNumber: _,
      priority,
      questionnaireIndexID,
      campaignID,
      members,
      readBy,
      organizationID,
      ...same
    } = issue;
    const site = data.sites.get(issue.siteID);
    const questionnaire = titles.get(questionnaireIndexID);
    // Started together and awaited below; Promise.all keeps the order of the paths, and one
    // failure rejects the whole issue.
    const attachments = issue.attachments.map(async (path) => ({
      signedURL: await signedAddress(backend, issue, backend.address, path),
    }));
    return {
      ...same,
      issueSequenceID: issueNumber(issue),
      priorityV2: { key: priority },
      questionnaireID: questionnaireIndexID || campaignID,
      questionnaire: questionnaire ? { name: questionnaire } : undefined,
      surveyName: data.feedbackCampaigns.get(campaignID)?.title,
      site: site && { name: site.name },
      assignedTo: issue.assignedTo && { key: issue.assignedTo, name: nameOf(issue.assignedTo) },
      createdBy: { name: nameOf(issue.createdBy) },
      members: Object.fromEntries(members.map((userID) => [userID, true as const])),
      memberDetails: Object.fromEntries(members.map((userID) => [userID, { name: nameOf(userID) }])),
      dueDate: issue.dueDate || 'N/A',
      startDate: issue.startDate || undefined,
      endDate: issue.endDate || undefined,
      resolvedAt: issue.resolvedAt || null,
      attachments: await Promise.all(attachments),
      unreadStatus: !readBy.includes(user.userID),
    };
  };
}

/**
 * What somebody's role allows. Due dates also need the organisation's leave, whoever changes them; statuses need it if
 * that is an auditor.
 */
function judgeRights(backend: Backend, user: User, issue: StoredIssue, change: IssueChange): void {
  const mayDo = (access: Access) => may(backend, user, access);
  // Without settings this is undefined and counts as closed: nobody changes due dates then, and
  // auditors change no statuses.
  const isMetaOpen = backend.data.issueTrackerSettings.get(user.organizationID)?.allowAuditorEditIssueMeta;
  // A change sends the whole list, so only ids that aren't members yet count. With a and b stored,
  // sending a and b needs no right to add members, sending a, b and c does.
  const joining = Object.keys(change.members ?? {}).some((userID) => !issue.members.includes(userID));
  // Each part asks for a right only if the change touches its field. `assignedTo` is compared with
  // undefined because an empty text, which takes the assignment away, is a change too.
  const isAllowed =
    (!change.status ||
      (mayDo(RoleResources.ISSUETRACKER_ISSUES_UPDATE_STATUS) && (user.role !== 'auditor' || isMetaOpen))) &&
    (!change.dueDate || (mayDo(RoleResources.ISSUETRACKER_ISSUES_CHANGE_DUE_DATE) && isMetaOpen)) &&
    (change.assignedTo === undefined || mayDo(RoleResources.ISSUETRACKER_ISSUES_ASSIGN_USER)) &&
    (!change.assignedDepartments || mayDo(RoleResources.ISSUETRACKER_ISSUES_ASSIGN_DEPARTMENT)) &&
    (!joining || mayDo(RoleResources.ISSUETRACKER_ISSUES_ADD_MEMBER));
  if (!isAllowed) throw new HTTPException(403, { message: 'Your role does not allow this change' });
}

/** Whoever and whatever a change names belongs to the organisation. */
export function judgeNames(
  { data }: Backend,
  { organizationID }: User,
  change: Pick<IssueChange, 'members' | 'assignedTo' | 'assignedDepartments'>,
): void {
  const people = [...Object.keys(change.members ?? {}), ...(change.assignedTo ? [change.assignedTo] : [])];
  const areOwn =
    people.every((userID) => data.users.get(userID)?.organizationID === organizationID) &&
    (change.assignedDepartments ?? []).every((id) => data.departments.get(id)?.organizationID === organizationID);
  if (!areOwn) throw new HTTPException(400, { message: 'This person or department does not exist' });
}

/**
 * The side that a change leaves out comes from the stored issue. With a stored end of 10 May, a
 * new start of 12 May alone gives 400. While either side is empty, nothing is compared.
 */
function judgeDates(issue: StoredIssue, { startDate = issue.startDate, endDate = issue.endDate }: IssueChange): void {
  if (startDate && endDate && startDate > endDate) {
    throw new HTTPException(400, { message: 'The start must be before the end' });
  }
}

/** An editor offers only what may follow. Whoever resolves at once, or changes many, may leave steps out. */
function judgeStatus(issue: StoredIssue, { status, hasBlockedReason }: IssueChange): void {
  // Sending the present status again is no step, so it passes without a look at the transitions.
  if (!status || status === issue.status) return;
  const next = getNextIssueStatuses(issue.status, issue.type === 'customer-feedback');
  if (!next.includes(status)) {
    throw new HTTPException(409, { message: `An issue that is ${issue.status} can't become ${status}` });
  }
  if (status === BLOCKED && !hasBlockedReason) {
    throw new HTTPException(400, { message: 'Say why the issue is invalid' });
  }
}

/** Nobody decides anything else while others are asked, or changes what they have seen. */
function judgeLocks(backend: Backend, issue: StoredIssue, { status, startDate, endDate }: IssueChange): void {
  // The two locks are separate: a waiting approval holds the status, an answer holds start and
  // end. Before the first answer the dates can still move although the status can't.
  if (status && isUnderApproval(backend, issue.issueID)) {
    throw new HTTPException(409, { message: `${issueNumber(issue)} waits for an approval: its status can't change` });
  }
  if ((startDate || endDate) && hasAnswers(backend, issue.issueID)) {
    throw new HTTPException(409, { message: 'Somebody has answered the request for approval: start and end stay' });
  }
}

/**
 * Builds a new record, so `issue` still has the old values when recordChange gets both.
 */
function applyChange(backend: Backend, user: User, issue: StoredIssue, change: IssueChange): StoredIssue {
  // hasBlockedReason and triggerNotification only steer the change and must not land in the stored
  // issue; priorityV2 and members are stored in another form.
  const { priorityV2, members, triggerNotification, hasBlockedReason, ...same } = change;
  const now = backend.now().toISOString();
  // True only on the step into RESOLVED, so a repeated status keeps the first resolvedAt and
  // resolvedBy.
  const isResolving = change.status === RESOLVED && issue.status !== RESOLVED;
  // Any other status clears both fields. Without a status in the change, neither of the two
  // spreads below adds anything.
  const isReopening = change.status && change.status !== RESOLVED;
  const changed: StoredIssue = {
    ...issue,
    ...same,
    priority: priorityV2 ?? issue.priority,
    members: members ? Object.keys(members) : issue.members,
    ...(isResolving && { resolvedAt: now, resolvedBy: user.userID }),
    ...(isReopening && { resolvedAt: '', resolvedBy: '' }),
    updatedAt: now,
  };
  backend.data.issues.put(changed);
  recordChange(backend, user, issue, changed);
  if (triggerNotification) tellMembers(backend, user, changed, 'was changed');
  return changed;
}

export function changeIssue(backend: Backend, user: User, issueID: string, change: IssueChange): StoredIssue {
  const issue = findIssue(backend, user, issueID);
  // Without members and triggerNotification, so a resolved issue still takes a change of just
  // these two. A new severity alone gives 409; a change with a status goes on to the checks below.
  const { members: _, triggerNotification: _alsoTold, ...fields } = change;
  // Who is mentioned in a comment joins at any time.
  if (issue.status === RESOLVED && !change.status && Object.keys(fields).length > 0) {
    throw new HTTPException(409, { message: 'This issue is resolved. Open it again to change it.' });
  }
  // The app gives an issue its status after each step of an approval.
  const { status, ...others } = change;
  const isFollowing = status !== undefined && takeFollowingStatus(backend, user, issueID, status);
  // A status that follows from an approval isn't judged as the person's own wish, so neither their
  // role nor the lock on the status holds it back. applyChange still gets the full `change`, or
  // that status would be lost.
  const own = isFollowing ? others : change;
  judgeRights(backend, user, issue, own);
  judgeLocks(backend, issue, own);
  judgeNames(backend, user, own);
  judgeDates(issue, own);
  judgeStatus(issue, own);
  return applyChange(backend, user, issue, change);
}

/** All or none. Many become invalid without a reason for each. */
export function changeIssues(backend: Backend, user: User, issueIDs: string[], change: IssueChange): void {
  // Throws on the first id that isn't found, before anything is written: with a, b and an unknown
  // c, a and b stay as they are. For the same reason the judging has a loop of its own before the
  // writing.
  const issues = issueIDs.map((issueID) => findIssue(backend, user, issueID));
  for (const issue of issues) {
    judgeRights(backend, user, issue, change);
    judgeLocks(backend, issue, change);
  }
  judgeNames(backend, user, change);
  for (const issue of issues) applyChange(backend, user, issue, change);
}

/** Does nothing when it is resolved: the first reply may have been lost. */
export function resolveIssue(backend: Backend, user: User, issueID: string, triggerNotification: boolean): StoredIssue {
  const issue = findIssue(backend, user, issueID);
  // Comes before the rights, so a repeated request gets the issue back with its first resolvedAt,
  // and the members aren't told again.
  if (issue.status === RESOLVED) return issue;
  const change = changeSchema.parse({ status: RESOLVED, triggerNotification });
  judgeRights(backend, user, issue, change);
  judgeLocks(backend, issue, change);
  return applyChange(backend, user, issue, change);
}

export function markIssues({ data }: Backend, { userID }: User, issues: StoredIssue[], hasRead: boolean): void {
  for (const issue of issues) {
    if (issue.readBy.includes(userID) === hasRead) continue;
    // Taken out first and added at the end, the person stands in readBy once at most.
    const others = issue.readBy.filter((reader) => reader !== userID);
    data.issues.put({ ...issue, readBy: hasRead ? [...others, userID] : others });
  }
}

/** Whoever did it knows already. */
export function tellMembers(backend: Backend, doer: User, issue: StoredIssue, what: string): void {
  for (const userID of issue.members) {
    if (userID !== doer.userID) tellPerson(backend, userID, issue, `The issue ${what} by ${doer.displayName}.`);
  }
}

interface Finding {
  question: Question;
  severity: 'red' | 'yellow';
  /** Where it stands: "4" is the fifth question, "4.0" its first follow-up. */
  place: string;
}

/**
 * Goes depth first, so a flagged question comes before its flagged follow-ups, and follow-ups are
 * searched even if the question has no flag. `around` is the parent's place with a dot.
 */
function findFlagged(questions: Question[], around = ''): Finding[] {
  return questions.flatMap((question, index) => {
    // The index counts unflagged questions too, so a flag that comes or goes beside it leaves a
    // place unchanged. The second follow-up of the fifth question gets "4." and 1, which is "4.1".
    const place = `${around}${index}`;
    const flag = getQuestionFlagColor(question);
    const severity = flag === AnswerFlag.RED_FLAG ? 'red' : flag === AnswerFlag.YELLOW_FLAG ? 'yellow' : undefined;
    const own: Finding[] = severity ? [{ question, severity, place }] : [];
    return [...own, ...findFlagged(getConditionalQuestions(question), `${place}.`)];
  });
}

/**
 * Days from creation to the due date, for raised issues and for those reported by hand without a
 * date.
 */
export const daysUntilDue = { p0: 1, p1: 3, p2: 7 };
/**
 * A question's priority may be missing or something else; raiseIssues then takes p1, which means
 * three days.
 */
const isPriority = (text: unknown): text is StoredIssue['priority'] => Object.keys(daysUntilDue).includes(String(text));

/** Each red or yellow answer of a submitted report is an issue. One that a correction brings is new, the others stay. */
export function raiseIssues(backend: Backend, user: User, report: AuditReport): void {
  const { data } = backend;
  const isRaised = new Set(data.issues.all().map(({ origin }) => origin));
  const questionnaire = data.questionnaires.get(report.questionnaire ?? '');
  const site = data.sites.get(report.site);
  // Numbers go on from the count of the organisation's issues: with 7 stored, two new findings get
  // 8 and 9. This needs issues to stay stored, or a number would come twice.
  let sequenceNumber = issuesOf(backend, user).length;

  for (const { question, severity, place } of findFlagged(report.questions)) {
    // Ties the issue to the report and the place, not to the text or the severity. A correction
    // that leaves a flagged answer in its place therefore finds the issue already raised.
    const origin = `${report.reportID}/${place}`;
    if (isRaised.has(origin)) continue;
    sequenceNumber += 1;
    const now = backend.now();
    const priority = isPriority(question.priority) ? question.priority : 'p1';
    // The dates come from one `now`: a p1 raised on 3 May is due on 6 May. The Set keeps a person
    // who is also a supervisor of the site from being a member twice, and whoever submits has read
    // the issue from the start.
    const issue: StoredIssue = {
      issueID: randomUUID(),
      organizationID: report.organizationID,
      sequenceNumber,
      type: report.isAdhoc ? 'report-adhoc' : 'report-scheduled',
      status: 'open',
      severity,
      priority,
      category: question.category ?? '',
      questionText: question.content ?? '',
      questionDescription: '',
      answer: readAnswer(question),
      comment: question.comment ?? '',
      questionnaireIndexID: questionnaire?.questionnaireIndexID ?? '',
      siteID: report.site,
      department: data.departments.all().find(({ users }) => users.includes(user.userID))?.departmentID ?? '',
      assignedDepartments: site?.primaryDepartment ? [site.primaryDepartment] : [],
      assignedTo: '',
      createdBy: user.userID,
      members: [...new Set([user.userID, ...(site?.supervisors ?? [])])],
      dueDate: dayjs(now).add(daysUntilDue[priority], 'day').toISOString(),
      startDate: '',
      endDate: '',
      createdAt: now.toISOString(),
      updatedAt: now.toISOString(),
      resolvedAt: '',
      resolvedBy: '',
      campaignID: '',
      respondentID: '',
      attachments: [...(question.photos ?? []), ...(question.videos ?? []), ...(question.documents ?? [])],
      readBy: [user.userID],
      origin,
    };
    data.issues.put(issue);
    recordCreation(backend, user, issue, issue.comment);
    tellMembers(backend, user, issue, 'was reported');
  }
}
