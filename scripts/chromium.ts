import { readFileSync, realpathSync, statSync } from 'node:fs';

import { chromium } from '@playwright/test';

import { Advice, capture, commands } from './processes';
import { isProgram, placesOf, provide } from './provide';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const macApps = ['/Applications/Google Chrome.app/Contents/MacOS/Google Chrome'];

/** With these, each new page of a browser loads two hundred scripts for its address bar, while the page is measured. */
const addressBar = ['WebUIOmniboxPopup', 'WebUIOmniboxAimPopup'];

/** What Playwright turns off. A browser takes only the last list that it is given. */
const offByDefault = [
  'AimEnabled',
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'LensOverlay',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PaintHolding',
  'PreconnectToSearch',
  'SuppressFullscreenFromUnfocusedView',
  'ThirdPartyStoragePartitioning',
];

/** Without these a browser under test works for itself all the time, and asks its maker's servers for updates. */
export const quietly = [
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  `--disable-features=${[...offByDefault, ...addressBar].join()}`,
];

/** A test picture instead of a camera, and no question whether the page may use it. */
export const fakeCamera = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];

/** Ubuntu's Chromium, which sees none of the journeys' folders, or a script that leads to it. */
function isSnap(file: string) {
  if (realpathSync(file) === '/usr/bin/snap') return true;
  return statSync(file).size < 10_000 && readFileSync(file, 'utf8').includes('/snap/');
}

/** The setting CHROMIUM, or the first browser found on this machine. */
const installedPath = () =>
  process.env.CHROMIUM || [...names.flatMap(placesOf), ...macApps].find((file) => isProgram(file) && !isSnap(file));

/** The browser that runs the journeys: an installed one, or else Playwright's own. */
export const chromiumPath = () => installedPath() ?? [chromium.executablePath()].find(isProgram);

/** Finds the browser, or gets it: where no package of it can be installed, Playwright's own goes into the home folder. */
export async function provideChromium(): Promise<string> {
  const browser = await provide({
    reason: 'The browser journeys need Chromium.',
    name: 'Chromium',
    packages: ['chromium'],
    download: [commands.playwright, 'install', '--no-shell', '--no-progress', 'chromium'],
    advice:
      "Install Google Chrome (www.google.com/chrome), or name a browser in the setting CHROMIUM. Ubuntu's own Chromium can't open the journeys' files.",
    find: chromiumPath,
  });
  // A download brings none of the system's libraries, and a Linux without a screen may lack them.
  if (process.platform === 'linux' && !installedPath()) {
    const { log } = await capture(browser, ['--version']);
    if (log.includes('shared libraries'))
      throw new Advice(`${log.trim()}\nInstall what Chromium needs: npx playwright install-deps chromium`);
  }
  return browser;
}
