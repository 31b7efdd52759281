import { useAtomValue } from 'jotai';

import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { NpsGoogleTagManagerSource } from '@/domain/nps';
import { useI18nContext } from '@/i18n/i18n-context';
import { npsController } from '@/services/nps-controller';
import { useMutation } from '@/services/query/queries';
import { queryClient } from '@/services/query/query-client';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { authState } from '@/services/session/auth-state';
import { useToastController } from '@/ui';

import { forgetIssues, issueQueryKey, writeIssues } from './issue-cache';
import { type IssueChange, issueUsecase } from './issue-usecase';

/** Under it the changes wait that the server hasn't answered yet. */
export const updateKey = (issueID: string) => ['update-issue', issueID] as const;

const now = () => new Date().toISOString();

/** People are asked how satisfied they are, wherever they have gone meanwhile. */
function askAfter({ status }: IssueChange) {
  if (status === IssueStatusEnum.RESOLVED) void npsController.trigger(NpsGoogleTagManagerSource.RESOLVED_ISSUE);
}

/** Somebody else may have changed the issue: the person should see why theirs was refused. */
const lookAgain = (issueID: string) =>
  void queryClient.invalidateQueries({ queryKey: issueQueryKey.GET_ISSUE(issueID) });

function useUpdateFailure() {
  const texts = useI18nContext().LL.issue.issues.issueDetails;
  return { errorMessage: texts.updateFailed(), errorAdvice: texts.issueUpdateFailed() };
}

/** Changes one issue. Quick changes reach the server one after the other, in the order in which they were made. */
export function useUpdateSingleIssue({ issueID, type }: Pick<Issue, 'issueID' | 'type'>) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return useMutation({
    mutationKey: updateKey(issueID),
    scope: { id: issueID },
    mutationFn: (change: IssueChange) => issueUsecase.updateSingleIssue({ issueID, type }, change),
    onSuccess: (_, change) => {
      writeIssues([issueID], { ...change, updatedAt: now() });
      toast.show(LL.issue.issues.issueDetails.issueUpdateSuccess());
      askAfter(change);
    },
    onError: () => lookAgain(issueID),
    meta: useUpdateFailure(),
  });
}

/** Lets further people hear of the issue. It is asked for first: others may have joined or left meanwhile. */
export function useAddMembers({ issueID, type }: Pick<Issue, 'issueID' | 'type'>) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return useMutation({
    scope: { id: issueID },
    mutationFn: async (userIDs: string[]) => {
      const { memberDetails: members = {} } = await issueUsecase.getIssueByID(issueID);
      const joining = userIDs.filter((userID) => !(userID in members));
      if (joining.length === 0) return undefined;
      const memberDetails = { ...members, ...Object.fromEntries(joining.map((userID) => [userID, { name: '' }])) };
      await issueUsecase.updateSingleIssue({ issueID, type }, { memberDetails });
      return joining;
    },
    onSuccess: (joined) => {
      if (!joined) return;
      void queryClient.invalidateQueries({ queryKey: issueQueryKey.GET_ISSUE(issueID) });
      toast.show(LL.issue.issues.issueDetails.issueUpdateSuccess());
    },
    meta: useUpdateFailure(),
  });
}

export function useQuickResolveIssue(issueID: string) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const resolvedBy = useAtomValue(authState.userIdAtom) ?? '';
  return useSingleMutation({
    mutationKey: ['resolve-issue', issueID],
    scope: { id: issueID },
    mutationFn: () => issueUsecase.quickResolveIssue(issueID, resolvedBy),
    onSuccess: () => {
      const change = { status: IssueStatusEnum.RESOLVED };
      writeIssues([issueID], { ...change, updatedAt: now() });
      toast.show(LL.issue.issues.issueDetails.issueResolvedSuccess());
      askAfter(change);
    },
    onError: () => lookAgain(issueID),
    meta: useUpdateFailure(),
  });
}

/** Changes all of them or none. */
export function useUpdateIssueMutation() {
  const toast = useToastController();
  return useSingleMutation({
    mutationKey: ['update-issues'],
    mutationFn: ({ issueIDs, change }: { issueIDs: string[]; change: IssueChange }) =>
      issueUsecase.updateIssue(issueIDs, change),
    onSuccess: (_, { issueIDs }) => {
      forgetIssues(issueIDs);
      toast.show('Bulk Update', { message: "Issue's updated successfully" });
    },
    meta: useUpdateFailure(),
  });
}

interface Marking {
  issueIDs: string[];
  hasRead: boolean;
}

function useMarking(onMarked: () => void) {
  return useMutation({
    mutationFn: ({ issueIDs, hasRead }: Marking) => issueUsecase.updateReadStatus(issueIDs, hasRead),
    onSuccess: (_, { issueIDs, hasRead }) => {
      writeIssues(issueIDs, { unreadStatus: !hasRead });
      onMarked();
    },
    meta: useUpdateFailure(),
  });
}

export function useUpdateReadStatus() {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return useMarking(() => toast.show(LL.issue.issues.issueDetails.issueUnreadStatusUpdateSuccess()));
}

/** Without a word: opening an issue marks it as read. */
export const useUpdateReadStatusInvisibe = () => useMarking(() => undefined);
