/*
 * Offers the steps a person can take on an issue's approval and carries them out. A press on
 * approve or reject stores the decision with the request's id, which opens the comment sheet;
 * submitting the sheet joins both with the typed text and sends them. A request can be made while
 * none is pending, and a pending one can be called off if the approval allows it. Buttons learn
 * from the mutation cache, by issue, whether a step is running, so they stay disabled even if the
 * component was mounted anew meanwhile. A separate hook repeats a step recorded in openSteps once
 * the approval shows its effect.
 */
import { useIsMutating } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';

import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { clearCommentDraft, getCommentDraft } from '@/features/issues/activity/comment-draft';
import { CommentSheet } from '@/features/issues/activity/comment-sheet';
import {
  useApproveRejectIssue,
  useCancelIssueApprovalRequest,
  useRequestApprovalIssue,
} from '@/features/issues/data/approval-mutations';
import { openSteps } from '@/features/issues/data/approval-steps';
import {
  findOwnAnswer,
  findOwnTurn,
  type IssueApprovalDetails,
  IssueApprovalStatus,
  isOwnRequest,
} from '@/features/issues/data/issue-approval';
import { type ApprovalAnswer } from '@/features/issues/data/issue-repository';
import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { Button, Spinner, XStack } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

import { clearSentRequest } from './approval-draft';

const { APPROVED, PENDING, REJECTED } = IssueApprovalStatus;
/**
 * PENDING is left out, since an answer can't be that.
 */
type Decision = typeof APPROVED | typeof REJECTED;

interface Props {
  issue: Issue;
  approval: IssueApprovalDetails;
}

