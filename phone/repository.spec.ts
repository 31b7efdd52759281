import { expect, test } from './journey';
import { signIn } from './steps';

test('a photo from the gallery reaches the file repository, also as iPhones take it', async ({ backend, start }) => {
  const phone = await start();
  await signIn(phone);
  phone.openLink('/home/file-repo?action=file-upload');
  // The home page has a tab of the same name.
  await phone.settle();
  await phone.press('Gallery');
  await phone.see(/^IMG_0042\.\w+$/);
  await phone.see('Upload Complete');
  const { repositoryEntries } = await backend.state();
  expect(repositoryEntries).toContainEqual(expect.objectContaining({ name: 'IMG_0042.jpg', size: 50_010 }));
});
