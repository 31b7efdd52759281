import { areNeverSent } from '@/audits/reports/cached-report';
import { getSiteID } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { reportService } from '@/audits/reports/report-service';
import { getFingerprint } from '@/audits/reports/same-content';
import { keepForm, keyOfSection } from '@/audits/team/take-section';
import { type SectionForm } from '@/audits/team/team-records';
import { teamRepository } from '@/audits/team/team-repository';
import { type Question } from '@/domain/question';
import { forgetAttempt, makeOnce } from '@/services/session/attempts';
import { lastSignedInUser } from '@/services/session/personal-data';

import { isUntouched, removeUntouched } from './remove-submitted';

const nameOf = (reportID: string, index: number) =>
  `section/${reportService.getCacheKey(keyOfSection(reportID, index))}`;

/** What the server has of the section, if it has the person's submission. */
async function fetchSubmitted(reportID: string, index: number): Promise<SectionForm | undefined> {
  const sections = await teamRepository.getSections(reportID);
  const section = sections.find(({ sectionIdx }) => sectionIdx === index);
  if (!section?.isSubmitted || section.userID !== lastSignedInUser.get()) return undefined;
  const forms = await teamRepository.getSectionForms(reportID);
  return forms?.[index];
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
      find: async ({ content }) => {
        const submitted = await fetchSubmitted(reportID, index);
        return submitted && getFingerprint(submitted.questions) === content.fingerprint ? true : undefined;
      },
    });
  const { isEarlier } = await submit();
  if (isEarlier) await submit();
}

/** For a submitted section that is still on the phone, but on no screen: its reply was lost. What was changed since stays. */
export async function forgetSubmitted(reportID: string, index: number): Promise<void> {
  const key = keyOfSection(reportID, index);
  const report = reportService.getCache(key);
  if (!report) return;
  const submitted = await fetchSubmitted(reportID, index);
  // Somebody may have opened it, or be about to, while the server was asked.
  if (!submitted || !isUntouched(key, report)) return;
  if (getFingerprint(submitted.questions) !== getFingerprint(report.questions)) {
    // The changes were sent, and never arrived: from now on the phone knows that.
    if (!areNeverSent(report)) await keepForm(reportID, index, submitted);
    return;
  }
  if (await removeUntouched(key, report)) forgetAttempt(nameOf(reportID, index));
}
