import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { createInterface } from 'node:readline';

import { Advice, capture, end, start } from '../scripts/processes';
import { provideWebkit } from '../scripts/webkit';
import { expect, test as base } from './journey';

/** What the functions that run in the page leave there for each other. */
type PressedPage = typeof globalThis & { target?: Element; hasHit?: boolean };

/** Runs in the page. Gives the middle of the uppermost thing that has this name, or a line of it, and can be pressed. */
function findPlace(name: string): [x: number, y: number] {
  const things = [...document.querySelectorAll<HTMLInputElement>('button, [role=button], input, textarea')];
  const named = things.filter((one) => [one.ariaLabel, one.placeholder, ...one.innerText.split('\n')].includes(name));
  for (const one of named.reverse()) {
    one.scrollIntoView({ block: 'nearest' });
    const { x, y, width, height } = one.getBoundingClientRect();
    const place: [x: number, y: number] = [Math.round(x + width / 2), Math.round(y + height / 2)];
    const isDisabled = one.disabled || one.ariaDisabled === 'true';
    if (isDisabled || !one.contains(document.elementFromPoint(...place))) continue;
    (globalThis as PressedPage).target = one;
    return place;
  }
  throw new Error(`"${name}" isn't there, or something covers it`);
}

/** Runs in the page. A click that arrives when another thing has come to its place does nothing. */
function watchClick() {
  const page = globalThis as PressedPage;
  const { target } = page;
  const steps = ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click'];
  const follow = (event: Event) => {
    const hasHit = target!.contains(event.target as Element);
    if (!hasHit) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
    if (event.type !== 'click') return;
    page.hasHit = hasHit;
    steps.forEach((step) => removeEventListener(step, follow, true));
  };
  page.hasHit = undefined;
  steps.forEach((step) => addEventListener(step, follow, true));
}

/** Runs in the page, until the engine has cleared its memory. */
async function fillMemory() {
  const nextTurn = () => new Promise((resolve) => setTimeout(resolve));
  const unneeded = new WeakRef({});
  do {
    // Whoever looks at it keeps it for that turn.
    await nextTurn();
    Array.from({ length: 200_000 }, (_, place) => ({ place }));
    await nextTurn();
  } while (unneeded.deref());
}

/** While a page loads, it can't be asked. */
const eventually = (check: () => Promise<void>) => expect(check).toPass({ timeout: 30_000, intervals: [50] });

/** Starts a program that answers in lines. */
function startTalking(command: string, settings: string[], env = process.env) {
  const program = start(command, settings, { env, stdio: 'pipe' });
  const log: string[] = [];
  createInterface({ input: program.stderr! }).on('line', (line) => log.push(line));
  const lines = createInterface({ input: program.stdout! })[Symbol.asyncIterator]();
  const nextLine = async () => {
    const { value, done } = await lines.next();
    if (done) throw new Error(`${command} has ended.\n${log.join('\n')}`);
    return value;
  };
  return { program, log, nextLine };
}

