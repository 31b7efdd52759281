import crypto from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';

import { loadYoga, type Yoga } from 'yoga-layout/load';

import { type PhoneBuild, type Platform } from '../../scripts/phone-build';
import { createFiles } from './files';
import { createFonts } from './fonts';
import { createNetwork } from './network';
import { drawScreen } from './picture';
import { createScreen, type Found, type Wanted } from './screen';
import { createStorage } from './storage';
import { createTasks } from './tasks';
import { type View } from './view';
import { createViews } from './views';
import { startWorld } from './world';

/** In points, as all lengths here. */
export interface Hardware {
  width: number;
  height: number;
  scale: number;
  /** How much larger than usual the owner has all letters. */
  fontScale: number;
  /** What the system asks apps to leave free. */
  insets: { top: number; right: number; bottom: number; left: number };
  /** How much of the lower inset something really covers. */
  bar: number;
  /** The height of the keyboard, with the bar that it covers. */
  keyboard: number;
  position: { latitude: number; longitude: number };
}

/** What the phone's owner does when the system asks. */
export interface Owner {
  refuses: ('Camera' | 'Microphone' | 'Location')[];
  picks: 'a file' | 'nothing' | 'what is out of reach';
}

const systems = {
  // With the three buttons that many people prefer to gestures.
  android: { insets: { top: 24, right: 0, bottom: 48, left: 0 }, bar: 48 },
  ios: { insets: { top: 47, right: 0, bottom: 34, left: 0 }, bar: 13 },
};

export interface PhoneSettings {
  platform: Platform;
  build: PhoneBuild;
  /** What the phone keeps. Another phone with this folder is the same one, with the app started again. */
  folder: string;
  backend: string;
  hardware?: Partial<Hardware>;
}

const crashed = 'The app ended';

function createDevice({ platform, build, folder, backend, ...settings }: PhoneSettings, yoga: Yoga) {
  const hardware: Hardware = {
    width: 390,
    height: 844,
    scale: 3,
    fontScale: 1,
    ...systems[platform],
    keyboard: 336,
    position: { latitude: -6.2146, longitude: 106.8183 },
    ...settings.hardware,
  };
  const folders = { documents: '', cache: '' };
  for (const name of ['documents', 'cache'] as const) {
    mkdirSync(path.join(folder, name), { recursive: true });
    folders[name] = `${pathToFileURL(path.join(folder, name)).href}/`;
  }
  // Where each system shows people what they have downloaded.
  const downloads = path.join(folder, platform === 'android' ? 'shared/Download' : 'documents');
  mkdirSync(downloads, { recursive: true });
  /** What went wrong, beside what a journey looks at. */
  const failures: string[] = [];
  /** The checksum of each picture that native code made. */
  const pictures: string[] = [];
  /** The names of the files that other apps were given to show. */
  const handedOver: string[] = [];

  /** A file such as the camera or the gallery leaves in the cache. No two are the same. */
  function takePicture(name: string, size = 50_000) {
    const file = path.join(folder, 'cache', `${crypto.randomUUID()}-${name}`);
    const content = Buffer.concat([Buffer.from('ffd8ffe000104a464946', 'hex'), crypto.randomBytes(size)]);
    writeFileSync(file, content);
    pictures.push(crypto.createHash('sha256').update(content).digest('hex'));
    return { uri: pathToFileURL(file).href, width: 800, height: 600, fileSize: content.length };
  }

  const owner: Owner = { refuses: [], picks: 'a file' };
  const tasks = createTasks();
  const fonts = createFonts();
  const files = createFiles(platform, path.join(folder, 'shared'));
  return {
    ...{ platform, hardware, owner, folders, downloads, failures, pictures, handedOver, takePicture },
    ...{ tasks, fonts, files, crypto, Buffer },
    ...{ manifest: build.manifest, linkedModules: build.linkedModules },
    /** What happens in the middle of the next copy of a file. */
    moments: {} as { copying?: () => void },
    fail: (what: string) => void failures.push(what),
    /** An error that nothing caught. */
    crash: (what: string) => void failures.push(`${crashed}: ${what}`),
    storage: createStorage(folder),
    network: createNetwork(backend, tasks),
    views: createViews({ yoga, platform, hardware, fonts, tasks, files }),
  };
}
export type Device = ReturnType<typeof createDevice>;

