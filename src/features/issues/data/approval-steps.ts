import { NoAnswerError } from '@/services/api/no-answer-error';
import { ServerError } from '@/services/api/server-error';
import { openDraftCells } from '@/services/session/draft-cells';

import { type ApprovalRequest, type IssueApprovalDetails } from './issue-approval';
import { type ApprovalAnswer, issueRepository } from './issue-repository';

interface OpenStep {
  request?: ApprovalRequest;
  answer?: ApprovalAnswer;
  isCancelled?: boolean;
}

const noStep: OpenStep = { request: undefined, answer: undefined, isCancelled: undefined };

/**
 * The last step of an issue's approval, from before it is sent until the issue's status has followed. The server takes no
 * step twice: without this, whoever lost its reply could do nothing for the issue any more.
 */
export const openSteps = openDraftCells<OpenStep>(noStep);

/** An answer stays the same step with another comment: the server takes one for each request. */
const toText = ({ request, answer, isCancelled }: OpenStep) =>
  JSON.stringify([request, answer?.requestID, isCancelled]);

/** Unlike what the server has refused. */
export const mayHaveArrived = (error: unknown) => error instanceof NoAnswerError || error instanceof ServerError;

/**
 * Sends a step, or finds that the server has it already because only the reply to an earlier try got lost. `findReply` sees
 * in the present request what that reply said; `mayBeOwn` is false when a colleague must have been faster.
 */
export async function sendOnce<Reply>(
  issueID: string,
  step: OpenStep,
  send: () => Promise<Reply>,
  findReply: (present: IssueApprovalDetails, mayBeOwn: boolean) => Reply | undefined,
): Promise<Reply> {
  const look = async (mayBeOwn: boolean) => findReply(await issueRepository.getIssueApprovalDetails(issueID), mayBeOwn);
  const isRepeated = toText(step) === toText(openSteps.get(issueID));
  const earlier =
    isRepeated &&
    (await look(true).catch((error: unknown) => {
      if (error instanceof NoAnswerError) throw error;
      // Where the request can't be read, the server has the last word.
    }));
  if (earlier) return earlier;
  openSteps.change(issueID, { ...noStep, ...step });
  try {
    return await send();
  } catch (error) {
    const reply = await look(isRepeated || mayHaveArrived(error)).catch(() => null);
    if (reply) return reply;
    // While nobody can tell, an earlier try may be why this one was refused.
    if (reply === undefined && !mayHaveArrived(error)) openSteps.clear(issueID);
    throw error;
  }
}
