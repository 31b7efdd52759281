import { type CachedReport } from '@/audits/reports/cached-report';
import { type CheckInReportResult, type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { mapFilePaths, withPresentPaths } from '@/audits/reports/report-file-paths';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { checkInOf, scheduleRepository } from '@/audits/schedules/schedule-repository';
import { type Report } from '@/domain/report';
import { files } from '@/platform/files';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rememberMove } from '@/services/files/moved-files';
import { isStoredPath } from '@/services/files/stored-paths';

interface Upload {
  offlineReport: CachedReport;
  startCheckInReportParams: StartCheckInReportParams;
}

const uploads = new Map<string, Promise<CheckInReportResult>>();
const ignore = () => undefined;

/**
 * Gives a report that was begun without a network its place on the server. On the phone it is known by the server's id
 * from then on, and holds whatever was entered meanwhile. Several screens may ask for it at the same time.
 */
export function upsertOfflineReportToServerReport({ offlineReport, ...upload }: Upload): Promise<CheckInReportResult> {
  const { schedule } = offlineReport;
  if (!schedule) throw new Error('Unable to upsert offline report to server report: Schedule is not found');
  const offlineReportId = reportOfflineUseCase.generateOfflineReportID({ schedule });
  const running =
    uploads.get(offlineReportId) ??
    convert(offlineReportId, { offlineReport, ...upload }).finally(() => uploads.delete(offlineReportId));
  uploads.set(offlineReportId, running);
  return running;
}

/** The id of a report when no upload of it is under way: one that was begun without a network may have the server's now. */
export async function getSettledID(firebaseReportID: string): Promise<string> {
  await uploads.get(firebaseReportID)?.catch(ignore);
  return reportService.getPresentID(firebaseReportID);
}

async function convert(offlineReportId: string, upload: Upload): Promise<CheckInReportResult> {
  const started = await startCheckInServerReport(upload);
  const { firebaseReportID } = started;
  const blank = reportOnPhone(offlineReportId);
  // The person has entered nothing here, and may have begun the audit from an old list: this blank report would wipe the
  // answers that the server has.
  if (!blank.phoneTimes?.enteredAt && started.report.questions?.length) {
    const { questions, questionnaire = blank.questionnaire, signatures = blank.signatures } = started.report;
    const { selfieSignatures = blank.selfieSignatures, emailTargets = blank.emailTargets } = started.report;
    const value = { ...blank, questions, questionnaire, signatures, selfieSignatures, emailTargets };
    // `updateCache` would note the server's answers as entered on this phone.
    await reportService.setCache({ firebaseReportID: offlineReportId, value });
  }
  await moveFiles(offlineReportId, firebaseReportID);

  const payload = mergeOfflineReportWithServerReport({
    offlineReport: reportOnPhone(offlineReportId),
    serverReport: started.report,
  });
  const schedule = { ...upload.offlineReport.schedule!, firebaseReportID };
  const siteID = payload.site ?? schedule.siteID;
  const report = await reportService.saveUnderNewID(offlineReportId, { firebaseReportID, siteID, payload });
  const value = { ...withoutEntriesOf(reportOnPhone(offlineReportId), report), schedule };
  await reportService.updateCache({ firebaseReportID: offlineReportId, value });
  // Without a network, the row of the list leads to the report only by this id from now on.
  scheduleOfflineRepository.setBegun(schedule, firebaseReportID);
  await reportService.changeID(offlineReportId, firebaseReportID);
  return { firebaseReportID, reportID: offlineReportId, report, scheduleID: schedule.scheduleID, siteID };
}

/** As it is now: the person may be answering it. */
function reportOnPhone(firebaseReportID: string): CachedReport {
  const report = reportService.getCache({ firebaseReportID });
  if (!report) throw new Error('Failed to get offline report');
  return report;
}

