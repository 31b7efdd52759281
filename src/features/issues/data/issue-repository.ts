import { type Issue } from '@/domain/issue';
import { type IssueMessage } from '@/domain/issue-message';
import { type Reactions } from '@/domain/message-reactions';
import apiClient from '@/services/api/api-client';
import { confirmed } from '@/services/api/confirmed';
import { dataOf } from '@/services/api/data-of';
import { type CallOptions } from '@/services/api/http-client';
import { pathSegment } from '@/services/api/path-segment';
import { withRequestID } from '@/services/api/request-id';
import { queryStringify } from '@/services/text';

import {
  type ApprovalRequest,
  type IssueApprovalDetails,
  type IssueApprovalStatus,
  type IssueReviewerEntry,
} from './issue-approval';

const ISSUES = '/v1.0/issues/issues';
const MESSAGES = '/v1.0/issues/issueMessages';
const APPROVALS = '/v1.0/issues/issueApproval';
const FILTERS = '/v1.0/issues/issue-tracker-filters';

export const issueEndpoint = {
  GET_ALL_ISSUES: `${ISSUES}/v2`,
  GET_SINGLE_ISSUE: (issueID: string) => `${ISSUES}/v2/${pathSegment(issueID)}`,
  CREATE_ISSUE: `${ISSUES}/create/v2`,
  UPDATE_ISSUE: `${ISSUES}/bulkUpdate`,
  UPDATE_SINGLE_ISSUE: `${ISSUES}/update`,
  QUICK_RESOLVE_ISSUE: `${ISSUES}/quickResolve`,
  UPDATE_READ_STATUS: `${ISSUES}/readStatus/bulk-update`,
  CREATE_ISSUE_MESSAGE: `${MESSAGES}/create/v2`,
  UPDATE_ISSUE_MESSAGE: `${MESSAGES}/update`,
  TRANSLATE_ISSUE_MESSAGE: '/v1.0/vertex-ai/translation/v1',
  GET_ISSUE_APPROVAL_DETAILS: (issueID: string) => `${APPROVALS}/v2/${pathSegment(issueID)}?overview=true`,
  REQUEST_ISSUE_APPROVAL: `${APPROVALS}/v2/create-request`,
  /** The request's own id; the others take the issue's. */
  APPROVE_REJECT_ISSUE: (requestID: string) => `${APPROVALS}/v2/approve-request/${pathSegment(requestID)}`,
  ADD_REVIEWER: (issueID: string) => `${APPROVALS}/v2/add-approver/${pathSegment(issueID)}`,
  REMOVE_REVIEWER: (issueID: string) => `${APPROVALS}/v2/remove-approver/${pathSegment(issueID)}`,
  CANCEL_ISSUE_APPROVAL_REQUEST: (issueID: string) => `${APPROVALS}/cancel-request/${pathSegment(issueID)}`,
  ISSUES_CUSTOM_FILTER: FILTERS,
  ISSUE_CUSTOM_FILTER: (filterID: string) => `${FILTERS}/${pathSegment(filterID)}`,
};

/** The fields of an issue that people change, as the server takes them. */
export interface IssueFields {
  status?: string;
  /** Needed for the status "blocked" of a single issue: a comment says why. */
  hasBlockedReason?: boolean;
  severity?: string;
  priorityV2?: string;
  assignedTo?: string;
  assignedDepartments?: string[];
  /** All of them. */
  members?: Record<string, true>;
  /** Times are ISO 8601 texts. */
  dueDate?: string;
  startDate?: string;
  endDate?: string;
}

/** The attachments are reference keys of uploaded files. */
export type NewIssueMessage = IssueMessage & {
  attachments: string[];
  notificationOptions: { trigger: boolean; receiver: null; defaultMessage: boolean };
};

type Notifying = { triggerNotification: boolean };

export interface ApprovalAnswer {
  requestID: string;
  status: Exclude<IssueApprovalStatus, 'pending'>;
  comments: string;
  /** When somebody answers for a department. */
  departmentID?: string;
}

/** An issue that a person reports, without an audit. */
export interface NewIssue {
  questionText: string;
  comment: string;
  category: string;
  priorityV2: string;
  assignedTo: string;
  /** ISO 8601 texts. */
  dueDate?: string;
  startDate?: string;
  endDate?: string;
  /** Missing for a generic issue. */
  siteID?: string;
  severity?: string;
  assignedDepartments?: string[];
  /** The reporter's. */
  department?: string;
  /** "generic", or nothing for an issue at a site. */
  type?: string;
  /** Reference keys of uploaded files. */
  attachments: string[];
  /** Sent with it. */
  approval?: ApprovalRequest;
}

/** A saved filter of the issue list. A person has one default at most. */
export interface IssueCustomFilter {
  issueTrackerFilterID: string;
  filterName: string;
  isDefault: boolean;
  /** Parameters of the list, as they were when it was saved. */
  filterDetail: Record<string, unknown>;
}

/** Each refusal is thrown with the server's reason. */
export class IssueRepository {
  async getAllIssues(query: object): Promise<Issue[]> {
    const path = `${issueEndpoint.GET_ALL_ISSUES}?${queryStringify(query)}&unreadStatus=true`;
    return dataOf(await apiClient.client.get<Issue[]>(path)) ?? [];
  }

