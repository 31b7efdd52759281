import { table } from '#store';

/** Who is to be asked how satisfied they are. Nobody is, until `POST /_dev/survey` says so. */
export interface DueSurvey {
  userID: string;
  since: string;
}

export const dueSurveys = table<DueSurvey>({
  id: ({ userID }) => userID,
  sample: () => [],
});

/** An answered survey, or one that was dismissed. */
export interface SurveyReport {
  reportID: string;
  userID: string;
  receivedAt: string;
  actionType: 'submitted' | 'dismissed';
  [field: string]: unknown;
}

export const surveyReports = table<SurveyReport>({
  id: ({ reportID }) => reportID,
  sample: () => [],
  inState: (report) => report,
});
