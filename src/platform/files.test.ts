import * as fileSystem from 'expo-file-system';

import { files } from './files';

const { Directory, File, Paths } = fileSystem;

test('what is written, taken over and moved is read back, in parts too', async () => {
  const photo = new File(Paths.cache, 'photo.jpg');
  photo.write(new Uint8Array([1, 2, 3, 4]));
  await files.adopt(photo.uri, 'reports/r 1/čaj.jpg');
  await files.write('reports/r 1/note.txt', 'old');
  await files.write('reports/r 1/note.txt', 'new');

  expect(await files.readBytes('reports/r 1/čaj.jpg', 1, 2)).toEqual(new Uint8Array([2, 3]));
  expect((await files.list('reports/r 1')).sort()).toEqual(['note.txt', 'čaj.jpg']);

  await files.move('reports/r 1/note.txt', 'reports/r 1/note.txt');
  await files.move('reports/r 1/note.txt', 'notes/1.txt');
  expect(await files.readText('notes/1.txt')).toBe('new');
  expect(await files.exists('reports/r 1/note.txt')).toBe(false);

  await files.remove('reports');
  await files.remove('reports');
  expect(await files.list('reports')).toEqual([]);
});

test("phones that show the documents show none of the app's own files", async () => {
  await files.write('reports/photo.jpg', 'photo');
  const shown = new Directory(Paths.document).list().filter(({ name }) => !name.startsWith('.'));
  expect(shown).toEqual([]);
  await files.remove('reports');
});

test('moving a file that is gone leaves the one at the new path', async () => {
  await files.write('kept.txt', 'kept');
  await expect(files.move('gone.txt', 'kept.txt')).rejects.toThrow('No such file');
  expect(await files.readText('kept.txt')).toBe('kept');
});

test('a file that was being replaced when the app ended is back at the next start', async () => {
  await files.write('reports/r 1/photo.jpg', 'old');
  const { moveSync } = File.prototype;
  const move = jest.spyOn(File.prototype, 'moveSync').mockImplementation(() => {
    throw new Error('The app has ended');
  });
  move.mockImplementationOnce(function moveAside(this: fileSystem.File, ...values) {
    moveSync.apply(this, values);
  });
  await expect(files.write('reports/r 1/photo.jpg', 'new')).rejects.toThrow('The app has ended');
  move.mockRestore();

  jest.isolateModules(() => {
    jest.doMock('expo-file-system', () => fileSystem);
    jest.requireActual('./files');
  });
  expect(await files.readText('reports/r 1/photo.jpg')).toBe('old');
});

test('a phone without room for all bytes keeps what was there', async () => {
  await files.write('signature.png', 'old');
  const { write } = File.prototype;
  jest.spyOn(File.prototype, 'write').mockImplementationOnce(function writeSome(this: fileSystem.File, content) {
    write.call(this, content.slice(0, 1));
  });
  await expect(files.write('signature.png', new Uint8Array([1, 2, 3]))).rejects.toThrow('No space left');
  expect(await files.readText('signature.png')).toBe('old');
});

test.each(['../secrets', 'a/../../b', 'a//b', '/a', 'a/..\\..\\b', ''])('%j is no path', async (path) => {
  await expect(async () => files.write(path, '')).rejects.toThrow('Not a file path');
});
