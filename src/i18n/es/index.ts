import { accountActivationEs } from './account-activation-es';
import { commonEs } from './common-es';
import { errorsEs } from './errors-es';
import { forgotPasswordEs } from './forgot-password-es';
import { formEs } from './form-es';
import { galleryEs } from './gallery-es';
import { homeEs } from './home-es';
import { inventoryEs } from './inventory-es';
import { issueMessageEs } from './issue-message-es';
import { issuesEs } from './issues-es';
import { lmsEs } from './lms-es';
import { loginEs } from './login-es';
import { mediaEs } from './media-es';
import { notificationEs } from './notification-es';
import { overviewEs } from './overview-es';
import { permissionEs } from './permission-es';
import { questionnaireEs } from './questionnaire-es';
import { reportFilterEs } from './report-filter-es';
import { repositoryEs } from './repository-es';
import { scheduleEs } from './schedule-es';
import { scheduleFilterEs } from './schedule-filter-es';
import { scheduleStatusEs } from './schedule-status-es';
import { scheduleTypeEs } from './schedule-type-es';
import { settingsEs } from './settings-es';
import { validationEs } from './validation-es';

export default {
  auth: {
    accountActivation: accountActivationEs,
    forgotPassword: forgotPasswordEs,
    login: loginEs,
  },
  form: formEs,
  home: {
    home: homeEs,
  },
  issue: {
    issueMessage: issueMessageEs,
    issues: issuesEs,
  },
  permission: permissionEs,
  report: {
    filter: reportFilterEs,
  },
  schedule: {
    schedule: scheduleEs,
    filter: scheduleFilterEs,
    status: scheduleStatusEs,
    type: scheduleTypeEs,
  },
  settings: {
    screen: settingsEs,
  },
  validation: validationEs,
  questionnaire: questionnaireEs,
  repository: repositoryEs,
  common: commonEs,
  media: mediaEs,
  gallery: galleryEs,
  overview: overviewEs,
  lms: lmsEs,
  notification: notificationEs,
  inventory: inventoryEs,
  errors: errorsEs,
};
