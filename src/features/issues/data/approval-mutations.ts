import { useRef } from 'react';

import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { replaceUserIds } from '@/domain/mentions';
import { useI18nContext } from '@/i18n/i18n-context';
import { confirmed } from '@/services/api/confirmed';
import { failureReason } from '@/services/query/mutation-failure';
import { useMutation } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { authStateRepository } from '@/services/session/auth-state';
import { useToastController } from '@/ui';

import { mayHaveArrived, openSteps, sendOnce } from './approval-steps';
import {
  type ApprovalRequest,
  findOwnAnswer,
  getRequestedStatus,
  type IssueApprovalDetails,
  type IssueReviewerEntry,
  isDecided,
  isOwnRequest,
  isSameRequest,
  isSameReviewer,
  reviewersOf,
  toReviewerEntry,
  withoutReviewers,
} from './issue-approval';
import { issueQueryKey, writeIssues } from './issue-cache';
import { useAddMentioned } from './issue-mutations';
import { type ApprovalAnswer, issueRepository } from './issue-repository';
import { issueUsecase } from './issue-usecase';

type KnownIssue = Pick<Issue, 'issueID' | 'type'>;

const fetchApproval = (issueID: string) =>
  queryClient.invalidateQueries({ queryKey: issueQueryKey.GET_APPROVAL(issueID) });

/** What became of a step that the server has taken. */
interface Step {
  /** The issue's statuses after it. */
  statuses: IssueStatusEnum[];
  /** Why the issue didn't get them. The step must not be repeated for that. */
  failure?: unknown;
}

async function follow(issue: { issueID: string; type?: string }, statuses: IssueStatusEnum[]): Promise<Step> {
  const failure = await issueUsecase.followApproval(issue, statuses);
  if (!mayHaveArrived(failure)) openSteps.clear(issue.issueID);
  return { statuses, failure };
}

/**
 * Shows what an accepted step has changed, and says what is missing. It needs no screen: who has gone meanwhile is told,
 * too.
 */
function useStepEnd({ issueID }: KnownIssue) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return (message: string, { statuses, failure }: Step, note?: string) => {
    const status = statuses.at(-1);
    writeIssues([issueID], status && !failure ? { status, updatedAt: new Date().toISOString() } : {});
    void fetchApproval(issueID);
    if (!failure) {
      toast.show(message, note ? { message: note } : undefined);
      return;
    }
    const reason = failureReason(failure);
    toast.show(message, {
      message: [LL.issue.issues.issueDetails.updateFailed(), reason].filter(Boolean).join(': '),
      preset: 'error',
    });
  };
}

/** A refusal may mean that the request isn't what the phone knows. */
const lookAgain = (issueID: string) => () => {
  writeIssues([issueID], {});
  void fetchApproval(issueID);
};

export function useRequestApprovalIssue(issue: KnownIssue, onSent: (request: ApprovalRequest) => void) {
  const { LL } = useI18nContext();
  const end = useStepEnd(issue);
  const { issueID } = issue;
  return useSingleMutation({
    mutationKey: ['request-approval', issueID],
    scope: { id: issueID },
    networkMode: 'always',
    mutationFn: async (request: ApprovalRequest): Promise<Step & { isEarlier?: boolean }> => {
      const userID = authStateRepository.getUserId();
      const mayStand = openSteps.get(issueID).request !== undefined;
      const reply = await sendOnce<{ status?: string; isEarlier?: boolean } | undefined>(
        issueID,
        { request },
        () => issueRepository.requestIssueApproval({ ...request, issueID }),
        (present) => {
          if (isSameRequest(present, request, userID)) return {};
          // One whose answer got lost, before the person changed it.
          return mayStand && isOwnRequest(present, userID) ? { isEarlier: true } : undefined;
        },
      );
      return { ...(await follow(issue, [getRequestedStatus(reply?.status)])), isEarlier: reply?.isEarlier };
    },
    onSuccess: (step, request) => {
      // "No request" would leave the status open until the answer comes.
      void queryClient.resetQueries({ queryKey: issueQueryKey.GET_APPROVAL(issueID) });
      const { submitRequest, submittedBefore } = LL.issue.issues.issueReview.success;
      end(submitRequest(), step, step.isEarlier ? submittedBefore() : undefined);
      if (!step.isEarlier) onSent(request);
    },
    onError: lookAgain(issueID),
    meta: { errorAdvice: LL.errors.keptForLater },
  });
}

