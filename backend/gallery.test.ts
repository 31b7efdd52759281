/*
 * Asks a running server for its gallery over HTTP and checks grouping, filters, search, the zip
 * download and who may have which picture. Records come through `get` and the zip through
 * `download`, both as "ayu" unless a test names somebody else. The server is started once and
 * keeps its data from test to test: the audit submitted in the second test stays, and so does the
 * clock that it sets three days ahead. A report that is lent to another organisation is therefore
 * put back at the end of its test.
 */
import { unzipSync } from 'fflate';

import { type Question } from '@/domain/question';

import { type RunningServer } from './server';
import { ownIssueFacts, post, sendAs, start, tokenOf, uploadAs } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});

interface Row {
  id: string;
  siteID: string;
  siteName: string;
  submittedDate: string;
  attachmentPath: string;
  attachmentType: string;
  fileSize: number;
  question: string;
  issueID: string;
  signedUrl: string;
  /**
   * Set where a row stands for a whole day, year or site; missing where it is a single picture.
   */
  noOfAttachments?: number;
}

/**
 * The query is all that follows the path, so a bare picture id works as well as "filter?…". A
 * refusal rejects with its status, which the tests match as text.
 */
const get = async (query: string, userID = 'ayu') =>
  (await sendAs(server, userID, 'GET', `/gallery/gallery/${query}`)).data;

/** Everything, page after page. */
async function getGroups(query: string): Promise<[key: string, rows: Row[]][]> {
  // `totalPages` starts at 1, so that the first page is asked for in any case; from then on the
  // reply sets the end of the loop. A group that is split between two pages is joined again under
  // its key.
  const groups = new Map<string, Row[]>();
  for (let page = 1, totalPages = 1; page <= totalPages; page++) {
    const reply = await get(`filter?${query}&page=${page}&limit=30`);
    totalPages = reply.totalPages;
    // Without a grouping the results are a plain list, which goes under the single key "all". Keys
    // such as "2026-03-04" keep the order of the reply, while object keys that are whole numbers,
    // such as years, come out in ascending order.
    for (const [key, rows] of Object.entries<Row[]>(
      Array.isArray(reply.results) ? { all: reply.results } : reply.results,
    ))
      groups.set(key, [...(groups.get(key) ?? []), ...rows]);
  }
  return [...groups];
}

/**
 * A row without a number adds 0, so a grouping that forgot its numbers would miss the expected
 * total.
 */
const sum = (rows: Row[]) => rows.reduce((total, { noOfAttachments = 0 }) => total + noOfAttachments, 0);

/**
 * The download takes a token of its own, fetched first for the same person. The bare response is
 * returned, so that a test can look at a refusal or a broken body too.
 */
async function download(query: string, userID = 'ayu') {
  const authorization = (await sendAs(server, userID, 'GET', '/auth/retrieve-jwt?token=mine')).data;
  return fetch(`${server.url}/gallery/download?${query}`, { headers: { authorization } });
}

test('every grouping holds each picture once, whatever page it is on', async () => {
  const [[, all = []] = []] = await getGroups('groupBy=all');
  // More than 200 at 30 a page means at least seven pages, so the joining of pages is really put
  // to use.
  expect(all.length).toBeGreaterThan(200);
  expect(new Set(all.map(({ id }) => id)).size).toBe(all.length);
  // The dates are text from the year down to the minute, so sorting them as text sorts them by
  // time. Pictures of the same minute may stand in any order here.
  expect(all.map(({ submittedDate }) => submittedDate)).toEqual(
    all
      .map((row) => row.submittedDate)
      .sort()
      .reverse(),
  );

  const days = await getGroups('groupBy=days');
  // Comparing the ids in their order shows both that no picture is lost between pages and that
  // grouping by day leaves the newest first.
  expect(days.flatMap(([, rows]) => rows.map(({ id }) => id))).toEqual(all.map(({ id }) => id));
  expect(days.every(([day, rows]) => rows.every(({ submittedDate }) => submittedDate.startsWith(day)))).toBe(true);

  const sites = await getGroups('groupBy=sites');
  // Two sites share this name. They make one group, with a row for each site.
  const [, twoOfOneName = []] = sites.find(([name]) => name === 'Corner Shop Riverside') ?? [];
  expect(twoOfOneName.map(({ siteID }) => siteID).sort()).toEqual(['bangkok-riverside', 'phnom-penh-riverside']);
  const ofOne = await getGroups('groupBy=all&siteID[0]=bangkok-riverside');
  // The number on a site's row has to be what the filter finds for that site alone.
  expect(ofOne[0]?.[1]).toHaveLength(
    twoOfOneName.find(({ siteID }) => siteID === 'bangkok-riverside')!.noOfAttachments!,
  );

  // Here each row stands for several pictures, so the numbers are added up instead of the rows
  // being counted.
  for (const groupBy of ['months', 'years', 'sites']) {
    const groups = await getGroups(`groupBy=${groupBy}`);
    expect(sum(groups.flatMap(([, rows]) => rows))).toBe(all.length);
  }
});

