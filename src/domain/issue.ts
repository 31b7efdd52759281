import { type IssueStatusEnum } from './issue-status';

/** A finding that has to be followed up, as the issue list and the single issue carry it. Times are ISO 8601 texts. */
export interface Issue {
  issueID: string;
  /** The number that people know the issue by. */
  issueSequenceID?: string;
  type: string;
  status: IssueStatusEnum;
  severity?: 'red' | 'yellow';
  /** Sent back as its `key` alone. */
  priorityV2?: { key: string } | null;
  category?: string;
  questionText?: string;
  questionDescription?: string;
  answer?: string;
  comment?: string;
  questionnaireID?: string;
  questionnaire?: { name: string };
  siteID?: string;
  site?: { name: string };
  /** The reporter's. */
  department?: string;
  assignedDepartments?: string[];
  /** `key` is the user's id; "" is nobody. */
  assignedTo?: { key: string; name: string } | '';
  createdBy?: { name: string };
  /** By user id. */
  members?: Record<string, true>;
  memberDetails?: Record<string, { name: string }>;
  /** "N/A" when there is none. */
  dueDate?: string | null;
  startDate?: string;
  endDate?: string;
  createdAt: string;
  updatedAt?: string;
  resolvedAt?: string | null;
  resolvedBy?: string;
  /** With `respondentID`, for an issue from a customer's feedback. */
  surveyName?: string;
  respondentID?: string;
  attachments?: { signedURL: string }[];
  /** The signed-in user hasn't read it. */
  unreadStatus?: boolean;
}
