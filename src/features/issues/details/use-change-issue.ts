import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { useUpdateSingleIssue } from '@/features/issues/data/issue-mutations';
import { type IssueChange } from '@/features/issues/data/issue-usecase';
import { useConnectivity } from '@/services/connectivity/use-connectivity';

export interface IssueEditorProps {
  /** As the person sees it, with what is still on its way to the server. */
  issue: Issue;
  /** What is on its way. */
  changing: IssueChange;
}

/** What an editor needs to change its field. A resolved issue has to be opened again first. */
export function useChangeIssue(issue: Issue) {
  const { mutate } = useUpdateSingleIssue(issue);
  const { runWithConnectivityCheck } = useConnectivity();
  return {
    isResolved: issue.status === IssueStatusEnum.RESOLVED,
    changeIssue: (change: IssueChange) => runWithConnectivityCheck(() => mutate(change))(),
  };
}
