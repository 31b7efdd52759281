import { dayjs } from '@/domain/dates';
import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { currentLL } from '@/i18n/i18n-context';
import { confirmed } from '@/services/api/confirmed';
import { type CallOptions } from '@/services/api/http-client';
import { ATTACHMENT_LIMIT } from '@/services/files/upload-rules';
import { authStateRepository } from '@/services/session/auth-state';

import { type IssueParams } from './issue-params';
import { type IssueFields, issueRepository, type NewIssue } from './issue-repository';

/** How many issues come at once. */
export const PAGE_SIZE = 25;

type Changeable =
  'status' | 'severity' | 'priorityV2' | 'assignedTo' | 'assignedDepartments' | 'dueDate' | 'startDate' | 'endDate';

/** Some fields of an issue with their new values, as the issue will then hold them. */
export type IssueChange = Partial<Pick<Issue, Changeable>>;

/** By user id: who joins, and null for who leaves. */
export type MemberChange = Record<string, { name: string } | null>;

export const withMembers = (
  members: Issue['memberDetails'],
  change: MemberChange,
): NonNullable<Issue['memberDetails']> =>
  Object.fromEntries(
    Object.entries({ ...members, ...change }).flatMap(([id, member]) => (member ? [[id, member]] : [])),
  );

/** The server is sent ids, where an issue holds names as well. */
function fieldsOf({ priorityV2, assignedTo, dueDate, ...same }: IssueChange): IssueFields {
  return {
    ...same,
    ...(dueDate && { dueDate }),
    ...(priorityV2 && { priorityV2: priorityV2.key }),
    ...(assignedTo && { assignedTo: assignedTo.key }),
  };
}

/** Whether the issue has all these values by now. */
const holds = (change: IssueChange) => (issue: Issue) => {
  const present: IssueChange = Object.fromEntries(
    Object.keys(change).map((name) => [name, issue[name as keyof IssueChange]]),
  );
  return JSON.stringify(fieldsOf(present)) === JSON.stringify(fieldsOf(change));
};

/** One day alone is that of the phone; the days of a range are the organisation's. */
function createdBetween({ qStartDate, qEndDate }: IssueParams) {
  if (!qStartDate) return qEndDate && { endDate: qEndDate };
  if (qEndDate && qEndDate !== qStartDate) return { startDate: qStartDate, endDate: qEndDate };
  const start = dayjs(qStartDate).startOf('day');
  return { startDate: start.toISOString(), endDate: start.add(1, 'day').toISOString() };
}

type KnownIssue = Pick<Issue, 'issueID'> & Partial<Pick<Issue, 'type'>>;

export class IssueUsecase {
  getAllIssue(params: IssueParams, page: number): Promise<Issue[]> {
    const createdAt = createdBetween(params);
    return issueRepository.getAllIssues({
      sortBy: 'createdAt',
      sortType: 'desc',
      ...params,
      ...(createdAt && { createdAt }),
      page,
      limit: PAGE_SIZE,
    });
  }

  getIssueByID(issueID: string) {
    return issueRepository.getIssueByID(issueID);
  }

  createIssue({ approval, ...issue }: NewIssue, requestID: string) {
    const body = {
      ...issue,
      createdBy: authStateRepository.getUserId(),
      status: IssueStatusEnum.OPEN,
      priority: 'normal',
      photoLimit: ATTACHMENT_LIMIT,
      ...(issue.type
        ? { members: {}, questionDescription: '', triggerNotification: true }
        : // It belongs to no question of an audit.
          { questionIndex: -1, section: 0 }),
      isCreateApproval: approval !== undefined,
      approvalData: approval ?? { approvers: [], attachments: [], comments: '' },
    };
    // Some organisations set each due date by hand, and their servers don't say so.
    const lack = issue.dueDate ? undefined : currentLL().issue.issues.newIssue.dueDateNeeded();
    return issueRepository.createIssue(body, lack, requestID);
  }

