import { type JourneyBackend } from '../e2e/journey';
import { type Phone } from './device/phone';
import { expect, test } from './journey';
import { answerAll, checkOutOffline, findAudit, openAudit, signIn } from './steps';

const espresso = /double espresso/;

/** The server must have the very photo that the phone made, to the last byte. */
async function expectPhoto(backend: JourneyBackend, ...phones: Phone[]) {
  const { storedFiles } = await backend.state();
  expect(storedFiles).toHaveLength(1);
  expect(phones.flatMap(({ pictures }) => pictures)).toContain(storedFiles[0].checksum);
}

test('an audit goes on where it was when the system ended the app, and arrives whole', async ({
  platform,
  backend,
  start,
}) => {
  await backend.survey('ayu');
  const before = await start();
  await signIn(before);
  await openAudit(before);
  await before.type(espresso, '26');
  await before.press('Next');
  await before.see(/How does it taste/);
  before.leave();
  before.kill();

  const phone = await start();
  await phone.see(/^Hi, /);
  await openAudit(phone);
  await phone.until(() => phone.screen.findField(espresso)?.view.props.text === '26', 'the answer 26');
  await answerAll(phone);
  await phone.press('Submit');
  await phone.press('Yes');
  await phone.see('Report Submitted!');
  await expectPhoto(backend, phone);
  // Android's Back leads past the survey that is due.
  if (platform === 'android') phone.back();
  else await phone.press('Got It!');
  await phone.see(platform === 'android' ? /^All Schedules/ : /^How likely are you to recommend/);
});

test('an audit made without a network arrives later, though the app was ended', async ({ backend, start }) => {
  const before = await start();
  await signIn(before);
  await checkOutOffline(before);
  before.kill();

  const phone = await start();
  await phone.see(/^Hi, /);
  await findAudit(phone);
  // Once on the card of the audit, once in its review.
  for (let times = 0; times < 2; times++) {
    await phone.press('Sync with Server');
    await phone.settle();
  }
  await phone.press('Submit');
  await phone.press('Yes');
  await phone.see('Report Submitted!');
  await expectPhoto(backend, before, phone);
});

test('a photo arrives once, though it was refused and then broken off by an hour in which the app was left', async ({
  backend,
  start,
  expectedFailures,
}) => {
  expectedFailures.push(/storage\/(unauthenticated|canceled)|Files failed to upload/);
  const phone = await start();
  await signIn(phone);
  await openAudit(phone);
  await answerAll(phone);
  const uploads = { method: 'POST', path: '/v0/b/*', times: 1 };
  await backend.faults({ ...uploads, status: 401 });
  await phone.press('Submit');
  await phone.press('Yes');
  await phone.see('Attachment Upload Failed');

  await backend.faults({ ...uploads, delayMs: 2000 });
  await phone.press('Retry');
  await phone.until(phone.isWaitingForAnswer, 'the upload');
  const hour = 3_600_000;
  phone.leave();
  phone.freeze();
  await backend.setClock(new Date(Date.now() + hour).toISOString());
  phone.returnAfter(hour);
  await phone.see('Attachment Upload Failed');
  await phone.press('Retry');
  await phone.see('Report Submitted!');
  await expectPhoto(backend, phone);
});

test('an audit goes on without the camera, and without a file that was to be picked', async ({
  platform,
  start,
  expectedFailures,
}) => {
  expectedFailures.push(/Failed to read the selected file/);
  const phone = await start();
  await signIn(phone);
  await openAudit(phone);
  phone.owner.refuses = ['Camera'];
  // An iPhone asks only once.
  for (let times = platform === 'ios' ? 1 : 2; times > 0; times--) {
    await phone.press('Add Photo: Camera');
    await phone.see('Camera access denied.');
    await phone.press('Close');
    await phone.until(() => !phone.screen.find('Camera access denied.'), 'no notice');
  }
  await phone.press('Add Photo: Camera');
  await phone.see('Camera access denied. Please enable it in settings.');

  phone.owner.picks = 'nothing';
  await phone.press('Add File');
  await phone.settle();
  phone.owner.picks = 'what is out of reach';
  await phone.press('Add File');
  await phone.see("This can't be opened on your device");
  phone.owner.picks = 'a file';
  await phone.press('Add File');
  await phone.see('Plan.pdf');
});

test('an audit begins where the phone is now, though its owner refused to tell the place at first', async ({
  start,
}) => {
  const phone = await start({ hardware: { position: { latitude: -6.9175, longitude: 107.6094 } } });
  await signIn(phone);
  phone.owner.refuses = ['Location'];
  await findAudit(phone);
  await phone.see(/^Location not found/);

  phone.leave();
  phone.owner.refuses = [];
  phone.returnAfter(60_000);
  await phone.see('Check In');
  phone.hardware.position = { latitude: -6.2146, longitude: 106.8183 };
  await phone.settle();
  await phone.press('Check In');
  await phone.see(espresso);
});

test('a member of a team answers a section and sends it', async ({ backend, start }) => {
  const phone = await start({ hardware: { position: { latitude: -6.1664, longitude: 106.9364 } } });
  await signIn(phone);
  await findAudit(phone, 'Warehouse Safety Walk');
  await phone.press('Check In');
  await phone.press('Fire Safety');
  await phone.see('Number of Questions Answered: 0');
  await phone.press('Check In');
  await phone.press('Yes');
  await phone.press('Next');
  await phone.type(/extinguishers inspected/, '20-12-2026');
  await phone.press('Next');
  await phone.see(/assembly point/);
  await phone.drag('slider', 0.1, 0.9);
  await phone.settle();
  await phone.press('Review');
  await phone.press('Submit');
  await phone.see('Send this section?');
  await phone.press('Submit');
  await phone.see('Section submitted!');
  const { reports } = await backend.state();
  const section = reports.at(-1).questions.filter(({ category }: { category: string }) => category === 'Fire Safety');
  expect(section.map(({ answer }: { answer: unknown }) => answer)).toEqual(['green-flag', '20-12-2026', 5]);
});
