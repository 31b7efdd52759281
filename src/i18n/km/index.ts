import { accountActivationKm } from './account-activation-km';
import { commonKm } from './common-km';
import { errorsKm } from './errors-km';
import { forgotPasswordKm } from './forgot-password-km';
import { formKm } from './form-km';
import { galleryKm } from './gallery-km';
import { homeKm } from './home-km';
import { inventoryKm } from './inventory-km';
import { issueMessageKm } from './issue-message-km';
import { issuesKm } from './issues-km';
import { lmsKm } from './lms-km';
import { loginKm } from './login-km';
import { mediaKm } from './media-km';
import { notificationKm } from './notification-km';
import { overviewKm } from './overview-km';
import { permissionKm } from './permission-km';
import { questionnaireKm } from './questionnaire-km';
import { reportFilterKm } from './report-filter-km';
import { repositoryKm } from './repository-km';
import { scheduleFilterKm } from './schedule-filter-km';
import { scheduleKm } from './schedule-km';
import { scheduleStatusKm } from './schedule-status-km';
import { scheduleTypeKm } from './schedule-type-km';
import { settingsKm } from './settings-km';
import { validationKm } from './validation-km';

export default {
  auth: {
    accountActivation: accountActivationKm,
    forgotPassword: forgotPasswordKm,
    login: loginKm,
  },
  form: formKm,
  home: {
    home: homeKm,
  },
  issue: {
    issueMessage: issueMessageKm,
    issues: issuesKm,
  },
  permission: permissionKm,
  report: {
    filter: reportFilterKm,
  },
  schedule: {
    schedule: scheduleKm,
    filter: scheduleFilterKm,
    status: scheduleStatusKm,
    type: scheduleTypeKm,
  },
  settings: {
    screen: settingsKm,
  },
  validation: validationKm,
  questionnaire: questionnaireKm,
  repository: repositoryKm,
  common: commonKm,
  media: mediaKm,
  gallery: galleryKm,
  overview: overviewKm,
  lms: lmsKm,
  notification: notificationKm,
  inventory: inventoryKm,
  errors: errorsKm,
};
