/*
 * Scrolls the app's gallery and a bare React page with the same thumbnails by turns, and sets the
 * app's figures beside those of the bare page, so that the speed of the machine largely cancels
 * out. Both run in one browser against one back end. After the scrolling come the way back from
 * the viewer, one large group of pictures, and steps through the viewer while replies are held.
 * The way back needs the list scrolled far down, and the delay has to come last because nothing
 * here takes it away again. The result is 0 when every limit holds, otherwise 1.
 */
import { chromium, type CDPSession, type Page } from '@playwright/test';
import type * as React from 'react';
import type * as ReactDOM from 'react-dom/client';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { button, openPage, plainPage } from './audit-pages';
import { show, slowDown, typical } from './stopwatch';

const slowdown = 4;
const pictures = 3_000;
const tilesPerRow = 3;
const tileSize = 129.5;
/**
 * A tile and a gap of one point, 130.5 in all. The plain grid uses it as the width of a column
 * too, and takes the point off again for the picture.
 */
const rowHeight = tileSize + 1;
/** What the app's menus leave of the window. */
const screenHeight = 532;
const screensPerSecond = 3;
/** The way is gone in portions, taking turns: whatever else this machine does strikes both. */
const portions = 10;
/**
 * 3,000 pictures make 1,000 rows, so a portion is 100 rows or 13,050 points. At three screens
 * (1,596 points) a second it takes about 8 seconds.
 */
const portion = (pictures / tilesPerRow / portions) * rowHeight;

/**
 * The highest factors that still pass. Growth compares the last portion with the first, screens
 * bounds the tiles in the document by the height of the window, and the others compare the app
 * with the plain page.
 */
const limits = { scrolling: 2, waiting: 1.3, growth: 1.2, next: 1.3, screens: 3 };

/**
 * Handed to showPlainly as data, because that function works inside the page and can't reach the
 * constants above.
 */
interface Plain {
  thumbnails: string[];
  originals: string[];
  tilesPerRow: number;
  rowHeight: number;
  screenHeight: number;
}

/** The same thumbnails in a grid that holds only the rows in view, and above it one picture that steps on. */
const showPlainly = (
  { createElement, useState }: typeof React,
  { createRoot }: typeof ReactDOM,
  { thumbnails, originals, tilesPerRow, rowHeight, screenHeight }: Plain,
) => {
  const Grid = () => {
    const [top, setTop] = useState(0);
    // The first tile of the topmost row still in view. At a scrollTop of 300, floor(300 / 130.5)
    // gives row 2, so the grid begins with tile 6.
    const first = Math.floor(top / rowHeight) * tilesPerRow;
    // A screen holds 4.08 rows, rounded up to 5, and one more makes up for the row cut off at the
    // top. That gives 18 tiles, or fewer at the end of the list, where slice stops.
    const shown = thumbnails.slice(first, first + (Math.ceil(screenHeight / rowHeight) + 1) * tilesPerRow);
    const tiles = shown.map((src, index) => {
      const place = first + index;
      const style = {
        position: 'absolute' as const,
        top: Math.floor(place / tilesPerRow) * rowHeight,
        left: (place % tilesPerRow) * rowHeight,
        width: rowHeight - 1,
        height: rowHeight - 1,
        objectFit: 'cover' as const,
      };
      // The key is the place in the whole list, so a tile that stays in view keeps its element and
      // its loaded picture while other rows come and go.
      return createElement('img', { key: place, src, style });
    });
    return createElement(
      'div',
      {
        style: { height: screenHeight, overflow: 'auto' },
        onScroll: ({ currentTarget }: { currentTarget: HTMLElement }) => setTop(currentTarget.scrollTop),
      },
      createElement(
        'div',
        { style: { position: 'relative', height: (thumbnails.length / tilesPerRow) * rowHeight } },
        ...tiles,
      ),
    );
  };
  const Viewer = () => {
    const [index, setIndex] = useState(0);
    // Each render asks for the picture after the current one, so a press on "Next" finds it loaded
    // or at least on its way.
    new Image().src = originals[index + 1]!;
    return createElement(
      'div',
      null,
      createElement('img', { key: index, src: originals[index], style: { width: 100 } }),
      createElement('button', { onClick: () => setIndex(index + 1) }, 'Next'),
    );
  };
  createRoot(document.getElementById('root')!).render(
    createElement('div', null, createElement(Grid), createElement(Viewer)),
  );
};

