/*
 * Decides the colours and labels by which a card tells issues apart. Both functions are plain
 * look-ups without state or hooks; the texts are passed in, so the caller supplies the language.
 */
import { type Issue } from '@/domain/issue';
import { IssueTypeEnum } from '@/features/issues/data/issue-enums';
import { type useI18nContext } from '@/i18n/i18n-context';
import { color } from '@/ui';

/**
 * Only statuses with a colour of their own are listed. Another one, such as 'open', finds
 * undefined and falls back to grey.
 */
const statusColors: { [status in string]?: string } = {
  'in-progress': color.secondary,
  'in-review': color.secondary,
  resolved: color.primary500,
  blocked: color.indicatorred,
};
export const getStatusColor = (status: string) => statusColors[status] ?? color.neutralGray600;

type Texts = ReturnType<typeof useI18nContext>['LL'];

/** What the issue came from, as a card says it. A category has no label. */
export function getTypeLook({ type }: Issue, { issue }: Texts): { label: string; color: string } {
  const labels = issue.issues.issueCard;
  switch (type) {
    case IssueTypeEnum.REPORT:
      return { label: labels.report(), color: color.tertiary };
    case IssueTypeEnum.REPORT_ADHOC:
      return { label: labels.reportAdhoc(), color: color.tertiary };
    case IssueTypeEnum.REPORT_SCHEDULED:
      return { label: labels.scheduled(), color: color.tertiary };
    case IssueTypeEnum.MANUAL_ADDITION:
      return { label: labels.manuallyAdded(), color: color.secondary };
    case IssueTypeEnum.CUSTOMER_FEEDBACK:
      return { label: labels.customerFeedback(), color: color.primary500 };
    case IssueTypeEnum.GENERIC:
      return { label: labels.generic(), color: color.neutralGray800 };
    // Gives an empty label, not undefined, so that a card can draw it as it stands.
    default:
      return { label: '', color: color.neutralGray800 };
  }
}
