/*
 * Runs the back end and the app's development server side by side until one of them stops. Both
 * ports are checked before anything is started, and the back end comes first because the app gets
 * its address through the environment. Once the app is built, the script prints where to sign in
 * and then only waits; the end of either process is reported as an Advice.
 */
import { setTimeout as wait } from 'node:timers/promises';

import { startBackend } from './backend';
import { Advice, commands, exitCode, expectFree, runScript, start, withProgress } from './processes';
import { asPort, readSettings } from './settings';

/** Waits until the development server has built the app, so that the browser shows it at once. */
async function prepareApp(address: string) {
  const read = (place: string) => fetch(new URL(place, address)).then((reply) => reply.text());
  let page = '';
  // A refused connection and an empty reply both leave `page` empty, so the next try follows 250
  // ms later.
  while (!page) {
    await wait(250);
    page = await read('/').catch(() => '');
  }
  // A fault in the code ends this early: the server's log and the browser both show it.
  const entry = /<script src="([^"]+)"/.exec(page)?.[1]?.replaceAll('&amp;', '&');
  const bundle = entry ? await read(entry) : '';
  // Parts that the app loads later stand in the bundle as quoted addresses that start with "/" and
  // contain ".bundle?"; fetching them has them built as well.
  const loadedNext = [...bundle.matchAll(/"(\/[^"]+\.bundle\?[^"]+)"/g)].map(([, place = '']) => place);
  for (const place of loadedNext) await read(place);
}

runScript(async () => {
  const settings = readSettings({
    port: { type: 'string', default: '8081' },
    'backend-port': { type: 'string', default: '4300' },
    fresh: { type: 'boolean', default: false },
  });
  const appPort = asPort(settings.port, '--port');
  const backendPort = asPort(settings['backend-port'], '--backend-port');
  await expectFree(appPort, '--port');
  await expectFree(backendPort, '--backend-port');

  const backend = await startBackend({ port: backendPort, fresh: settings.fresh });
  const app = start(process.execPath, [commands.expo, 'start', '--port', String(appPort)], {
    env: { ...process.env, EXPO_PUBLIC_DEV_BACKEND: backend.address },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  app.stdout?.pipe(process.stdout);
  app.stderr?.pipe(process.stderr);

  const stopped = Promise.race([
    exitCode(app).then((code) => `The app's development server stopped (exit code ${code}).`),
    exitCode(backend.process).then((code) => `The back end stopped (exit code ${code}).`),
  ]);
  const address = `http://localhost:${appPort}`;
  // Without `stopped` in the race, a server that ends before it answers would leave prepareApp
  // asking forever.
  await withProgress('preparing the app', Promise.race([prepareApp(address), stopped]), 5);
  // The race doesn't tell which side won, but an exit code is null as long as its process runs.
  if (app.exitCode === null && backend.process.exitCode === null) {
    console.log(`
Tavelo is ready: ${address}/login

  Sign in as  auditor@demo.test, leader@demo.test, member@demo.test or admin@demo.test
  Password    ${process.env.DEMO_PASSWORD || 'demo-password'}
  Back end    ${backend.address}

Ctrl+C ends both.
`);
  }
  throw new Advice(`\n${await stopped} The reason is above. The other one is ended too.`);
});
