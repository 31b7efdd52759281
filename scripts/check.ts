import { capture, commands, runScript } from './processes';

/** Independent of each other, so all run at once. */
const checks = {
  types: [commands.typescript, '--noEmit'],
  lint: [commands.eslint, '.', '--max-warnings=0'],
  formatting: [commands.prettier, '--check', '.', '--log-level=warn', '--no-color'],
};
const everything = {
  ...checks,
  tests: ['scripts/setup.mjs', 'test'],
};

/**
 * A failed step shows all that it printed, a passed one its time, its count of tests and which of them needed a second
 * try: Playwright's configurations give it when they read `CI`.
 */
async function runStep(name: string, settings: string[]) {
  const started = Date.now();
  const { code, log } = await capture(process.execPath, settings, { env: { ...process.env, CI: 'true' } });
  const seconds = Math.round((Date.now() - started) / 1000);
  if (code === 0) {
    const counts = log.match(/^(units|journeys|phones): .+$/gm) ?? [];
    console.log([`✓ ${name} (${seconds} s)`, ...counts].join('\n'));
  } else {
    console.log(`\n✗ ${name} failed (${seconds} s)\n\n${log.trimEnd()}\n\n✗ end of ${name}\n`);
  }
  return { name, passed: code === 0 };
}

runScript(async () => {
  const steps = Object.entries(process.argv.includes('--everything') ? everything : checks);
  const waiting = new Set(steps.map(([name]) => name));
  let seconds = 0;
  const ticker = setInterval(() => console.log(`  … ${(seconds += 15)} s: ${[...waiting].join(', ')}`), 15_000);
  const outcomes = await Promise.all(
    steps.map(([name, settings]) => runStep(name, settings).finally(() => waiting.delete(name))),
  );
  clearInterval(ticker);
  const failed = outcomes.filter(({ passed }) => !passed).map(({ name }) => name);
  if (failed.length) console.log(`Failed: ${failed.join(', ')}`);
  return failed.length ? 1 : 0;
});
