import { accountActivationId } from './account-activation-id';
import { commonId } from './common-id';
import { errorsId } from './errors-id';
import { forgotPasswordId } from './forgot-password-id';
import { formId } from './form-id';
import { galleryId } from './gallery-id';
import { homeId } from './home-id';
import { inventoryId } from './inventory-id';
import { issueMessageId } from './issue-message-id';
import { issuesId } from './issues-id';
import { lmsId } from './lms-id';
import { loginId } from './login-id';
import { mediaId } from './media-id';
import { notificationId } from './notification-id';
import { overviewId } from './overview-id';
import { permissionId } from './permission-id';
import { questionnaireId } from './questionnaire-id';
import { reportFilterId } from './report-filter-id';
import { repositoryId } from './repository-id';
import { scheduleFilterId } from './schedule-filter-id';
import { scheduleId } from './schedule-id';
import { scheduleStatusId } from './schedule-status-id';
import { scheduleTypeId } from './schedule-type-id';
import { settingsId } from './settings-id';
import { validationId } from './validation-id';

export default {
  auth: {
    accountActivation: accountActivationId,
    forgotPassword: forgotPasswordId,
    login: loginId,
  },
  form: formId,
  home: {
    home: homeId,
  },
  issue: {
    issueMessage: issueMessageId,
    issues: issuesId,
  },
  permission: permissionId,
  report: {
    filter: reportFilterId,
  },
  schedule: {
    schedule: scheduleId,
    filter: scheduleFilterId,
    status: scheduleStatusId,
    type: scheduleTypeId,
  },
  settings: {
    screen: settingsId,
  },
  validation: validationId,
  questionnaire: questionnaireId,
  repository: repositoryId,
  common: commonId,
  media: mediaId,
  gallery: galleryId,
  overview: overviewId,
  lms: lmsId,
  notification: notificationId,
  inventory: inventoryId,
  errors: errorsId,
};
