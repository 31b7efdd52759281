import { useIsMutating } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';

import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { clearCommentDraft, getCommentDraft } from '@/features/issues/activity/comment-draft';
import { CommentSheet } from '@/features/issues/activity/comment-sheet';
import { useApproveRejectIssue, useCancelIssueApprovalRequest } from '@/features/issues/data/approval-mutations';
import { openSteps } from '@/features/issues/data/approval-steps';
import {
  findOwnAnswer,
  findOwnTurn,
  type IssueApprovalDetails,
  IssueApprovalStatus,
} from '@/features/issues/data/issue-approval';
import { type ApprovalAnswer } from '@/features/issues/data/issue-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Button, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

const { APPROVED, PENDING, REJECTED } = IssueApprovalStatus;
type Decision = typeof APPROVED | typeof REJECTED;

interface Props {
  issue: Issue;
  approval: IssueApprovalDetails;
}

/** What the person can do about the approval of an issue: answer, ask for it, or call it off. */
export function IssueReviewButton({ issue, approval }: Props) {
  const { data: user } = useAuthedUser();
  const turn = findOwnTurn(approval, user?.userID);
  useOpenStep(issue, approval);
  return (
    <>
      {turn && approval._id && (
        // A sheet that is open belongs to this request.
        <DecisionButtons key={approval._id} issue={issue} requestID={approval._id} departmentID={turn.departmentID} />
      )}
      {approval.status !== PENDING ? (
        <RequestButton issue={issue} />
      ) : (
        approval.cancelRequestVisible && <CancelButton issue={issue} />
      )}
    </>
  );
}

/**
 * Ends a step whose reply got lost, as soon as the request shows that the server has it: its buttons are gone then, and
 * nobody else gives the issue its status.
 */
function useOpenStep(issue: Issue, approval: IssueApprovalDetails) {
  const { issueID } = issue;
  const { answer, isCancelled } = openSteps.useDraft(issueID);
  const { data: user } = useAuthedUser();
  const { mutate: endAnswer } = useApproveRejectIssue(issue, clearAnswer);
  const { mutate: endCancellation } = useCancelIssueApprovalRequest(issue);
  const isBusy = useIsMutating({ predicate: ({ options }) => options.scope?.id === issueID }) > 0;
  const isTaken = answer ? !!findOwnAnswer(approval, answer, user?.userID) : isCancelled && !approval._id;
  // Once a visit: where the status is refused again and again, it won't help to insist.
  const hasTried = useRef(false);
  useEffect(() => {
    if (!isTaken || isBusy || hasTried.current) return;
    hasTried.current = true;
    if (answer) endAnswer(answer);
    else endCancellation();
  }, [isTaken, isBusy, answer, endAnswer, endCancellation]);
}

function RequestButton({ issue: { issueID, status } }: { issue: Issue }) {
  const texts = useI18nContext().LL.issue.issues.issueReview;
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  return (
    <Button
      variant="outlined"
      disabled={status !== IssueStatusEnum.OPEN && status !== IssueStatusEnum.IN_PROGRESS}
      onPress={runWithConnectivityCheck(() =>
        push({ pathname: ROUTE[ROUTE_NAME.ISSUE_REVIEW_REQUEST], query: { issueID } }),
      )}
    >
      {texts.requestForApproval()}
    </Button>
  );
}

function CancelButton({ issue }: { issue: Issue }) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueReview;
  const [isOpen, setIsOpen] = useState(false);
  const { runWithConnectivityCheck } = useConnectivity();
  const { mutate } = useCancelIssueApprovalRequest(issue);
  const isPending = useIsMutating({ mutationKey: ['cancel-approval', issue.issueID] }) > 0;
  return (
    <>
      <Button variant="outlined" disabled={isPending} onPress={() => setIsOpen(true)}>
        {texts.cancelApprovalRequest()}
      </Button>
      <WarningDialog
        open={isOpen}
        onOpenChange={setIsOpen}
        title={texts.cancelRequestModal.title()}
        description={texts.cancelRequestModal.description()}
      >
        <XStack jc="flex-end" gap="$tw3">
          <Button variant="outlined" disabled={isPending} onPress={() => setIsOpen(false)}>
            {LL.common.cancel()}
          </Button>
          <Button
            disabled={isPending}
            icon={isPending && <Spinner color="$shade0" />}
            onPress={runWithConnectivityCheck(() => mutate(undefined, { onSuccess: () => setIsOpen(false) }))}
          >
            {LL.common.ok()}
          </Button>
        </XStack>
      </WarningDialog>
    </>
  );
}

/** What was typed belongs to this request and this decision. */
const answerDraftOf = (requestID: string, decision: Decision) => `answer/${requestID}/${decision}`;
const clearAnswer = ({ requestID, status }: ApprovalAnswer) => clearCommentDraft(answerDraftOf(requestID, status));

interface DecisionProps {
  issue: Issue;
  requestID: string;
  /** For which the person answers, if any. */
  departmentID?: string;
}

function DecisionButtons({ issue, requestID, departmentID }: DecisionProps) {
  const { issueReview, issueActivity } = useI18nContext().LL.issue.issues;
  const [isOpen, setIsOpen] = useState(false);
  const [decision, setDecision] = useState<Decision>(APPROVED);
  const draft = answerDraftOf(requestID, decision);
  const { mutate } = useApproveRejectIssue(issue, clearAnswer);
  const isSending = useIsMutating({ mutationKey: ['answer-approval', issue.issueID] }) > 0;

  const decide = (status: Decision) => () => {
    setDecision(status);
    setIsOpen(true);
  };
  const send = () =>
    mutate(
      { requestID, status: decision, comments: getCommentDraft(draft).text, ...(departmentID && { departmentID }) },
      { onSuccess: () => setIsOpen(false) },
    );
  return (
    <>
      <XStack gap="$tw3">
        <Button f={1} bg="$indicatorgreen" boc="$indicatorgreen" disabled={isSending} onPress={decide(APPROVED)}>
          {issueReview.approve()}
        </Button>
        <Button f={1} bg="$indicatorred" boc="$indicatorred" disabled={isSending} onPress={decide(REJECTED)}>
          {issueReview.reject()}
        </Button>
      </XStack>
      <CommentSheet
        isOptional
        title={issueActivity.addComment()}
        subtitle={decision === APPROVED ? issueReview.approve() : issueReview.reject()}
        placeholder={`${issueActivity.addAComment()}...`}
        draft={draft}
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        isSending={isSending}
        onSubmit={send}
      />
    </>
  );
}
