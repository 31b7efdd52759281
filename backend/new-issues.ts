/*
 * Turns what people report by hand into stored issues. newIssueSchema brings a request into one of
 * two shapes, told apart by `type`; createIssue judges it, stores its files, then writes, records
 * and announces the issue. The checks come before the files, so that a refusal leaves nothing
 * behind. A request for approval is made last, for the finished issue, and moves it to
 * 'in-review'.
 */
import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { dayjs } from '@/domain/dates';
import { RoleResources } from '@/domain/resources';

import { type Backend } from './backend';
import { type StoredIssue } from './data/issues';
import { type User } from './data/users';
import { checkReviewers, requestApproval, requestSchema } from './issue-approvals';
import { recordCreation } from './issue-messages';
import { daysUntilDue, issuesOf, judgeNames, tellMembers, time } from './issues';
import { may } from './people';
import { questionCategories } from './schedules';
import { storeIssueFiles } from './stored-files';

/** The app sends it, and nothing here depends on it. */
const unused = <Schema extends z.ZodType>(schema: Schema) => schema.transform(() => undefined);

const common = {
  questionText: z.string().trim().min(10).max(200),
  comment: z.string().max(255),
  priorityV2: z.enum(['p0', 'p1', 'p2']),
  dueDate: time.optional(),
  /** Reference keys of files that the person has uploaded. */
  attachments: z.array(z.string()).max(10),
  /** The request that is made with the issue. */
  approvalData: requestSchema.optional(),
  isCreateApproval: unused(z.boolean()),
  createdBy: unused(z.string()),
  status: unused(z.literal('open')),
  priority: unused(z.literal('normal')),
  photoLimit: unused(z.literal(10)),
};

const generic = z.strictObject({
  ...common,
  type: z.literal('generic'),
  category: z.enum(['expense', 'leave', 'tasks', 'others']),
  assignedTo: z.string(),
  startDate: time.optional(),
  endDate: time,
  members: unused(z.strictObject({})),
  questionDescription: unused(z.literal('')),
  triggerNotification: unused(z.literal(true)),
});

const operational = z.strictObject({
  ...common,
  type: z.literal('manual-addition'),
  /** The id of a category of questions. */
  category: z.string().min(1),
  siteID: z.string().min(1),
  severity: z.enum(['red', 'yellow']),
  assignedTo: z.string().min(1),
  assignedDepartments: z.array(z.string()).min(1),
  department: z.string().min(1),
  questionIndex: unused(z.literal(-1)),
  section: unused(z.literal(0)),
});

/** What people report without an audit: something at a site, or something of their own. */
export const newIssueSchema = z.preprocess(
  (body) => {
    // Object() turns a null body into an empty object, so that the schema refuses it instead of
    // the destructuring throwing. A `type` in the body wins over 'manual-addition', which only
    // fills the gap.
    const { approvalData, ...issue } = Object(body) as Record<string, unknown>;
    // Without a request the app sends an empty one.
    return { type: 'manual-addition', ...issue, ...(issue.isCreateApproval === true && { approvalData }) };
  },
  z.discriminatedUnion('type', [generic, operational]),
);
type NewIssue = z.output<typeof newIssueSchema>;

/** Where issues aren't due by their priority, somebody has to say when. */
function getDueDate(backend: Backend, { organizationID }: User, { dueDate, priorityV2 }: NewIssue): string {
  // A date that was sent wins over the automatic one. Otherwise the priority decides, if the
  // organisation allows it: a p0 reported on 3 May is due on 4 May.
  if (dueDate) return dueDate;
  if (!backend.data.issueTrackerSettings.get(organizationID)?.useAutoDueDate) {
    throw new HTTPException(400, { message: 'Please provide a Due Date.' });
  }
  return dayjs(backend.now()).add(daysUntilDue[priorityV2], 'day').toISOString();
}

function judge(backend: Backend, user: User, issue: NewIssue): void {
  if (!may(backend, user, RoleResources.ISSUETRACKER_ISSUES_CREATE_ISSUE)) {
    throw new HTTPException(403, { message: 'Your role does not allow new issues' });
  }
  if (issue.type === 'generic') {
    // Equal times are refused too, and both are UTC text by now, so comparing strings is enough.
    if (issue.startDate && issue.startDate >= issue.endDate) {
      throw new HTTPException(400, { message: 'The start must be before the end' });
    }
    // Ends here because a generic issue has neither a site nor departments to check.
    return judgeNames(backend, user, { assignedTo: issue.assignedTo });
  }
  judgeNames(backend, user, {
    assignedTo: issue.assignedTo,
    assignedDepartments: [...issue.assignedDepartments, issue.department],
  });
  if (backend.data.sites.get(issue.siteID)?.organizationID !== user.organizationID) {
    throw new HTTPException(400, { message: 'This site does not exist' });
  }
}

export async function createIssue(backend: Backend, user: User, sent: NewIssue): Promise<StoredIssue> {
  judge(backend, user, sent);
  const { priorityV2, attachments, dueDate: _, approvalData, ...same } = sent;
  // Runs before the first write, so an error thrown here leaves neither files nor an issue.
  if (approvalData) checkReviewers(backend, user, approvalData.approvers);
  const dueDate = getDueDate(backend, user, sent);
  // Made this early because the files are stored for this id before the issue itself exists.
  const issueID = randomUUID();
  const files = await storeIssueFiles(backend, user, issueID, attachments);
  const now = backend.now().toISOString();
  const categories = questionCategories(backend, user.organizationID);
  const site = sent.type === 'generic' ? undefined : backend.data.sites.get(sent.siteID);
  // A generic issue may have an empty assignedTo, which the filter drops. Somebody who reports and
  // is assigned too is listed twice here, until the Set below.
  const members = [user.userID, sent.assignedTo, ...(site?.supervisors ?? [])].filter(Boolean);

  // The order counts. Values above `same` are defaults for what a generic issue lacks; those below
  // it win, also over fields that `unused` made undefined, such as status and createdBy. Nothing
  // may be awaited between counting the issues for sequenceNumber and the put, or two requests at
  // once could take the same number.
  const issue: StoredIssue = {
    siteID: '',
    severity: 'yellow',
    department: '',
    assignedDepartments: [],
    startDate: '',
    endDate: '',
    ...same,
    issueID,
    organizationID: user.organizationID,
    sequenceNumber: issuesOf(backend, user).length + 1,
    status: 'open',
    priority: priorityV2,
    category: categories.get(sent.category) ?? sent.category,
    dueDate,
    questionDescription: '',
    answer: '',
    questionnaireIndexID: '',
    campaignID: '',
    respondentID: '',
    origin: '',
    createdBy: user.userID,
    members: [...new Set(members)],
    createdAt: now,
    updatedAt: now,
    resolvedAt: '',
    resolvedBy: '',
    attachments: files,
    readBy: [user.userID],
  };
  backend.data.issues.put(issue);
  recordCreation(backend, user, issue, issue.comment);
  tellMembers(backend, user, issue, 'was reported');
  if (!approvalData) return issue;
  // The issue is already stored as 'open' and changes status only after this succeeds, so if the
  // request fails it stays open.
  await requestApproval(backend, user, issue, approvalData);
  const reviewed: StoredIssue = { ...issue, status: 'in-review' };
  backend.data.issues.put(reviewed);
  return reviewed;
}
