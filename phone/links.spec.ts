import { test } from './journey';
import { signIn } from './steps';

test('a link closes what lay over the screen before', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  await phone.press('Go To');
  await phone.see('Gallery');
  phone.openLink('/settings/video-tutorial');
  await phone.see('Video Tutorials');
  await phone.until(() => !phone.screen.find('Gallery'), 'no menu');
});
