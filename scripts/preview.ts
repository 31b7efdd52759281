/*
 * Serves the built web app from a back end until that one stops. A port from --port is tried
 * before the build, so that nobody waits for a build only to read that it is taken.
 */
import { startBackend } from './backend';
import { Advice, exitCode, expectFree, runScript } from './processes';
import { asPort, readSettings } from './settings';
import { builtApp } from './web-build';

runScript(async () => {
  const settings = readSettings({ port: { type: 'string' }, fresh: { type: 'boolean', default: false } });
  const port = settings.port ? asPort(settings.port, '--port') : undefined;
  if (port) await expectFree(port, '--port');

  const web = await builtApp();
  const backend = await startBackend({ port, web, data: '.data/preview.json', fresh: settings.fresh });
  console.log(`ready ${backend.address}`);
  throw new Advice(`The back end stopped (exit code ${await exitCode(backend.process)}): the reason is above.`);
});
