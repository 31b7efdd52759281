import { areNeverSent } from '@/audits/reports/cached-report';
import { reportService } from '@/audits/reports/report-service';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { queryClient } from '@/services/query/query-client';
import { storeQueries } from '@/services/query/stored-queries';
import { lastSignedInUser } from '@/services/session/personal-data';

import { teamReportQueryKeys } from './team-query-keys';
import { type TeamSection } from './team-records';
import { teamRepository } from './team-repository';

export const getSections = (reportID: string) =>
  queryClient.getQueryData<TeamSection[]>(teamReportQueryKeys.reportSections(reportID));

export const findSection = (reportID: string, index: number) =>
  getSections(reportID)?.find(({ sectionIdx }) => sectionIdx === index);

/** Whether this person has submitted it: then the server takes nothing more of it but another submission. */
export const isOwnSubmission = ({ isSubmitted, userID }: TeamSection) =>
  isSubmitted && userID === lastSignedInUser.get();

/** Whether it is submitted with all that this phone knows of it. */
export const isDone = ({ isSubmitted, _isChangedSince }: TeamSection) => isSubmitted && !_isChangedSince;

type Change = (section: TeamSection) => TeamSection;

/** Changes the section in the list on the phone, if there is one. Nothing is sent. */
export function changeSection(reportID: string, index: number, change: Change): void {
  changeInCache(reportID, index, change);
  // After a restart without a network, the list is all that tells whose the section is.
  storeQueries();
}

function changeInCache(reportID: string, index: number, change: Change): void {
  const key = teamReportQueryKeys.reportSections(reportID);
  // It is no newer than before for that.
  const updatedAt = queryClient.getQueryState(key)?.dataUpdatedAt;
  queryClient.setQueryData<TeamSection[]>(
    key,
    (sections) => sections?.map((section) => (section.sectionIdx === index ? change(section) : section)),
    { updatedAt },
  );
}

/** Until the server's list says so: the network may be gone before that. */
export const showSubmitted = (reportID: string, index: number) =>
  changeSection(reportID, index, ({ _isChangedSince, ...section }) => ({
    ...section,
    isSubmitted: true,
    checkOutAt: new Date().toISOString(),
    sectionWriteLock: true,
  }));

/** Until the server's list says who takes it next. */
export function showAsFree(reportID: string, index: number): void {
  changeSection(reportID, index, (section) => ({
    ...withoutMarks(section),
    userID: '',
    displayName: '',
    email: '',
    photoUrl: '',
    checkInAt: null,
    checkOutAt: null,
    sectionWriteLock: true,
    percentage: 0,
    totalAnsweredQuestions: 0,
  }));
}

interface SectionProgress {
  reportID: string;
  sectionIndex: number;
  answeredCount: number;
  totalQuestions: number;
}

/** Lets the list say how far a section is on this phone. */
export function showSectionProgress({ reportID, sectionIndex, answeredCount, totalQuestions }: SectionProgress): void {
  const percentage = totalQuestions > 0 ? Math.round((answeredCount / totalQuestions) * 100) : 0;
  changeInCache(reportID, sectionIndex, (section) => ({
    ...section,
    percentage,
    totalAnsweredQuestions: answeredCount,
  }));
}

export function withoutMarks({
  _offlineCheckIn,
  _offlineCheckInAt,
  _offlineCheckInBy,
  ...section
}: TeamSection): TeamSection {
  return section;
}

/** The server's word counts, but for what only this phone knows: a section taken without a network, and the last answers. */
export function mergeSection(server: TeamSection, known: TeamSection | undefined, userID?: string): TeamSection {
  if (!known) return server;
  const { _offlineCheckIn, _offlineCheckInAt, _offlineCheckInBy } = known;
  const merged = _offlineCheckIn ? { ...server, _offlineCheckIn, _offlineCheckInAt, _offlineCheckInBy } : server;
  const { percentage, totalAnsweredQuestions, displayName, email, photoUrl, checkInAt } = known;
  if (!server.userID && _offlineCheckIn && known.userID === _offlineCheckInBy) {
    const holder = { userID: known.userID, displayName, email, photoUrl, checkInAt };
    return { ...merged, ...holder, percentage, totalAnsweredQuestions };
  }
  const isOwn = known.userID === userID && server.userID === userID;
  return isOwn && percentage > server.percentage ? { ...merged, percentage, totalAnsweredQuestions } : merged;
}

/** Old answers must neither come back into a section that somebody has emptied, nor be what the leader approves. */
function outdateAnswers(reportID: string, sections: TeamSection[], known: TeamSection[]): void {
  const outdate = (queryKey: readonly unknown[]) => void queryClient.invalidateQueries({ queryKey });
  const changed = (isChanged: (now: TeamSection, before: TeamSection) => boolean) =>
    sections.filter((now) => known.some((before) => before.sectionIdx === now.sectionIdx && isChanged(now, before)));
  const emptied = changed((now, before) => !now.userID && before.userID !== '' && !before._offlineCheckIn);
  if (emptied.length > 0) outdate(teamReportQueryKeys.sectionForms(reportID));
  const submitted = changed((now, before) => now.checkOutAt !== before.checkOutAt);
  if (submitted.length > 0) outdate(teamReportQueryKeys.reportSummary(reportID));
  submitted.forEach(({ sectionIdx }) => outdate(teamReportQueryKeys.sectionSummary(reportID, sectionIdx)));
}

export async function fetchSections(reportID: string): Promise<TeamSection[]> {
  const sections = await teamRepository.getSections(reportID);
  // As it is now: a section may have been taken or answered while the reply was on its way.
  const known = getSections(reportID);
  const userID = lastSignedInUser.get();
  if (known) outdateAnswers(reportID, sections, known);
  const list = sections.map((section) => {
    const ofPhone = known?.find(({ sectionIdx }) => sectionIdx === section.sectionIdx);
    const merged = mergeSection(section, ofPhone, userID);
    const isChangedSince = isOwnSubmission(section) && isChangedHere(reportID, section.sectionIdx);
    return isChangedSince ? { ...merged, _isChangedSince: true as const } : merged;
  });
  const mergedCount = list.filter((section, at) => section !== sections[at]).length;
  // A list comes every ten seconds: those without news would push everything else out of the trail.
  if (mergedCount > 0) observabilitySentry.trackOperation('team_sections_merge', 'success', { reportID, mergedCount });
  return list;
}

function isChangedHere(firebaseReportID: string, sectionIndex: number): boolean {
  const report = reportService.getCache({ firebaseReportID, sectionIndex, auditType: 'team' });
  return report !== undefined && areNeverSent(report);
}

/** Whether the leader may look at the whole: every required section is submitted or, where none is, any other. */
export function isReadyForReview(sections: TeamSection[]): boolean {
  const required = sections.filter((section) => section.required);
  if (required.length > 0) return required.every(({ isSubmitted }) => isSubmitted);
  return sections.length === 0 || sections.some(({ isSubmitted }) => isSubmitted);
}
