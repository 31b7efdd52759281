import { createHash, randomBytes } from 'node:crypto';

import { deleteApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithEmailAndPassword } from 'firebase/auth';
import {
  connectStorageEmulator,
  deleteObject,
  getDownloadURL,
  getMetadata,
  getStorage,
  ref,
  uploadBytes,
  uploadBytesResumable,
} from 'firebase/storage';
import sharp from 'sharp';

import { type RunningServer } from './server';
import { post, start, tokenOf } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});

const apps: ReturnType<typeof initializeApp>[] = [];
afterAll(() => Promise.all(apps.map(deleteApp)));

/** The app's own client, signed in. */
async function storageOf(email: string) {
  const name = `${email} ${apps.length}`;
  const app = initializeApp({ apiKey: 'dev', projectId: 'demo', storageBucket: 'demo.appspot.com' }, name);
  apps.push(app);
  const auth = getAuth(app);
  connectAuthEmulator(auth, server.url, { disableWarnings: true });
  await signInWithEmailAndPassword(auth, email, 'demo-password');
  const storage = getStorage(app);
  connectStorageEmulator(storage, '127.0.0.1', Number(new URL(server.url).port));
  return storage;
}

const folder = 'report/juniper-corner/jakarta-sudirman/photo/0mm_1';
const sumOf = (content: Uint8Array) => createHash('sha256').update(content).digest('hex');
const stored = async () => (await (await fetch(`${server.url}/_dev/state`)).json()).data.storedFiles;
const bytesAt = async (address: string, headers?: Record<string, string>) => {
  const response = await fetch(address, { headers });
  return { status: response.status, bytes: Buffer.from(await response.arrayBuffer()), headers: response.headers };
};
async function signedAddress(userID: string, filePath: string): Promise<string | undefined> {
  const query = new URLSearchParams({ filePath });
  const headers = { Authorization: await tokenOf(server, userID) };
  const path = '/v1.0/miscellaneous/upload-file/report/signed-url';
  return (await (await fetch(`${server.url}${path}?${query}`, { headers })).json()).data?.signedURL;
}

test('files arrive whole and once though replies get lost, and are read by those who may', async () => {
  const storage = await storageOf('auditor@demo.test');
  const loseReply = (every: number) =>
    post(`${server.url}/_dev/faults`, { method: 'POST', path: '/v0/b/*', every, times: 1, drop: 'reply' });
  // The second one comes in pieces. Its content looks like the end of a file that comes at once.
  const files = [
    { path: `${folder}/Q001 50%–a.jpg`, content: Buffer.concat([randomBytes(1000), Buffer.from('\r\n--\r\n\r\n')]) },
    { path: `${folder}/Q002.mp4`, content: randomBytes(2_500_000) },
  ];
  await loseReply(1);
  const small = await uploadBytes(ref(storage, files[0]!.path), files[0]!.content, {
    contentType: 'image/jpeg',
    customMetadata: { audit: '7' },
  });
  // The start and three pieces come before the last one.
  await loseReply(5);
  const large = await uploadBytesResumable(ref(storage, files[1]!.path), files[1]!.content, {
    contentType: 'video/mp4',
  });
  // By this the app knows that a file has arrived.
  expect([small, large].map(({ metadata: { fullPath, size } }) => [fullPath, size])).toEqual(
    files.map(({ path, content }) => [path, content.length]),
  );
  expect(server.backend.faults.willDrop).toBe(false);
  expect(await stored()).toEqual(
    files.map(({ path, content }, index) => ({
      path,
      userID: 'ayu',
      size: content.length,
      checksum: sumOf(content),
      type: index ? 'video/mp4' : 'image/jpeg',
    })),
  );

  const { path, content } = files[0]!;
  expect(await getMetadata(ref(storage, path))).toMatchObject({ size: content.length, customMetadata: { audit: '7' } });
  expect((await bytesAt(await getDownloadURL(ref(storage, path)))).bytes).toEqual(content);
  const signed = (await signedAddress('bram', path)) ?? '';
  expect((await bytesAt(signed)).bytes).toEqual(content);
  expect(await signedAddress('nils', path)).toBeUndefined();
  expect(await signedAddress('ayu', `${folder}/none.jpg`)).toBeUndefined();
  const clock = jest.spyOn(server.backend, 'now').mockReturnValue(new Date(Date.now() + 3_601_000));
  expect((await bytesAt(signed)).status).toBe(403);
  clock.mockRestore();

  await deleteObject(ref(storage, path));
  expect((await bytesAt(signed)).status).toBe(403);
  await expect(getMetadata(ref(storage, path))).rejects.toThrow('storage/object-not-found');
});