/** A phone with the app open, and what a person does with it. */
export async function startPhone(settings: PhoneSettings) {
  const device = createDevice(settings, await loadYoga());
  const { platform, hardware, owner, tasks, network, storage, views, failures, pictures, handedOver } = device;
  const world = startWorld(device, settings.build.bundle);
  world.runApplication();
  const screen = createScreen(views, hardware.height);
  let keyboardHeight = 0;

  async function until<Result>(check: () => Result, expected: string, milliseconds = 30_000) {
    for (const end = Date.now() + milliseconds; ; await sleep(30)) {
      const found = check();
      if (found) return found;
      if (Date.now() < end && !failures.some((one) => one.startsWith(crashed))) continue;
      const said = screen.read().slice(-12).join(' / ');
      throw new Error([`expected ${expected}; the screen says: ${said}`, ...failures].join('\n'));
    }
  }
  const see = (wanted: Wanted, milliseconds?: number) => until(() => screen.find(wanted), String(wanted), milliseconds);

  /** Puts a finger down at the first of these places in a view, and moves it over the others. */
  async function touch(view: View, places: [number, number][]) {
    const { pageX, pageY, width, height } = views.boxOf(view);
    const tell = (type: string, [x, y]: [number, number], isDown: boolean) => {
      const [locationX, locationY] = [x * width, y * height];
      const place = { locationX, locationY, pageX: pageX + locationX, pageY: pageY + locationY };
      const finger = { ...place, identifier: 0, target: view.tag, force: 1, timestamp: tasks.now() };
      const touches = isDown ? [finger] : [];
      views.tell(views.newest(view), type, { ...finger, touches, targetTouches: touches, changedTouches: [finger] });
    };
    let last = places[0] ?? [0.5, 0.5];
    tell('topTouchStart', last, true);
    for (last of places.slice(1)) {
      await sleep(16);
      tell('topTouchMove', last, true);
    }
    await sleep(60);
    tell('topTouchEnd', last, false);
    await sleep(60);
  }

  async function focus(wanted: Wanted) {
    const { view } = await until(() => screen.findField(wanted), `a field ${wanted}`);
    views.focus(view);
    await sleep(30);
    return view;
  }

  /** With the events of each system (ReactRootView.java, RCTKeyboardObserver.mm). */
  async function showKeyboard(isShown: boolean) {
    const { width, height, keyboard, insets } = hardware;
    keyboardHeight = isShown ? keyboard : 0;
    // Android leaves out what the keyboard covers of the system's bar.
    const covered = platform === 'android' ? keyboard - insets.bottom : keyboard;
    const endCoordinates = { screenX: 0, screenY: height - keyboardHeight, width, height: isShown ? covered : 0 };
    if (platform === 'ios') views.giveWay(height - keyboardHeight);
    const change = isShown ? 'Show' : 'Hide';
    const onIphones = ['WillChangeFrame', `Will${change}`, 'DidChangeFrame'];
    for (const moment of [...(platform === 'ios' ? onIphones : []), `Did${change}`]) {
      world.tell(`keyboard${moment}`, { duration: 250, easing: 'keyboard', endCoordinates });
    }
    // Sheets give way in an animation.
    await sleep(600);
  }

  /** The system ends the app. */
  function kill() {
    tasks.end();
    network.cut();
    storage.save();
  }

  return {
    ...{ platform, hardware, owner, failures, pictures, handedOver, screen, until, see },
    async press(wanted: Wanted | Found) {
      const { view } = typeof wanted === 'object' && 'view' in wanted ? wanted : await see(wanted);
      await touch(view, [[0.5, 0.5]]);
    },
    /** Over the width of a view, or of the first one with this role: from 0, the left, to 1. */
    async drag(wanted: string | Found, from: number, to: number) {
      const { view } = typeof wanted === 'object' ? wanted : await until(() => screen.findRole(wanted), `a ${wanted}`);
      await touch(
        view,
        [from, (from + to) / 2, to].map((x) => [x, 0.5]),
      );
    },
    focus,
    async type(wanted: Wanted, text: string) {
      const view = await focus(wanted);
      const eventCount = (views.ownOf(view).eventCount ?? 0) + 1;
      views.setOwn(view, { text, eventCount });
      views.tell(views.newest(view), 'topChange', { target: view.tag, text, eventCount });
      await sleep(60);
    },
    /** By a link, as from a message or another app. */
    openLink: (route: string) => world.tell('url', { url: `tavelo://${route}` }),
    /** Android's own button. */
    back: () => world.tell('hardwareBackPress'),
    /** The gesture with which an iPhone's screen reader closes what lies on top. */
    async escape() {
      const { view } = await until(screen.findEscapable, 'something to close');
      views.tell(views.newest(view), 'topAccessibilityEscape', {});
    },
    /** Waits until the app neither draws nor waits for an answer. */
    async settle(milliseconds = 5000) {
      const end = Date.now() + milliseconds;
      for (let quiet = 0, before = -1; quiet < 3 && Date.now() < end; quiet++) {
        if (network.isWaiting() || views.commitCount() !== before) quiet = 0;
        before = views.commitCount();
        await sleep(40);
      }
    },
    /** The names of the files that the app has downloaded. */
    readDownloads() {
      const folder = path.join(device.downloads, 'Tavelo');
      return existsSync(folder) ? readdirSync(folder) : [];
    },
    setOnline: network.setOnline,
    isWaitingForAnswer: network.isWaiting,
    countModules: world.countModules,
    throwError: world.throwError,
    showKeyboard,
    /** A page for a browser. */
    draw: () => drawScreen(views, device.fonts, hardware, keyboardHeight),
    /** Home is pressed, or another app opened. */
    leave: () => world.tell('appStateDidChange', { app_state: 'background' }),
    /** Some time after `leave`, the system stops the app and cuts its connections. */
    freeze() {
      tasks.rest();
      network.cut();
    },
    /** The app is opened again after this time. */
    returnAfter(milliseconds: number) {
      tasks.wake(milliseconds);
      world.tell('appStateDidChange', { app_state: 'active' });
    },
    kill,
    /** In the middle of the next copy of a file, as of a photo that is being stored. */
    async killWhileCopying() {
      await new Promise<void>((resolve) => (device.moments.copying = resolve));
      kill();
    },
  };
}

export type Phone = Awaited<ReturnType<typeof startPhone>>;
