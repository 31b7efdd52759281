import { chromium } from '@playwright/test';

import { startBackend } from '../scripts/backend';
import { provideChromium, quietly } from '../scripts/chromium';
import { runScript } from '../scripts/processes';
import { sendSignIn } from '../scripts/sign-in';
import { builtApp } from '../scripts/web-build';
import { openPage } from './audit-pages';
import { typical } from './stopwatch';

const audits = 5;
const sections = 8;
const questionsEach = 25;
const rounds = 5;
/** How many times as long as the same requests in a plain script. */
const limit = 1.3;
const api = '/v1.0/schedules/lite';

const questionnaire = (at: number) => ({
  questionnaireID: `hall-${at}-1`,
  questionnaireIndexID: `hall-${at}`,
  title: `Hall ${at}`,
  questions: Array.from({ length: sections * questionsEach }, (_, place) => ({
    type: 'binary',
    content: `${place + 1}. Is place ${(place * 7919 + at * 104_729) % 100_003} clean, marked and free?`,
    category: `Aisle ${Math.floor(place / questionsEach)}`,
    answerRequired: true,
  })),
});

/** Notes when the app begins to prepare the audits, and when it says that it has. It runs in the page. */
const watch = (firstRequest: string) => {
  const measured = { begin: 0, end: 0 };
  Object.assign(window, { measured });
  const observer = new MutationObserver(() => {
    const [begin] = performance.getEntriesByType('resource').filter(({ name }) => name.includes(firstRequest));
    if (!begin || !document.body.innerText.includes('Updated')) return;
    observer.disconnect();
    Object.assign(measured, { begin: begin.startTime, end: performance.now() });
  });
  observer.observe(document, { subtree: true, childList: true, characterData: true });
};

/** The same requests, as early as each can be sent, with nothing done about the replies. It runs in the page. */
const fetchPlainly = async ({ ids, path, authorization }: { ids: string[]; path: string; authorization: string }) => {
  const get = async (what: string, id: string) =>
    (await fetch(`${path}/${what}/${id}`, { headers: { authorization }, cache: 'no-store' })).json();
  const begin = performance.now();
  await Promise.all(
    ids.flatMap((id) => [
      get('audit-members', id),
      get('audit-members', id),
      get('sections-progress', id).then(() => get('all-report-sections', id)),
    ]),
  );
  return performance.now() - begin;
};

runScript(async () => {
  const executablePath = await provideChromium();
  const backend = await startBackend({ web: await builtApp(), data: '.data/bench.json', fresh: true });
  const post = (path: string, body: object, headers = {}) =>
    fetch(backend.address + path, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', ...headers },
      body: JSON.stringify(body),
    }).then((reply) => reply.json());
  const browser = await chromium.launch({ executablePath, args: quietly });
  const page = await openPage(browser);
  let authorization = '';
  page.on('request', (request) => (authorization = request.headers().authorization ?? authorization));
  await sendSignIn(page, 'leader@demo.test', backend.address);
  await page.waitForURL(/home-page/);

  const today = new Date().toLocaleDateString('en-CA', { timeZone: 'Asia/Jakarta' });
  const ids: string[] = [];
  for (let at = 0; at < audits; at++) {
    const plan = { questionnaire: questionnaire(at), siteID: 'jakarta-cakung', userID: 'bram', members: ['citra'] };
    const { data: schedule } = await post('/_dev/audits', plan);
    const checkIn = {
      ...{ scheduleID: schedule.scheduleID, date: today, type: 'scheduled' },
      ...{ deviceTimeIn: new Date().toISOString(), coordinates: { latitude: -6.1664, longitude: 106.9364 } },
    };
    const { data, message } = await post(`${api}/team-audit-checkin`, checkIn, { authorization });
    if (!data) throw new Error(message);
    ids.push(data.reportID);
  }

  const times = { app: [] as number[], plain: [] as number[] };
  for (let round = 0; round < rounds; round++) {
    // A restart: the lists are fetched again, and so is all that belongs to them.
    await page.addInitScript(watch, 'audit-members');
    await page.goto(`${backend.address}/home/schedule`);
    const measured = await page.waitForFunction(() => {
      const { measured } = window as { measured?: { begin: number; end: number } };
      return measured?.end ? measured : undefined;
    });
    const { begin, end } = (await measured.jsonValue())!;
    times.app.push(end - begin);
    times.plain.push(await page.evaluate(fetchPlainly, { ids, path: api, authorization }));
  }
  await Promise.all([browser.close(), backend.stop()]);

  const [own, plain] = [typical(times.app), typical(times.plain)];
  console.log(`
Preparing ${audits} audits of teams with ${sections} sections of ${questionsEach} questions (lower quartiles of ${rounds})
  until the phone has them all     ${own.toFixed(0)} ms
  the same requests in a script    ${plain.toFixed(0)} ms
  ratio                            ${(own / plain).toFixed(2)} (at most ${limit})`);
  return own / plain <= limit ? 0 : 1;
});
