/*
 * Drives the file repository through its HTTP routes, as several people, against one server that
 * runs for the whole suite. Before each test the server is reset to a fixed time, so the tests may
 * change entries, move the clock or edit the stored data directly. Most tests look entries up by
 * name, send an operation with their ids and then read a list again to see its effect. The upload
 * tests ask for an address, put pieces of bytes to it and then register the file. A refusal
 * arrives as a rejected promise whose message starts with the HTTP status.
 */
import { type RunningServer } from './server';
import { post, sendAs, start } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});
/** In Jakarta it is 10:30. */
const now = '2026-03-04T03:30:00Z';
beforeEach(() => post(`${server.url}/_dev/reset`, { now }));

interface Entry {
  entityID: string;
  name: string;
  size: number;
  signedURL: string;
}
interface Page {
  docs: Entry[];
  folders: Entry[];
}

const as = async (userID: string, method: string, path: string, body?: object) =>
  (await sendAs(server, userID, method, `/file-repo${path}`, body)).data;

/**
 * Folders stand before files whatever their names are, so "Shift plans" comes before "Shelf
 * plan.pdf" although the names are sorted upwards. Expected lists have to follow this order.
 */
const find = async (userID: string, query: string): Promise<Entry[]> => {
  const { folders, docs }: Page = await as(userID, 'GET', `?sortBy=name&sortType=asc&${query}`);
  return [...folders, ...docs];
};
const names = async (userID: string, query: string) => (await find(userID, query)).map(({ name }) => name);
/**
 * Takes the first hit of a search by part of the name, so the part must be distinctive: with
 * several hits a folder wins over a file. Throwing here shows a missing sample at once, instead of
 * a later failure on an undefined id.
 */
const entry = async (userID: string, name: string): Promise<Entry> => {
  const found = (await find(userID, `list=search&qSearch=${encodeURIComponent(name)}`))[0];
  if (!found) throw new Error(`${userID} finds no ${name}`);
  return found;
};
const change = (userID: string, operation: string, entries: Entry[], fields?: object) =>
  as(userID, 'PUT', '', { operation, entityIDs: entries.map(({ entityID }) => entityID), ...fields });

// The order of the names counts too. Equal start and end dates still find that day's entries, so
// the end day is included. Without a search, sharedWithMe shows only what was shared itself; with
// one it also looks inside shared folders, which is how "pull" finds the video.
test.each([
  ['ayu', 'list=myFiles&qFileType=video', ['Tour of the new shop.webm']],
  ['ayu', 'list=myFiles&qSearch=plan', ['Shift plans', 'Shelf plan.pdf']],
  ['ayu', 'list=myFiles&qStartDate=2026-03-03&qEndDate=2026-03-03', ['Shop opening', 'Tour of the new shop.webm']],
  ['ayu', 'list=starred', ['Store handbook.pdf']],
  ['ayu', 'list=sharedWithMe', ['Training for new colleagues', 'Team photo.png']],
  ['ayu', 'list=sharedWithMe&qSearch=pull', ['How to pull a shot.webm']],
  ['ayu', 'list=sharedWithMe&qSearch=handbook', []],
  ['ayu', 'list=trash', ['Old menu.pdf']],
  ['citra', 'list=search&qSearch=shot', ['How to pull a shot.webm']],
  ['citra', 'list=search&qSearch=salaries', []],
  ['nils', 'list=search', []],
])('%s finds by "%s"', async (userID, query, expected) => expect(await names(userID, query)).toEqual(expected));

test('lists of what happened are grouped by the days of the organisation', async () => {
  // Sorted by a date, docs holds groups of a date and its entities instead of plain entries, so
  // find and names can't read this reply.
  const { docs } = await as('ayu', 'GET', '?list=trash&sortBy=trashedDate&sortType=desc');
  expect(docs).toMatchObject([{ date: '2026-02-26', entities: [{ name: 'Old menu.pdf' }] }]);
});

test('a shared folder opens what lies in it, but only its owner changes that', async () => {
  const video = await entry('citra', 'How to pull a shot');
  // A star belongs to the person who sets it: Citra may star what she can merely open, and Bram's
  // own list stays empty.
  await change('citra', 'starred', [video]);
  expect(await names('citra', 'list=starred')).toEqual(['How to pull a shot.webm']);
  expect(await names('bram', 'list=starred')).toEqual([]);
  for (const [operation, fields] of Object.entries({
    rename: { name: 'Mine.webm' },
    trash: {},
    move_to: { parentID: '' },
  })) {
    await expect(change('citra', operation, [video], fields)).rejects.toThrow('403 Only the owner');
  }
  // Who can't see an entry gets 404, as if it didn't exist; 403 is for those who can open it but
  // don't own it.
  await expect(change('nils', 'open', [video])).rejects.toThrow('404');
  const folder = await entry('citra', 'Training');
  const inside = { entityInfo: { Mine: {} }, parentID: folder.entityID };
  await expect(as('citra', 'POST', '', inside)).rejects.toThrow('403 Only the owner');
  await expect(find('nils', `list=folder&parentID=${folder.entityID}`)).rejects.toThrow('404');

  // The list of people is replaced as a whole, so an empty one ends the sharing. The video was
  // reachable only through the folder, and its known id no longer helps.
  await change('bram', 'share', [folder], { sharedUserIDs: [] });
  await expect(change('citra', 'open', [video])).rejects.toThrow('404');
});

