import { areNeverSent, type CachedReport } from '@/audits/reports/cached-report';
import { saveInTurn, settledSaves } from '@/audits/reports/report-saves';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { getQuestionnaireProgress } from '@/domain/questionnaire-progress';
import { currentLL } from '@/i18n/i18n-context';
import { RefusalError } from '@/services/api/refusal-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { failureReason } from '@/services/query/mutation-failure';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';

import { forgetLoss, loseTakenSection } from './lost-section';
import { getSectionForm } from './section-forms';
import { ReportSubmittedError } from './submitted-report';
import { TeamAuditError } from './team-audit-error';
import { teamReportQueryKeys } from './team-query-keys';
import { type SectionForm, type TeamSection } from './team-records';
import { teamRepository } from './team-repository';
import { changeSection, findSection, isDone, showSectionProgress, withoutMarks } from './team-sections';

/** Who takes the section. */
export interface Auditor {
  userID: string;
  displayName?: string;
  email?: string;
  photoURL?: string;
}

export const keyOfSection = (reportID: string, sectionIndex: number) =>
  ({ firebaseReportID: reportID, auditType: 'team', sectionIndex }) satisfies ReportKey;

/**
 * Whether the person took or answered the section without a network, and the server doesn't know that yet. The phone's copy
 * tells, which outlives a sign-out: the list of sections doesn't.
 */
export const isUnclaimed = (reportID: string, index: number): boolean =>
  reportService.getCache(keyOfSection(reportID, index))?.phoneTimes?.isUnclaimed ?? false;

export const noteClaim = (reportID: string, index: number, isUnclaimed: boolean) =>
  reportService.noteTimes(keyOfSection(reportID, index), { isUnclaimed, isLost: false });

const holderOf = ({ userID, displayName = '', email = '', photoURL: photoUrl = '' }: Auditor) => ({
  userID,
  displayName,
  email,
  photoUrl,
  checkInAt: new Date().toISOString(),
});

type Holder = ReturnType<typeof holderOf>;

/**
 * Gives the person the section, and puts its report on the phone. False when nothing is left to do: its submission was on its
 * way, and has arrived.
 */
export async function takeSection(reportID: string, section: TeamSection, auditor: Auditor): Promise<boolean> {
  const holder = holderOf(auditor);
  if (connectivityStateRepository.getEnabledOfflineMode()) {
    await takeOffline(reportID, section, holder);
    forgetLoss(keyOfSection(reportID, section.sectionIdx));
    return true;
  }
  // Its submission may get its turn only after a save that is still on its way.
  await settledSaves(reportID);
  return saveInTurn(reportID, async () => {
    const present = findSection(reportID, section.sectionIdx);
    if (present && isDone(present)) return false;
    await takeOnline(reportID, section.sectionIdx, holder);
    forgetLoss(keyOfSection(reportID, section.sectionIdx));
    return true;
  });
}

/** Has its turn: while answers are on their way, the phone would take an old copy of the server for the present one. */
async function takeOnline(reportID: string, index: number, holder: Holder): Promise<void> {
  const form = await teamRepository.takeSection(reportID, index).catch((error: unknown) => {
    // The list doesn't know yet who was first.
    const queryKey = teamReportQueryKeys.reportSections(reportID);
    if (error instanceof RefusalError) void queryClient.invalidateQueries({ queryKey });
    throw error;
  });
  if (!form?.questions?.length) throw new Error(currentLL().questionnaire.summary.networkError());
  await keepForm(reportID, index, form);
  if (isUnclaimed(reportID, index)) await noteClaim(reportID, index, false);
  // The network may be gone before the list is asked for again.
  changeSection(reportID, index, (known) => ({
    ...withoutMarks(known),
    ...(known.userID !== holder.userID && holder),
  }));
}

/**
 * What was entered here and never reached the server wins over what the server has, and nothing else does. The server's time
 * doesn't tell when these answers were given: it is that of the whole report, and taking a section is a change of it.
 */
function getCopies(form: SectionForm | undefined, onPhone: CachedReport | undefined) {
  const isEmpty = getQuestionnaireProgress(form?.questions ?? []).count === 0;
  const isOlder = isEmpty || (onPhone && areNeverSent(onPhone));
  return [form && isOlder ? { ...form, datetimeUpdated: undefined } : form, onPhone];
}

/** Puts what the server has on the phone, or notes there that it has something else. */
export async function keepForm(reportID: string, index: number, form: SectionForm): Promise<void> {
  const key = keyOfSection(reportID, index);
  const copies = getCopies(form, reportService.getCache(key));
  const { questions } = await reportService.keepLatestReport({ ...key, copies });
  const { count: answeredCount } = getQuestionnaireProgress(questions);
  showSectionProgress({ reportID, sectionIndex: index, answeredCount, totalQuestions: questions.length });
}

async function takeOffline(reportID: string, section: TeamSection, holder: Holder): Promise<void> {
  const { userID, checkInAt: now } = holder;
  const index = section.sectionIdx;
  if (section.userID && section.userID !== userID) throw new TeamAuditError('offlineAccessRestricted');
  const key = keyOfSection(reportID, index);
  const onPhone = reportService.getCache(key);
  const copies = getCopies(getSectionForm(reportID, index), onPhone).filter((copy) => copy?.questions?.length);
  if (copies.length === 0) throw new TeamAuditError('offlineSectionDataMissing');
  const latest = reportService.getLatestReport(copies);
  // Stored again, it would count as newer than it is.
  if (latest !== onPhone) await reportService.setCache({ ...key, value: latest });
  if (!section.userID) await noteClaim(reportID, index, true);

  changeSection(reportID, index, (known) => ({
    ...known,
    ...holder,
    checkInAt: known.checkInAt ?? now,
    checkOutAt: null,
    sectionWriteLock: false,
    ...(!known.userID && { _offlineCheckIn: true, _offlineCheckInAt: now, _offlineCheckInBy: userID }),
  }));
}

/**
 * Tells the server of a section that was taken or answered without a network, before its answers go there. Somebody else may
 * have been first: then the person is told, and the answers stay on the phone.
 */
export async function claimSection(reportID: string, index: number): Promise<void> {
  if (!isUnclaimed(reportID, index)) return;
  try {
    await saveInTurn(reportID, async () => {
      // It may have been given back meanwhile.
      const holder = holderOf({ userID: lastSignedInUser.get() ?? '' });
      if (isUnclaimed(reportID, index)) await takeOnline(reportID, index, holder);
    });
  } catch (error) {
    const isTaken = error instanceof RefusalError && !(error instanceof ReportSubmittedError);
    if (isTaken) loseTakenSection(keyOfSection(reportID, index), failureReason(error) ?? '');
    throw error;
  }
}
