/*
 * Checks over HTTP what people may see and change of users, roles and organisations, and how
 * uploaded files are named and served. One server runs for all tests, so what one test changes is
 * still there for the next. Requests go through `as`, which signs in as the given person and
 * returns the status with the `data` of the reply.
 */
import { type RunningServer } from './server';
import { start, tokenOf } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});

/** Sends a request as that person. */
async function as(userID: string, method: string, path: string, body?: object) {
  // A form is passed on as it is, so that fetch sets the multipart header with its boundary; other
  // bodies go out as JSON.
  const response = await fetch(`${server.url}/v1.0${path}`, {
    method,
    body: body instanceof FormData ? body : JSON.stringify(body),
    headers: { Authorization: await tokenOf(server, userID) },
  });
  return { status: response.status, data: (await response.json()).data };
}

test.each([
  ['/users/ayu', 'ayu', 'nils'],
  ['/organizations/id/juniper-corner', 'bram', 'nils'],
  ['/organizations/id/harbour-lane', 'nils', 'ayu'],
  ['/issues/issueApproval/approvers-list?requesterID=ayu', 'ayu', 'nils'],
])('%s is there for %s, not for %s', async (path, colleague, stranger) => {
  expect((await as(colleague, 'GET', path)).status).toBe(200);
  // A stranger gets 404 instead of 403, so the reply doesn't tell that the record exists.
  expect(await as(stranger, 'GET', path)).toEqual({ status: 404, data: undefined });
});

test('lists show the own organisation, and no private facts', async () => {
  expect((await as('nils', 'GET', '/users')).data).toEqual([
    expect.objectContaining({ userID: 'nils', displayName: 'Nils Berger' }),
  ]);
  const { data: roles } = await as('nils', 'GET', '/user-roles/all');
  expect(new Set(roles.map((role: { organizationID: string }) => role.organizationID))).toEqual(
    new Set(['harbour-lane']),
  );
  expect((await as('bram', 'GET', '/users/ayu')).data).not.toHaveProperty('loggedDevices');

  const idsOf = async (userID: string, query: string) =>
    (await as(userID, 'GET', `/users${query}`)).data.map((person: { userID: string }) => person.userID);
  // Rui works in the coffee bar only.
  expect(await idsOf('rui', '?withDataVisibility=true')).toEqual(['helena', 'jisoo', 'rui']);
  // Without the limit, the list for rui is as long as the one dewi gets with it.
  expect(await idsOf('rui', '?withDataVisibility=false')).toEqual(await idsOf('dewi', '?withDataVisibility=true'));
});

test('a person changes the own profile, but neither role nor organisation', async () => {
  const { data: record } = await as('ayu', 'GET', '/users/ayu');
  // Sends the whole record back with two forbidden fields among the allowed ones. The request
  // isn't refused: role and organisation are expected to stay as they were while the rest is
  // saved.
  const wish = { ...record, role: 'superadmin', organizationID: 'harbour-lane', enableTips: false, language: 'id' };
  await as('ayu', 'POST', '/users/update', { ...wish, targetEmail: record.email, whatsappNumber: '-' });
  await as('ayu', 'PUT', '/users/download-modes', { downloadModes: 'auto' });
  expect((await as('ayu', 'GET', '/users/ayu')).data).toEqual({
    ...record,
    enableTips: false,
    language: 'id',
    whatsappNumber: '-',
    downloadModes: 'auto',
    updatedAt: expect.any(String),
  });
  // The same wish fails as a whole once targetEmail is somebody else's.
  expect((await as('ayu', 'POST', '/users/update', { ...wish, targetEmail: 'leader@demo.test' })).status).toBe(403);
});

// Names arrive percent-encoded and are decoded, but "100%.pdf" is no valid encoding, and "50%25
// off.pdf" has a bare space, so both are expected back as sent.
test.each([
  ['Laporan%20Mei.pdf', 'Laporan Mei.pdf'],
  ['%E0%B8%A3%E0%B8%B2%E0%B8%A2.pdf', 'ราย.pdf'],
  ['100%.pdf', '100%.pdf'],
  ['50%25 off.pdf', '50%25 off.pdf'],
])('a file sent as %s is called %s', async (sent, name) => {
  const form = new FormData();
  form.append('file', new Blob(['a']), sent);
  const reply = await as('ayu', 'POST', '/miscellaneous/upload-file/attachment', form);
  expect(reply.data.attachment.name).toBe(name);
});

test('an uploaded picture becomes the profile photo', async () => {
  const form = new FormData();
  form.append('file', new Blob(['<script>'], { type: 'image/svg+xml' }), 'me.svg');
  const { attachment } = (await as('ayu', 'POST', '/miscellaneous/upload-file/attachment', form)).data;
  const photo = { fileMetaDataID: attachment.referenceKey };
  // The file belongs to the person who uploaded it, so a colleague can't use its key for a photo.
  expect((await as('bram', 'POST', '/users/profile-photo', photo)).status).toBe(400);
  const { signedUrl } = (await as('ayu', 'POST', '/users/profile-photo', photo)).data;
  expect((await as('bram', 'GET', '/users/ayu')).data.photoURL).toBe(signedUrl);

  // Fetched without an Authorization header: the signed address is enough. The bytes come back
  // unaltered, script included, which is why the sandbox policy is checked too.
  const picture = await fetch(signedUrl);
  expect(await picture.text()).toBe('<script>');
  expect(picture.headers.get('content-type')).toBe('image/svg+xml');
  expect(picture.headers.get('content-security-policy')).toContain('sandbox');
});