test('a submitted audit stands first, with its follow-ups, its issue and the clock of the organisation', async () => {
  const { backend } = server;
  const folder = 'report/juniper-corner/jakarta-sudirman/photo/0mm_9';
  for (const [name, type] of [
    ['1.jpg', 'image/jpeg'],
    ['2.mp4', 'video/mp4'],
    ['3.jpg', 'image/jpeg'],
    ['4.pdf', 'application/pdf'],
  ] as const) {
    // The content is stored under the bare name and the record points there by `key`, while
    // reports and issues know the file by `path`. "content of 1.jpg" has 16 characters, hence the
    // size.
    await backend.files.write(name, Buffer.from(`content of ${name}`));
    const owner = { organizationID: 'juniper-corner', userID: 'ayu', metadata: {}, downloadToken: '', checksum: '' };
    const times = { createdAt: '', updatedAt: '' };
    backend.data.storedFiles.put({ ...owner, ...times, path: `${folder}/${name}`, key: name, type, size: 16 });
  }
  // An open question keeps its text in `comment`; that text is what the gallery is expected to
  // show as the answer.
  const followUp: Partial<Question> = {
    type: 'open',
    content: 'Why?',
    answer: 'open-ended',
    comment: 'It rained',
    photos: [`${folder}/3.jpg`],
  };
  // Five files are named and three should appear: "never-arrived.jpg" has no stored record, and
  // "4.pdf" is a document. The follow-up hangs on "red-flag", the answer given here.
  const questions = [
    {
      type: 'binary',
      content: 'Is the till clean?',
      category: 'Till',
      answer: 'red-flag',
      isConditional: true,
      photos: [`${folder}/1.jpg`, `${folder}/never-arrived.jpg`],
      videos: [`${folder}/2.mp4`],
      documents: [`${folder}/4.pdf`],
      conditionalQuestion: { conditions: { 'red-flag': [followUp] } },
    },
  ] as unknown as Question[];
  const [sample] = backend.data.reports.all().filter(({ status }) => status === 'complete');
  // 23:30 in Jakarta is still the day before in London.
  const now = `${new Date(Date.now() + 3 * 86_400_000).toISOString().slice(0, 10)}T16:30:00.000Z`;
  // The clock has to be set before today's count is asked for below, as the report is submitted on
  // that later day.
  backend.setClock(new Date(now));
  const issue = backend.data.issues.all()[0]!;
  // The issue has the same photo as the report, which should give one record that belongs to both.
  backend.data.issues.put({
    ...issue,
    issueID: 'till',
    attachments: [`${folder}/1.jpg`],
    questionText: 'Is the till clean?',
  });
  backend.data.reports.put({ ...sample!, reportID: '0mm_9', datetimeSubmitted: now, questions });

  const { results } = await get('filter?groupBy=all');
  const names = results.slice(0, 4).map(({ attachmentPath }: Row) => attachmentPath.split('/').at(-1));
  // All three have the same minute, so their order is that of the report: photos, then videos,
  // then the follow-up.
  expect(names.slice(0, 3)).toEqual(['1.jpg', '2.mp4', '3.jpg']);
  expect(results[0]).toMatchObject({ submittedDate: `${now.slice(0, 10)} 23:30`, issueID: 'till', fileSize: 16 });
  expect(results[2].answer).toBe('It rained');
  // Fetched without any header, as the address itself is signed.
  expect(await (await fetch(results[1].signedUrl)).text()).toBe('content of 2.mp4');
  const { data } = await sendAs(server, 'ayu', 'GET', '/statistics/dashboard/home-page-metrics');
  expect(data.todaysGalleryCount).toBe(3);

  const today = now.slice(0, 10);
  const count = async (query: string) => (await get(`filter?startDate=${today}&${query}`)).results.length;
  expect(await count('type[0]=video')).toBe(1);
  // The photo that the report shares with the issue counts for either source.
  expect(await count('source[0]=issue')).toBe(1);
  // Both sources together give the three pictures once each, and an empty auditor narrows nothing.
  expect(await count('source[0]=issue&source[1]=report&auditors[0]=')).toBe(3);
  expect(await count('auditors[0]=citra')).toBe(0);

  const found = await get(`search?search=TILL&startDate=${today}`);
  // The photo and the video of the main question match by question and by category; the follow-up
  // "Why?" has neither. The issue's id is "till", but its number is what is searched, so that
  // count is 0.
  expect([found.questionMatchCount, found.categoryMatchCount, found.issueMatchCount]).toEqual([2, 2, 0]);
  const { results: groups } = await get(`filter?groupBy=questions&search=till&startDate=${today}`);
  expect(Object.keys(groups)).toEqual(['Is the till clean?']);

  // What was sent may hold what zip files are made of.
  const archive = await download(`ids[0]=${results[0].id}&ids[1]=${results[1].id}`);
  const files = unzipSync(new Uint8Array(await archive.arrayBuffer()));
  const texts = Object.entries(files).map(([name, content]) => [name, Buffer.from(content).toString()]);
  const site = results[0].siteName;
  // The zip has a folder named after the site, and holds the two chosen files without the third.
  expect(texts).toEqual(['1.jpg', '2.mp4'].map((name) => [`${site}/${name}`, `content of ${name}`]));
});

