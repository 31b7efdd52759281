import { NoAnswerError } from '@/services/api/no-answer-error';
import { ServerError } from '@/services/api/server-error';
import { openDraftCells } from '@/services/session/draft-cells';

import { type IssueApprovalDetails } from './issue-approval';
import { type ApprovalAnswer, issueRepository } from './issue-repository';

interface OpenStep {
  answer?: ApprovalAnswer;
  isCancelled?: boolean;
}

/**
 * The last step of an issue's approval, from before it is sent until the issue's status has followed. The server takes no
 * step twice: without this, whoever lost its reply could do nothing for the issue any more.
 */
export const openSteps = openDraftCells<OpenStep>({ answer: undefined, isCancelled: undefined });

/** Unlike what the server has refused. */
export const mayHaveArrived = (error: unknown) => error instanceof NoAnswerError || error instanceof ServerError;

/**
 * Sends a step, or finds that the server has it already because only the reply to an earlier try got lost. `findReply` sees
 * in the present request what that reply said.
 */
export async function sendOnce<Reply>(
  issueID: string,
  send: () => Promise<Reply>,
  findReply: (present: IssueApprovalDetails, error: unknown) => Reply | undefined,
): Promise<Reply> {
  try {
    return await send();
  } catch (error) {
    const present = await issueRepository.getIssueApprovalDetails(issueID).catch(() => undefined);
    const reply = present && findReply(present, error);
    if (reply) return reply;
    throw error;
  }
}
