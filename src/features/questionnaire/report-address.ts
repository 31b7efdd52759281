import { questionnaireParamsController } from '@/audits/reports/questionnaire-params-controller';

/** Which report the screen has open, as the other screens of the audit are told it. */
export function useReportAddress() {
  const [siteID] = questionnaireParamsController.useSiteID();
  const [firebaseReportID] = questionnaireParamsController.useFirebaseReportID();
  const [auditType] = questionnaireParamsController.useAuditType();
  const [sectionIndex] = questionnaireParamsController.useSectionIndex();
  return { siteID, firebaseReportID, auditType, sectionIndex };
}
