import { type Href as RouterHref, router, useNavigationContainerRef } from 'expo-router';
import { atom } from 'jotai';

import { fetchScreen } from '@/platform/screen-scripts';
import { within } from '@/services/api/patience';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { rootStateStore } from '@/services/stores/root-state-store';
import { queryWithLists } from '@/services/text';

import { type Href, hrefText } from './href';

/** No hook but by name: it reads what the router holds, so it works outside components as well. */
const getContainer = useNavigationContainerRef;

/** The screens that lie over each other, the one in front last. The router keeps them inside a route of its own. */
const getScreens = () => getContainer()?.current?.getRootState()?.routes[0]?.state?.routes ?? [];

/** The path and the parameters of the screen in front. */
export function getFrontScreen() {
  const { name = '', params = {} } = getScreens().at(-1) ?? {};
  return { path: `/${name}`.replace(/\/index$/, ''), params: params as Record<string, unknown> };
}

/** The path of what the home area shows, also beneath other screens. */
function getHomePath() {
  const home = getScreens().find(({ name }) => name === 'home')?.state;
  return `/home/${home?.routes[home.index ?? 0]?.name}`;
}

/**
 * Calls `leave` once, when the home area shows another screen than the one at this path. A component can't tell: it also goes
 * in offline mode, and may be drawn anew.
 */
export function onceHomeLeaves(path: string, leave: () => void) {
  const stop = getContainer()?.current?.addListener('state', () => {
    if (getHomePath() === path) return;
    stop?.();
    leave();
  });
}

/** The parameters of the screen at this path, if it is open, in front or beneath others. */
export function getOpenScreen(path: string): Record<string, string> | undefined {
  const screen = getScreens().findLast(({ name }) => `/${name}` === path);
  return screen && { ...(screen.params as Record<string, string>) };
}

/** Milliseconds. A line that is there but brings nothing must not hold up the person. */
const PATIENCE = 10_000;

type AwaitedScreen = { state: 'coming' } | { state: 'missing'; retry: () => void };

/** The next screen, as long as it can't be drawn. The old one stays meanwhile. */
export const awaitedScreenAtom = atom<AwaitedScreen | undefined>(undefined);

/** Screens that wait for their scripts, and open in the order in which they were asked for. */
let openings: { address: string; open: () => void; fetching: Promise<unknown> | undefined }[] = [];

function whenThere(address: string, open: () => void) {
  const fetching = fetchScreen(address.replace(/[?#].*/, ''));
  if (!fetching && openings.length === 0) {
    rootStateStore.set(awaitedScreenAtom, undefined);
    open();
    return;
  }
  // Its turn tells of a failure.
  fetching?.catch(() => undefined);
  openings.push({ address, open, fetching });
  if (openings.length === 1) void openInOrder();
}

async function openInOrder() {
  rootStateStore.set(awaitedScreenAtom, { state: 'coming' });
  while (openings[0]) {
    try {
      await within(PATIENCE, Promise.resolve(openings[0].fetching));
    } catch (error) {
      observabilitySentry.logError(error);
      const missing = openings;
      const retry = () => missing.forEach(({ address, open }) => whenThere(address, open));
      openings = [];
      rootStateStore.set(awaitedScreenAtom, { state: 'missing', retry });
      return;
    }
    openings.shift()!.open();
  }
  rootStateStore.set(awaitedScreenAtom, undefined);
}

/** Whether the screen is there, or on its way as the last one. Then a push was an impatient second press. */
function isOpened(address: string): boolean {
  const last = openings.at(-1);
  if (last) return address === last.address;
  const { path, params } = getFrontScreen();
  return address === [path, queryWithLists(params)].filter(Boolean).join('?');
}

/** `replaceAll` also closes what lies beneath the screen in front. */
type Way = 'push' | 'replace' | 'replaceAll' | 'dismissTo';

/**
 * The home area is there once: from outside, every way to one of its screens goes back to it. After a reload in a
 * browser it isn't there, and takes the place of all screens: one that stayed beneath would live on.
 */
export function move(how: Way, href: Href) {
  const address = hrefText(href);
  if (how === 'push' && isOpened(address)) return;
  whenThere(address, () => open(how, address as RouterHref));
}

function open(how: Way, address: RouterHref) {
  const screens = getScreens();
  const isWayBack = String(address).startsWith('/home/') && screens.at(-1)?.name !== 'home';
  if (isWayBack && screens.some(({ name }) => name === 'home')) {
    router.dismissTo(address);
  } else if (!isWayBack && how !== 'replaceAll') {
    router[how](address);
  } else {
    if (router.canDismiss()) router.dismissAll();
    router.replace(address);
  }
}

/** Opens a screen over the one in front, at once. */
export const openScreen = (href: Href) => move('push', href);

/**
 * Closes the screens that lie over the one at this address. What the home area shows stays as it was, if the address
 * has no query. A screen that isn't open takes the place of the one in front, or opens over it with `push`.
 */
export function returnTo(href: Href, otherwise: 'replace' | 'push' = 'replace') {
  const [path, query] = hrefText(href).split('?');
  const screens = getScreens();
  if (!query && path === getHomePath()) {
    if (screens.length > 1) router.dismissAll();
    return;
  }
  const isOpen = screens.some(({ name }) => `/${name}` === path || `/${name}` === `${path}/index`);
  move(isOpen ? 'dismissTo' : otherwise, href);
}
