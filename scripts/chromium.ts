import { accessSync, constants } from 'node:fs';
import path from 'node:path';

import { Advice, capture, withProgress } from './processes';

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

function isProgram(file: string) {
  try {
    accessSync(file, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The browser that runs the journeys: the setting CHROMIUM, or the first one found on this machine. */
export function chromiumPath(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? '').split(path.delimiter).filter(Boolean);
  const candidates = names.flatMap((name) => folders.map((folder) => path.join(folder, name)));
  return [...candidates, ...macApps].find(isProgram);
}

/** Finds the browser, or installs Debian's where that is possible without asking. */
export async function provideChromium(): Promise<string> {
  const found = chromiumPath();
  if (found) return found;
  const advice = 'The browser journeys need Chromium. Install it (Debian, Ubuntu: sudo apt-get install chromium).';
  if (process.getuid?.() !== 0 || !isProgram('/usr/bin/apt-get')) throw new Advice(advice);

  console.log("Installing Chromium from Debian's packages: a minute or so, once.");
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  for (const step of [['update'], ['install', '--yes', '--no-install-recommends', 'chromium']]) {
    const { code, log } = await withProgress('installing', capture('apt-get', ['-qq', ...step], { env }));
    if (code !== 0) throw new Advice(`${log}\n${advice}`);
  }
  const installed = chromiumPath();
  if (!installed) throw new Advice(advice);
  return installed;
}
