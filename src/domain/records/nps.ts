import { or } from './fill-rules';
import { record } from './record';
import { now } from './times';

/** One answered survey among the platform's own users. */
export class NpsReport extends record({
  npsReportId: or(''),
  respondendType: or(''),
  submittedDate: or(now),
  startDate: or(now),
  respondentId: or(''),
  respondentEmail: or(''),
  respondentRole: or(''),
  organizationID: or(''),
  gtmTracking: or(''),
  deviceDetails: or({}),
  questionnaireId: or(''),
  responseDetails: or({}),
}) {}

/** When a device last showed the survey, and when it does so again. */
export class NpsEventTrigger extends record({
  respondentId: or(''),
  deviceId: or(''),
  attemptedCount: or(0),
  lastPopupDatetime: or(''),
  lastPopupAction: or(''),
  nextPopupDuedate: or(now),
}) {}

export class NpsRespondentType extends record({
  respondentId: or(''),
  questionId: or(''),
  conditions: or([]),
}) {}
