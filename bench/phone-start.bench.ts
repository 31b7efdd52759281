/*
 * Starts a yardstick app and the real app on a simulated phone for each platform, and prints how
 * many modules and how much source have run at several moments, also as multiples of the
 * yardstick. It counts code instead of time. The aim is printed for comparison and decides
 * nothing.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { startPhone } from '../phone/device/phone';
import { measureMoments, type Size } from '../phone/how-much-runs';
import { startBackend } from '../scripts/backend';
import { builtPhones, builtPhoneYardstick, platforms, readPhoneBuild } from '../scripts/phone-build';
import { runScript } from '../scripts/processes';

const aim = 1.5;

// Where the sample sites are.
process.env.TZ = 'Asia/Jakarta';

runScript(async () => {
  const folders = { app: await builtPhones(), yardstick: await builtPhoneYardstick() };
  const kept = await mkdtemp(path.join(tmpdir(), 'phone-'));

  for (const platform of platforms) {
    const backend = await startBackend({ data: '.data/bench.json', fresh: true });
    // Each platform and app gets a folder of its own below the temporary one, so no phone finds
    // what another has stored.
    const open = (name: keyof typeof folders) => {
      const build = readPhoneBuild(platform, folders[name]);
      return startPhone({ platform, build, folder: path.join(kept, platform, name), backend: backend.address });
    };
    const emptyApp = await open('yardstick');
    await emptyApp.see('Yardstick');
    // Counted once the yardstick's screen is there, so that everything needed to show it has run.
    const yardstick = emptyApp.countModules();
    const app = await open('app');
    const sizes: [string, Size][] = Object.entries(await measureMoments(app));

    console.log(
      `\nWhat has run on ${platform}: modules and kB of their source, and how many times the yardstick that is`,
    );
    for (const [moment, { modules, characters }] of [
      ['the router with one empty screen', yardstick] as const,
      ...sizes,
    ]) {
      const figures = [modules, Math.round(characters / 1000)].map((figure) => String(figure).padStart(6));
      // The yardstick divided by itself gives 1.00 in the first row; 600 modules against its 400
      // would give 1.50.
      const times = [modules / yardstick.modules, characters / yardstick.characters].map((one) => one.toFixed(2));
      console.log(`  ${moment.padEnd(34)}${[...figures, ...times].join('  ')}`);
    }
    for (const phone of [emptyApp, app]) phone.kill();
    await backend.stop();
  }
  console.log(`\nThe aim for the sign-in is ${aim} times the yardstick.`);
  await rm(kept, { recursive: true });
});
