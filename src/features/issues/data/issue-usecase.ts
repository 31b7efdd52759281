import { dayjs } from '@/domain/dates';
import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { currentLL } from '@/i18n/i18n-context';
import { ATTACHMENT_LIMIT } from '@/services/files/upload-rules';
import { authStateRepository } from '@/services/session/auth-state';

import { type IssueParams } from './issue-params';
import { type IssueFields, issueRepository, type NewIssue } from './issue-repository';

/** How many issues come at once. */
export const PAGE_SIZE = 25;

type Changeable =
  | 'status'
  | 'severity'
  | 'priorityV2'
  | 'assignedTo'
  | 'assignedDepartments'
  | 'memberDetails'
  | 'dueDate'
  | 'startDate'
  | 'endDate';

/** Some fields of an issue with their new values, as the issue will then hold them. Members are always all of them. */
export type IssueChange = Partial<Pick<Issue, Changeable>>;

/** The server is sent ids, where an issue holds names as well. */
function fieldsOf({ priorityV2, assignedTo, memberDetails, dueDate, ...same }: IssueChange): IssueFields {
  return {
    ...same,
    ...(dueDate && { dueDate }),
    ...(priorityV2 && { priorityV2: priorityV2.key }),
    ...(assignedTo && { assignedTo: assignedTo.key }),
    ...(memberDetails && {
      members: Object.fromEntries(Object.keys(memberDetails).map((userID) => [userID, true as const])),
    }),
  };
}

/** One day alone is that of the phone; the days of a range are the organisation's. */
function createdBetween({ qStartDate, qEndDate }: IssueParams) {
  if (!qStartDate) return qEndDate && { endDate: qEndDate };
  if (qEndDate && qEndDate !== qStartDate) return { startDate: qStartDate, endDate: qEndDate };
  const start = dayjs(qStartDate).startOf('day');
  return { startDate: start.toISOString(), endDate: start.add(1, 'day').toISOString() };
}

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

  createIssue({ approval, ...issue }: NewIssue) {
    const { errors, issue: texts } = currentLL();
    const body = {
      ...issue,
      createdBy: authStateRepository.getUserId(),
      ...{ status: IssueStatusEnum.OPEN, priority: 'normal', photoLimit: ATTACHMENT_LIMIT },
      ...(issue.type
        ? { members: {}, questionDescription: '', triggerNotification: true }
        : // It belongs to no question of an audit.
          { questionIndex: -1, section: 0 }),
      isCreateApproval: approval !== undefined,
      approvalData: approval ?? { approvers: [], attachments: [], comments: '' },
    };
    // Some organisations set each due date by hand, and their servers don't say so.
    return issueRepository.createIssue(
      body,
      issue.dueDate ? errors.serverTrouble() : texts.issues.newIssue.dueDateNeeded(),
    );
  }

  updateSingleIssue(issue: Pick<Issue, 'issueID' | 'type'>, change: IssueChange) {
    return this.sendFields(issue, fieldsOf(change));
  }

  /** Once a comment has said why the issue is invalid. */
  blockIssue(issue: Pick<Issue, 'issueID' | 'type'>) {
    return this.sendFields(issue, { status: IssueStatusEnum.BLOCKED, hasBlockedReason: true });
  }

  /**
   * Gives an issue the statuses that follow a step of its approval, one after the other. The step itself stands: when the
   * issue doesn't get the last one, the failure is given back, so that nobody repeats the step for it.
   */
  async followApproval(issue: { issueID: string; type?: string }, statuses: IssueStatusEnum[]): Promise<unknown> {
    let failure: unknown;
    for (const status of statuses) {
      failure = await this.sendFields(issue, { status }).then(
        () => undefined,
        (error: unknown) => error,
      );
    }
    return failure;
  }

  private sendFields({ issueID, type }: { issueID: string; type?: string }, fields: IssueFields) {
    return issueRepository.updateSingleIssue({
      ...fields,
      issueID,
      type,
      version: 'v2',
      triggerNotification: true,
    });
  }

  /** All or none. */
  updateIssue(issueIDs: string[], change: IssueChange) {
    return issueRepository.updateIssue({ data: { ...fieldsOf(change), triggerNotification: true }, issueIDs });
  }

  quickResolveIssue(issueID: string, resolvedBy: string) {
    return issueRepository.quickResolveIssue({ issueID, resolvedBy, triggerNotification: true });
  }

  updateReadStatus(issueIDs: string[], hasRead: boolean) {
    return issueRepository.updateReadStatus({ hasRead, issueIDs });
  }
}

export const issueUsecase = new IssueUsecase();
