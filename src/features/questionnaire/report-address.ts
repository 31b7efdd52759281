import { useCallback } from 'react';

import { questionnaireParamsController } from '@/audits/reports/questionnaire-params-controller';
import { returnToLobby } from '@/audits/team/lobby-address';
import { returnTo } from '@/services/navigation/open-screen';
import { ROUTE } from '@/services/navigation/routes';
import { goBackOr, useRouter } from '@/services/navigation/use-router';

/** Which report the screen has open, as the other screens of the audit are told it. */
export function useReportAddress() {
  const [siteID] = questionnaireParamsController.useSiteID();
  const [firebaseReportID] = questionnaireParamsController.useFirebaseReportID();
  const [auditType] = questionnaireParamsController.useAuditType();
  const [sectionIndex] = questionnaireParamsController.useSectionIndex();
  return { siteID, firebaseReportID, auditType, sectionIndex };
}

/** Leads out of the audit: to the schedules, or from a section to its team's lobby. */
export function useLeaveReport(): () => void {
  const { siteID, firebaseReportID: reportId, auditType } = useReportAddress();
  return useCallback(() => {
    if (auditType === 'team') returnToLobby({ reportId, siteID });
    else returnTo(ROUTE.schedules);
  }, [siteID, reportId, auditType]);
}

/** For the back button. From a section that was loaded anew in a browser it leads to the team, as from any other. */
export function useGoBack(): () => void {
  const { back } = useRouter();
  const { auditType } = useReportAddress();
  const leaveReport = useLeaveReport();
  return auditType === 'team' ? () => goBackOr(leaveReport) : back;
}
