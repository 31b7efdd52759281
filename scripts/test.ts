import { mkdir, readdir, readFile, rm } from 'node:fs/promises';
import path from 'node:path';

import { provideChromium } from './chromium';
import { commands, exitCode, root, runScript, start } from './processes';
import { builtApp } from './web-build';

const results = { units: 'test-results/units.json', journeys: 'test-results/journeys.json' };

function run(command: string, settings: string[], env = process.env) {
  return exitCode(start(process.execPath, [command, ...settings], { env, stdio: ['ignore', 'inherit', 'inherit'] }));
}

async function readResult(file: string) {
  return JSON.parse(await readFile(path.join(root, file), 'utf8'));
}

/** One closing line in the same words for each runner: people and CI both look for it. */
function printCount(name: string, passed: number, failed: number, skipped: number, tried = 0) {
  const more = [skipped && `, ${skipped} skipped`, tried && `, ${tried} only at the second try`].filter(Boolean);
  console.log(`${name}: ${passed} passed, ${failed} failed${more.join('')}`);
}

async function runUnits(patterns: string[]) {
  return run(commands.jest, [...patterns, '--passWithNoTests', '--json', `--outputFile=${results.units}`]);
}

runScript(async () => {
  const patterns = process.argv.slice(2);
  const journeys = (await readdir(path.join(root, 'e2e'))).filter(
    (file) =>
      file.endsWith('.spec.ts') && (!patterns.length || patterns.some((p) => path.join(root, 'e2e', file).match(p))),
  );
  await rm(path.join(root, 'test-results'), { recursive: true, force: true });
  await mkdir(path.join(root, 'test-results'));

  if (journeys.length) await provideChromium();
  const [unitsCode] = await Promise.all([runUnits(patterns), journeys.length && builtApp()]);
  const journeysCode = journeys.length ? await run(commands.playwright, ['test', ...patterns]) : 0;

  const units = await readResult(results.units);
  printCount(
    'units',
    units.numPassedTests,
    units.numFailedTests + units.numRuntimeErrorTestSuites,
    units.numPendingTests,
  );
  if (journeys.length) {
    const { stats } = await readResult(results.journeys);
    printCount('journeys', stats.expected + stats.flaky, stats.unexpected, stats.skipped, stats.flaky);
  }
  if (!units.numTotalTestSuites && !journeys.length) {
    console.error(`No test file matches ${patterns.join(' ')}.`);
    return 1;
  }
  return unitsCode || journeysCode;
});
