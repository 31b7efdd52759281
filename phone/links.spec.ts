import { test } from './journey';
import { checkOutOffline, openAudit, signIn } from './steps';

test('a link closes what lay over the screen before', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  await phone.press('Go To');
  await phone.see('Gallery');
  phone.openLink('/settings/video-tutorial');
  await phone.see('Video Tutorials');
  await phone.until(() => !phone.screen.find('Gallery'), 'no menu');
});

test('a link opened over a notice leads to its page, and the notice is there again after that', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  await checkOutOffline(phone);
  phone.openLink('/settings/video-tutorial');
  await phone.see('Video Tutorials');
  await phone.settle();
  await phone.see('Video Tutorials');
  await phone.press('Back');
  await phone.see('Report Successfully Saved');
});

test('a link opened over a question in a sheet leads to its page', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  await openAudit(phone);
  await phone.type(/double espresso/, '27');
  await phone.settle();
  await phone.press('Back');
  await phone.settle();
  await phone.press('In Progress');
  await phone.press('Reset');
  await phone.see('Delete Progress');
  phone.openLink('/settings/video-tutorial');
  await phone.see('Video Tutorials');
  await phone.until(() => !phone.screen.find('Delete Progress'), 'no question');
  await phone.press('Back');
  await phone.see('Reset');
});

test('a link closes the camera, and what was taken waits until the person is back', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  const openCamera = async (button: string, shutter: string) => {
    await phone.press(button);
    await phone.see(shutter);
    await phone.settle();
  };
  const followLink = async () => {
    await phone.settle();
    phone.openLink('/settings/video-tutorial');
    await phone.see('Video Tutorials');
    await phone.until(() => !phone.screen.find(/^(Take photo|Use Photo|Stop recording|Use Video)$/), 'no camera');
    await phone.press('Back');
  };
  await openAudit(phone);
  await openCamera('Add Photo: Camera', 'Take photo');
  await followLink();
  await openCamera('Add Photo: Camera', 'Take photo');
  await phone.press('Take photo');
  await phone.see('Use Photo');
  await followLink();
  await phone.press('Use Photo');
  await phone.see('Image 1');

  phone.openLink('/home/issues');
  await phone.press(/Does the espresso run/);
  await phone.press('Activity');
  await phone.press('Comments');
  await phone.press('Add a comment...');
  await openCamera('Add Video', 'Start recording');
  await phone.press('Start recording');
  await phone.see('Stop recording');
  await followLink();
  await phone.press('Use Video');
  await phone.see('Video 1');
});
