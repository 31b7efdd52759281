import { writeFile } from 'node:fs/promises';

import { expect } from './journey';
import { photoQuestionnaire } from './photo-audit';
import { makePhoto } from './photos';
import { getFilesOnServer, type ServerReport } from './report-files';
import { test } from './webkit-page';

const title = 'Orchard';
const question = 'What did you find?';
const answer = 'Nine trees, and a ladder that nobody misses';

test('in WebKit, an answer outlives a page that is left at once, and photos are chosen slowly and taken', async ({
  webkit,
  backend,
  baseURL,
}, testInfo) => {
  await backend.audits({ questionnaire: photoQuestionnaire(title, 2) });
  await webkit.open(baseURL!);
  await webkit.type('Enter email address or user ID', 'auditor@demo.test');
  await webkit.type('Enter password', 'demo-password');
  await webkit.press('Login');
  await webkit.press('SCHEDULES');
  // On some days more audits are due than the list draws at once.
  await webkit.type('Search by questionnaire or location', title);
  await webkit.press(title);
  await webkit.press('Check In');

  await webkit.type(question, answer);
  await webkit.open(`${baseURL}/home/schedule?search=${title}`);
  await webkit.expectThing(title);
  await webkit.goBack();
  await webkit.expectValue(question, answer);

  const photo = testInfo.outputPath('photo.jpg');
  await writeFile(photo, (await makePhoto(1200, 900)).buffer);
  await webkit.press('Add Photo: Gallery');
  await webkit.chooseSlowly(photo);
  await webkit.expectThing('Image 1');
  await webkit.press('Add Photo: Camera');
  await webkit.press('Take photo');
  await webkit.press('Use Photo');
  await webkit.expectThing('Image 2');

  await webkit.press('Review');
  await webkit.press('Submit');
  await webkit.press('Yes');
  await webkit.expectText('Report Submitted!');
  const state = await backend.state();
  const report: ServerReport = state.reports.find((one: ServerReport) => one.questionnaireName === title);
  expect(report).toMatchObject({ status: 'complete', questions: [{ comment: answer }] });
  const checksums = getFilesOnServer(state, report).map(({ checksum }) => checksum);
  expect(new Set(checksums.filter(Boolean)).size, 'different photos on the server').toBe(2);
});
