// Makes this folder ready to work in, then runs the script that is named: node scripts/setup.mjs test login
// It stands on Node alone, because it runs before any package is there.

import { spawn } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

const root = path.resolve(fileURLToPath(import.meta.url), '../..');
const oldestNode = [20, 19];

/** Packages by their place in node_modules, from a lock file; none when there is no such file. */
function lockedPackages(file) {
  try {
    const packages = JSON.parse(readFileSync(path.join(root, file), 'utf8')).packages;
    delete packages[''];
    return packages;
  } catch (error) {
    if (error.code === 'ENOENT') return {};
    throw error;
  }
}

/** npm writes its own lock file as the last step of an install, so an interrupted one counts as none. */
function packagesMatchTheLockFile() {
  const wanted = lockedPackages('package-lock.json');
  const installed = lockedPackages('node_modules/.package-lock.json');
  const same = (place) =>
    installed[place]
      ? installed[place].version === wanted[place]?.version && installed[place].integrity === wanted[place].integrity
      : wanted[place].optional;
  return Object.keys({ ...wanted, ...installed }).every(same);
}

function installPackages() {
  const started = Date.now();
  const seconds = () => Math.round((Date.now() - started) / 1000);
  console.log('Installing the packages: a minute or two, once.');
  const ticker = setInterval(() => console.log(`  … ${seconds()} s`), 10_000);

  const options = ['ci', '--no-audit', '--no-fund', '--no-progress', '--loglevel=error'];
  // Started by npm, this runs the same npm again without a shell, which Windows would need for "npm".
  const npm = process.env.npm_execpath;
  const install = npm
    ? spawn(process.execPath, [npm, ...options], { cwd: root, stdio: 'inherit' })
    : spawn('npm', options, { cwd: root, stdio: 'inherit' });
  return new Promise((resolve, reject) => {
    install.on('error', reject);
    install.on('close', (code) => {
      clearInterval(ticker);
      if (code === 0) console.log(`Installed in ${seconds()} s.\n`);
      resolve(code === 0);
    });
  });
}

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < oldestNode[0] || (major === oldestNode[0] && minor < oldestNode[1])) {
  console.error(`Tavelo needs Node ${oldestNode.join('.')} or newer, and this is ${process.versions.node}.`);
  process.exit(1);
}

if (!packagesMatchTheLockFile() && !(await installPackages())) {
  console.error('The packages could not be installed: npm tells the reason above. Type the same command again.');
  process.exit(1);
}

const [script, ...settings] = process.argv.slice(2);
if (script) {
  // In this same process, so that a signal for it ends what the script has started.
  const require = createRequire(import.meta.url);
  const file = path.join(root, 'scripts', `${script}.ts`);
  process.argv.splice(1, Infinity, file, ...settings);
  process.chdir(root);
  require('tsx/cjs/api').register();
  require(file);
}