test('a file of another organisation is out of reach', async () => {
  const storage = await storageOf('nils@harbour.test');
  const place = ref(storage, `${folder}/Q002.mp4`);
  await expect(uploadBytes(place, Buffer.from('mine'))).rejects.toThrow('storage/unauthorized');
  await expect(getDownloadURL(place)).rejects.toThrow('storage/unauthorized');
  await expect(deleteObject(place)).rejects.toThrow('storage/unauthorized');
  expect(await stored()).toMatchObject([{ path: `${folder}/Q002.mp4`, userID: 'ayu' }]);
});

test('colleagues read the files of a report, and only those who do the audit change them', async () => {
  const { reports, schedules } = server.backend.data;
  const { scheduleID } = schedules.all().find(({ auditType }) => auditType === 'team')!;
  reports.put({ ...reports.all()[0]!, reportID: 'of-team', scheduleKey: scheduleID, auditor: 'bram' });
  const [admin, leader, member] = await Promise.all(
    ['admin', 'leader', 'member'].map((name) => storageOf(`${name}@demo.test`)),
  );
  const ofTeam = 'report/juniper-corner/warehouse/photo/of-team/Q001.jpg';
  await uploadBytes(ref(leader!, ofTeam), Buffer.from('older'));
  await uploadBytes(ref(member!, ofTeam), Buffer.from('newer'));
  // The second one's report isn't known here, as if it had been begun without a network.
  for (const path of [ofTeam, `${folder}/Q002.mp4`]) {
    const place = ref(admin!, path);
    expect(await getMetadata(place)).toMatchObject({ fullPath: path });
    await expect(uploadBytes(place, Buffer.from('mine'))).rejects.toThrow('storage/unauthorized');
    await expect(deleteObject(place)).rejects.toThrow('storage/unauthorized');
  }
  await deleteObject(ref(leader!, ofTeam));
});

test.each([
  ['bytes=0-9', 206, [0, 10]],
  ['bytes=2499990-', 206, [2_499_990, 2_500_000]],
  ['bytes=-5', 206, [2_499_995, 2_500_000]],
  ['bytes=2499999-9999999', 206, [2_499_999, 2_500_000]],
  ['bytes=2500000-', 416, [0, 0]],
  ['bytes=0-1,5-6', 200, [0, 2_500_000]],
])('a player that asks for %s', async (range, status, [from, to]) => {
  const address = (await signedAddress('ayu', `${folder}/Q002.mp4`)) ?? '';
  const whole = (await bytesAt(address)).bytes;
  const part = await bytesAt(address, { Range: range });
  expect(part.status).toBe(status);
  expect(part.bytes.equals(whole.subarray(from, to))).toBe(true);
  if (status === 206) expect(part.headers.get('content-range')).toBe(`bytes ${from}-${Number(to) - 1}/2500000`);
});

test('a newer file takes the place of an older one, and thumbnails are small', async () => {
  const storage = ref(await storageOf('auditor@demo.test'), `${folder}/Q003.jpg`);
  await uploadBytes(storage, Buffer.from('older'));
  const photo = sharp({ create: { width: 2000, height: 1000, channels: 3, background: 'teal' } });
  await uploadBytes(storage, await photo.jpeg().toBuffer(), { contentType: 'image/jpeg' });

  const thumbnail = await bytesAt(`${server.url}/${folder}/Q003.jpg?h=120.5%&120.5%&q=60`);
  expect(await sharp(thumbnail.bytes).metadata()).toMatchObject({ format: 'webp', width: 482, height: 241 });
  const poster = await bytesAt(`${server.url}/${folder}/thumb_Q002.webp`);
  expect(poster.headers.get('content-type')).toBe('image/svg+xml');
  expect((await bytesAt(`${server.url}/${folder}/none.jpg`)).status).toBe(404);
});
