import { accountActivationEn } from './account-activation-en';
import { commonEn } from './common-en';
import { errorsEn } from './errors-en';
import { forgotPasswordEn } from './forgot-password-en';
import { formEn } from './form-en';
import { galleryEn } from './gallery-en';
import { homeEn } from './home-en';
import { inventoryEn } from './inventory-en';
import { issueMessageEn } from './issue-message-en';
import { issuesEn } from './issues-en';
import { lmsEn } from './lms-en';
import { loginEn } from './login-en';
import { mediaEn } from './media-en';
import { notificationEn } from './notification-en';
import { overviewEn } from './overview-en';
import { permissionEn } from './permission-en';
import { questionnaireEn } from './questionnaire-en';
import { reportFilterEn } from './report-filter-en';
import { repositoryEn } from './repository-en';
import { scheduleEn } from './schedule-en';
import { scheduleFilterEn } from './schedule-filter-en';
import { scheduleStatusEn } from './schedule-status-en';
import { scheduleTypeEn } from './schedule-type-en';
import { settingsEn } from './settings-en';
import { validationEn } from './validation-en';

export default {
  auth: {
    accountActivation: accountActivationEn,
    forgotPassword: forgotPasswordEn,
    login: loginEn,
  },
  form: formEn,
  home: {
    home: homeEn,
  },
  issue: {
    issueMessage: issueMessageEn,
    issues: issuesEn,
  },
  permission: permissionEn,
  report: {
    filter: reportFilterEn,
  },
  schedule: {
    schedule: scheduleEn,
    filter: scheduleFilterEn,
    status: scheduleStatusEn,
    type: scheduleTypeEn,
  },
  settings: {
    screen: settingsEn,
  },
  validation: validationEn,
  questionnaire: questionnaireEn,
  repository: repositoryEn,
  common: commonEn,
  media: mediaEn,
  gallery: galleryEn,
  overview: overviewEn,
  lms: lmsEn,
  notification: notificationEn,
  inventory: inventoryEn,
  errors: errorsEn,
};
