import { useUploadQuestionnaireAttachments } from '@/audits/attachments/use-upload-questionnaire-attachments';
import { leaderEntries, withEntries } from '@/audits/submission/leader-entries';
import { openPayoff } from '@/audits/submission/payoff-data';
import { getPostFailure } from '@/audits/submission/submission-failure';
import { getWhatIsMissing, submitTeamReport } from '@/audits/submission/submit-team-report';
import { ReportSubmittedError } from '@/audits/team/submitted-report';
import { teamReportMutationKeys } from '@/audits/team/team-query-keys';
import { type TeamSummary } from '@/audits/team/team-records';
import { useSubmitFailureToast } from '@/features/questionnaire/review/use-completeness-check';
import { useI18nContext } from '@/i18n/i18n-context';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { getFrontScreen } from '@/services/navigation/open-screen';
import { useRouter } from '@/services/navigation/use-router';
import { failureReason } from '@/services/query/mutation-failure';
import { useMutation } from '@/services/query/queries';
import { useAuthedUser } from '@/services/users/use-authed-user';
import { useToastController } from '@/ui';

/** The leader submits the whole. */
export function useTeamSubmission(summary: TeamSummary) {
  const { LL } = useI18nContext();
  const toast = useToastController();
  const showFailure = useSubmitFailureToast();
  const { data: user } = useAuthedUser();
  // Nobody else gets this far.
  const leaderID = String(useRouter().query.leaderId ?? user?.userID);
  const { uploadAttachments } = useUploadQuestionnaireAttachments();
  const { mutate, isPending } = useMutation({
    mutationKey: teamReportMutationKeys.submitReport,
    networkMode: 'always',
    meta: { skipGlobalError: true },
    mutationFn: () => submitTeamReport(summary, { leaderID, uploadFiles: uploadAttachments }),
    onSuccess: (payoff) => {
      // Who has left meanwhile isn't led away from there.
      if (getFrontScreen().path === '/questionnaire/team-audit-summary') openPayoff(payoff);
      else toast.show(LL.questionnaire.payoff.reportSubmitted(), { preset: 'success' });
    },
    onError: (error) => {
      // A dialog of its own tells that.
      if (error instanceof ReportSubmittedError) return;
      observabilitySentry.logError(error, { reportID: summary.reportID });
      const { title, description } = getPostFailure(error, LL, failureReason(error));
      showFailure(description, title);
    },
  });

  return {
    isRunning: isPending,
    submit: () => mutate(),
    /** Otherwise the person is told what is missing. */
    isComplete: (): boolean => {
      const missing = getWhatIsMissing(withEntries(summary, leaderEntries.read(summary.reportID)));
      if (missing) showFailure(LL.schedule.schedule.teamAudit[missing]());
      return !missing;
    },
  };
}
