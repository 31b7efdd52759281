import { type Page } from '@playwright/test';

import { chooseFiles, type Upload } from './photos';
import { getFilesOnServer, type ReportFile, type ServerReport, type ServerState } from './report-files';

const question = 'What did you find?';

/** A questionnaire with one question, for journeys that care about the way of a report. */
export const photoQuestionnaire = (title: string, photoLimit: number) => ({
  questionnaireID: `${title.replaceAll(' ', '-')}-1`,
  questionnaireIndexID: title.replaceAll(' ', '-'),
  title,
  questions: [{ type: 'open', content: question, photoLimit }],
});

/** An audit as it was made on the phone. */
export interface MadeAudit {
  title: string;
  comment: string;
  /** Milliseconds since 1970. */
  checkedOutAt: number;
}

/** Without a network, from the question to the list of schedules. */
export async function makePhotoAudit(page: Page, title: string, photos: Upload[]): Promise<MadeAudit> {
  const comment = `"${title}" is fine,\nmore or less`;
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  await page.getByRole('textbox', { name: question }).fill(comment);
  await chooseFiles(page, () => page.getByTestId('audit-add-from-gallery').click(), photos);
  await page.getByRole('button', { name: `Image ${photos.length}`, exact: true }).waitFor();
  await press('Review');
  await press('Add Email');
  await page.getByPlaceholder('Input Email').fill('owner@demo.test');
  await press('Save');
  const checkedOutAt = Date.now();
  await press('Check Out');
  await press('Return to Home');
  await page.waitForURL(/home\/schedule/);
  return { title, comment, checkedOutAt };
}

interface Server extends ServerState {
  reports: ServerReport[];
  mails: { subject: string }[];
}

/** What the server lacks of the audits, has twice or has otherwise, a line each. `taken` are the files of the phone. */
export function findLosses(audits: MadeAudit[], taken: ReportFile[], { reports, mails, ...files }: Server): string[] {
  const losses = audits.flatMap(({ title, comment, checkedOutAt }) => {
    const [report, ...others] = reports.filter(({ questionnaireName }) => questionnaireName === title);
    if (!report) return [`${title}: no report`];
    const made = taken.filter(
      ({ reportID }) => reportID === report.reportID || reportID.includes(`-${report.scheduleKey}-`),
    );
    const arrived = getFilesOnServer(files, report);
    const copiesOf = ({ name, checksum }: ReportFile) =>
      arrived.filter((file) => file.name === name && file.checksum === checksum).length;
    const sent = mails.filter(({ subject }) => subject.startsWith(`${title} at `)).length;
    const delay = Date.parse(report.datetimeOut) - checkedOutAt;
    return [
      others.length > 0 && `${others.length + 1} reports`,
      report.status !== 'complete' && 'not submitted',
      report.questions[0]?.comment !== comment && 'another answer',
      // The time is kept to the second.
      (delay < -1_000 || delay > 5_000) && `checked out at ${report.datetimeOut}`,
      sent !== 1 && `${sent} mails`,
      made.length === 0 && 'no file on the phone',
      ...made.map((file) => copiesOf(file) !== 1 && `${file.name} ${copiesOf(file)} times`),
      arrived.length > made.length && `${arrived.length} files instead of ${made.length}`,
    ].flatMap((loss) => (loss ? [`${title}: ${loss}`] : []));
  });
  const spare = files.storedFiles.length - taken.length;
  return spare > 0 ? [...losses, `${spare} files too many in the storage`] : losses;
}