test('a sample picture is the same everywhere, as large as its record says', async () => {
  const { results } = await get('filter?groupBy=all&type[0]=video&siteID[0]=lisboa-baixa');
  const [video] = results as Row[];
  const [content] = Object.values(
    unzipSync(new Uint8Array(await (await download(`ids[0]=${video!.id}`)).arrayBuffer())),
  );
  const shown = await (await fetch(`${server.url}/${video!.attachmentPath}`)).arrayBuffer();
  // The zip and the plain address have to give the same bytes, and the next check ties their
  // length to the size in the record.
  expect(Buffer.compare(content!, Buffer.from(shown))).toBe(0);
  expect(content).toHaveLength(video!.fileSize);
  // With a size in its address even a video answers with a still picture.
  const thumbnail = await fetch(`${server.url}/${video!.attachmentPath}?h=64.5%&64.5%&q=60`);
  expect(thumbnail.headers.get('content-type')).toBe('image/webp');
});

test('a photo that comes with a new issue is shown like one of a report', async () => {
  const attachments = [await uploadAs(server, 'ayu', 'leak.jpg', 'image/jpeg')];
  // The end date comes from the server's clock, which an earlier test has moved away from the real
  // one.
  await sendAs(server, 'ayu', 'POST', '/issues/issues/create/v2', {
    ...ownIssueFacts,
    category: 'tasks',
    questionText: 'The roof leaks',
    priorityV2: 'p0',
    attachments,
    endDate: server.backend.now().toISOString(),
  });
  const { results } = await get('filter?groupBy=all&source[0]=issue');
  const { attachmentPath } = results.find(({ question }: Row) => question === 'The roof leaks');
  // Asked for with or without a size, an uploaded photo gives back the content that was sent.
  for (const size of ['', '?h=64.5%&64.5%&q=60']) {
    expect(await (await fetch(`${server.url}/${attachmentPath}${size}`)).text()).toBe('leak.jpg');
  }
});

test('nobody sees, finds or saves a picture of another organisation', async () => {
  const { results } = await get('filter?groupBy=all');
  expect((await get('filter?groupBy=all', 'nils')).results).toEqual([]);
  expect((await get('search?search=a', 'nils')).questionMatchCount).toBe(0);
  // A foreign picture is answered like one that doesn't exist. The next line shows that the id
  // itself is good.
  await expect(get(results[0].id, 'nils')).rejects.toThrow('404');
  expect((await get(results[0].id)).id).toBe(results[0].id);
  expect((await download(`ids[0]=${results[0].id}&sites[0]=${results[0].siteID}`, 'nils')).status).toBe(404);
  const authorization = await tokenOf(server, 'ayu');
  const address = `${server.url}/gallery/download?ids[0]=${results[0].id}`;
  // The token of the session doesn't open the download; that takes the one from "retrieve-jwt".
  expect((await fetch(address, { headers: { authorization } })).status).toBe(401);

  // A report that was stored before its files were checked.
  const { data } = server.backend;
  const [report] = data.reports.all().filter(({ status }) => status === 'complete');
  const questions = [{ type: 'open', photos: [results[0].attachmentPath] }] as Question[];
  // The report now belongs to the other organisation, but its photo's path doesn't, so the gallery
  // leaves the photo out.
  data.reports.put({ ...report!, organizationID: 'harbour-lane', questions });
  expect((await get('filter?groupBy=all', 'nils')).results).toEqual([]);
  data.reports.put(report!);
});

test('who has signed out saves no more pictures', async () => {
  const access = { authorization: await tokenOf(server, 'ayu') };
  // The token is fetched once and kept, unlike in `download`, so that the very same one is tried
  // before and after signing out.
  const { data: authorization } = await (
    await fetch(`${server.url}/v1.0/auth/retrieve-jwt?token=mine`, { headers: access })
  ).json();
  const save = async () =>
    (await fetch(`${server.url}/gallery/download?sites[0]=lisboa-baixa`, { headers: { authorization } })).status;
  expect(await save()).toBe(200);
  await post(`${server.url}/v1.0/users/logout`, {}, access);
  expect(await save()).toBe(401);
});

test('a reply can be made to break off in its middle', async () => {
  // The fault is used up by one request, which lets the last download of this test come through
  // whole.
  await post(`${server.url}/_dev/faults`, { method: 'GET', path: '/gallery/download', times: 1, drop: 'middle' });
  const response = await download('sites[0]=lisboa-baixa');
  // The status has gone out before the break, so only reading the body shows that something is
  // missing.
  expect(response.status).toBe(200);
  await expect(response.arrayBuffer()).rejects.toThrow();
  expect((await (await download('sites[0]=lisboa-baixa')).arrayBuffer()).byteLength).toBeGreaterThan(200_000);
});