test('a move changes all or nothing, and never puts a folder into itself', async () => {
  const [outer, inner] = [await entry('ayu', 'Shop opening'), await entry('ayu', 'March')];
  const notes = await entry('ayu', 'Notes.txt');
  const into = { parentID: inner.entityID };
  // The notes come first on purpose: a move that worked entry by entry would have moved them
  // before it failed on the folder.
  await expect(change('ayu', 'move_to', [notes, outer], into)).rejects.toThrow(
    '409 A folder cannot be moved into itself',
  );
  expect(await names('ayu', 'list=myFiles')).toContain('Notes.txt');
  await change('ayu', 'move_to', [notes], into);
  expect(await names('ayu', `list=folder&parentID=${inner.entityID}`)).toContain('Notes.txt');
});

test('what is restored without its folder goes to the top, and after 30 days the trash is empty', async () => {
  const [folder, plan] = [await entry('ayu', 'March'), await entry('ayu', 'Shelf plan')];
  await change('ayu', 'trash', [plan]);
  await change('ayu', 'trash', [folder]);
  // "Front window.jpg" lies in March and vanishes from searches with it, without having been
  // thrown away itself.
  expect(await names('ayu', 'list=search&qSearch=front')).toEqual([]);
  await expect(change('ayu', 'move_to', [await entry('ayu', 'Notes')], { parentID: folder.entityID })).rejects.toThrow(
    '409 This folder is in the trash',
  );
  await change('ayu', 'restore', [plan]);
  expect(await names('ayu', 'list=myFiles')).toContain('Shelf plan.pdf');

  // This is 31 days after the reset time, just past the 30 days.
  await post(`${server.url}/_dev/clock`, { now: '2026-04-04T03:30:00Z' });
  expect(await names('ayu', 'list=trash')).toEqual([]);
  await expect(change('ayu', 'restore', [folder])).rejects.toThrow('404');
});

test('what was thrown away by itself outlives its folder, and is restored into it', async () => {
  const [folder, plan] = [await entry('ayu', 'March'), await entry('ayu', 'Shelf plan')];
  await change('ayu', 'trash', [plan]);
  await change('ayu', 'trash', [folder]);
  // The plan is named before its folder, yet must land inside it: where it goes may not depend on
  // the order of the ids.
  await change('ayu', 'restore', [plan, folder]);
  const inFolder = () => names('ayu', `list=folder&parentID=${folder.entityID}`);
  expect(await inFolder()).toEqual(['Front window.jpg', 'Shelf plan.pdf']);

  await change('ayu', 'trash', [plan]);
  await change('ayu', 'trash', [folder]);
  // Deletes the folder with "Front window.jpg", but not the plan, which was in the trash on its
  // own account. With its folder gone, the plan is restored to the top.
  await change('ayu', 'hard_delete', [folder]);
  expect(await names('ayu', 'list=trash')).toEqual(['Old menu.pdf', 'Shelf plan.pdf']);
  await change('ayu', 'restore', [plan]);
  expect(await names('ayu', 'list=myFiles')).toContain('Shelf plan.pdf');
  expect(await names('ayu', 'list=search&qSearch=front')).toEqual([]);
});

test('a name is found however its letters were written', async () => {
  const name = '위생 점검표';
  // NFD splits each Hangul syllable into its letters, so the stored name and the search differ in
  // code points. The second hit is an entry that was there before.
  await as('ayu', 'POST', '', { entityInfo: { [name.normalize('NFD')]: {} }, parentID: '' });
  expect(await names('ayu', `list=myFiles&qSearch=${encodeURIComponent('위생 점검')}`)).toHaveLength(2);
});

/**
 * All uploads here share this id, so the tests count on the reset between them, and Bram can try
 * to use the one Ayu began.
 */
const storageReferenceID = '7d0e4b52-6f0f-4f6c-9c56-1f3f4c3a9b10';
const content = 'abcdefghij';

async function begin(userID: string, fileSize = content.length): Promise<string> {
  const query = new URLSearchParams({
    fileName: 'a.pdf',
    fileType: 'application/pdf',
    fileSize: `${fileSize}`,
    storageReferenceID,
  });
  return (await as(userID, 'GET', `/resumableSignedUploadURL?${query}`))['a.pdf'];
}
const putPiece = async (address: string, start: number, end: number) => {
  // Content-Range includes its last byte while slice leaves out its end: 7 and 10 send "hij" as
  // bytes 7-9/10.
  const headers = { 'Content-Range': `bytes ${start}-${end - 1}/${content.length}` };
  return (await fetch(address, { method: 'PUT', body: content.slice(start, end), headers })).status;
};
const register = (userID: string): Promise<Entry[]> => {
  const file = {
    size: content.length,
    isFile: true,
    mimeType: 'application/pdf',
    isUploaded: true,
    storageReferenceID,
  };
  return as(userID, 'POST', '', { entityInfo: { 'a.pdf': file }, parentID: '' });
};

