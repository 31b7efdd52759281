import { type JourneyBackend } from '../e2e/journey';
import { type Phone } from './device/phone';
import { expect, test } from './journey';
import { answerAll, findAudit, openAudit, openSchedules, signIn } from './steps';

const espresso = /double espresso/;

/** The server must have the very photo that the phone made, to the last byte. */
async function expectPhoto(backend: JourneyBackend, ...phones: Phone[]) {
  const { storedFiles } = await backend.state();
  expect(storedFiles).toHaveLength(1);
  expect(phones.flatMap(({ pictures }) => pictures)).toContain(storedFiles[0].checksum);
}

test('an audit goes on where it was when the system ended the app, and arrives whole', async ({ backend, start }) => {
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
});

test('an audit made without a network arrives later, though the app was ended', async ({ backend, start }) => {
  const before = await start();
  await signIn(before);
  await openSchedules(before);
  before.setOnline(false);
  await openAudit(before);
  await answerAll(before);
  await before.press('Check Out');
  await before.see('Report Successfully Saved');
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

test('a member of a team opens a section and answers it', async ({ start }) => {
  const phone = await start({ hardware: { position: { latitude: -6.1664, longitude: 106.9364 } } });
  await signIn(phone);
  await openSchedules(phone);
  await phone.press('Warehouse Safety Walk');
  await phone.press('Check In');
  await phone.press('Fire Safety');
  await phone.see('Number of Questions Answered: 0');
  await phone.press('Check In');
  await phone.see('Questionnaire');
  await phone.see(/^1\. /);
});
