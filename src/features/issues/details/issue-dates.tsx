import { dayjs } from '@/domain/dates';
import { DateTimeField, formatDateTime, testDateBeforeNow } from '@/features/issues/fields/date-time-field';
import { TextField } from '@/features/issues/fields/field';
import { useI18nContext } from '@/i18n/i18n-context';
import { useIssuePermissionController } from '@/services/issue-settings/issue-permissions';
import { useToastController } from '@/ui';

import { type IssueEditorProps, useChangeIssue } from './use-change-issue';

/** Tells why a date wasn't taken. */
function useRefusal() {
  const toast = useToastController();
  return (title: string, message?: string) => toast.show(title, { message, preset: 'error' });
}

export function IssueDueDate({ issue }: IssueEditorProps) {
  const { LL } = useI18nContext();
  const refuse = useRefusal();
  const { isResolved, changeIssue } = useChangeIssue(issue);
  const { allowEditDueDate } = useIssuePermissionController();
  const label = LL.issue.issues.issueDetails.dueDateAndTime();
  const dueDate = issue.dueDate || 'N/A';
  if (!allowEditDueDate) {
    return <TextField label={label}>{dueDate === 'N/A' ? dueDate : formatDateTime(dueDate)}</TextField>;
  }

  const change = (time: string) =>
    testDateBeforeNow(time)
      ? changeIssue({ dueDate: time })
      : refuse('Invalid Time', 'Please select valid date and time');
  return (
    <DateTimeField
      label={label}
      value={dueDate}
      enableAfter={dayjs().subtract(1, 'day').toDate()}
      isDisabled={isResolved}
      onChange={change}
    />
  );
}

interface Lockable extends IssueEditorProps {
  isDisabled?: boolean;
}

export function IssueStartDate({ issue, isDisabled }: Lockable) {
  const texts = useI18nContext().LL.issue.issues.issueDetails;
  const refuse = useRefusal();
  const { isResolved, changeIssue } = useChangeIssue(issue);
  const earliest = dayjs(issue.createdAt).subtract(1, 'month');

  const change = (startDate: string) => {
    if (issue.endDate && dayjs(startDate).isAfter(issue.endDate)) refuse(texts.startDateAfterEndDate());
    else if (earliest.isAfter(startDate)) refuse(texts.startDateABeforeCreatedDate());
    else changeIssue({ startDate });
  };
  return (
    <DateTimeField
      label={texts.startDateAndTime()}
      value={issue.startDate}
      enableAfter={earliest.startOf('day').toDate()}
      isDisabled={isDisabled || isResolved}
      onChange={change}
    />
  );
}

export function IssueEndDate({ issue, isDisabled }: Lockable) {
  const texts = useI18nContext().LL.issue.issues.issueDetails;
  const refuse = useRefusal();
  const { isResolved, changeIssue } = useChangeIssue(issue);
  // Without a start, nothing ends before now.
  const start = dayjs(issue.startDate);

  const change = (endDate: string) =>
    start.isAfter(endDate) ? refuse(texts.endDateBeforeStartDate()) : changeIssue({ endDate });
  return (
    <DateTimeField
      label={texts.endDateAndTime()}
      value={issue.endDate}
      enableAfter={start.startOf('day').toDate()}
      isDisabled={isDisabled || isResolved}
      onChange={change}
    />
  );
}