  /**
   * Whether the issue is there that the reporter sent between these times of the server. What came before the first try is
   * another one, however much alike they are.
   */
  async hasArrived(
    { questionText, comment, siteID = '' }: NewIssue,
    { first, last }: Record<'first' | 'last', dayjs.Dayjs>,
    reporter?: string,
  ) {
    // A request may be on its way for long.
    const createdAt = { startDate: first.toISOString(), endDate: last.add(1, 'hour').toISOString() };
    for (let page = 1; ; page++) {
      const order = { sortBy: 'createdAt', sortType: 'asc' };
      const issues = await issueRepository.getAllIssues({ ...order, createdAt, page, limit: PAGE_SIZE });
      const isThere = issues.some(
        (issue) =>
          issue.createdBy?.name === reporter &&
          issue.questionText === questionText &&
          (issue.comment ?? '') === comment &&
          (issue.siteID ?? '') === siteID,
      );
      if (isThere || issues.length < PAGE_SIZE) return isThere;
    }
  }

  updateSingleIssue(issue: KnownIssue, change: IssueChange) {
    return this.confirm(issue.issueID, holds(change), () => this.sendFields(issue, fieldsOf(change)));
  }

  /**
   * The server takes all members at once, and others may have joined or left since the phone has asked: they are read
   * first. Gives all of them, or nothing if there was nothing to change.
   */
  async changeMembers(issue: KnownIssue, change: MemberChange) {
    const isMade = ({ memberDetails = {} }: Issue) =>
      Object.entries(change).every(([userID, member]) => userID in memberDetails === (member !== null));
    const present = await this.getIssueByID(issue.issueID);
    if (isMade(present)) return undefined;
    const memberDetails = withMembers(present.memberDetails, change);
    const members = Object.fromEntries(Object.keys(memberDetails).map((userID) => [userID, true as const]));
    await this.confirm(issue.issueID, isMade, () => this.sendFields(issue, { members }));
    return memberDetails;
  }

  /** Once a comment has said why the issue is invalid. */
  blockIssue(issue: KnownIssue) {
    const fields = { status: IssueStatusEnum.BLOCKED, hasBlockedReason: true };
    return this.confirm(issue.issueID, holds({ status: fields.status }), () => this.sendFields(issue, fields));
  }

  /**
   * Gives an issue the statuses that follow a step of its approval, one after the other. The step itself stands: when the
   * issue doesn't get the last one, the failure is given back, so that nobody repeats the step for it.
   */
  async followApproval(issue: KnownIssue, statuses: IssueStatusEnum[]): Promise<unknown> {
    let failure: unknown;
    for (const status of statuses) {
      failure = await this.updateSingleIssue(issue, { status }).then(
        () => undefined,
        (error: unknown) => error,
      );
    }
    return failure;
  }

  private confirm(issueID: string, isMade: (issue: Issue) => boolean, change: (request: CallOptions) => Promise<void>) {
    return confirmed(change, async () => isMade(await this.getIssueByID(issueID)));
  }

  private sendFields({ issueID, type }: KnownIssue, fields: IssueFields) {
    return issueRepository.updateSingleIssue({
      ...fields,
      issueID,
      type,
      version: 'v2',
      triggerNotification: true,
    });
  }

  /** All or none. `known` are those that the phone has: without an answer, one that was different tells whether all are. */
  updateIssue(issueIDs: string[], change: IssueChange, known: Issue[]): Promise<void> {
    const data = { ...fieldsOf(change), triggerNotification: true };
    const changing = known.find((issue) => !holds(change)(issue));
    const send = (request: CallOptions) => issueRepository.updateIssue({ data, issueIDs }, request);
    return changing ? this.confirm(changing.issueID, holds(change), send) : confirmed(send);
  }

  quickResolveIssue(issueID: string, resolvedBy: string) {
    const change = { issueID, resolvedBy, triggerNotification: true };
    const send = () => issueRepository.quickResolveIssue(change);
    return this.confirm(issueID, holds({ status: IssueStatusEnum.RESOLVED }), send);
  }

  updateReadStatus(issueIDs: string[], hasRead: boolean) {
    return issueRepository.updateReadStatus({ hasRead, issueIDs });
  }
}

export const issueUsecase = new IssueUsecase();
