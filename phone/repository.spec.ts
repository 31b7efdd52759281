import { expect, test } from './journey';
import { signIn } from './steps';

test('a photo from the gallery reaches the file repository, smaller than it was', async ({ backend, start }) => {
  const phone = await start();
  await signIn(phone);
  phone.openLink('/home/file-repo?action=file-upload');
  // The home page has a tab of the same name.
  await phone.settle();
  await phone.press('Gallery');
  await phone.see(/^IMG_0042\.\w+$/);
  await phone.see('Upload Complete');
  const { repositoryEntries } = await backend.state();
  expect(repositoryEntries).toContainEqual(expect.objectContaining({ name: 'IMG_0042.jpg', size: 40_010 }));
});

test('who comes from elsewhere begins at the top, and who was only without a network goes on', async ({ start }) => {
  const phone = await start();
  await signIn(phone);
  const openFolder = async () => {
    phone.openLink('/home/file-repo');
    await phone.press(/^Shift plans/);
    await phone.see('More: Week 10.csv');
  };
  await openFolder();
  phone.setOnline(false);
  await phone.until(() => !phone.screen.find('More: Week 10.csv'), 'the notice');
  phone.setOnline(true);
  await phone.see('More: Week 10.csv');
  await phone.press('Home');
  await phone.see(/^Hi, /);
  await phone.settle();
  await openFolder();
  await phone.press('Settings');
  await phone.settle();
  await phone.press('Add New');
  await phone.press('New Folder');
  await phone.type('Create New Folder', 'Suppliers');
  await phone.press('Create');
  await phone.see('More: Suppliers');
  await phone.see('More: Notes.txt');
});

test('a file opens in another app, also after it was given up, and is downloaded', async ({ backend, start }) => {
  const phone = await start();
  await signIn(phone);
  phone.openLink('/home/file-repo');
  await phone.press('More: Notes.txt');
  await phone.press('Rename');
  await phone.type('New Name', 'Notes [1].txt');
  await phone.press('Save');
  const choose = async (action: string) => {
    await phone.press('More: Notes [1].txt');
    await phone.settle();
    await phone.press(action);
  };
  await choose('Open');
  await phone.until(() => phone.handedOver.length === 1, 'the file in another app');

  await backend.faults({ method: 'GET', path: '/repository-files/*', times: 1, delayMs: 10_000 });
  await choose('Open');
  await phone.see('Downloading');
  await phone.press('Cancel');
  await phone.until(() => !phone.screen.find('Downloading'), 'the list');
  await choose('Open');
  await phone.until(() => phone.handedOver.length === 2, 'the file in another app');
  expect(phone.handedOver).toEqual(['Notes _1_.txt', 'Notes _1_.txt']);

  await choose('Download');
  await phone.see('Successful!');
  expect(phone.readDownloads()).toEqual(['Notes _1_.txt']);
});
