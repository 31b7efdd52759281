import { accountActivationKo } from './account-activation-ko';
import { commonKo } from './common-ko';
import { errorsKo } from './errors-ko';
import { forgotPasswordKo } from './forgot-password-ko';
import { formKo } from './form-ko';
import { galleryKo } from './gallery-ko';
import { homeKo } from './home-ko';
import { inventoryKo } from './inventory-ko';
import { issueMessageKo } from './issue-message-ko';
import { issuesKo } from './issues-ko';
import { lmsKo } from './lms-ko';
import { loginKo } from './login-ko';
import { mediaKo } from './media-ko';
import { notificationKo } from './notification-ko';
import { overviewKo } from './overview-ko';
import { permissionKo } from './permission-ko';
import { questionnaireKo } from './questionnaire-ko';
import { reportFilterKo } from './report-filter-ko';
import { repositoryKo } from './repository-ko';
import { scheduleFilterKo } from './schedule-filter-ko';
import { scheduleKo } from './schedule-ko';
import { scheduleStatusKo } from './schedule-status-ko';
import { scheduleTypeKo } from './schedule-type-ko';
import { settingsKo } from './settings-ko';
import { validationKo } from './validation-ko';

export default {
  auth: {
    accountActivation: accountActivationKo,
    forgotPassword: forgotPasswordKo,
    login: loginKo,
  },
  form: formKo,
  home: {
    home: homeKo,
  },
  issue: {
    issueMessage: issueMessageKo,
    issues: issuesKo,
  },
  permission: permissionKo,
  report: {
    filter: reportFilterKo,
  },
  schedule: {
    schedule: scheduleKo,
    filter: scheduleFilterKo,
    status: scheduleStatusKo,
    type: scheduleTypeKo,
  },
  settings: {
    screen: settingsKo,
  },
  validation: validationKo,
  questionnaire: questionnaireKo,
  repository: repositoryKo,
  common: commonKo,
  media: mediaKo,
  gallery: galleryKo,
  overview: overviewKo,
  lms: lmsKo,
  notification: notificationKo,
  inventory: inventoryKo,
  errors: errorsKo,
};
