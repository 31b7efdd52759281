import { textForCode } from '@/i18n/accessor';
import { currentLL } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';

type Code =
  | 'offlineLobbyDataMissing'
  | 'offlineMemberDataMissing'
  | 'reportStartFailed'
  | 'checkInApiFailed'
  | 'offlineAccessRestricted'
  | 'offlineSectionDataMissing'
  | 'offlineResetNotAllowed'
  | 'offlineResetOtherUserSection'
  | 'offlineResetOnlineStartedSection'
  | 'allReportSectionsFetchFailed'
  | 'sectionReportDataMissing'
  | 'insufficientPermissions';

/** What a team's audit expects to go wrong. Its title and message are for the person, and it leaves a trail. */
export class TeamAuditError extends Error {
  override readonly name = 'TeamAuditError';
  readonly title: string;

  constructor(
    readonly code: Code,
    { cause, ...values }: { cause?: unknown; sectionIdx?: number } = {},
  ) {
    const { errors, errorTitles } = currentLL().schedule.schedule;
    super(textForCode(errors, code, values), { cause });
    this.title = textForCode(errorTitles, code) || errorTitles.unexpectedError();
    observabilitySentry.logEvent(this.message, { code, ...values }, 'warning');
  }
}