/** The comment may mention people, who become members. */
export function useApproveRejectIssue(issue: KnownIssue, onSent: (answer: ApprovalAnswer) => void) {
  const { LL } = useI18nContext();
  const texts = LL.issue.issues.issueReview;
  const end = useStepEnd(issue);
  const addMentioned = useAddMentioned(issue);
  const { issueID } = issue;
  return useSingleMutation({
    mutationKey: ['answer-approval', issueID],
    scope: { id: issueID },
    networkMode: 'always',
    mutationFn: async (answer: ApprovalAnswer) => {
      const reply = await sendOnce(
        issueID,
        { answer },
        async () => {
          const comments = replaceUserIds(answer.comments);
          const request = await issueRepository.approveRejectIssue({ ...answer, issueID, comments });
          // The issue's status follows that of the request.
          const { status } = request?.status ? request : await issueRepository.getIssueApprovalDetails(issueID);
          return { status, given: answer.status };
        },
        ({ status, ...present }, mayBeOwn) => {
          const given = findOwnAnswer(present, answer, authStateRepository.getUserId());
          return given && (!answer.departmentID || mayBeOwn) ? { status, given } : undefined;
        },
      );
      const statuses = isDecided(reply.status) ? [IssueStatusEnum.IN_REVIEW, IssueStatusEnum.IN_PROGRESS] : [];
      return { ...(await follow({ issueID }, statuses)), given: reply.given };
    },
    onSuccess: (step, answer) => {
      // The issue itself isn't approved while others are still to answer.
      const isSettled = step.statuses.length > 0;
      end(isSettled ? texts.success[step.given]() : texts[step.given](), step);
      // An earlier answer stands, and this one's comment with it unsent.
      if (step.given !== answer.status) return;
      addMentioned(answer.comments);
      onSent(answer);
    },
    onError: lookAgain(issueID),
    meta: { errorAdvice: LL.errors.keptForLater },
  });
}

export function useCancelIssueApprovalRequest(issue: KnownIssue) {
  const { LL } = useI18nContext();
  const end = useStepEnd(issue);
  const { issueID } = issue;
  return useSingleMutation({
    mutationKey: ['cancel-approval', issueID],
    scope: { id: issueID },
    networkMode: 'always',
    mutationFn: async (): Promise<Step> => {
      await sendOnce(
        issueID,
        { isCancelled: true },
        () => issueRepository.cancelIssueApprovalRequest(issueID).then(() => true),
        (present) => !present._id || undefined,
      );
      return follow(issue, [IssueStatusEnum.IN_PROGRESS]);
    },
    onSuccess: (step) => end('Approval Request has been cancelled', step),
    onError: lookAgain(issueID),
    meta: { errorMessage: LL.issue.issues.issueReview.failed.cancelRequest },
  });
}

/** The two halves of a change of reviewers, by the text that says that they failed. */
type ReviewerStep = 'addReviewer' | 'removeReviewer';

/**
 * Makes the reviewers those whom `choose` gives. Compares with a fresh request: half of an earlier try may have succeeded,
 * or all of it, without a reply. Each half is told to `onStep` before it is sent.
 */
const changeReviewers = (
  issueID: string,
  choose: (present: IssueReviewerEntry[]) => IssueReviewerEntry[],
  onStep?: (step: ReviewerStep) => void,
) =>
  confirmed(async () => {
    const present = reviewersOf(await issueRepository.getIssueApprovalDetails(issueID));
    const wanted = choose(present);
    const added = withoutReviewers(wanted, present);
    const removed = withoutReviewers(present, wanted);
    if (added.length > 0) {
      onStep?.('addReviewer');
      await issueRepository.addIssueReviewer(issueID, added);
    }
    if (removed.length > 0) {
      onStep?.('removeReviewer');
      await issueRepository.removeIssueReviewer(issueID, removed);
    }
  });

export const removalKey = (issueID: string) => ['remove-reviewer', issueID] as const;

/** Takes one reviewer out. Quick removals go one after the other, each of the one that was pressed. */
export function useRemoveIssueReviewer(issueID: string) {
  const texts = useI18nContext().LL.issue.issues.issueReview;
  const toast = useToastController();
  return useMutation({
    mutationKey: removalKey(issueID),
    scope: { id: issueID },
    networkMode: 'always',
    mutationFn: (reviewer: IssueReviewerEntry) =>
      changeReviewers(issueID, (present) => withoutReviewers(present, [reviewer])),
    onSuccess: (_, removed) => {
      queryClient.setQueryData<IssueApprovalDetails>(issueQueryKey.GET_APPROVAL(issueID), (details) => ({
        ...details,
        groupedApprovers: details?.groupedApprovers?.filter((one) => !isSameReviewer(toReviewerEntry(one), removed)),
      }));
      void fetchApproval(issueID);
      toast.show(texts.success.updateReviewer());
    },
    onError: () => void fetchApproval(issueID),
    meta: { errorMessage: texts.failed.removeReviewer },
  });
}

/** Makes the reviewers those of the list. */
export function useChangeReviewers(issueID: string) {
  const { failed } = useI18nContext().LL.issue.issues.issueReview;
  const toast = useToastController();
  const lastStep = useRef<ReviewerStep>(undefined);
  return useSingleMutation({
    mutationKey: ['change-reviewers', issueID],
    scope: { id: issueID },
    networkMode: 'always',
    mutationFn: (wanted: IssueReviewerEntry[]) => {
      lastStep.current = undefined;
      return changeReviewers(
        issueID,
        () => wanted,
        (step) => (lastStep.current = step),
      );
    },
    onSuccess: () => toast.show('Updated reviewers successfully'),
    onSettled: () => void fetchApproval(issueID),
    meta: { errorMessage: () => lastStep.current && failed[lastStep.current]() },
  });
}
