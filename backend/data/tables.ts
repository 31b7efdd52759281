import { accounts } from './accounts';
import { appUpdates, dismissedUpdates } from './app-updates';
import { departments } from './departments';
import { errorEvents } from './error-events';
import { feedbackCampaigns } from './feedback-campaigns';
import { issueApprovals } from './issue-approvals';
import { issueFilters } from './issue-filters';
import { issueMessages } from './issue-messages';
import { issueTrackerSettings } from './issue-tracker-settings';
import { issues } from './issues';
import { mails } from './mails';
import { notificationEvents } from './notification-events';
import { organizations } from './organizations';
import { passwordLinks } from './password-links';
import { products } from './products';
import { questionnaires } from './questionnaires';
import { reports } from './reports';
import { repositoryEntries } from './repository-entries';
import { repositoryUploads } from './repository-uploads';
import { roles } from './roles';
import { samplePictures } from './sample-pictures';
import { schedules } from './schedules';
import { sessions } from './sessions';
import { sites } from './sites';
import { stockReports } from './stock-reports';
import { stockSchedules } from './stock-schedules';
import { storedFiles } from './stored-files';
import { dueSurveys, surveyReports } from './surveys';
import { uploadSessions } from './upload-sessions';
import { uploads } from './uploads';
import { users } from './users';

/** Everything that the back end keeps. A new subject adds its table here and finds it as `backend.data.<name>`. */
export const tables = {
  organizations,
  issueTrackerSettings,
  departments,
  sites,
  questionnaires,
  schedules,
  reports,
  issues,
  issueMessages,
  issueApprovals,
  issueFilters,
  samplePictures,
  feedbackCampaigns,
  products,
  stockSchedules,
  stockReports,
  roles,
  users,
  accounts,
  passwordLinks,
  sessions,
  uploads,
  storedFiles,
  uploadSessions,
  repositoryEntries,
  repositoryUploads,
  mails,
  notificationEvents,
  errorEvents,
  dueSurveys,
  surveyReports,
  appUpdates,
  dismissedUpdates,
};
