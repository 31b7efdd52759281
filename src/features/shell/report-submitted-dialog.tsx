import { useAtom } from 'jotai';
import { useEffect, useState } from 'react';

import { submittedReportAtom } from '@/audits/team/submitted-report';
import { useI18nContext } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { Button, useToastController } from '@/ui';
import { WarningDialog } from '@/ui/warning-dialog';

/** The first load of the app does without all that it needs. Tells whether answers on this phone came too late for it. */
async function end(reportID: string): Promise<boolean> {
  try {
    const { endTeamReport, hasLateAnswers } = await import('@/audits/submission/end-team-report');
    endTeamReport(reportID);
    return hasLateAnswers(reportID);
  } catch (error) {
    observabilitySentry.logError(error);
    return false;
  }
}

/**
 * The leader has submitted the report that a team still works on. It stands here because phones don't draw a lobby that lies
 * two screens down.
 */
export function ReportSubmittedDialog() {
  const texts = useI18nContext().LL.schedule.schedule.teamAudit;
  const [submitted, setSubmitted] = useAtom(submittedReportAtom);
  const { hide } = useToastController();
  const newsOf = submitted?.isNews ? submitted.reportID : undefined;
  const [isTooLate, setIsTooLate] = useState(false);
  useEffect(() => {
    if (!newsOf) return;
    // The leader's own submission may have lost its reply: then a toast says that it has failed.
    hide();
    void end(newsOf).then(setIsTooLate);
  }, [newsOf, hide]);
  const goBack = () => {
    if (submitted) setSubmitted({ ...submitted, isNews: false });
    returnTo(ROUTE.schedules);
  };
  return (
    <WarningDialog
      open={newsOf !== undefined}
      onOpenChange={goBack}
      title={texts.reportAlreadySubmitted()}
      description={isTooLate ? texts.answersTooLate() : texts.reportSubmitted()}
    >
      <Button onPress={goBack}>{texts.backToSchedules()}</Button>
    </WarningDialog>
  );
}
