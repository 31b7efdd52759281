import { dayjs } from '@/domain/dates';
import { arrayToMapArray } from '@/domain/lists';
import { type Questionnaire } from '@/domain/questionnaire';
import { type ReportStatusLevel } from '@/domain/report-status';
import { getReportStatus } from '@/domain/report-summary';
import { type ScheduleWindow, type SiteScheduleDetail } from '@/domain/schedule';
import { getAdhocStatus, getDurationInfo, getScheduleStatus } from '@/domain/schedule-day-status';

import { type Backend } from './backend';
import { newSections, type ReportSection } from './data/reports';
import { isDueOn, type Schedule } from './data/schedules';
import { type User } from './data/users';

/** The versions in use, by `questionnaireIndexID`. */
export function currentQuestionnaires({ data }: Backend, organizationID: string): Map<string, Questionnaire> {
  const own = data.questionnaires.all().filter((version) => version.organizationID === organizationID);
  return new Map(own.map((version) => [version.questionnaireIndexID, version]));
}

/** The names of the categories of questions, by their ids. */
export function questionCategories(backend: Backend, organizationID: string): Map<string, string> {
  const questions = [...currentQuestionnaires(backend, organizationID).values()].flatMap(
    (version) => version.questions,
  );
  const named = questions.filter(({ category }) => category);
  return new Map(named.map(({ category = '', categoryID = category }) => [categoryID, category]));
}

/** The schedules whose audits the person does, alone or in a team. */
export const ownSchedules = ({ data }: Backend, { organizationID, userID }: User): Schedule[] =>
  data.schedules
    .all()
    .filter((schedule) => schedule.organizationID === organizationID && schedule.auditors.includes(userID));

/** Gives the person's audits of a day, as rows of the schedule lists; only those shared with `auditors`, if there are any. */
export function ownAudits(backend: Backend, user: User, auditors: string[]): (date: string) => SiteScheduleDetail[] {
  const schedules = ownSchedules(backend, user).filter(
    (schedule) => !auditors.length || schedule.auditors.some((userID) => auditors.includes(userID)),
  );
  const toRow = rowMaker(backend, user.organizationID);
  return (date) => schedules.filter((schedule) => isDueOn(schedule, date)).map((schedule) => toRow(schedule, date));
}

/** Gives the row of a schedule on a day, whether or not it is due then. */
export function rowMaker(backend: Backend, organizationID: string) {
  const questionnaires = currentQuestionnaires(backend, organizationID);
  const reports = arrayToMapArray(backend.data.reports.all(), 'scheduleKey');
  const judge = judgeAt(backend.now());

  return (schedule: Schedule, date: string): SiteScheduleDetail => {
    const { scheduleID, siteID, auditType, isAdhocOnly = false, startTime, endTime } = schedule;
    const { enforceCheckIn = false, enforceCheckOut = false } = schedule;
    const window = { startTime, endTime, enforceCheckIn, enforceCheckOut };
    const site = backend.data.sites.get(siteID);
    const timeZone = site?.timezone ?? 'Asia/Jakarta';
    const { title, questions = [] } = questionnaires.get(schedule.questionnaireIndexID) ?? {};
    // An adhoc audit that is done can be started again, so its row tells only of one that is under way.
    const ofDay =
      reports[scheduleID]?.filter(
        ({ datetimeScheduled, status }) => datetimeScheduled === date && (!isAdhocOnly || status === 'draft'),
      ) ?? [];
    const report = getReportStatus(ofDay, isAdhocOnly, questions.length);
    const { dayStatus, scheduleDuration } = judge(date, timeZone, window, report.status);
    return {
      ...window,
      scheduleID,
      questionnaireID: schedule.questionnaireIndexID,
      questionnaireName: title,
      siteID,
      siteName: site?.name,
      scheduledDate: date,
      scheduleType: isAdhocOnly ? 'adhoc' : 'scheduled',
      auditType,
      status: isAdhocOnly ? getAdhocStatus(report).dayStatus : dayStatus,
      firebaseReportID: report.firebaseReportID || undefined,
      totalAnswered: report.totalAnsweredQuestions,
      totalQuestion: report.totalQuestions || questions.length,
      scheduleDuration,
      teamAuditDetails:
        auditType === 'team' ? countSections(ofDay.at(-1)?.sections ?? newSections(questions)) : undefined,
      siteTimezone: timeZone,
      siteCoordinates: site?.coordinates,
      siteRadius: site?.radius,
      siteRadiusCustom: site?.radiusCustom,
      signatures: schedule.signatures ?? 0,
      selfieSignatures: schedule.selfieSignatures ?? [],
      emailTargets: schedule.emailTargets ?? [],
    };
  };
}

const countSections = (sections: ReportSection[]) => ({
  totalSection: sections.length,
  completedSection: sections.filter(({ checkOutAt }) => checkOutAt).length,
});

/**
 * Where a day ends last. Phones ask for a day by their own clock, so an audit that may start at any time is open until
 * its day has ended for every phone; a window holds in the time zone of the site.
 */
const lastTimeZone = 'Etc/GMT+12';

/** Keeps what it found out: time zones are slow, and most audits of a day share theirs and the window. */
function judgeAt(time: Date) {
  const now = dayjs(time);
  const judge = (date: string, timeZone: string, window: ScheduleWindow, status: ReportStatusLevel) => {
    const hasWindow = Object.values(window).some(Boolean);
    const day = dayjs.tz(date, hasWindow ? timeZone : lastTimeZone);
    return {
      dayStatus: getScheduleStatus(day, now, window, { status }).dayStatus,
      scheduleDuration: hasWindow ? getDurationInfo(window, day, timeZone) : undefined,
    };
  };
  const known = new Map<string, ReturnType<typeof judge>>();
  return (...question: Parameters<typeof judge>) => {
    const key = JSON.stringify(question);
    const answer = known.get(key) ?? judge(...question);
    known.set(key, answer);
    return answer;
  };
}
