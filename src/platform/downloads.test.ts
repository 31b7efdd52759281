import { Directory, File, Paths } from 'expo-file-system';
import { zipSync } from 'fflate';

import { downloads } from './downloads';

const text = (content: string) => new TextEncoder().encode(content);
/** Some photos hold what looks like the beginning of an entry. */
const photo = new Uint8Array([0xff, 0xd8, 0x50, 0x4b, 3, 4, 0x50, 0x4b, 1, 2, 0x50, 0x4b, 7, 8, 9]);

type Content = Parameters<typeof zipSync>[0];
const stored = (content: Content) => zipSync(content, { level: 0 });

/** Lets the next download find this content, or fail with this text. */
function answerWith(answer: Uint8Array | string) {
  jest.spyOn(File, 'createDownloadTask').mockImplementationOnce((_address, target) => {
    const downloadAsync = async () => {
      if (typeof answer === 'string') throw new Error(answer);
      (target as File).write(answer);
      return target as File;
    };
    return { downloadAsync, release() {} } as unknown as ReturnType<typeof File.createDownloadTask>;
  });
}

async function save(answer: Uint8Array | string, isArchive = true) {
  answerWith(answer);
  await downloads.save({ address: 'https://service.test', name: 'till: [1].jpg', isArchive });
}

const folder = new Directory(Paths.document, 'Tavelo');

/** As texts, which are compared at once: Jest takes half a minute for a long list of bytes. */
const readable = (bytes: Uint8Array) => Buffer.from(bytes).toString('latin1');

function contentOf(from: Directory, path = ''): Record<string, string> {
  const entries = from.exists ? from.list() : [];
  return Object.assign(
    {},
    ...entries.map((entry) =>
      entry instanceof File
        ? { [path + entry.name]: readable(entry.bytesSync()) }
        : contentOf(entry, `${path}${entry.name}/`),
    ),
  );
}

const leftovers = () => new Directory(Paths.cache, 'downloads').list();

afterEach(() => {
  if (folder.exists) folder.delete();
  expect(leftovers()).toEqual([]);
});

test('an archive is unpacked whole, and nothing takes the place of what is there', async () => {
  const long = 'Corner Shop '.repeat(200_000);
  await save(zipSync({ Sudirman: { 'till.jpg': [photo, { level: 0 }], 'long.txt': text(long), empty: text('') } }));
  await save(stored({ 'Sudirman/till.jpg': text('second') }));

  expect(contentOf(folder)).toEqual({
    'Sudirman/till.jpg': readable(photo),
    'Sudirman/till (2).jpg': 'second',
    'Sudirman/long.txt': long,
    'Sudirman/empty': '',
  });
});

test('two entries of one name both stay', async () => {
  const archive = stored({ 'a/1.jpg': text('one'), 'a/2.jpg': text('two') });
  const name = text('a/2.jpg');
  const isName = (place: number) => name.every((byte, index) => archive[place + index] === byte);
  archive.forEach((_, place) => isName(place) && archive.set(text('a/1.jpg'), place));
  await save(archive);
  expect(contentOf(folder)).toEqual({ 'a/1.jpg': 'one', 'a/1 (2).jpg': 'two' });
});

test('a single file gets a name that every phone takes', async () => {
  await save(photo, false);
  expect(contentOf(folder)).toEqual({ 'till_ _1_.jpg': readable(photo) });
});

test('a name that a file of an earlier installation has is left to it', async () => {
  const { createFile } = Directory.prototype;
  jest.spyOn(Directory.prototype, 'createFile').mockImplementation(function create(this: Directory, name, type) {
    if (name === 'till_ _1_.jpg') throw new Error('EACCES (Permission denied)');
    return createFile.call(this, name, type);
  });
  await save(photo, false);
  expect(contentOf(folder)).toEqual({ 'till_ _1_ (2).jpg': readable(photo) });
  jest.restoreAllMocks();
});

test('a download ends when it is cancelled, though the phone never says so', async () => {
  const silent = { downloadAsync: () => new Promise(() => undefined), release() {} };
  jest
    .spyOn(File, 'createDownloadTask')
    .mockReturnValueOnce(silent as unknown as ReturnType<typeof File.createDownloadTask>);
  const cancelling = new AbortController();
  const saved = downloads.save({ address: 'https://service.test', name: 'till.jpg', signal: cancelling.signal });
  await Promise.resolve();
  setTimeout(() => cancelling.abort(), 1);
  await expect(saved).rejects.toMatchObject({ failure: 'network' });
});

test.each<[string, Uint8Array | string, string]>([
  ['a name leads up', stored({ 'a.jpg': photo, '../../report/b.jpg': photo }), 'archive'],
  ['a name begins at the root', stored({ '/etc/b.jpg': photo }), 'archive'],
  ['a name has a backslash', stored({ 'a\\..\\..\\b.jpg': photo }), 'archive'],
  ['it is an error page', text('<html>Service unavailable</html>'), 'archive'],
  ['its end is missing', stored({ 'a.jpg': photo, 'b.jpg': photo }).slice(0, -40), 'archive'],
  ['a file in it is damaged', zipSync({ 'a.jpg': photo, 'b.txt': text('a'.repeat(99)) }).fill(7, 80, 90), 'archive'],
  ['the service refuses', 'server returned HTTP 403', 'refused'],
  ['the line breaks', 'unexpected end of stream', 'network'],
  ['the phone is full', 'write failed: ENOSPC (No space left on device)', 'storage'],
])('nothing is left where %s', async (_, answer, failure) => {
  await expect(save(answer)).rejects.toMatchObject({ failure });
  expect(contentOf(folder)).toEqual({});
});

test('what a download left that ended with the app goes with the next one', async () => {
  new File(new Directory(Paths.cache, 'downloads').createDirectory('old'), 'fetched').write('half');
  await save(stored({ 'a.jpg': photo }));
  expect(Object.keys(contentOf(folder))).toEqual(['a.jpg']);
});
