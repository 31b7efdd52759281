/*
 * Starts the backend from the command line: readOptions checks the arguments and the environment,
 * main starts the server and prints its address after "ready". Errors on the way end in the last
 * catch, which prints one line and sets the exit code to 1.
 */
import { existsSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { parseArgs } from 'node:util';

import { logFailure } from './log';
import { startServer, type ServerOptions } from './server';

const usage = 'npx tsx backend/main.ts [--port N] [--web DIR] [--data FILE] [--fresh]';

function readOptions(): ServerOptions {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: '0' },
      web: { type: 'string' },
      data: { type: 'string', default: resolve(__dirname, '..', '.data', 'backend.json') },
      fresh: { type: 'boolean', default: false },
    },
  });
  const port = Number(values.port);
  // The text is tested as well as the number, because Number('') is 0 and Number('1e3') is 1000.
  if (!/^\d+$/.test(values.port) || port > 65_535) throw new Error(`--port ${values.port} isn't a port number`);
  if (values.web !== undefined && !existsSync(join(values.web, 'index.html'))) {
    throw new Error(`--web ${values.web} holds no index.html`);
  }
  const demoPassword = process.env.DEMO_PASSWORD ?? 'demo-password';
  if (!demoPassword) throw new Error('DEMO_PASSWORD is empty');
  return { port, webDir: values.web, dataFile: values.data, fresh: values.fresh, demoPassword };
}

async function main() {
  const options = readOptions();
  const server = await startServer(options);
  // One mistake in a handler must not end a test run or a day's work; the data file holds only whole changes.
  process.on('uncaughtException', (error) => logFailure('Work outside a request', error));
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // `finally` ends the process even if closing fails. With `once`, a second signal of the same
    // kind stops it at once.
    process.once(signal, () => void server.close().finally(() => process.exit()));
  }
  console.log(`ready ${server.url}`);
}

main().catch((error: NodeJS.ErrnoException & { port?: number }) => {
  const reason =
    error.code === 'EADDRINUSE' ? `Port ${error.port} is in use. Choose another with --port.` : error.message;
  // Of a parseArgs message only the first sentence is kept, followed by the usage.
  console.error(error.code?.startsWith('ERR_PARSE_ARGS') ? `${reason.split('. ')[0]}. Usage: ${usage}` : reason);
  process.exitCode = 1;
});
