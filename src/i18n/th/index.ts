import { accountActivationTh } from './account-activation-th';
import { commonTh } from './common-th';
import { errorsTh } from './errors-th';
import { forgotPasswordTh } from './forgot-password-th';
import { formTh } from './form-th';
import { galleryTh } from './gallery-th';
import { homeTh } from './home-th';
import { inventoryTh } from './inventory-th';
import { issueMessageTh } from './issue-message-th';
import { issuesTh } from './issues-th';
import { lmsTh } from './lms-th';
import { loginTh } from './login-th';
import { mediaTh } from './media-th';
import { notificationTh } from './notification-th';
import { overviewTh } from './overview-th';
import { permissionTh } from './permission-th';
import { questionnaireTh } from './questionnaire-th';
import { reportFilterTh } from './report-filter-th';
import { repositoryTh } from './repository-th';
import { scheduleFilterTh } from './schedule-filter-th';
import { scheduleStatusTh } from './schedule-status-th';
import { scheduleTh } from './schedule-th';
import { scheduleTypeTh } from './schedule-type-th';
import { settingsTh } from './settings-th';
import { validationTh } from './validation-th';

export default {
  auth: {
    accountActivation: accountActivationTh,
    forgotPassword: forgotPasswordTh,
    login: loginTh,
  },
  form: formTh,
  home: {
    home: homeTh,
  },
  issue: {
    issueMessage: issueMessageTh,
    issues: issuesTh,
  },
  permission: permissionTh,
  report: {
    filter: reportFilterTh,
  },
  schedule: {
    schedule: scheduleTh,
    filter: scheduleFilterTh,
    status: scheduleStatusTh,
    type: scheduleTypeTh,
  },
  settings: {
    screen: settingsTh,
  },
  validation: validationTh,
  questionnaire: questionnaireTh,
  repository: repositoryTh,
  common: commonTh,
  media: mediaTh,
  gallery: galleryTh,
  overview: overviewTh,
  lms: lmsTh,
  notification: notificationTh,
  inventory: inventoryTh,
  errors: errorsTh,
};
