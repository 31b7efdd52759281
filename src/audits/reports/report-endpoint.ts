import { pathSegment } from '@/services/api/path-segment';

type OfReport = { siteID: string; firebaseReportID: string };

const reports = '/v1.0/reports';
const path = ({ siteID, firebaseReportID }: OfReport) => `${pathSegment(siteID)}/${pathSegment(firebaseReportID)}`;

export const questionnaireEndpoint = {
  GET_QUESTIONNAIRE: (of: OfReport) => `${reports}/app/${path(of)}`,
  UPDATE_QUESTIONNAIRE: (of: OfReport) => `${reports}/app/lite/${path(of)}/update`,
  UPDATE_TEAM_QUESTIONNAIRE_SECTION: (of: OfReport) => `${reports}/app/lite/${path(of)}/update-team-audit`,
  SUBMIT_QUESTIONNAIRE: (of: OfReport) => `${reports}/app/lite/${path(of)}/submit`,
};

export const reportEndpoint = {
  DELETE_REPORT: ({ siteId, firebaseReportId }: { siteId: string; firebaseReportId: string }) =>
    `${reports}/app/${path({ siteID: siteId, firebaseReportID: firebaseReportId })}`,
  GET_REPORT_LIST_V2: `${reports}/lite/summary/v2`,
  GET_REPORT_LIST_V3: `${reports}/lite/summary/v3`,
  GET_TEAM_AUDIT_REPORT_SUMMARY: ({ mongoReportId }: { mongoReportId: string }) =>
    `${reports}/app/${pathSegment(mongoReportId)}`,
  SUBMIT_TEAM_ADUIT: ({ siteId, reportId }: { siteId: string; reportId: string }) =>
    `${reports}/app/lite/${path({ siteID: siteId, firebaseReportID: reportId })}/submit-team-audit`,
};