  async getIssueByID(issueID: string): Promise<Issue> {
    const issue = dataOf(await apiClient.client.get<Issue>(issueEndpoint.GET_SINGLE_ISSUE(issueID)));
    if (!issue) throw new Error('The reply holds no issue');
    return issue;
  }

  /** What is thrown says `lack` when the server finds a fault in the issue and doesn't say which. */
  async createIssue(
    body: Omit<NewIssue, 'approval'> & Record<string, unknown>,
    lack: string | undefined,
    requestID: string,
  ) {
    const reply = await apiClient.client.post(issueEndpoint.CREATE_ISSUE, body, withRequestID(requestID));
    const isFaulty = reply.status === 400 || reply.status === 422;
    dataOf(reply, isFaulty ? lack : undefined);
  }

  async updateIssue(body: { data: IssueFields & Notifying; issueIDs: string[] }, request: CallOptions) {
    dataOf(await apiClient.client.put(issueEndpoint.UPDATE_ISSUE, body, request));
  }

  async updateSingleIssue(body: IssueFields & Notifying & { issueID: string; type?: string; version: string }) {
    dataOf(await apiClient.client.put(issueEndpoint.UPDATE_SINGLE_ISSUE, body));
  }

  async quickResolveIssue(body: Notifying & { issueID: string; resolvedBy: string }) {
    dataOf(await apiClient.client.put(issueEndpoint.QUICK_RESOLVE_ISSUE, body));
  }

  async updateReadStatus(body: { hasRead: boolean; issueIDs: string[] }) {
    await confirmed(async () => dataOf(await apiClient.client.post(issueEndpoint.UPDATE_READ_STATUS, body)));
  }

  async createIssueMessage(message: NewIssueMessage, requestID: string) {
    dataOf(await apiClient.client.post(issueEndpoint.CREATE_ISSUE_MESSAGE, message, withRequestID(requestID)));
  }

  async updateIssueMessage(body: { issueId: string; messageKey: string; reactions: Reactions }) {
    dataOf(await apiClient.client.put(issueEndpoint.UPDATE_ISSUE_MESSAGE, body));
  }

  async getIssueTranslationMessage(body: { comment: string; issue_message_id: string; target_language: string }) {
    const path = issueEndpoint.TRANSLATE_ISSUE_MESSAGE;
    return dataOf(await apiClient.client.post<{ translated_text?: string }>(path, body))?.translated_text;
  }

  async getIssueApprovalDetails(issueID: string): Promise<IssueApprovalDetails> {
    const path = issueEndpoint.GET_ISSUE_APPROVAL_DETAILS(issueID);
    return dataOf(await apiClient.client.get<IssueApprovalDetails>(path)) ?? {};
  }

  async requestIssueApproval(body: ApprovalRequest & { issueID: string }) {
    return dataOf(await apiClient.client.post<{ status?: string }>(issueEndpoint.REQUEST_ISSUE_APPROVAL, body));
  }

  async approveRejectIssue({ requestID, ...body }: ApprovalAnswer & { issueID: string }) {
    const path = issueEndpoint.APPROVE_REJECT_ISSUE(requestID);
    return dataOf(await apiClient.client.patch<{ status?: IssueApprovalStatus }>(path, body));
  }

  async addIssueReviewer(issueID: string, userID: IssueReviewerEntry[]) {
    dataOf(await apiClient.client.patch(issueEndpoint.ADD_REVIEWER(issueID), { userID }));
  }

  async removeIssueReviewer(issueID: string, userID: IssueReviewerEntry[]) {
    dataOf(await apiClient.client.patch(issueEndpoint.REMOVE_REVIEWER(issueID), { userID }));
  }

  async cancelIssueApprovalRequest(issueID: string) {
    dataOf(await apiClient.client.patch(issueEndpoint.CANCEL_ISSUE_APPROVAL_REQUEST(issueID)));
  }

  async getIssueCustomFilter(): Promise<IssueCustomFilter[]> {
    return dataOf(await apiClient.client.get<IssueCustomFilter[]>(issueEndpoint.ISSUES_CUSTOM_FILTER)) ?? [];
  }

  async saveIssueCustomFilter(body: Omit<IssueCustomFilter, 'issueTrackerFilterID'>, requestID: string) {
    dataOf(await apiClient.client.post(issueEndpoint.ISSUES_CUSTOM_FILTER, body, withRequestID(requestID)));
  }

  /** Makes it the default, or no longer. */
  async updateIssueCustomFilter(filter: IssueCustomFilter, isDefault: boolean) {
    const { issueTrackerFilterID: id, filterName: title } = filter;
    const body = { value: filter, title, id, isDefault, filterId: id };
    await confirmed(async () => dataOf(await apiClient.client.put(issueEndpoint.ISSUE_CUSTOM_FILTER(id), body)));
  }

  async deleteIssueCustomFilter(filterID: string, request: CallOptions) {
    dataOf(await apiClient.client.delete(issueEndpoint.ISSUE_CUSTOM_FILTER(filterID), undefined, request));
  }
}

export const issueRepository = new IssueRepository();
