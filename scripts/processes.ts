import { type ChildProcess, spawn, type SpawnOptions } from 'node:child_process';
import { connect } from 'node:net';
import { constants } from 'node:os';
import path from 'node:path';

export const root = path.resolve(__dirname, '..');

/** Packages' own commands, started without npx: then there is one process to end, not three. */
export const commands = {
  autolinking: path.join(root, 'node_modules/expo/bin/autolinking'),
  expo: path.join(root, 'node_modules/expo/bin/cli'),
  eslint: path.join(root, 'node_modules/eslint/bin/eslint.js'),
  jest: path.join(root, 'node_modules/jest/bin/jest.js'),
  playwright: path.join(root, 'node_modules/@playwright/test/cli.js'),
  prettier: path.join(root, 'node_modules/prettier/bin/prettier.cjs'),
  typescript: path.join(root, 'node_modules/typescript/bin/tsc'),
};

/** A problem that the person at the keyboard can solve: its text is all that they need to see. */
export class Advice extends Error {}

const running = new Set<ChildProcess>();
const groups = process.platform !== 'win32';

/** Signals a process and whatever that one has started. */
function signal(child: ChildProcess, name: NodeJS.Signals) {
  if (child.pid === undefined) return;
  try {
    if (groups) process.kill(-child.pid, name);
    else child.kill(name);
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'ESRCH') throw error;
  }
}

/** Starts a program that doesn't outlive this process. */
export function start(command: string, settings: string[], options: SpawnOptions = {}): ChildProcess {
  const child = spawn(command, settings, { cwd: root, detached: groups, ...options });
  running.add(child);
  child.once('close', () => running.delete(child));
  return child;
}

/** Resolves with the exit code; a program that a signal ended counts as failed. */
export function exitCode(child: ChildProcess): Promise<number> {
  return new Promise((resolve, reject) => {
    child.once('error', reject);
    child.once('close', (code) => resolve(code ?? 1));
  });
}

/** Runs a program to its end and keeps what it prints. */
export async function capture(command: string, settings: string[], options: SpawnOptions = {}) {
  const child = start(command, settings, { ...options, stdio: ['ignore', 'pipe', 'pipe'] });
  let log = '';
  child.stdout?.on('data', (chunk: Buffer) => (log += chunk));
  child.stderr?.on('data', (chunk: Buffer) => (log += chunk));
  return { code: await exitCode(child), log };
}

/** Shows now and then that a long step is moving. */
export async function withProgress<T>(step: string, work: Promise<T>, every = 10): Promise<T> {
  let seconds = 0;
  const ticker = setInterval(() => console.log(`  … ${step}, ${(seconds += every)} s`), every * 1000);
  return work.finally(() => clearInterval(ticker));
}

export async function end(child: ChildProcess) {
  if (!running.has(child)) return;
  const closed = new Promise((resolve) => child.once('close', resolve));
  signal(child, 'SIGTERM');
  const impatience = setTimeout(() => signal(child, 'SIGKILL'), 4000);
  await closed;
  clearTimeout(impatience);
}

process.on('exit', () => running.forEach((child) => signal(child, 'SIGKILL')));

/** Runs a script to its end: whatever happens to it, nothing that it has started stays behind. */
export function runScript(main: () => Promise<number | void>) {
  let ending = false;
  const finish = async (code: number, reason?: unknown) => {
    if (ending) return;
    ending = true;
    if (reason) console.error(reason instanceof Advice ? reason.message : reason);
    await Promise.all([...running].map(end));
    process.exit(code);
  };
  for (const name of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    process.on(name, () => void finish(128 + constants.signals[name]));
  }
  // A signal for npm ends the shell that it started this script with, and never arrives here.
  const parent = process.ppid;
  const watchParent = () => process.ppid !== parent && void finish(1);
  if (process.env.npm_lifecycle_event) setInterval(watchParent, 500);

  main().then(
    (code) => finish(code ?? 0),
    (error: unknown) => finish(1, error),
  );
}

/** Stops a script early when something already answers on a port that it needs. `flag` chooses another one. */
export function expectFree(port: number, flag: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const caller = connect(port, '127.0.0.1');
    caller.once('error', () => resolve());
    caller.once('connect', () => {
      caller.destroy();
      const others = process.argv
        .slice(2)
        .join(' ')
        .replace(new RegExp(`${flag}[ =]\\S+ ?`), '');
      const settings = [others.trim(), flag, port + 1].filter(Boolean).join(' ');
      const example = `npm run ${process.env.npm_lifecycle_event ?? 'start'} -- ${settings}`;
      reject(new Advice(`Port ${port} is in use. Stop what runs there, or choose another one: ${example}`));
    });
  });
}
