/*
 * Keeps the request for approval that somebody prepares while reporting a new issue, and shows it
 * on a card. The choices and the files lie under one name derived from the issue's draft, and the
 * card hands that name to the page where the request is made. A request counts once it is
 * confirmed there; until then the card offers to add one. Whoever sends the issue reads the same
 * hook, so card and sender see the same request.
 */
import Pencil from 'lucide-react-native/icons/pencil';
import Plus from 'lucide-react-native/icons/plus';
import Trash from 'lucide-react-native/icons/trash-2';

import { useI18nContext } from '@/i18n/i18n-context';
import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { useUploadFileAttachment } from '@/services/files/use-upload-file-attachment';
import { ROUTE, ROUTE_NAME } from '@/services/navigation/routes';
import { useRouter } from '@/services/navigation/use-router';
import { Button, Card, color, Text, XStack } from '@/ui';

import { approvalDraftOf, approvalDrafts, clearRequestDraft, toRequest } from './approval-draft';

/** The request that goes with an issue that is being reported under this draft. */
export function useNewIssueApproval(issueDraft: string) {
  // For "new-issue" this gives "new-issue/approval", the name of both the choices and the upload
  // list.
  const draft = approvalDraftOf(issueDraft);
  const entered = approvalDrafts.useDraft(draft);
  const [{ referenceKeys, isUnfinished }] = useUploadFileAttachment(draft);
  return {
    approval: entered.isConfirmed ? toRequest(entered, Object.values(referenceKeys)) : undefined,
    /** Its files aren't all at the server. */
    isUnfinished: entered.isConfirmed && isUnfinished,
    // Drops the choices together with the files, so that none of them turn up in a later request
    // under this name.
    clear: () => clearRequestDraft(draft),
  };
}

/** Shows that request, and leads to where it is made. */
export function ApprovalRequest({ issueDraft }: { issueDraft: string }) {
  const { LL } = useI18nContext();
  const { issueReview, newIssue, issueDetails } = LL.issue.issues;
  const { push } = useRouter();
  const { runWithConnectivityCheck } = useConnectivity();
  // Undefined also for a confirmed draft without a type or without approvers, as toRequest then
  // gives nothing.
  const { approval, clear } = useNewIssueApproval(issueDraft);
  // Adding and modifying are the same step: the page gets the draft's name and finds there
  // whatever was chosen before.
  const edit = runWithConnectivityCheck(() =>
    push({
      pathname: ROUTE[ROUTE_NAME.ISSUE_REVIEW_REQUEST],
      query: { type: 'new', draft: approvalDraftOf(issueDraft) },
    }),
  );
  return (
    <Card elevate gap="$tw2">
      <XStack ai="center" jc="space-between" flexWrap="wrap">
        <Text bold>{newIssue.approvalRequest()}</Text>
        {approval ? (
          <XStack>
            <Button variant="link" p="$tw3" aria-label={issueDetails.modify()} onPress={edit}>
              <Pencil size={18} color={color.primary} />
            </Button>
            <Button variant="link" p="$tw3" aria-label={LL.common.delete()} onPress={clear}>
              <Trash size={18} color={color.primary} />
            </Button>
          </XStack>
        ) : (
          <Button variant="link" px={0} onPress={edit}>
            <Button.Icon>
              <Plus size={16} />
            </Button.Icon>
            {LL.common.add()}
          </Button>
        )}
      </XStack>
      {approval && (
        <>
          <Text>{`${issueReview.approvalType()}: ${issueReview[approval.approvalType]()}`}</Text>
          <Text>{`${issueReview.totalReviewers()}: ${approval.approvers.length}`}</Text>
        </>
      )}
    </Card>
  );
}
