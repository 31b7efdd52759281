import { chromium, type Page } from '@playwright/test';

import { type RunningBackend, startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { show, typical } from './stopwatch';

/** How many times as long as an early page a late one may take from its reply to its rows. */
const limit = 1.2;
const early = { from: 2, to: 11 };
const late = { from: 40, to: 49 };
const notificationPages = 20;

/** Runs in the page: notes when the reply with a page arrives, and when the list has grown by its rows. */
const installWatch = () => {
  const times: Record<string, number> = {};
  const heightOf = () => Math.max(...[...document.querySelectorAll('div')].map((one) => one.scrollHeight));
  const { open } = XMLHttpRequest.prototype;
  XMLHttpRequest.prototype.open = function (this: XMLHttpRequest, ...request: unknown[]) {
    const page = /summary\/v3.*[?&]page=(\d+)/.exec(String(request[1]))?.[1];
    if (page) {
      // Before the app hears of it.
      this.addEventListener('readystatechange', () => {
        if (this.readyState !== 4) return;
        const [begin, height] = [performance.now(), heightOf()];
        // Not by frames: up to the next one may pass as long as the work itself takes.
        const observer = new MutationObserver(() => {
          if (heightOf() <= height) return;
          times[page] = performance.now() - begin;
          observer.disconnect();
        });
        observer.observe(document, { subtree: true, childList: true, attributes: true });
      });
    }
    return (open as (...all: unknown[]) => void).apply(this, request);
  };
  Object.assign(window, { pageTimes: times });
};

const timesOf = (page: Page) =>
  page.evaluate(() => (window as never as { pageTimes: Record<string, number> }).pageTimes);

/** Scrolls until this page is there. Gives how far the row in the middle of the screen moved as pages arrived. */
async function loadUntil(page: Page, number: number): Promise<number> {
  let moved = 0;
  const middle = () =>
    page.evaluate(() => {
      const row = document.elementFromPoint(150, 500)?.closest('[style*="position"]');
      return { text: row?.textContent, top: row?.getBoundingClientRect().top ?? 0 };
    });
  for (let last = 0; last < number; last = Math.max(0, ...Object.keys(await timesOf(page)).map(Number))) {
    await page.mouse.wheel(0, 900);
    // A reply takes longer than the scrolling, so that only its rows could move the others.
    await page.waitForTimeout(300);
    const before = await middle();
    await page.waitForTimeout(400);
    const after = await middle();
    if (before.text === after.text) moved = Math.max(moved, Math.abs(after.top - before.top));
    else moved = Infinity;
  }
  return moved;
}

async function comparePages(page: Page): Promise<boolean> {
  await page.getByText('Reports', { exact: true }).click();
  await page.getByTestId('report-download-btn').first().waitFor();
  await page.mouse.move(200, 500);
  const moved = await loadUntil(page, late.to);
  const times = await timesOf(page);
  const typicalOf = ({ from, to }: typeof early) =>
    typical(Object.entries(times).flatMap(([number, time]) => (+number >= from && +number <= to ? [time] : [])));
  const [first, last] = [typicalOf(early), typicalOf(late)];
  console.log(`
From a page's reply to its drawn rows (lower quartiles)
  pages ${early.from} to ${early.to}          ${show(first)}
  pages ${late.from} to ${late.to}         ${show(last)}
  ${(last / first).toFixed(2)} times as long; the limit is ${limit}
  rows in view moved by at most ${moved.toFixed(1)} points; the limit is 1`);
  return last / first <= limit && moved <= 1;
}

/** Opens an issue from the notifications and comes back. Gives how often the list was asked for. */
async function comeBack(page: Page): Promise<number> {
  let requests = 0;
  const count = (request: { url: () => string }) => {
    requests += Number(request.url().includes('notification-events?'));
  };
  page.on('request', count);
  await page.mouse.click(200, 500);
  await page.waitForURL(/issues\/details/);
  await page.goBack();
  await page.waitForTimeout(2_000);
  page.off('request', count);
  return requests;
}

async function compareReturns(page: Page, { address }: RunningBackend): Promise<boolean> {
  await page.goto(`${address}/notification/notification-list`);
  await page.getByText('Is The Group Head Clean?').first().waitFor();
  const afterOne = await comeBack(page);
  let pages = 1;
  page.on('response', (response) => {
    const number = Number(/notification-events\?.*\bpage=(\d+)/.exec(response.url())?.[1]);
    pages = Math.max(pages, number || 0);
  });
  await page.mouse.move(200, 500);
  while (pages < notificationPages) {
    await page.mouse.wheel(0, 900);
    await page.waitForTimeout(50);
  }
  await page.waitForTimeout(500);
  const afterMany = await comeBack(page);
  console.log(`
Back from an issue to the notifications
  after 1 page      ${afterOne} requests
  after ${notificationPages} pages    ${afterMany} requests
  no more requests are allowed`);
  return afterMany <= afterOne;
}

runScript(async () => {
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench-reports.json', fresh: true });
  const post = (route: string, body: object) =>
    fetch(`${backend.address}/_dev/${route}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
    });
  await post('reset', { scenario: 'reports' });
  await post('faults', { method: 'GET', path: '/v1.0/reports/lite/summary/v3', delayMs: 400 });
  const browser = await chromium.launch({ executablePath: await provideChromium(), args: quietly });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 }, timezoneId: 'Asia/Jakarta' });
  // The compiler of this file names functions by a helper that pages don't have.
  await page.addInitScript('globalThis.__name = (named) => named');
  await page.addInitScript(installWatch);
  await sendSignIn(page, undefined, backend.address);
  await page.waitForURL(/home-page/);
  const results = [await comparePages(page), await compareReturns(page, backend)];
  await Promise.all([browser.close(), backend.stop()]);
  return results.every(Boolean) ? 0 : 1;
});
