/*
 * Takes pictures of the web app's and the phone app's screens and lays them out on sheets, to be
 * looked at together. Routes come from the source files, and arguments narrow them down. One back
 * end serves the web pages, which a signed-out or a signed-in browser context opens one at a time;
 * paintPhones adds the phones' pictures in the same folder. The sheets come last, because they are
 * screenshots of an index.html that shows all these files.
 */
import { mkdir, rm, writeFile } from 'node:fs/promises';
import path from 'node:path';

import { type BrowserContext, chromium } from '@playwright/test';

import { startBackend } from './backend';
import { provideChromium, quietly } from './chromium';
import { paintPhones, type Picture } from './phone-screens';
import { root, runScript } from './processes';
import { readRoutes } from './routes';
import { sendSignIn } from './sign-in';
import { builtApp } from './web-build';

const folder = path.join(root, 'screens');
const phone = { width: 390, height: 844 };
const tablet = { width: 1024, height: 768 };
const alsoOnTablet = ['/login', '/home/home-page', '/home/schedule'];
const beforeSignIn = ['/login', '/forgot-password', '/account-activation'];
/** Where the sample sites are. */
const timezoneId = 'Asia/Jakarta';
// The browser's contexts get the zone as an option; this sets it for Node's own dates.
process.env.TZ = timezoneId;
const onOneSheet = 24;

interface PagePicture extends Picture {
  route: string;
}

async function takePicture(context: BrowserContext, address: string, { route, file, size }: PagePicture) {
  const page = await context.newPage();
  await page.setViewportSize(size);
  await page.goto(address + route);
  // A screen that stays blank is worth a picture too.
  await page
    .waitForFunction(() => document.getElementById('root')?.innerText.trim(), null, { timeout: 10_000 })
    .catch(() => console.log(`  ${route} stays blank`));
  // Text may be there before images and fonts are, so the picture waits for these too.
  await page.waitForLoadState('networkidle');
  await page.evaluate(() => document.fonts.ready);
  await page.screenshot({ path: path.join(folder, file), animations: 'disabled' });
  await page.close();
}

function contactSheet(pictures: Picture[]) {
  const sheets = [];
  // 50 pictures make three sheets, of 24, 24 and 2.
  for (let first = 0; first < pictures.length; first += onOneSheet) {
    // Pictures appear at half their size: a phone's 390 pixels become 195. Files are named without
    // a folder, as the page lies beside them.
    const figures = pictures
      .slice(first, first + onOneSheet)
      .map(
        ({ title, file, size }) =>
          `<figure style="width:${size.width / 2}px"><a href="${file}"><img src="${file}"></a>${title}</figure>`,
      );
    sheets.push(`<section>${figures.join('\n')}</section>`);
  }
  return `<!doctype html>
<meta charset="utf-8">
<title>Tavelo's screens</title>
<style>
  body { margin: 0; background: #ddd; font: 11px sans-serif; }
  section { display: flex; flex-wrap: wrap; gap: 10px; width: 1640px; padding: 10px; }
  figure { margin: 0; overflow-wrap: anywhere; }
  img { display: block; width: 100%; margin-bottom: 4px; }
</style>
${sheets.join('\n')}
`;
}

runScript(async () => {
  const patterns = process.argv.slice(2);
  // An argument matches anywhere in a route: "issues" picks both "/home/issues" and
  // "/issues/create". Without arguments all routes stay.
  const routes = readRoutes().filter((route) => !patterns.length || patterns.some((part) => route.includes(part)));
  const fileOf = (route: string) => route.slice(1).replaceAll('/', '-') || 'start';
  const pages: PagePicture[] = [
    ...routes.map((route) => ({ route, title: route, file: `${fileOf(route)}.png`, size: phone })),
    ...routes
      .filter((route) => alsoOnTablet.includes(route))
      .map((route) => ({ route, title: `${route} tablet`, file: `${fileOf(route)}-tablet.png`, size: tablet })),
  ];

  const executablePath = await provideChromium();
  const web = await builtApp();
  // Pictures of earlier runs go, also those of routes that this run leaves out.
  await rm(folder, { recursive: true, force: true });
  await mkdir(folder);
  const backend = await startBackend({ web, data: '.data/screens.json', fresh: true });
  const browser = await chromium.launch({ executablePath, args: quietly });

  // Contexts share no cookies or storage, so the pages for signing in can still be drawn after the
  // other context has signed in.
  const signedOut = await browser.newContext({ timezoneId });
  const signedIn = await browser.newContext({ timezoneId });
  const firstPage = await signedIn.newPage();
  await sendSignIn(firstPage, undefined, backend.address);
  // Arriving at a home page shows that the sign-in went through; only then may its page close.
  await firstPage.waitForURL('**/home/**');
  await firstPage.close();

  // The app works in one tab at a time.
  for (const picture of pages) {
    await takePicture(beforeSignIn.includes(picture.route) ? signedOut : signedIn, backend.address, picture);
  }
  const onPhones = {
    beforeSignIn: routes.filter((route) => beforeSignIn.includes(route)),
    afterSignIn: routes.filter((route) => !beforeSignIn.includes(route)),
  };
  const pictures = [...pages, ...(await paintPhones(browser, onPhones, folder))];

  const index = path.join(folder, 'index.html');
  await writeFile(index, contactSheet(pictures));
  const page = await browser.newPage();
  await page.goto(`file://${index}`);
  const sheets = await page.locator('section').all();
  for (const [number, sheet] of sheets.entries()) {
    await sheet.screenshot({ path: path.join(folder, `sheet-${number + 1}.png`) });
  }
  await browser.close();
  console.log(`${pictures.length} pictures in screens/: open index.html or sheet-1.png to sheet-${sheets.length}.png.`);
});
