import { accountActivationPt } from './account-activation-pt';
import { commonPt } from './common-pt';
import { errorsPt } from './errors-pt';
import { forgotPasswordPt } from './forgot-password-pt';
import { formPt } from './form-pt';
import { galleryPt } from './gallery-pt';
import { homePt } from './home-pt';
import { inventoryPt } from './inventory-pt';
import { issueMessagePt } from './issue-message-pt';
import { issuesPt } from './issues-pt';
import { lmsPt } from './lms-pt';
import { loginPt } from './login-pt';
import { mediaPt } from './media-pt';
import { notificationPt } from './notification-pt';
import { overviewPt } from './overview-pt';
import { permissionPt } from './permission-pt';
import { questionnairePt } from './questionnaire-pt';
import { reportFilterPt } from './report-filter-pt';
import { repositoryPt } from './repository-pt';
import { scheduleFilterPt } from './schedule-filter-pt';
import { schedulePt } from './schedule-pt';
import { scheduleStatusPt } from './schedule-status-pt';
import { scheduleTypePt } from './schedule-type-pt';
import { settingsPt } from './settings-pt';
import { validationPt } from './validation-pt';

export default {
  auth: {
    accountActivation: accountActivationPt,
    forgotPassword: forgotPasswordPt,
    login: loginPt,
  },
  form: formPt,
  home: {
    home: homePt,
  },
  issue: {
    issueMessage: issueMessagePt,
    issues: issuesPt,
  },
  permission: permissionPt,
  report: {
    filter: reportFilterPt,
  },
  schedule: {
    schedule: schedulePt,
    filter: scheduleFilterPt,
    status: scheduleStatusPt,
    type: scheduleTypePt,
  },
  settings: {
    screen: settingsPt,
  },
  validation: validationPt,
  questionnaire: questionnairePt,
  repository: repositoryPt,
  common: commonPt,
  media: mediaPt,
  gallery: galleryPt,
  overview: overviewPt,
  lms: lmsPt,
  notification: notificationPt,
  inventory: inventoryPt,
  errors: errorsPt,
};
