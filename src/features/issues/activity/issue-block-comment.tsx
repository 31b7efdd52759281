import { type Issue } from '@/domain/issue';
import { IssueStatusEnum } from '@/domain/issue-status';
import { writeIssues } from '@/features/issues/data/issue-cache';
import { issueUsecase } from '@/features/issues/data/issue-usecase';
import { useI18nContext } from '@/i18n/i18n-context';
import { useToastController } from '@/ui';

import { CommentSheet } from './comment-sheet';
import { useSendComment } from './send-comment';

interface Props {
  selectedIssue: Issue;
  isOpen: boolean;
  onClose: () => void;
}

/** Asks why an issue is invalid. It becomes so when the reason and the status have both been accepted. */
export function IssueBlockComment({ selectedIssue, isOpen, onClose }: Props) {
  const { LL } = useI18nContext();
  const { invalidTitle, invalidSubtitle, invalidPlaceholder } = LL.issue.issues.issueActivity;
  const toast = useToastController();
  const { issueID } = selectedIssue;
  const draft = `invalid/${issueID}`;
  const { send, isSending } = useSendComment({
    issue: selectedIssue,
    draft,
    afterwards: async () => {
      await issueUsecase.blockIssue(selectedIssue);
      writeIssues([issueID], { status: IssueStatusEnum.BLOCKED, updatedAt: new Date().toISOString() });
      toast.show(LL.issue.issues.issueDetails.issueUpdateSuccess());
    },
    onSent: onClose,
  });
  return (
    <CommentSheet
      title={invalidTitle()}
      subtitle={invalidSubtitle()}
      placeholder={invalidPlaceholder()}
      draft={draft}
      isOpen={isOpen}
      onClose={onClose}
      isSending={isSending}
      onSubmit={send}
    />
  );
}