test('pieces come in any order, and the file is there once when all have arrived', async () => {
  const address = await begin('ayu');
  // These pieces add up to 3 + 4 + 4 = 11 bytes, more than the file's 10, but bytes 4 to 6 are
  // still missing. Adding up lengths would take the file for complete.
  expect([await putPiece(address, 7, 10), await putPiece(address, 0, 4), await putPiece(address, 0, 4)]).toEqual([
    308, 308, 308,
  ]);
  await expect(register('ayu')).rejects.toThrow('409 Not all of this file has arrived');
  expect(await putPiece(address, 4, 7)).toBe(200);
  await expect(register('bram')).rejects.toThrow('409');

  const [file] = await register('ayu');
  // The reply was lost, and the app asks again.
  expect((await register('ayu'))[0]!.entityID).toBe(file!.entityID);
  expect(await names('ayu', 'list=myFiles&qSearch=a.pdf')).toEqual(['a.pdf']);
  expect(await (await fetch(file!.signedURL)).text()).toBe(content);
  // Others know its id as soon as it is shared.
  await expect(begin('bram')).rejects.toThrow('409 This upload is taken');
});

test('a folder may have any name', async () => {
  // As the app writes it: in a literal, this name would mean something else.
  const entityInfo = JSON.parse('{ "__proto__": {} }');
  await as('ayu', 'POST', '', { entityInfo, parentID: '' });
  expect(await names('ayu', 'list=myFiles&qSearch=__proto__')).toEqual(['__proto__']);
});

test('an empty file is there after one piece, and can be fetched', async () => {
  const address = await begin('ayu', 0);
  await expect(register('ayu')).rejects.toThrow('409 Not all of this file has arrived');
  // An empty file has no first or last byte to name, so putPiece can't express it. The request is
  // needed all the same: until it comes, the file counts as not arrived.
  expect((await fetch(address, { method: 'PUT', headers: { 'Content-Range': 'bytes */0' } })).status).toBe(200);
  const [file] = await register('ayu');
  expect(file!.size).toBe(0);
  const reply = await fetch(file!.signedURL);
  expect([reply.status, await reply.text()]).toEqual([200, '']);
});

test('no file is taken that the organisation has no room for', async () => {
  await expect(begin('ayu', 100_000_001)).rejects.toThrow('400');
  const { organizations } = server.backend.data;
  organizations.put({ ...organizations.get('juniper-corner')!, storageSize: 0.02 });
  // This size is below the one refused with 400 above, so only the organisation's reduced storage
  // can be the reason.
  await expect(begin('ayu', 90_000_000)).rejects.toThrow('409 Your organisation has no room left for this file');
});

test('a folder is downloaded with all it holds, and samples are as long as their entries say', async () => {
  const folder = await entry('citra', 'Training');
  const { downloadURL } = await as('citra', 'POST', '/download', { entityIDs: [folder.entityID] });
  const zip = Buffer.from(await (await fetch(downloadURL)).arrayBuffer());
  // A zip keeps the names of its files uncompressed, so the path can be looked for in the raw
  // bytes.
  expect(zip.includes('Training for new colleagues/Videos/How to pull a shot.webm')).toBe(true);
  expect(zip.length).toBeGreaterThan(folder.size);
  await expect(as('nils', 'POST', '/download', { entityIDs: [folder.entityID] })).rejects.toThrow('404');

  // The samples are of different kinds, because makeContent reaches the wanted length in a
  // different way for each: a PDF is padded, a picture or video is drawn.
  for (const name of ['Store handbook', 'Front window', 'Tour of', 'Coffee of']) {
    const { signedURL, size } = await entry('ayu', name);
    expect((await (await fetch(signedURL)).arrayBuffer()).byteLength).toBe(size);
  }
});

test('the dashboard counts what the home page counts', async () => {
  const usage = await as('ayu', 'GET', '/tracker/juniper-corner');
  const { data: home } = await sendAs(server, 'ayu', 'GET', '/statistics/dashboard/home-page-metrics');
  // Both closeTo checks use two decimals, which allows a difference of less than 0.005: 0.7168
  // accepts 0.712 to 0.721, for example.
  expect(usage.totalAllowedStorageGB - usage.totalUsedStorageGB).toBeCloseTo(home.availableStorage);
  expect(usage.allocationPerEntity).toMatchObject({ trash: expect.closeTo(0.7168) });
  const { docs } = await as('ayu', 'GET', '/user/all?sortBy=usedStorage&sortType=desc');
  expect(docs[0]).toMatchObject({ displayName: 'Ayu Lestari', usedStorageGB: expect.closeTo(0.0242, 2) });
});