interface Measured {
  page: Page;
  session: CDPSession;
}

async function measured(page: Page): Promise<Measured> {
  const session = await page.context().newCDPSession(page);
  // With threadTicks, durations count the processor time of the thread instead of the time on the
  // clock, so waiting for replies doesn't enter them.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  return { page, session };
}

/** Milliseconds that the page's own thread has worked. */
async function workOf({ session }: Measured): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics');
  // TaskDuration is a running total in seconds, so callers subtract two readings: 1.20 before and
  // 1.45 after make 250 ms.
  return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
}

/**
 * A negative yDistance scrolls down, and the promise resolves when the gesture has ended. Without
 * a fling nothing rolls on afterwards, so the work read next belongs to exactly this distance.
 */
const scroll = ({ session }: Measured, distance: number, speed = screensPerSecond * screenHeight) =>
  session.send('Input.synthesizeScrollGesture', {
    x: 190,
    y: 400,
    yDistance: -distance,
    speed: Math.round(speed),
    preventFling: true,
    gestureSourceType: 'mouse',
  });

/** Milliseconds until every tile in view has its picture. */
const waitForPictures = ({ page }: Measured) =>
  page.evaluate(async (least) => {
    const begin = performance.now();
    const isReady = () => {
      // Thumbnails are told from originals by the height in their address, which works for both
      // pages. Tiles wholly outside the band from 210 to 500 points don't count.
      const inView = [...document.querySelectorAll<HTMLImageElement>('img[src*="?h="]')].filter((image) => {
        const { top, bottom } = image.getBoundingClientRect();
        return bottom > 210 && top < 500;
      });
      // The least number is needed because every() is true for an empty list. A broken picture
      // counts as complete too, but it has no natural width.
      return inView.length >= least && inView.every(({ complete, naturalWidth }) => complete && naturalWidth > 0);
    };
    // Looks once per frame, so the time is exact to about a frame, and close to zero when
    // everything is there already.
    while (!isReady()) await new Promise(requestAnimationFrame);
    return performance.now() - begin;
  }, tilesPerRow * 2);

/** How far down its list is, in points. */
const placeOf = ({ page }: Measured) =>
  page.evaluate(() => Math.max(...Array.from(document.querySelectorAll('div'), ({ scrollTop }) => scrollTop)));

const countTiles = ({ page }: Measured) => page.locator('img[src*="?h="]').count();

/** Milliseconds from the press on "Next" until another picture is there in full. */
const stepOn = ({ page }: Measured) =>
  page.evaluate(async () => {
    const isFull = ({ src, complete, naturalWidth }: HTMLImageElement) =>
      src.includes('/report/') && !src.includes('?h=') && complete && naturalWidth > 0;
    // Those that are loaded ahead don't show.
    const getFull = () =>
      [...document.images]
        .filter((image) => isFull(image) && !image.closest('[aria-hidden="true"]'))
        .map(({ src }) => src);
    // Pictures that are already there in full must not end the wait, so their addresses are noted
    // before the press.
    const before = new Set(getFull());
    const next = [...document.querySelectorAll('button')].find((one) =>
      [one.textContent, one.getAttribute('aria-label')].includes('Next'),
    )!;
    const begin = performance.now();
    next.click();
    // While the next picture loads, there may be no full one at all; every() is then true and the
    // wait goes on.
    while (getFull().every((src) => before.has(src))) await new Promise(requestAnimationFrame);
    return performance.now() - begin;
  });

/**
 * Returns once a first thumbnail is visible, so callers can scroll at once. The notice is closed
 * at the gallery's own path; "/home/gallery-listing?" doesn't match, because the question mark
 * comes later.
 */
