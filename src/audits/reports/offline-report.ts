import { dayjs } from '@/domain/dates';
import { getDefaultEmailTarget } from '@/domain/email-target';
import { type Questionnaire } from '@/domain/questionnaire';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { emptySlot } from '@/domain/signatures';

import { type CachedReport } from './cached-report';

/** What the server makes of a check-in, made on the phone. It becomes the server's own at the first upload. */
export function generateOfflineReport({
  offlineQuestionnaire,
  schedule,
  startCheckInReportParams: { type, coordinates },
}: {
  offlineQuestionnaire: Questionnaire;
  schedule: SiteScheduleDetail;
  startCheckInReportParams: { type: string; coordinates: CachedReport['coordinates'] };
}): CachedReport {
  return {
    schedule,
    questions: offlineQuestionnaire.questions,
    questionnaire: offlineQuestionnaire.questionnaireID,
    questionnaireName: offlineQuestionnaire.title,
    scheduleKey: schedule.scheduleID,
    site: schedule.siteID,
    siteName: schedule.siteName,
    // The server knows who it is.
    auditor: 'some-user-id',
    status: 'in-progress',
    type: schedule.scheduleType,
    isAdhoc: type === 'adhoc',
    coordinates,
    signatures: schedule.signatures ? Array.from({ length: schedule.signatures }, () => emptySlot) : undefined,
    selfieSignatures: schedule.selfieSignatures,
    emailTargets: getDefaultEmailTarget({ emailTargets: schedule.emailTargets }),
    sections: [],
    totalAnswered: 0,
    questionnaireProgressDetail: {},

    datetimeIn: dayjs().format(),
    datetimeOut: '',
    datetimeScheduled: schedule.scheduledDate,
    datetimeSubmitted: '',
    datetimeUpdated: new Date().toISOString(),
    dueDate: '',
    startTime: 0,
    endTime: 0,

    makeUpReason: '',
    grade: '',
    journeyKey: '',
    journeyReportCode: '',
    attachmentFailed: false,
    hasDeadline: false,
    isGenerated: false,
    isInventoryAdjusted: false,
    isIssueCreated: false,
    isMakeUp: false,
    isScheduleAdjusted: false,
    attachmentsMetadataTemp: {},
  };
}
