import { useEffect, useState } from 'react';

import { dayjs } from '@/domain/dates';
import { ListNotice } from '@/features/filtering/list-notice';
import { IssueReviewer } from '@/features/issues/approval/issue-reviewer';
import { IssueReviewButton, RequestButton } from '@/features/issues/approval/review-buttons';
import { useApprovalLocks } from '@/features/issues/approval/use-approval-locks';
import { IssueTypeEnum } from '@/features/issues/data/issue-enums';
import { FieldPair, TextField } from '@/features/issues/fields/field';
import { DepartmentText } from '@/features/issues/fields/issue-fields';
import { answerInWords } from '@/features/review/answer-in-words';
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIsInFront } from '@/platform/use-is-in-front';
import { useListState } from '@/services/query/list-state';
import { ScrollView, Text, XStack, YStack } from '@/ui';

import { AttachmentViewer, IssueAttachments, type ShownFile } from './issue-attachments';
import { AssignedDepartment, AssignedUser, IssueDetailsPriority, IssueSeverity, IssueStatus } from './issue-choices';
import { IssueDueDate, IssueEndDate, IssueStartDate } from './issue-dates';
import { IssueMember } from './issue-member';
import { IssueTypeChip } from './issue-type-chip';
import { QuickResolveButton } from './quick-resolve-button';
import { type IssueEditorProps } from './use-change-issue';

/** All fields of an issue, and the ways to change them. */
export function IssueDetailTab({ issue, changing }: IssueEditorProps) {
  const { LL } = useI18nContext();
  const { filter, issueDetails } = LL.issue.issues;
  const isGeneric = issue.type === IssueTypeEnum.GENERIC;
  // Those of generic issues are codes.
  const category = (isGeneric && textForCode(filter, issue.category)) || issue.category?.trim();
  const editor = { issue, changing };
  const {
    approval,
    isUnreadable,
    isStatusLocked,
    areDatesLocked,
    query: approvalQuery,
  } = useApprovalLocks(issue.issueID);
  const approvalState = useListState(approvalQuery);
  useFreshApproval(approvalQuery);
  const [shownFile, setShownFile] = useState<ShownFile>();

  return (
    <ScrollView f={1} keyboardShouldPersistTaps="handled">
      <YStack gap="$tw4" p="$tw4">
        <XStack ai="center" jc="space-between">
          <IssueTypeChip type={issue.type} />
          <Text bold>{issue.issueSequenceID || '-'}</Text>
        </XStack>
        {issue.type === IssueTypeEnum.CUSTOMER_FEEDBACK ? (
          <TextField label={issueDetails.surveyName()}>{issue.surveyName || '-'}</TextField>
        ) : (
          !isGeneric && <TextField label={filter.questionnaire()}>{issue.questionnaire?.name || '-'}</TextField>
        )}
        <TextField label={issueDetails.category()}>{category || '-'}</TextField>
        <TextField label={issueDetails.question()}>{issue.questionText || '-'}</TextField>
        {!isGeneric && (
          <>
            <TextField label={issueDetails.answer()}>
              {answerInWords(issue.answer ?? '', LL) || issueDetails.noAnswer()}
            </TextField>
            <TextField label={issueDetails.site()}>{issue.site?.name || issueDetails.noSiteName()}</TextField>
          </>
        )}
        {!!issue.respondentID && <TextField label={issueDetails.respondentId()}>{issue.respondentID}</TextField>}
        {!isGeneric && <DepartmentText label={filter.reporterDept()} departmentID={issue.department} />}
        <TextField label={issueDetails.reportedBy()}>{issue.createdBy?.name || '-'}</TextField>

        <IssueDetailsPriority {...editor} />
        {isGeneric && (
          <>
            <IssueStartDate {...editor} isDisabled={areDatesLocked} />
            <IssueEndDate {...editor} isDisabled={areDatesLocked} />
          </>
        )}
        <IssueDueDate {...editor} />
        <FieldPair>
          <IssueStatus {...editor} isDisabled={isStatusLocked} />
          {!isGeneric && <IssueSeverity {...editor} />}
        </FieldPair>
        <FieldPair>
          {!isGeneric && <AssignedDepartment {...editor} />}
          <AssignedUser {...editor} />
        </FieldPair>
        <IssueMember {...editor} />
        {approval && <IssueReviewer issueID={issue.issueID} approval={approval} />}
        {!!issue.attachments?.length && (
          <IssueAttachments
            attachmentsURL={issue.attachments.map(({ signedURL }) => signedURL)}
            onShow={setShownFile}
          />
        )}
        {shownFile && <AttachmentViewer {...shownFile} onClose={() => setShownFile(undefined)} />}

        <TimeRow label={issueDetails.dateCreated()} time={issue.createdAt} />
        <TimeRow label={issueDetails.lastUpdated()} time={issue.updatedAt} />
        {approval ? (
          <IssueReviewButton issue={issue} approval={approval} />
        ) : (
          <>
            <ListNotice
              state={approvalState}
              error={approvalQuery.error}
              onRetry={() => void approvalQuery.refetch()}
            />
            {isUnreadable && <RequestButton issue={issue} />}
          </>
        )}
        <QuickResolveButton issue={issue} />
      </YStack>
    </ScrollView>
  );
}

/** Others may have answered while another screen was in front. */
function useFreshApproval({ refetch }: { refetch: () => unknown }) {
  const isFocused = useIsInFront();
  useEffect(() => {
    if (isFocused) void refetch();
  }, [isFocused, refetch]);
}

function TimeRow({ label, time }: { label: string; time?: string }) {
  return (
    <XStack jc="space-between" flexWrap="wrap" gap="$tw3">
      <Text bold>{label}</Text>
      <Text>{time ? dayjs(time).format('DD MMM YYYY, HH:mm') : '-'}</Text>
    </XStack>
  );
}
