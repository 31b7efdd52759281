import { dayjs } from '@/domain/dates';
import { type Issue } from '@/domain/issue';

import { type IssueParams } from './issue-params';
import { type IssueFields, issueRepository } from './issue-repository';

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

  updateSingleIssue({ issueID, type }: Pick<Issue, 'issueID' | 'type'>, change: IssueChange) {
    return issueRepository.updateSingleIssue({
      ...fieldsOf(change),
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
