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

/** The browser that runs the journeys: the setting CHROMIUM, or the first one found on this machine. */
export function chromiumPath(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  return [...names.flatMap(placesOf), ...macApps].find(isProgram);
}

/** Finds the browser, or installs it. */
export const provideChromium = () =>
  provide({
    reason: 'The browser journeys need Chromium.',
    name: 'Chromium',
    packages: ['chromium'],
    find: chromiumPath,
  });
