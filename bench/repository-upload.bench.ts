/*
 * Compares uploading a 100 MB file through the app with sending the same amount from a bare page,
 * both over a line held to the same speed. In each turn the app uploads a fresh file and then the
 * bare page sends it in pieces to an address it got from the same back end. The fastest turn of
 * each side counts, and their ratio decides the result. Sign-in, file writing and fetching the
 * address stay outside the measured times.
 */
import { randomUUID } from 'node:crypto';
import { writeFile } from 'node:fs/promises';

import { chromium, type Page } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { button, openPage } from './audit-pages';

const limit = 1.2;
const turns = 3;
const size = 100_000_000;
const pieceSize = 5_242_880;
/**
 * 100 Mbit are 12,500,000 bytes a second, so the file needs at least 8 seconds on either side.
 */
const bytesPerSecond = 100_000_000 / 8;

/**
 * The limit belongs to the page whose session sets it, so each page needs its own call before the
 * first upload.
 */
async function limitLine(page: Page) {
  const session = await page.context().newCDPSession(page);
  const speed = { uploadThroughput: bytesPerSecond, downloadThroughput: bytesPerSecond };
  await session.send('Network.emulateNetworkConditions', { offline: false, latency: 0, ...speed });
}

const timeOf = async (work: () => Promise<unknown>) => {
  const begin = performance.now();
  await work();
  return (performance.now() - begin) / 1000;
};

/** From the choice of the file until it stands in the list. */
async function uploadInApp(page: Page, path: string, name: string) {
  await button(page, 'Add New').click();
  await button(page, 'File Upload').click();
  // The wait begins before the click, since the event could otherwise pass before anyone listens.
  const chooser = page.waitForEvent('filechooser');
  await button(page, 'Files').click();
  const picker = await chooser;
  return timeOf(async () => {
    await picker.setFiles(path);
    // The file alone takes 8 seconds at this speed, so the wait gets a generous end of its own.
    await button(page, `More: ${name}`).waitFor({ timeout: 120_000 });
  });
}

/** The same pieces, four at a time. It runs in the page, which knows nothing of the file around it. */
const sendPlainly = async ({ address, pieceSize }: { address: string; pieceSize: number }) => {
  const content = document.querySelector('input')!.files![0]!;
  const { size } = content;
  // One iterator for all four senders: each start is handed out once, to whichever sender is free.
  // 100,000,000 bytes in pieces of 5,242,880 make 20 starts.
  const starts = Array.from({ length: Math.ceil(size / pieceSize) }, (_, index) => index * pieceSize).values();
  const sendOneByOne = async () => {
    for (const start of starts) {
      const piece = content.slice(start, start + pieceSize);
      // The end is inclusive and comes from the piece's real size, as the last is shorter: it
      // starts at 99,614,720, has 385,280 bytes and ends at 99,999,999.
      const headers = { 'Content-Range': `bytes ${start}-${start + piece.size - 1}/${size}` };
      const { status } = await fetch(address, { method: 'PUT', body: piece, headers });
      // In a resumable upload 308 means that more pieces are expected, and 200 that the file is
      // complete.
      if (status !== 200 && status !== 308) throw new Error(`A piece was answered ${status}`);
    }
  };
  await Promise.all([1, 2, 3, 4].map(sendOneByOne));
};

runScript(async () => {
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const { address } = backend;
  const browser = await chromium.launch({ executablePath: await provideChromium(), args: quietly });

  const app = await openPage(browser);
  await sendSignIn(app, undefined, address);
  await app.waitForURL(/home-page/);
  await app.getByText('Repository', { exact: true }).click();
  await button(app, 'More: Notes.txt').waitFor();
  await limitLine(app);

  const plain = await openPage(browser);
  // A browser lets no other site send to this machine.
  await plain.route(`${address}/plain`, (route) =>
    route.fulfill({ contentType: 'text/html', body: '<!doctype html><input type="file">' }),
  );
  // Loaded from the back end's own address, so that the uploads go to the page's own origin.
  await plain.goto(`${address}/plain`);
  // Requests that the driver looks at take twice as long.
  await plain.unrouteAll();
  await limitLine(plain);

  const login = await fetch(`${address}/v1.0/users/v2/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ email: 'leader@demo.test', password: 'demo-password', appVersion: '2.0' }),
  });
  const { authorization } = (await login.json()).data;
  const getUploadAddress = async () => {
    // The reply lists addresses by file name, which is why the result is read from the key
    // "plain". A new reference ID goes with each request.
    const file = { fileName: 'plain', fileType: 'application/pdf', fileSize: `${size}` };
    const query = new URLSearchParams({ ...file, storageReferenceID: randomUUID() });
    const reply = await fetch(`${address}/v1.0/file-repo/resumableSignedUploadURL?${query}`, {
      headers: { Authorization: authorization },
    });
    return (await reply.json()).data.plain as string;
  };

  const times = { app: [] as number[], plain: [] as number[] };
  for (let turn = 0; turn < turns; turn++) {
    // A name of its own for each turn, so that the row waited for can't be one from an earlier
    // turn.
    const name = `large-${turn}.pdf`;
    const path = `.data/${name}`;
    await writeFile(path, Buffer.alloc(size));
    await app.bringToFront();
    times.app.push(await uploadInApp(app, path, name));
    const target = await getUploadAddress();
    // Whichever page is measured stands in front, because browsers slow down pages in the
    // background.
    await plain.bringToFront();
    await plain.locator('input').setInputFiles(path);
    times.plain.push(await timeOf(() => plain.evaluate(sendPlainly, { address: target, pieceSize })));
  }
  // Else they would lie on the disk until the next bench.
  await fetch(`${address}/_dev/reset`, { method: 'POST' });
  await Promise.all([browser.close(), backend.stop()]);

  // The minimum drops turns that something else on the machine held up.
  const [own, bare] = [Math.min(...times.app), Math.min(...times.plain)];
  console.log(`
100 MB at 100 Mbit/s (the fastest of ${turns}, taking turns)
  from the choice of the file to its row  ${own.toFixed(1)} s
  a bare script, four pieces at a time    ${bare.toFixed(1)} s
  ${(own / bare).toFixed(2)} times as long; the limit is ${limit}`);
  return own / bare <= limit ? 0 : 1;
});
