/*
 * Draws the app's screens as phones show them and saves each as a PNG. paintPhones takes every
 * platform with every kind of phone, one pair after another. For each pair, paintPhone starts a
 * fresh back end and a phone, and a browser page only renders the HTML that this phone draws. The
 * list that comes back tells which file shows what.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { type Browser } from '@playwright/test';

import { bundledBackend } from '../phone/device/network';
import { type Phone, startPhone } from '../phone/device/phone';
import { signIn } from '../phone/steps';
import { startBackend } from './backend';
import { builtPhones, type Platform, platforms, readPhoneBuild } from './phone-build';

export interface Picture {
  title: string;
  file: string;
  size: { width: number; height: number };
}

interface Routes {
  beforeSignIn: string[];
  afterSignIn: string[];
}

const small = { width: 360, height: 640 };
const kinds = { usual: { width: 390, height: 844 }, small, 'large letters': { ...small, fontScale: 1.3 } };
type Kind = keyof typeof kinds;
const alsoWithLargeLetters = [
  '/login',
  '/home/home-page',
  '/home/schedule',
  '/home/inventory',
  '/home/issues',
  '/home/report',
  '/issues/create',
  '/issues/filter-option',
  '/settings',
];

/** Draws the screens of one phone, and those with a field a second time, with the keyboard. */
async function paintPhone(browser: Browser, platform: Platform, kind: Kind, routes: Routes, folder: string) {
  const hardware = kinds[kind];
  const size = { width: hardware.width, height: hardware.height };
  const backend = await startBackend({ data: `.data/screens-${platform}.json`, fresh: true });
  const page = await browser.newPage({ viewport: size });
  // The drawn HTML asks for things at the address that the bundle knows; this sends those requests
  // to the back end of this run.
  await page.route(`${bundledBackend}/**`, (route) =>
    route.continue({ url: route.request().url().replace(bundledBackend, backend.address) }),
  );
  const pictures: Picture[] = [];
  async function paint(phone: Phone, route: string, more = '') {
    // With "/home/issues", ios, "large letters" and "keyboard", the title is "/home/issues ios
    // large letters keyboard" and the file home-issues-ios-large-letters-keyboard.png. The usual
    // kind leaves no word in either.
    const details = [platform, kind !== 'usual' && kind, more].filter(Boolean);
    const title = [route, ...details].join(' ');
    const file = `${[route.slice(1) || 'start', ...details].join('-').replaceAll(/[/ ]/g, '-')}.png`;
    await page.setContent(phone.draw(), { waitUntil: 'load' });
    await page.evaluate(() => document.fonts.ready);
    await page.screenshot({ path: path.join(folder, file) });
    pictures.push({ title, file, size });
  }

  const home = await mkdtemp(path.join(tmpdir(), 'phone-'));
  const settings = { platform, build: readPhoneBuild(platform), folder: home, backend: backend.address };
  const phone = await startPhone({ ...settings, hardware });
  async function visit(all: string[]) {
    for (const route of all) {
      if (kind === 'large letters' && !alsoWithLargeLetters.includes(route)) continue;
      phone.openLink(route);
      await phone.settle();
      await paint(phone, route);
      // The empty pattern matches any text, so any field will do. A screen without one gets a
      // single picture.
      if (!phone.screen.findField(/(?:)/)) continue;
      await phone.focus(/(?:)/);
      await phone.showKeyboard(true);
      await paint(phone, route, 'keyboard');
      // The same phone goes on to the next route, whose first picture must be without the
      // keyboard.
      await phone.showKeyboard(false);
    }
  }
  await phone.see('Login');
  await visit(routes.beforeSignIn);
  // The visits left the phone on the last of their routes, and signing in needs the login screen.
  phone.openLink('/login');
  await phone.settle();
  await signIn(phone);
  await visit(routes.afterSignIn);

  // The phone ends before its folder and its back end go.
  phone.kill();
  await Promise.all([rm(home, { recursive: true }), page.close(), backend.stop()]);
  return pictures;
}

/**
 * What phones show, with the places of the system's bars and of the keyboard: on each system, also on a small phone, and
 * the main screens with large letters.
 */
export async function paintPhones(browser: Browser, routes: Routes, folder: string): Promise<Picture[]> {
  await builtPhones();
  const pictures = [];
  for (const platform of platforms) {
    for (const kind of Object.keys(kinds) as Kind[]) {
      pictures.push(...(await paintPhone(browser, platform, kind, routes, folder)));
    }
  }
  return pictures;
}