/** The server answers a repeated check-in with the same report: the first reply may have been lost. */
async function startCheckInServerReport({ offlineReport, startCheckInReportParams }: Upload) {
  const payload = {
    ...startCheckInReportParams,
    offlineReport,
    onlyCreateReport: true,
    deviceTimeIn: offlineReport.datetimeIn ?? startCheckInReportParams.deviceTimeIn,
    coordinates: offlineReport.coordinates ?? startCheckInReportParams.coordinates,
  };
  const reply = await scheduleRepository.startCheckInReport(payload);
  const { firebaseReportID, report } = checkInOf(reply, 'Failed to start offline report');
  if (!firebaseReportID || !report) throw new Error('Failed to start offline report');
  return { firebaseReportID, report };
}

/** What the phone holds takes the place of what the server made at the check-in. */
export function mergeOfflineReportWithServerReport({
  offlineReport,
  serverReport,
}: {
  offlineReport: CachedReport;
  serverReport: Report;
}): CachedReport {
  const { questions, questionnaire, datetimeIn, datetimeOut, isPendingUpload } = offlineReport;
  const { signatures, selfieSignatures, emailTargets } = offlineReport;
  return {
    ...serverReport,
    questions,
    questionnaire: questionnaire ?? serverReport.questionnaire,
    datetimeIn: datetimeIn ?? serverReport.datetimeIn,
    datetimeOut: datetimeOut ?? serverReport.datetimeOut,
    isPendingUpload: isPendingUpload ?? serverReport.isPendingUpload,
    signatures: signatures?.length ? signatures : undefined,
    selfieSignatures: selfieSignatures?.length ? selfieSignatures : undefined,
    emailTargets: emailTargets?.length ? emailTargets : undefined,
    status: 'in-progress',
  };
}

/** Entered by the person, or computed from that. */
const phoneFields: (keyof CachedReport)[] = [
  'questions',
  'signatures',
  'selfieSignatures',
  'emailTargets',
  'datetimeOut',
  'isPendingUpload',
  'totalAnswered',
  'questionnaireProgress',
  'questionnaireProgressDetail',
  'questionnaireFlags',
  'datetimeUpdated',
];

/** The fields of the server's reply that don't take the place of anything entered on the phone. */
function withoutEntriesOf(phone: CachedReport, reply: Report): Partial<CachedReport> {
  const isFree = (name: string) => !phoneFields.some((held) => held === name && phone[held] != null);
  return Object.fromEntries(Object.entries(reply).filter(([name]) => isFree(name)));
}

/**
 * Moves the report's files into the folder of its new id, and lets the cached report say so at once. If the app ends in
 * between, they seem to be missing until the next try. Copies would spare that, but a full phone has no room for them.
 */
async function moveFiles(offlineReportId: string, firebaseReportID: string): Promise<void> {
  const tried = new Set<string>();
  for (;;) {
    const paths = pathsIn(reportOnPhone(offlineReportId), offlineReportId).filter((path) => !tried.has(path));
    // A photo may be taken while the others move.
    if (paths.length === 0) break;
    await Promise.all(paths.map((path) => moveFile(path, path.replace(offlineReportId, firebaseReportID))));
    paths.forEach((path) => tried.add(path));
  }
  const { questions, signatures, selfieSignatures, checkedOut } = reportOnPhone(offlineReportId);
  const value = withPresentPaths({ questions, signatures, selfieSignatures, checkedOut });
  await reportService.updateCache({ firebaseReportID: offlineReportId, value });
}

/** Each once: a report that is being modified also holds its files as they were at the check-out. */
function pathsIn(report: CachedReport, reportID: string): string[] {
  const paths = new Set<string>();
  mapFilePaths(report, (path) => {
    if (!isStoredPath(path) && path.includes(reportID)) paths.add(path);
    return path;
  });
  return [...paths];
}

/** A file that can't be moved keeps its place, and the report its path. */
async function moveFile(from: string, to: string): Promise<void> {
  try {
    if (await files.exists(from)) {
      await files.move(from, to);
    } else if (!(await files.exists(to))) {
      observabilitySentry.logError(new Error(`File not found: ${from}`));
    }
    rememberMove(from, to);
  } catch (cause) {
    rememberMove(from, from);
    observabilitySentry.logError(new Error('moveFile Error', { cause }), { from, to });
  }
}
