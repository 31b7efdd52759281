import { OpenReport } from '@/audits/answering/open-report';
import { findOpenWork } from '@/audits/answering/open-work';
import { removeUploadedFiles } from '@/audits/attachments/uploaded-files';
import { getSiteID } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { getFingerprint, isSame } from '@/audits/reports/same-content';
import { keyOfSection } from '@/audits/team/take-section';
import { teamRepository } from '@/audits/team/team-repository';
import { type Question } from '@/domain/question';
import { forgetAttempt, makeOnce } from '@/services/session/attempts';
import { lastSignedInUser } from '@/services/session/personal-data';

const nameOf = (reportID: string, index: number) =>
  `section/${reportService.getCacheKey(keyOfSection(reportID, index))}`;

/** Asks the server whether the person's submission of the section is there, with just these answers. */
async function isSubmittedWith(fingerprint: string, reportID: string, index: number): Promise<boolean> {
  const sections = await teamRepository.getSections(reportID);
  const section = sections.find(({ sectionIdx }) => sectionIdx === index);
  if (!section?.isSubmitted || section.userID !== lastSignedInUser.get()) return false;
  const forms = await teamRepository.getSectionForms(reportID);
  return getFingerprint(forms?.[index]?.questions) === fingerprint;
}

/** The leader reviews a section again that is submitted twice, so one whose reply was lost is looked for first. */
export async function submitSection(reportID: string, index: number, questions: Question[]): Promise<void> {
  const key = keyOfSection(reportID, index);
  const fingerprint = getFingerprint(questions);
  const submit = () =>
    makeOnce({
      name: nameOf(reportID, index),
      // Who gets the section again, and answers it as before, submits something else.
      content: { fingerprint, enteredAt: reportService.getCache(key)?.phoneTimes?.enteredAt },
      send: async ({ id: requestID }) => {
        const update = { ...key, siteID: getSiteID(reportID), payload: { questions }, isSubmitted: true, requestID };
        await questionnaireUsecase.updateQuestionnaire(update);
        return true;
      },
      find: async ({ content }) => (await isSubmittedWith(content.fingerprint, reportID, index)) || undefined,
    });
  const { isEarlier } = await submit();
  if (isEarlier) await submit();
}

const isOpen = (key: ReportKey) =>
  findOpenWork(OpenReport).some(({ cacheKey }) => cacheKey === reportService.getCacheKey(key));

/** For a submitted section that is still on the phone, but on no screen: its reply was lost. What was changed since stays. */
export async function forgetSubmitted(reportID: string, index: number): Promise<void> {
  const key = keyOfSection(reportID, index);
  const report = reportService.getCache(key);
  if (!report) return;
  if (!(await isSubmittedWith(getFingerprint(report.questions), reportID, index))) return;
  // Somebody may have opened it, or be about to, while the server was asked.
  if (isOpen(key) || !isSame(reportService.getCache(key), report)) return;
  reportService.removeCache(key);
  forgetAttempt(nameOf(reportID, index));
  await removeUploadedFiles(report);
}