/** A window of WebKit on a screen of its own, with a real mouse and keyboard. It keeps its data in the folder. */
async function openWebkit(folder: string) {
  // It takes a free number, tells it, and ends after its last window.
  const screen = startTalking('Xvfb', ['-displayfd', '1', '-terminate', '-screen', '0', '390x844x24']);
  const env = {
    ...process.env,
    DISPLAY: `:${await screen.nextLine()}`,
    GDK_BACKEND: 'x11',
    // Otherwise a session would be started, and stay.
    DBUS_SESSION_BUS_ADDRESS: 'disabled:',
    // Where the sample sites are.
    TZ: 'Asia/Jakarta',
  };
  const window = startTalking('gjs', ['-m', path.join(__dirname, 'webkit-window.mjs'), folder], env);

  async function order(name: string, value?: unknown) {
    window.program.stdin!.write(`${JSON.stringify({ name, value })}\n`);
    const reply = JSON.parse(await window.nextLine());
    if (reply.error) throw new Error(reply.error);
    return reply.value;
  }
  const run = <Values extends unknown[], Result>(
    work: (...values: Values) => Result,
    ...values: Values
  ): Promise<Awaited<Result>> => order('run', `return (${work})(...${JSON.stringify(values)})`);
  const input = (...settings: string[]) => capture('xdotool', settings, { env });

  const page = {
    /** What the page and the engine say. */
    log: window.log,

    /** As somebody who types an address. */
    open: (address: string): Promise<void> => order('open', address),

    /** Waits until the page that was left has begun anew. */
    async goBack() {
      await order('goBack');
      const howItBegan = () => (performance.getEntriesByType('navigation')[0] as PerformanceNavigationTiming).type;
      await eventually(async () => expect(await run(howItBegan)).not.toBe('navigate'));
    },

    /** Waits until the thing rests. */
    async press(name: string) {
      let place: number[] = [];
      await eventually(async () => {
        const before = place;
        place = await run(findPlace, name);
        expect(place, `"${name}" rests`).toEqual(before);
        await run(watchClick);
        await input('mousemove', ...place.map(String), 'click', '1');
        let hasHit: boolean | null = null;
        await eventually(async () => {
          hasHit = await run(() => (globalThis as PressedPage).hasHit ?? null);
          expect(hasHit, `a click on "${name}" arrives`).not.toBeNull();
        });
        expect(hasHit, `a click hits "${name}"`).toBe(true);
      });
    },

    async type(field: string, text: string) {
      await page.press(field);
      await input('type', text);
      // The keys wait in a row of their own, and a click would overtake them.
      await page.expectValue(field, text);
    },

    /** Chooses a file so slowly that the engine clears its memory meanwhile. */
    async chooseSlowly(file: string) {
      await eventually(async () => expect(await order('isChoosing')).toBe(true));
      await run(fillMemory);
      await order('choose', file);
    },

    /** Something that can be pressed. */
    expectThing: (name: string) => eventually(async () => void (await run(findPlace, name))),

    async expectText(text: string) {
      await eventually(async () => expect(await run(() => document.body.innerText)).toContain(text));
    },

    async expectValue(field: string, value: string) {
      const valueOf = (name: string) =>
        [...document.querySelectorAll<HTMLInputElement>('input, textarea')].find((one) =>
          [one.ariaLabel, one.placeholder].includes(name),
        )?.value;
      await eventually(async () => expect(await run(valueOf, field)).toBe(value));
    },

    /** For whoever looks for the reason of a failure. */
    async describe(picture: string, text: string) {
      await order('takePicture', picture);
      await writeFile(text, [await run(() => document.body.innerText), ...window.log].join('\n'));
    },

    async close() {
      await end(window.program);
      await end(screen.program);
    },
  };
  return page;
}

interface WebkitFixtures {
  isInstalled: void;
  webkit: Awaited<ReturnType<typeof openWebkit>>;
}

export const test = base.extend<WebkitFixtures>({
  isInstalled: [
    async ({}, provide, testInfo) => {
      await provideWebkit().catch((error) => {
        if (process.env.CI || !(error instanceof Advice)) throw error;
        testInfo.annotations.push({ type: 'left out', description: error.message });
        testInfo.skip();
      });
      await provide();
    },
    // The installation takes its time.
    { timeout: 0 },
  ],
  webkit: async ({ isInstalled: _ }, provide, testInfo) => {
    const folder = await mkdtemp(path.join(tmpdir(), 'webkit-'));
    const page = await openWebkit(folder);
    try {
      await provide(page);
      if (testInfo.status !== testInfo.expectedStatus) {
        await page.describe(testInfo.outputPath('page.png'), testInfo.outputPath('page.txt'));
      }
    } finally {
      await page.close();
      await rm(folder, { recursive: true });
    }
  },
  // In place of Chromium's, which isn't started then.
  failOnErrors: async ({ webkit }, provide) => {
    await provide();
    const errors = webkit.log.filter((line) => /CONSOLE (JS )?ERROR/.test(line));
    expect(errors, 'errors in the page').toEqual([]);
  },
});
