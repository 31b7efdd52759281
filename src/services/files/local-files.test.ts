import { File, Paths } from 'expo-file-system';

import { files } from '@/platform/files';

import { getExtension } from './file-names';
import {
  deleteAttachmentByURI,
  extractRelativePath,
  isLocalFileExist,
  moveFile,
  processFile,
  removeRootFolderUnusedImagesBatch,
} from './local-files';
import { rememberMove } from './moved-files';

jest.mock('@/services/error-reports/observability-sentry', () => ({ observabilitySentry: { logError: jest.fn() } }));

beforeEach(() => jest.useFakeTimers({ now: new Date(2024, 0, 15, 14, 30, 25), doNotFake: ['queueMicrotask'] }));
afterEach(() => jest.useRealTimers());

function capture(name: string, content = name) {
  const file = new File(Paths.cache, name);
  file.write(content);
  return file;
}

test('a captured file moves into the folder of its report, under the name of its question', async () => {
  const photo = capture('IMG 7.final.JPG');
  const base = 'site42/rep7/Q003-CQ001';
  expect(await moveFile(photo.uri, 1, base)).toBe('site42/rep7/Q003-CQ001-002-20240115-143025.JPG');
  expect(photo.exists).toBe(false);
  const stored = await moveFile(capture('a').uri, 0, 'site42/rep7/Q001', 'p/df');
  expect(stored).toBe('site42/rep7/Q001-001-20240115-143025.pdf');

  const selfie = await processFile({ uri: stored, folderPath: 'site42/rep7' });
  expect([selfie, await files.readText(selfie)]).toEqual(['site42/rep7/20240115-143025.pdf', 'a']);
  const sameSecond = await processFile({ uri: capture('b.pdf').uri, folderPath: 'site42/rep7' });
  expect([sameSecond, await files.readText(selfie)]).toEqual(['site42/rep7/20240115-143025-2.pdf', 'a']);
  expect(await isLocalFileExist(stored)).toBe(true);
  await expect(moveFile(photo.uri, 0, base)).rejects.toThrow();
});

test('a video and a document of the same second share no name, under which their details are kept', async () => {
  const stored = [
    await moveFile(capture('clip.webm').uri, 0, 'site42/rep7/Q002'),
    await moveFile(capture('list.pdf').uri, 0, 'site42/rep7/Q002'),
  ];
  const name = 'site42/rep7/Q002-001-20240115-143025';
  expect(stored).toEqual([`${name}.webm`, `${name}-2.pdf`]);
});

test('an extension holds nothing that could lead elsewhere', () => {
  expect(getExtension('report.p/../df')).toBe('df');
  expect(getExtension('Umsatz.x l?s\u202e')).toBe('xls');
  expect(getExtension('README')).toBe('README');
});

test.each([
  ['site42/files/a.jpg', 'site42/files/a.jpg'],
  ['file:///data/user/0/app.tavelo.field/files/site%2042/rep7/a.jpg', 'site 42/rep7/a.jpg'],
  ['/data/user/0/app.tavelo.field/files/site42/files/a.jpg', 'site42/files/a.jpg'],
  ['file:///var/mobile/Containers/Data/Application/0A-1F/Documents/images/a%.jpg', 'images/a%.jpg'],
  ['/elsewhere/below/a.jpg', 'below/a.jpg'],
])('%s means %s', (address, path) => expect(extractRelativePath(address)).toBe(path));

test('a file is found and deleted by the address that it had before the app moved', async () => {
  await files.write('site42/rep7/a.jpg', 'photo');
  const old = 'file:///var/mobile/Containers/Data/Application/0A-1F/Documents/site42/rep7/a.jpg';
  expect(await isLocalFileExist(old)).toBe(true);
  expect(await deleteAttachmentByURI(old)).toBe(true);
  expect(await files.exists('site42/rep7/a.jpg')).toBe(false);
  expect(await deleteAttachmentByURI(old)).toBe(true);
  expect(await isLocalFileExist('../secret')).toBe(false);
  expect(await deleteAttachmentByURI('../secret')).toBe(false);
});

test('a moved file is found, copied and deleted by its old path, and no new file takes that path', async () => {
  const old = await moveFile(capture('c.jpg').uri, 0, 'site42/offline/Q001');
  const present = old.replace('offline', 'rep7');
  await files.move(old, present);
  rememberMove(old, present);

  expect(await isLocalFileExist(old)).toBe(true);
  expect(await files.readText(await processFile({ uri: old, folderPath: 'site42' }))).toBe('c.jpg');
  const next = await moveFile(capture('d.jpg').uri, 0, 'site42/offline/Q001');
  expect(next).toBe(old.replace('.jpg', '-2.jpg'));
  expect(await deleteAttachmentByURI(old)).toBe(true);
  expect([await files.exists(present), await files.exists(next)]).toEqual([false, true]);
});

test('the sweep takes only old pictures that lie in no folder', async () => {
  const changedAt = jest.spyOn(files, 'changedAt');
  changedAt.mockImplementation(async (path) => Date.now() - (path.startsWith('old') ? 25 : 23) * 3_600_000);
  const kept = ['young.jpg', 'old.pdf', 'old.png/old.jpg'];
  await Promise.all(['old.JPG', 'old.jpeg', ...kept].map((path) => files.write(path, '')));
  await removeRootFolderUnusedImagesBatch();
  expect((await files.list('')).filter((name) => /old|young/.test(name)).sort()).toEqual([
    'old.pdf',
    'old.png',
    'young.jpg',
  ]);
  expect(await files.exists('old.png/old.jpg')).toBe(true);
});