/** What the person can do about the approval of an issue: answer, ask for it, or call it off. */
export function IssueReviewButton({ issue, approval }: Props) {
  const { data: user } = useAuthedUser();
  const turn = findOwnTurn(approval, user?.userID);
  // Undefined while the sheet is closed. The ids are copied in at the press, so a refetch that
  // brings another approval doesn't redirect an answer being typed.
  const [opened, setOpened] = useState<OpenedAnswer>();
  const close = () => setOpened(undefined);
  // Handed to the sheet and to useOpenStep alike, so an answer that is finished by the hook also
  // discards its draft. The key comes from the status of the answer itself: after an approval,
  // text typed for a rejection stays.
  const onAnswered = ({ status }: ApprovalAnswer) => {
    clearCommentDraft(answerDraftOf(issue.issueID, status));
    close();
  };
  useOpenStep(issue, approval, onAnswered);
  // Returns a handler for the given decision. Without a request id a press does nothing, as there
  // would be nothing to answer.
  const decide = (status: Decision) => () =>
    approval._id && setOpened({ status, requestID: approval._id, departmentID: turn?.departmentID });
  return (
    <>
      {turn && <DecisionButtons issue={issue} decide={decide} />}
      <AnswerSheet issue={issue} opened={opened} onClose={close} onAnswered={onAnswered} />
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
function useOpenStep(issue: Issue, approval: IssueApprovalDetails, onAnswered: (answer: ApprovalAnswer) => void) {
  const { issueID } = issue;
  // What openSteps holds for this issue. The request and the answer are kept whole, so they can be
  // passed to the mutations again as they were.
  const { request, answer, isCancelled } = openSteps.useDraft(issueID);
  const { data: user } = useAuthedUser();
  const { mutate: endRequest } = useRequestApprovalIssue(issue, (sent) => clearSentRequest(issueID, sent));
  const { mutate: endAnswer } = useApproveRejectIssue(issue, onAnswered);
  const { mutate: endCancellation } = useCancelIssueApprovalRequest(issue);
  // Matches by scope rather than by key, so it covers whatever mutation runs in this issue's
  // scope, including the first attempt at the step itself.
  const isBusy = useIsMutating({ predicate: ({ options }) => options.scope?.id === issueID }) > 0;
  // Each kind of step has its own proof: a request is there when the approval is the person's own,
  // an answer when it is found among the approval's answers, a cancellation when the approval no
  // longer has an id. With no step recorded, none of the three can hold.
  const isTaken =
    (request && isOwnRequest(approval, user?.userID)) ||
    (answer && findOwnAnswer(approval, answer, user?.userID) !== undefined) ||
    (isCancelled && !approval._id);
  // Once a visit: where the status is refused again and again, it won't help to insist.
  const hasTried = useRef(false);
  // A busy issue ends the effect before the attempt is used up; it runs again when isBusy turns
  // false. The ref is set before the mutation starts, because the mutation changes isBusy and
  // would otherwise trigger the effect for a second round.
  useEffect(() => {
    if (!isTaken || isBusy || hasTried.current) return;
    hasTried.current = true;
    if (request) endRequest(request);
    else if (answer) endAnswer(answer);
    else endCancellation();
  }, [isTaken, isBusy, request, answer, endRequest, endAnswer, endCancellation]);
}

/**
 * Leads to the request screen without a `type`, which makes that screen show the form for an
 * existing issue. Issues that are neither open nor in progress keep the button, but disabled.
 */
export function RequestButton({ issue: { issueID, status } }: { issue: Issue }) {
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
  // The dialog closes in the success callback, so after a failure it is still open for another
  // try. The callbacks are the second argument of mutate, hence the undefined for the variables.
  const { mutate } = useCancelIssueApprovalRequest(issue);
  // Counted by key and issue instead of taken from the hook above, whose own state starts afresh
  // when the component is mounted again.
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

/** What was typed stays for another try, also when the answer was refused because there is another request. */
const answerDraftOf = (issueID: string, decision: Decision) => `answer/${issueID}/${decision}`;

/**
 * True while any answer to this issue is on its way, whichever component started it. The decision
 * buttons and the sheet both rely on it.
 */
const useIsAnswering = ({ issueID }: Issue) => useIsMutating({ mutationKey: ['answer-approval', issueID] }) > 0;

interface DecisionProps {
  issue: Issue;
  /**
   * Called during render; what it returns is the press handler.
   */
  decide: (decision: Decision) => () => void;
}

function DecisionButtons({ issue, decide }: DecisionProps) {
  const { issueReview } = useI18nContext().LL.issue.issues;
  // Blocks both buttons, so a rejection can't be started while an approval is being sent.
  const isSending = useIsAnswering(issue);
  return (
    <XStack gap="$tw3">
      <Button f={1} bg="$indicatorgreen" boc="$indicatorgreen" disabled={isSending} onPress={decide(APPROVED)}>
        {issueReview.approve()}
      </Button>
      <Button f={1} bg="$indicatorred" boc="$indicatorred" disabled={isSending} onPress={decide(REJECTED)}>
        {issueReview.reject()}
      </Button>
    </XStack>
  );
}

/** The request that was there when the person pressed a button. A department is set when they answer for it. */
type OpenedAnswer = Omit<ApprovalAnswer, 'comments'>;

interface AnswerSheetProps {
  issue: Issue;
  /**
   * Also decides whether the sheet is open: undefined means closed.
   */
  opened: OpenedAnswer | undefined;
  onClose: () => void;
  onAnswered: (answer: ApprovalAnswer) => void;
}

/** Stays open when the person's turn ends meanwhile: they are still typing. */
function AnswerSheet({ issue, opened, onClose, onAnswered }: AnswerSheetProps) {
  const { issueReview, issueActivity } = useI18nContext().LL.issue.issues;
  const { mutate } = useApproveRejectIssue(issue, onAnswered);
  const isSending = useIsAnswering(issue);
  // The sheet is rendered while closed too and needs a subtitle and a draft key then. Approval
  // merely fills that gap; nothing can be sent from it, because onSubmit checks `opened` first.
  const decision = opened?.status ?? APPROVED;
  // Issue and decision are both part of the key, so a text begun for a rejection doesn't turn up
  // under an approval. The text is read from the draft when the person submits, so this component
  // needn't follow the typing.
  const draft = answerDraftOf(issue.issueID, decision);
  return (
    <CommentSheet
      isOptional
      title={issueActivity.addComment()}
      subtitle={decision === APPROVED ? issueReview.approve() : issueReview.reject()}
      placeholder={`${issueActivity.addAComment()}...`}
      draft={draft}
      isOpen={opened !== undefined}
      onClose={onClose}
      isSending={isSending}
      onSubmit={() => opened && mutate({ ...opened, comments: getCommentDraft(draft).text }, { onSuccess: onClose })}
    />
  );
}