async function openApp(page: Page, address: string, path: string) {
  await page.goto(address + path);
  const notice = button(page, 'Got it!');
  if (path.startsWith('/home/gallery?')) await notice.click();
  await page.locator('img[src*="?h="]').first().waitFor();
}

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const { address } = backend;
  const post = (path: string, body: object) =>
    fetch(address + path, {
      method: 'POST',
      body: JSON.stringify(body),
      headers: { 'Content-Type': 'application/json' },
    });
  await post('/_dev/reset', { scenario: 'gallery' });
  const browser = await chromium.launch({ executablePath, args: quietly });

  const days = 'startDate=2020-01-01&endDate=2099-12-31';
  const app = await measured(await openPage(browser));
  await sendSignIn(app.page, undefined, address);
  await app.page.waitForURL(/home-page/);
  const token = (
    await (
      await post('/v1.0/users/v2/login', { email: 'leader@demo.test', password: 'demo-password', appVersion: '2.0' })
    ).json()
  ).data;
  const thumbnails: string[] = [];
  const originals: string[] = [];
  // Reads pages of 100 until 3,000 thumbnails are collected, which takes 30 full pages. The
  // scenario has to hold at least that many.
  for (let page = 1; thumbnails.length < pictures; page++) {
    const reply = await fetch(`${address}/v1.0/gallery/gallery/filter?groupBy=all&${days}&limit=100&page=${page}`, {
      headers: { Authorization: token.authorization },
    });
    for (const { attachmentPath, attachmentType } of (await reply.json()).data.results) {
      thumbnails.push(`${address}/${attachmentPath}?h=${tileSize}%&${tileSize}%&q=60`);
      // The viewer of the plain page steps through images alone, as the app does later with
      // "type=image".
      if (attachmentType === 'image') originals.push(`${address}/${attachmentPath}`);
    }
  }

  const plain = await measured(await openPage(browser));
  const body = plainPage<Plain>(showPlainly, { thumbnails, originals, tilesPerRow, rowHeight, screenHeight });
  // A browser lets no other site read from this machine.
  await plain.page.context().route(`${address}/plain`, (route) => route.fulfill({ contentType: 'text/html', body }));
  await plain.page.goto(`${address}/plain`);
  await openApp(app.page, address, `/home/gallery?${days}`);

  const pages = { app, plain };
  const work = { app: [] as number[], plain: [] as number[] };
  const waits = { app: [] as number[], plain: [] as number[] };
  let mostTiles = 0;
  for (let turn = 0; turn < portions; turn++) {
    for (const name of ['app', 'plain'] as const) {
      // A page in the background may get no frames, so each one comes to the front for its turn.
      await pages[name].page.bringToFront();
      await slowDown(pages[name].page, slowdown);
      const before = await workOf(pages[name]);
      await scroll(pages[name], portion);
      // The work is read before the wait for the pictures, so that the frames spent polling for
      // them don't count as scrolling.
      work[name].push((await workOf(pages[name])) - before);
      waits[name].push(await waitForPictures(pages[name]));
      await slowDown(pages[name].page, 1);
    }
    mostTiles = Math.max(mostTiles, await countTiles(app));
  }

  // One that waits for its next page goes less far, and works less.
  const ways = [(await placeOf(app)) / (await placeOf(plain))];

  // Back from the viewer, the list stands where it was, and asks for nothing.
  await app.page.bringToFront();
  const getPlace = () =>
    app.page.evaluate(() => document.elementFromPoint(60, 400)?.closest('button, [role]')?.getAttribute('aria-label'));
  // The label of the tile under a fixed point stands for the scroll position. The click goes to
  // the same point, and the label is read there again after the return.
  const place = await getPlace();
  await app.page.mouse.click(60, 400);
  await app.page.waitForURL(/gallery\/detail/);
  const requests: string[] = [];
  // Listening starts when the viewer is already open, so the requests of the scrolling before it
  // aren't counted.
  app.page.on('request', (request) => request.url().includes('/v1.0/gallery') && requests.push(request.url()));
  await button(app.page, 'Back').click();
  await app.page.waitForURL(/home\/gallery/);
  await app.page.waitForTimeout(500);
  const isBack = (await getPlace()) === place && requests.length === 0;

  // One group of nearly as many.
  await openApp(app.page, address, `/home/gallery-listing?${days}&groupBy=categories&search=incident&title=Categories`);
  const group: number[] = [];
  for (let turn = 0; turn < portions - 1; turn++) {
    // The first and the last of the nine portions are measured. Those between just cover the way,
    // ten screens a second at full processor speed, in about 2.5 seconds each instead of 8.
    const isMeasured = turn === 0 || turn === portions - 2;
    await slowDown(app.page, isMeasured ? slowdown : 1);
    const before = await workOf(app);
    await scroll(app, portion, isMeasured ? undefined : 10 * screenHeight);
    if (isMeasured) group.push((await workOf(app)) - before);
    await waitForPictures(app);
  }
  await slowDown(app.page, 1);
  // There is no plain page beside this list, so its place is compared with the distance asked for:
  // 9 times 13,050, or 117,450 points.
  ways.push((await placeOf(app)) / (portion * (portions - 1)));

  await openApp(app.page, address, `/home/gallery?${days}&type=image`);
  await app.page.locator('[role="button"][aria-label^="Image"]').first().click();
  await button(app.page, 'Next').waitFor();
  // Set after the viewer has opened. From here on, a picture that is requested only at the press
  // costs at least 300 ms, while one loaded ahead can show in the next frame.
  await post('/_dev/faults', { method: '*', path: '/*', delayMs: 300 });
  const steps = { app: [] as number[], plain: [] as number[] };
  for (let step = 0; step < 16; step++) {
    for (const name of ['app', 'plain'] as const) {
      await pages[name].page.bringToFront();
      // As long as somebody looks at a picture.
      await pages[name].page.waitForTimeout(1_000);
      steps[name].push(await stepOn(pages[name]));
    }
  }
  await Promise.all([browser.close(), backend.stop()]);

  /** Nobody sees less than a frame. */
  const seen = (times: number[]) => Math.max(16, typical(times));
  const sum = (values: number[]) => values.reduce((all, value) => all + value, 0);
  // The tiles as rows, divided by the 4.08 rows of a screen: 18 tiles are 6 rows or 1.47 screens,
  // and the limit of 3 allows 36 tiles.
  const screens = mostTiles / tilesPerRow / (screenHeight / rowHeight);
  const judge = (what: string, factor: number, limit: number) => {
    console.log(`  ${what.padEnd(66)}${factor.toFixed(2)}, the limit is ${limit}`);
    return factor <= limit;
  };
  console.log(`
Scrolling through ${pictures} pictures, ${screensPerSecond} screens a second, the processor slowed ${slowdown} times (taking turns)
                                   Tavelo  plain page
  processor time                 ${show(sum(work.app))}${show(sum(work.plain))}
  until the last pictures        ${show(typical(waits.app))}${show(typical(waits.plain))}
  the next picture in the viewer ${show(typical(steps.app))}${show(typical(steps.plain))}`);
  // The array calls judge for each figure before anything is decided, so all of them are printed
  // even when the first fails.
  const verdicts = [
    judge('processor time, times the plain page', sum(work.app) / sum(work.plain), limits.scrolling),
    judge('until the last pictures, times the plain page', seen(waits.app) / seen(waits.plain), limits.waiting),
    judge('the last tenth beside the first', work.app.at(-1)! / work.app[0]!, limits.growth),
    judge('the same where one group has them all', group[1]! / group[0]!, limits.growth),
    judge('the next picture, times the plain page', seen(steps.app) / seen(steps.plain), limits.next),
    judge('tiles that the page holds, in screens', screens, limits.screens),
  ];
  console.log(
    `  back from the viewer: ${isBack ? 'the same place, no request' : `another place, or ${requests.length} requests`}`,
  );
  // A list that stopped early did less work and would look fast. Of the 117,450 points in the
  // group, about 2,350 or 18 rows may be missing.
  const isWholeWay = Math.min(...ways) > 0.98;
  console.log(`  the lists went ${isWholeWay ? 'the whole way' : `only a part of the way: ${ways.join(', ')}`}`);
  return verdicts.every(Boolean) && isBack && isWholeWay ? 0 : 1;
});
