/*
 * Turns the type of an issue into a coloured, translated chip that takes no presses. A type
 * without an entry in the table renders nothing.
 */
import { IssueTypeEnum } from '@/features/issues/data/issue-enums';
import { useI18nContext } from '@/i18n/i18n-context';
import { Chip } from '@/ui';

/** What the issue came from. */
export function IssueTypeChip({ type }: { type: string }) {
  const labels = useI18nContext().LL.issue.issues.issueCard;
  // The optional value type makes a lookup possibly undefined, so an unknown string has to be
  // handled below. The table is built inside the component because its labels depend on the
  // language.
  const looks: { [type in string]?: { variant: 'green' | 'yellow' | 'violet'; label: string } } = {
    [IssueTypeEnum.CUSTOMER_FEEDBACK]: { variant: 'green', label: labels.customerFeedback() },
    [IssueTypeEnum.MANUAL_ADDITION]: { variant: 'yellow', label: labels.manuallyAdded() },
    [IssueTypeEnum.GENERIC]: { variant: 'yellow', label: labels.generic() },
    [IssueTypeEnum.REPORT]: { variant: 'violet', label: labels.report() },
    [IssueTypeEnum.REPORT_ADHOC]: { variant: 'violet', label: labels.adhoc() },
    [IssueTypeEnum.REPORT_SCHEDULED]: { variant: 'violet', label: labels.scheduled() },
  };
  // The variant's name becomes a boolean prop: 'green' is passed to the chip as green={true}.
  const look = looks[type];
  // A label, nothing to press.
  return look ? (
    <Chip {...{ [look.variant]: true }} render="div" role="none" tabIndex={-1} pointerEvents="none">
      {look.label}
    </Chip>
  ) : (
    <></>
  );
}
