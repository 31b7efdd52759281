/*
 * Runs the unit tests and those browser and phone journeys that fit the patterns from the command
 * line, then prints a count for each kind that ran. Which journeys fit is found out first, since
 * that decides whether Chromium and the builds are needed. Unit tests run while the apps are
 * built, and journeys start after both. The counts come from files in test-results, which is
 * emptied beforehand so that no earlier result is counted.
 */
import { mkdir, readdir, readFile, rm } from 'node:fs/promises';
import path from 'node:path';

import { provideChromium } from './chromium';
import { builtPhones } from './phone-build';
import { commands, exitCode, root, runScript, start } from './processes';
import { builtApp } from './web-build';

/**
 * Jest gets its path as an option below. Playwright is told nothing of the other two, so its
 * reports have to arrive under these same names.
 */
const results = {
  units: 'test-results/units.json',
  journeys: 'test-results/journeys.json',
  phones: 'test-results/phones.json',
};

function run(command: string, settings: string[], env = process.env) {
  return exitCode(start(process.execPath, [command, ...settings], { env, stdio: ['ignore', 'inherit', 'inherit'] }));
}

async function readResult(file: string) {
  return JSON.parse(await readFile(path.join(root, file), 'utf8'));
}

/** One closing line in the same words for each runner: people and CI both look for it. */
function printCount(name: string, passed: number, failed: number, skipped: number) {
  console.log(`${name}: ${passed} passed, ${failed} failed${skipped ? `, ${skipped} skipped` : ''}`);
}

async function runUnits(patterns: string[]) {
  // A pattern may fit journeys only, and without --passWithNoTests Jest would then fail the whole
  // run.
  return run(commands.jest, [...patterns, '--passWithNoTests', '--json', `--outputFile=${results.units}`]);
}

/** Whether `npm test` shall run any journey of this folder. */
async function hasJourneys(folder: string, patterns: string[]) {
  const files = (await readdir(path.join(root, folder))).filter((file) => file.endsWith('.spec.ts'));
  // `match` reads a pattern as a regular expression and searches the full path, so "phone" fits
  // all files of that folder.
  return files.some((file) => !patterns.length || patterns.some((p) => path.join(root, folder, file).match(p)));
}

/** A journey that can't run on this machine has one called "left out", with the reason. */
interface Annotation {
  type: string;
  description?: string;
}

interface Suite {
  suites?: Suite[];
  specs: { title: string; file: string; tests: { status: string; annotations: Annotation[] }[] }[];
}

const listSpecs = ({ suites = [], specs }: Suite): Suite['specs'] => [...specs, ...suites.flatMap(listSpecs)];

async function printJourneys(name: 'journeys' | 'phones') {
  const { stats, suites }: { stats: Record<string, number>; suites: Suite[] } = await readResult(results[name]);
  const { expected = 0, flaky = 0, unexpected = 0, skipped = 0 } = stats;
  // A flaky journey passed in the end: 8 expected and 1 flaky are printed as 9 passed, and the
  // flaky one is named below.
  printCount(name, expected + flaky, unexpected, skipped);
  for (const { title, file, tests } of suites.flatMap(listSpecs)) {
    if (tests.some(({ status }) => status === 'flaky'))
      console.log(`${name}: only at the second try: ${file}, ${title}`);
    for (const { type, description } of tests.flatMap(({ annotations }) => annotations)) {
      if (type === 'left out') console.log(`${name}: left out: ${file}. ${description}`);
    }
  }
}

runScript(async () => {
  const patterns = process.argv.slice(2);
  const inBrowsers = await hasJourneys('e2e', patterns);
  const onPhones = await hasJourneys('phone', patterns);
  await rm(path.join(root, 'test-results'), { recursive: true, force: true });
  await mkdir(path.join(root, 'test-results'));

  if (inBrowsers) await provideChromium();
  // A failed unit test only gives a code, and the journeys still run; a build that rejects ends
  // the script here.
  const [unitsCode] = await Promise.all([runUnits(patterns), inBrowsers && builtApp(), onPhones && builtPhones()]);
  const [journeysCode, phonesCode] = await Promise.all([
    inBrowsers ? run(commands.playwright, ['test', ...patterns]) : 0,
    onPhones ? run(commands.playwright, ['test', '--config', 'phone/playwright.config.ts', ...patterns]) : 0,
  ]);

  const units = await readResult(results.units);
  // A test file that breaks before its tests run has no failed tests to show, so it counts as one:
  // 2 failed tests and 1 such file make 3 failed.
  printCount(
    'units',
    units.numPassedTests,
    units.numFailedTests + units.numRuntimeErrorTestSuites,
    units.numPendingTests,
  );
  if (inBrowsers) await printJourneys('journeys');
  if (onPhones) await printJourneys('phones');
  // Jest is content with no tests, so a mistyped pattern would otherwise end as a success.
  if (!units.numTotalTestSuites && !inBrowsers && !onPhones) {
    console.error(`No test file matches ${patterns.join(' ')}.`);
    return 1;
  }
  // The first code that isn't 0 wins: 0, 1, 0 gives 1.
  return unitsCode || journeysCode || phonesCode;
});
