/*
 * Checks that the app stays as quick among 10,000 issues as among 100, and that its screens don't
 * ask for more than they need. Two back ends with different scenarios answer the same requests by
 * turns, and the ratio of their times is held against a limit. The larger one then serves a
 * browser, first for the return from an issue to the list, then for opening the details while
 * replies are held. Each comparison prints its figures and gives a verdict, and all three run even
 * if an earlier one fails.
 */
import { chromium, type Page } from '@playwright/test';

import { type RunningBackend, startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { addStopwatch, click, show, timed, typical } from './stopwatch';

const person = { email: 'leader@demo.test', password: 'demo-password', appVersion: '2.0' };
const rounds = 100;
/** How many times as long as among 100 issues anything may take among 10,000. */
const limit = 1.3;
const manyPages = 40;
const pageSize = 25;

type Send = (method: string, path: string, body?: object) => Promise<unknown>;

interface Issues {
  backend: RunningBackend;
  send: Send;
}

/** A back end with the issues of a scenario, and a person who asks it. */
async function openIssues(web: string, scenario: string): Promise<Issues> {
  // The scenario is part of the file name, so the two back ends that run at the same time don't
  // share their data.
  const backend = await startBackend({ web, data: `.data/bench-${scenario}.json`, fresh: true });
  // send reads this variable at each call, so the same function serves the sign-in without a token
  // and everything after it with one.
  let token = '';
  const send: Send = async (method, path, body) => {
    const reply = await fetch(backend.address + path, {
      method,
      headers: { 'Content-Type': 'application/json', Authorization: token },
      body: body && JSON.stringify(body),
    });
    const { data, message } = await reply.json();
    // Throwing keeps a refused request from entering the figures as a quick answer. The body is
    // read first, because the message comes from it.
    if (!reply.ok) throw new Error(`${path}: ${message}`);
    return data;
  };
  await send('POST', '/_dev/reset', { scenario });
  const signedIn = await send('POST', '/v1.0/users/v2/login', person);
  token = (signedIn as { authorization: string }).authorization;
  return { backend, send };
}

const list = `/v1.0/issues/issues/v2?sortBy=createdAt&sortType=desc&page=1&limit=${pageSize}&unreadStatus=true`;
/** Search and filter find a full page among 100 already. */
const actions: Record<string, (send: Send, round: number) => Promise<unknown>> = {
  'the list': (send) => send('GET', list),
  'a search': (send) => send('GET', `${list}&search=the`),
  'a filter': (send) => send('GET', `${list}&qStatus[0]=open&qFlag[0]=red`),
  'a change of status': (send, round) =>
    send('PUT', '/v1.0/issues/issues/update', {
      // It has been in progress from the beginning.
      issueID: 'sample-issue-6',
      version: 'v2',
      status: ['resolved', 'open', 'in-progress'][round % 3],
      triggerNotification: true,
    }),
};

async function compareAnswers(few: Issues, many: Issues): Promise<boolean> {
  console.log('\nFrom a request to its answer, among 100 and among 10,000 issues (lower quartiles, taking turns)');
  let isWithin = true;
  for (const [name, act] of Object.entries(actions)) {
    const times = [few, many].map(({ send }) => ({ send, all: [] as number[] }));
    for (let round = 0; round < rounds; round++) {
      // Few and many alternate within each round, so a slow spell of the machine falls on both
      // rather than on one.
      for (const { send, all } of times) {
        const start = performance.now();
        await act(send, round);
        all.push(performance.now() - start);
      }
    }
    const [ofFew, ofMany] = times.map(({ all }) => typical(all)) as [number, number];
    console.log(`  ${name.padEnd(20)} ${show(ofFew)} ${show(ofMany)}  ${(ofMany / ofFew).toFixed(2)} times as long`);
    // Once false it stays false, but the loop goes on and prints the remaining actions. With 10 ms
    // among few, 12.5 ms among many passes as 1.25 and 14 ms fails as 1.40.
    isWithin &&= ofMany / ofFew <= limit;
  }
  console.log(`  the limit is ${limit}`);
  return isWithin;
}

/**
 * The hyphen before and the space after the number keep 901 from matching 9010 or 1901.
 */
const card = (page: Page, number: number) => page.getByRole('button', { name: new RegExp(`-${number} `) });

/** Opens the issue and comes back to the list. Gives the time until its card is there again, and what was asked for. */
async function comeBack(page: Page, number: number) {
  await click(page, card(page, number));
  await page.getByRole('button', { name: 'High', exact: true }).waitFor();
  // The requests of the details have to be over before counting starts, so that what is counted
  // belongs to the way back.
  await page.waitForLoadState('networkidle');
  let requests = 0;
  page.on('request', (request) => (requests += Number(request.url().includes('/issues/v2?'))));
  const time = await timed(page, { is: 'shown', text: `JC-${number}` }, () =>
    click(page, page.getByRole('button', { name: 'Back', exact: true })),
  );
  // hover() waits until the card is visible, holds still and can be reached by the pointer. The
  // pause after it leaves time for late requests to be counted.
  await card(page, number).hover();
  await page.waitForTimeout(500);
  // Without this, the listener would stay on the page and go on counting into a call that has
  // already returned.
  page.removeAllListeners('request');
  return { time, requests };
}

async function scrollTo(page: Page, number: number, step: number): Promise<void> {
  // The wheel acts on whatever lies under the pointer, so the pointer has to be over the list
  // first.
  await page.mouse.move(200, 500);
  // isVisible() answers at once instead of waiting, so the loop scrolls a step, gives the list 100
  // ms to load and draw, and looks again.
  while (!(await card(page, number).isVisible())) {
    await page.mouse.wheel(0, step);
    await page.waitForTimeout(100);
  }
}

async function compareReturns({ backend }: Issues): Promise<boolean> {
  const browser = await chromium.launch({ executablePath: await provideChromium(), args: quietly });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await addStopwatch(page);
  await sendSignIn(page, 'auditor@demo.test', backend.address);
  await page.getByText('Issues', { exact: true }).first().click();

  const early = await comeBack(page, 10_000);
  // Counting down from 10,000 with 25 to a page, page 40 holds 9,025 to 9,001. This gives 9,010,
  // so all 40 pages must have been loaded to reach it.
  const last = 10_000 - manyPages * pageSize + 10;
  await scrollTo(page, last, 2_000);
  const late = await comeBack(page, last);
  await browser.close();

  console.log(`
Back from an issue to the list
  after one page         ${show(early.time)}, ${early.requests} requests for issues
  after ${manyPages} pages         ${show(late.time)}, ${late.requests} requests
  no more requests are allowed`);
  // The times are printed for the reader; the verdict rests on the number of requests, which may
  // not grow with the pages loaded.
  return late.requests <= early.requests;
}

/**
 * Long enough to stand out from the rest: if opening takes 100 ms besides, two requests in a row
 * make 700 ms against 400, a factor of 1.75, while two side by side stay near 1.
 */
const held = 300;

/** The details need an issue and the request for its approval: neither may wait for the other. */
async function compareDetails({ backend, send }: Issues): Promise<boolean> {
  const browser = await chromium.launch({ executablePath: await provideChromium(), args: quietly });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  await addStopwatch(page);
  await sendSignIn(page, 'member@demo.test', backend.address);
  await page.getByText('Issues', { exact: true }).first().click();

  const replies = ['/v1.0/issues/issues/v2/*', '/v1.0/issues/issueApproval/v2/*'];
  const times = { one: [] as number[], both: [] as number[] };
  for (let round = 0; round < 12; round++) {
    for (const which of ['one', 'both'] as const) {
      // "one" holds the issue alone, "both" holds its approval as well.
      for (const path of replies.slice(0, which === 'one' ? 1 : 2)) {
        await send('POST', '/_dev/faults', { method: 'GET', path, delayMs: held });
      }
      // Each issue is new to the phone.
      const number = 10_000 - 2 * round - Number(which === 'both');
      await scrollTo(page, number, 150);
      times[which].push(
        await timed(page, { is: 'shown', text: 'Request for Approval' }, () => click(page, card(page, number))),
      );
      // Lifts the delays before the next turn; otherwise the approval would still be held when
      // "one" is measured again.
      await send('DELETE', '/_dev/faults');
      await page.getByRole('button', { name: 'Back', exact: true }).click();
      await card(page, number).waitFor();
    }
  }
  await browser.close();
  const [one, both] = [typical(times.one), typical(times.both)];
  console.log(`
From a press on an issue to all of its details (lower quartiles, taking turns)
  the issue held for ${held} ms                  ${show(one)}
  the request for its approval held, too    ${show(both)}  ${(both / one).toFixed(2)} times as long; the limit is ${limit}`);
  return both / one <= limit;
}

runScript(async () => {
  const web = await builtApp();
  const few = await openIssues(web, 'few-issues');
  const many = await openIssues(web, 'issues');
  const results = [await compareAnswers(few, many), await compareReturns(many), await compareDetails(many)];
  await Promise.all([few.backend.stop(), many.backend.stop()]);
  return results.every(Boolean) ? 0 : 1;
});
