import { useState } from 'react';

import { IssueStatusEnum } from '@/domain/issue-status';
import { getNextIssueStatuses } from '@/domain/issue-transitions';
import { IssueBlockComment } from '@/features/issues/activity/issue-block-comment';
import { IssueTypeEnum } from '@/features/issues/data/issue-enums';
import { ChoiceField } from '@/features/issues/fields/choice-field';
import { TextField } from '@/features/issues/fields/field';
import {
  DepartmentField,
  DepartmentText,
  FlagField,
  PriorityField,
  UserField,
} from '@/features/issues/fields/issue-fields';
import { textForCode } from '@/i18n/accessor';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIssuePermissionController } from '@/services/issue-settings/issue-permissions';

import { type IssueEditorProps, useChangeIssue } from './use-change-issue';

export function IssueDetailsPriority({ issue }: IssueEditorProps) {
  const { isResolved, changeIssue } = useChangeIssue(issue);
  return <PriorityField issue={issue} isDisabled={isResolved} onChange={changeIssue} />;
}

export function IssueSeverity({ issue }: IssueEditorProps) {
  const { isResolved, changeIssue } = useChangeIssue(issue);
  return <FlagField issue={issue} isDisabled={isResolved} onChange={changeIssue} />;
}

export function AssignedDepartment({ issue }: IssueEditorProps) {
  const { LL } = useI18nContext();
  const { allowEditAssignedDepartment } = useIssuePermissionController();
  const { isResolved, changeIssue } = useChangeIssue(issue);
  if (allowEditAssignedDepartment) {
    return <DepartmentField issue={issue} isDisabled={isResolved} onChange={changeIssue} />;
  }
  const label = LL.issue.issues.issueDetails.assignedDept();
  return <DepartmentText label={label} departmentID={issue.assignedDepartments?.[0]} />;
}

export function AssignedUser({ issue, changing }: IssueEditorProps) {
  const { LL } = useI18nContext();
  const { allowEditAssignedUser } = useIssuePermissionController();
  const { isResolved, changeIssue } = useChangeIssue(issue);
  return allowEditAssignedUser ? (
    <UserField issue={issue} isDisabled={isResolved} isBusy={'assignedTo' in changing} onChange={changeIssue} />
  ) : (
    <TextField label={LL.issue.issues.filter.assignedUser()}>
      {(issue.assignedTo && issue.assignedTo.name) || '-'}
    </TextField>
  );
}

const { OPEN, IN_PROGRESS, IN_REVIEW, RESOLVED, BLOCKED } = IssueStatusEnum;

/** Offers what may follow the present status. */
export function IssueStatus({ issue, changing, isDisabled }: IssueEditorProps & { isDisabled: boolean }) {
  const { LL } = useI18nContext();
  const { filter, issueDetails } = LL.issue.issues;
  const { allowEditStatus } = useIssuePermissionController();
  const { changeIssue } = useChangeIssue(issue);
  const [isReasonOpen, setIsReasonOpen] = useState(false);
  const status = textForCode(LL.common, issue.status);
  if (!allowEditStatus) return <TextField label={filter.status()}>{status}</TextField>;

  const descriptions: { [status in string]?: string } = {
    [OPEN]: issueDetails.issueOpenDesc(),
    [IN_PROGRESS]: issueDetails.issueOpenDesc(),
    [IN_REVIEW]: issueDetails.issueReviewDesc(),
    [RESOLVED]: issueDetails.issueResolvedDesc(),
    [BLOCKED]: issueDetails.issueBlockedDesc(),
  };
  const next = getNextIssueStatuses(issue.status, issue.type === IssueTypeEnum.CUSTOMER_FEEDBACK);
  return (
    <>
      <ChoiceField
        label={filter.status()}
        placeholder={issueDetails.selectStatus()}
        options={next.map((one) => ({
          id: one,
          title: textForCode(LL.common, one),
          description: descriptions[one],
        }))}
        value={issue.status}
        valueText={status}
        isDisabled={isDisabled}
        isBusy={'status' in changing}
        onChange={({ id }) => (id === BLOCKED ? setIsReasonOpen(true) : changeIssue({ status: id as IssueStatusEnum }))}
      />
      <IssueBlockComment selectedIssue={issue} isOpen={isReasonOpen} onClose={() => setIsReasonOpen(false)} />
    </>
  );
}
