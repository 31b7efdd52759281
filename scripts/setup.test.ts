/*
 * Runs a copy of setup.mjs as its own process in a temporary folder, with a tiny script in npm's
 * place that only leaves a file called "installed": whether that file is there afterwards tells
 * whether an install was started.
 */
import { execFileSync } from 'node:child_process';
import { copyFileSync, existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

const wanted = {
  'node_modules/router': { version: '2.0.0', integrity: 'sha512-two' },
  'node_modules/only-on-a-mac': { version: '1.0.0', integrity: 'sha512-mac', optional: true },
};
/**
 * The package for Macs is missing here, which still counts as a match because the lock file marks
 * it optional.
 */
const installed = { 'node_modules/router': wanted['node_modules/router'] };

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(path.join(tmpdir(), 'setup-'));
  mkdirSync(path.join(folder, 'scripts'));
  mkdirSync(path.join(folder, 'node_modules'));
  // setup.mjs takes the folder above its own as root, so the copy reads the lock files written
  // here.
  copyFileSync(path.join(__dirname, 'setup.mjs'), path.join(folder, 'scripts/setup.mjs'));
  writeFileSync(path.join(folder, 'npm.js'), `require('node:fs').writeFileSync('${folder}/installed', '')`);
  writeFileSync(path.join(folder, 'package-lock.json'), JSON.stringify({ packages: { '': {}, ...wanted } }));
});
afterEach(() => rmSync(folder, { recursive: true }));

test.each([
  ['nothing when the packages match', installed, false],
  ['all in a fresh clone', undefined, true],
  ['another version', { 'node_modules/router': { version: '1.9.0', integrity: 'sha512-one' } }, true],
  ['anew when a package is no longer wanted', { ...installed, 'node_modules/old': { version: '1.0.0' } }, true],
])('installs %s', (_, packages, installs) => {
  if (packages) writeFileSync(path.join(folder, 'node_modules/.package-lock.json'), JSON.stringify({ packages }));
  // With no script named, setup.mjs ends after the install step; an exit code other than 0 would
  // throw here.
  execFileSync(process.execPath, [path.join(folder, 'scripts/setup.mjs')], {
    env: { ...process.env, npm_execpath: path.join(folder, 'npm.js') },
  });
  expect(existsSync(path.join(folder, 'installed'))).toBe(installs);
});
