import { type JourneyBackend } from '../e2e/journey';
import { type Phone } from './device/phone';
import { expect, test } from './journey';
import { answerAll, openAudit, signIn } from './steps';

async function takePhoto(phone: Phone, side: 'front' | 'back') {
  await phone.press('Add Photo: Camera');
  await phone.see('Take photo');
  await phone.settle();
  if (side === 'front') {
    await phone.press('Flip camera');
    await phone.settle();
  }
  await phone.press('Take photo');
  await phone.see('Use Photo');
  await phone.settle();
}

async function drawLine(phone: Phone) {
  await phone.press('Draw');
  const canvas = await phone.until(
    () => phone.screen.all().find(({ view }) => view.props.pointerEvents === 'box-only'),
    'a canvas',
  );
  await phone.drag(canvas, 0.2, 0.8);
  await phone.until(
    () => phone.screen.all().some(({ view }) => view.name === 'RNSVGPath' && /Q/.test(view.props.d)),
    'a line',
  );
  await phone.press('done');
}

/** How many of the pictures that these phones made the server has, to the last byte. */
async function countArrived(backend: JourneyBackend, ...phones: Phone[]) {
  const made = phones.flatMap(({ pictures }) => pictures);
  const { storedFiles } = await backend.state();
  return storedFiles.filter(({ checksum }: { checksum: string }) => made.includes(checksum)).length;
}

test('photos of both cameras arrive, one of them drawn on', async ({ backend, start }) => {
  const phone = await start();
  await signIn(phone);
  await openAudit(phone);
  await answerAll(phone, async () => {
    await takePhoto(phone, 'back');
    await drawLine(phone);
    await phone.press('Use Photo');
    await phone.see('Image 1');
    await takePhoto(phone, 'front');
    await phone.press('Use Photo');
    await phone.see('Image 2');
  });
  await phone.press('Submit');
  await phone.press('Yes');
  await phone.see('Report Submitted!');
  expect(await countArrived(backend, phone)).toBe(2);
});

test('an audit goes on without a photo that was half stored when the app ended', async ({ backend, start }) => {
  const before = await start();
  await signIn(before);
  await openAudit(before);
  await takePhoto(before, 'back');
  const end = before.killWhileCopying();
  await before.press('Use Photo');
  await end;

  const phone = await start();
  await phone.see('Your last change could not be stored');
  await phone.press('OK');
  await phone.see(/^Hi, /);
  await openAudit(phone);
  await phone.settle();
  expect(phone.screen.find('Image 1')).toBeUndefined();
  await answerAll(phone);
  await phone.press('Submit');
  await phone.press('Yes');
  await phone.see('Report Submitted!');
  expect(await countArrived(backend, before, phone)).toBe(1);
});

test("Android's Back ends what is drawn or written on a photo, and only then closes the camera", async ({
  start,
  platform,
}) => {
  test.skip(platform === 'ios');
  const phone = await start();
  await signIn(phone);
  await openAudit(phone);
  await takePhoto(phone, 'back');
  await phone.press('Add text');
  await phone.type('Type Your Text', 'CRACKED');
  // Another screen has its own Back meanwhile.
  phone.openLink('/settings/video-tutorial');
  await phone.see('Video Tutorials');
  await phone.settle();
  phone.back();
  await phone.until(() => phone.screen.findField('Type Your Text'), 'the text');
  await phone.settle();
  phone.back();
  await phone.see('CRACKED');
  await phone.press('Draw');
  await phone.see('done');
  phone.back();
  await phone.see('Use Photo');
  await phone.settle();
  phone.back();
  await phone.until(() => !phone.screen.find('Use Photo'), 'no camera');
  await phone.see('Add Photo: Camera');
});
