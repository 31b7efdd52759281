export interface MessageReaction {
  userID: string;
  userName: string;
}

export type ReactionName = 'like' | 'unlike' | 'fire' | 'clap' | 'astonished' | 'thinking';

/** One message of an issue's activity. Times are ISO 8601 texts. */
export interface IssueMessage {
  issueId: string;
  createdAt: string;
  updatedAt?: string;
  /** A user id. */
  createdBy?: string;
  createdByName?: string;
  /** "comment", or what the history tells: "status", "create", "approval-user", "approval-system". */
  messageType: string;
  message?: string;
  /** A comment has the action "default" and no payload. */
  entity?: { actionType: string; payload: unknown };
  /** The issue's at that time, as is `status`. */
  severity?: string;
  status?: string;
  attachments?: unknown[];
  /** These three only in older messages. */
  photos?: unknown[];
  videos?: unknown[];
  documents?: unknown[];
  replies?: Record<string, unknown>;
  /** The message that this one answers: its text, its key in the stream, its author's name. */
  parentComment?: string;
  parentCommentKey?: string;
  parentCommentUserName?: string;
  reactions?: Partial<Record<ReactionName, MessageReaction[]>> & {
    createdAt?: string;
    updatedAt?: string;
  };
}
