import { useAtomValue } from 'jotai';

import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { extractMentioned } from '@/domain/mentions';
import { NpsGoogleTagManagerSource } from '@/domain/nps';
import { useI18nContext } from '@/i18n/i18n-context';
import { RefusalError } from '@/services/api/refusal-error';
import { npsController } from '@/services/nps-controller';
import { useMutation } from '@/services/query/queries';
import { useSingleMutation } from '@/services/query/use-single-mutation';
import { authState } from '@/services/session/auth-state';
import { useToastController } from '@/ui';

import { forgetIssues, getListedIssues, lookAgain, writeIssues } from './issue-cache';
import { type IssueChange, issueUsecase, type MemberChange } from './issue-usecase';

/** Under it the changes wait that the server hasn't answered yet. */
export const updateKey = (issueID: string) => ['update-issue', issueID] as const;
export const membersKey = (issueID: string) => ['change-members', issueID] as const;

const now = () => new Date().toISOString();

/** People are asked how satisfied they are, wherever they have gone meanwhile. */
function askAfter({ status }: IssueChange) {
  if (status === IssueStatusEnum.RESOLVED) void npsController.trigger(NpsGoogleTagManagerSource.RESOLVED_ISSUE);
}

function useUpdateFailure() {
  const texts = useI18nContext().LL.issue.issues.issueDetails;
  return { errorMessage: texts.updateFailed, errorAdvice: texts.issueUpdateFailed };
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

/** Lets these people hear of the issue from now on, or no longer. All others stay as they are. */
export function useChangeMembers({ issueID, type }: Pick<Issue, 'issueID' | 'type'>) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  return useMutation({
    mutationKey: membersKey(issueID),
    scope: { id: issueID },
    mutationFn: (change: MemberChange) => issueUsecase.changeMembers({ issueID, type }, change),
    onSuccess: (memberDetails) => {
      if (!memberDetails) return lookAgain(issueID);
      writeIssues([issueID], { memberDetails, updatedAt: now() });
      toast.show(LL.issue.issues.issueDetails.issueUpdateSuccess());
    },
    onError: () => lookAgain(issueID),
    meta: useUpdateFailure(),
  });
}

/** Lets those hear of the issue whom the given text mentions. */
export function useAddMentioned(issue: Pick<Issue, 'issueID' | 'type'>) {
  const { mutate } = useChangeMembers(issue);
  return (text: string) => {
    const mentioned = extractMentioned(text).map(({ id, name }) => [id, { name }] as const);
    if (mentioned.length > 0) mutate(Object.fromEntries(mentioned));
  };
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
      issueUsecase.updateIssue(issueIDs, change, getListedIssues(issueIDs)),
    onSuccess: (_, { issueIDs }) => {
      forgetIssues(issueIDs);
      toast.show('Bulk Update', { message: "Issue's updated successfully" });
    },
    // Nobody knows what the issues are like now. A refusal has left them alone.
    onError: (error, { issueIDs }) => {
      if (!(error instanceof RefusalError)) forgetIssues(issueIDs);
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
