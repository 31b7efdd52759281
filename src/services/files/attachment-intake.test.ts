/*
 * Checks how picked files get their names and places, and how pictures are made smaller
 * afterwards, with the pickers and the resizing replaced by mocks. Each picked file holds its own
 * name as text, so reading a stored path tells which choice ended up there. The clock is fixed
 * because the time is part of the stored names.
 */
import { File, Paths } from 'expo-file-system';

import { filePickers } from '@/platform/file-pickers';
import { files } from '@/platform/files';
import { pictures } from '@/platform/pictures';

import { isOriginal, pickDocuments, pickImages, shrinkOriginal } from './attachment-intake';
import { getMediaQuality, MediaQualityMap } from './media-quality';

jest.mock('@/services/error-reports/observability-sentry');
jest.mock('@/platform/file-pickers', () => ({ filePickers: { pickMedia: jest.fn(), pickDocuments: jest.fn() } }));
jest.mock('@/platform/pictures', () => ({ pictures: { resize: jest.fn() } }));

function picked(name: string, isImage = true) {
  const file = new File(Paths.cache, name);
  file.write(name);
  return { uri: file.uri, name, isImage };
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2024, 0, 15, 14, 30, 25), doNotFake: ['queueMicrotask'] });
  jest.mocked(pictures.resize).mockImplementation(async (uri) => {
    // Names count from 1 while positions count from 0: `broken.png` comes second from position 3,
    // so it is stored as number 005, and resizing it fails.
    if (uri.includes('Q003-005')) throw new Error('Not a picture');
    return picked(`small ${uri.split('/').at(-1)}.jpg`).uri;
  });
});
afterEach(() => jest.useRealTimers());

test('what was picked is stored in order before pictures are made small, and one that is broken stays', async () => {
  const choice = [picked('a.heic'), picked('broken.png'), picked('b.MOV', false), picked('c.png')];
  jest.mocked(filePickers.pickMedia).mockResolvedValue(choice);
  const { paths, failed } = await pickImages({ base: 'site42/rep7/Q003', position: 3, limit: 4 });
  // Nothing has been resized yet, so even the broken picture counts as stored: `failed` is about
  // storing only.
  expect([failed, await Promise.all(paths.map(files.readText))]).toEqual([0, choice.map(({ name }) => name)]);

  const originals = paths.filter(isOriginal);
  // All three are asked for at once but resized one after the other; the rejection in the middle
  // must not keep the last from its turn.
  const small = await Promise.allSettled(originals.map(shrinkOriginal));
  const stamp = '20240115-143025';
  expect(small).toEqual([
    { status: 'fulfilled', value: `site42/rep7/Q003-004-${stamp}.jpg` },
    { status: 'rejected', reason: new Error('Not a picture') },
    { status: 'fulfilled', value: `site42/rep7/Q003-007-${stamp}.jpg` },
  ]);
  expect(paths[2]).toBe(`site42/rep7/Q003-006-${stamp}.MOV`);
  // The small copies lie beside the originals, which are still there afterwards.
  expect(await Promise.all(originals.map(files.exists))).toEqual([true, true, true]);
});

test('with a full list no picker opens: many take a limit of 0 for none', async () => {
  // Calls left over from an earlier test would make the last check fail.
  jest.mocked(filePickers.pickMedia).mockClear();
  expect(await pickImages({ base: 'a/b/c', position: 3, limit: 0 })).toMatchObject({ paths: [], failed: 0 });
  expect(filePickers.pickMedia).not.toHaveBeenCalled();
});

test('what a browser lets people choose beyond the limit is left out, and counted', async () => {
  const choice = ['a.png', 'b.png', 'c.png'].map((name) => picked(name));
  jest.mocked(filePickers.pickMedia).mockResolvedValue(choice);
  // Two of the three fit, so the third is discarded and `leftOut` is 1.
  const { paths, leftOut } = await pickImages({ base: 'site42/rep7/Q004', position: 0, limit: 2 });
  expect([await Promise.all(paths.map(files.readText)), leftOut]).toEqual([['a.png', 'b.png'], 1]);
});

test('of a document only the kind stays in the name', async () => {
  jest.mocked(filePickers.pickDocuments).mockResolvedValue([picked('Invoice March.pdf', false)]);
  const { paths } = await pickDocuments({ base: 'site42/rep7/Q003', position: 0 });
  expect(paths).toEqual(['site42/rep7/Q003-001-20240115-143025.pdf']);
});

test('an organisation may name a quality in its own way', () => {
  expect(MediaQualityMap[getMediaQuality('low')!]).toEqual({ width: 640, height: 480 });
  // An unknown name gives undefined, not a default.
  expect(getMediaQuality('huge')).toBeUndefined();
});
