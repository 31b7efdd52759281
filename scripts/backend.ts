import { type ChildProcess } from 'node:child_process';

import { Advice, end, start } from './processes';

export interface BackendSettings {
  /** A free one when left out. */
  port?: number;
  /** The file that keeps its data. */
  data?: string;
  /** Begins with the sample data, whatever the file holds. */
  fresh?: boolean;
  /** A built app to serve on the same port. */
  web?: string;
}

export interface RunningBackend {
  address: string;
  process: ChildProcess;
  stop: () => Promise<void>;
}

/** Starts the development back end and waits until it answers. */
export function startBackend({ port = 0, data, fresh, web }: BackendSettings): Promise<RunningBackend> {
  const settings = ['--import', 'tsx', 'backend/main.ts', '--port', String(port)];
  if (data) settings.push('--data', data);
  if (fresh) settings.push('--fresh');
  if (web) settings.push('--web', web);
  const child = start(process.execPath, settings, { stdio: ['ignore', 'pipe', 'pipe'] });

  return new Promise((resolve, reject) => {
    let output = '';
    const listen = (chunk: Buffer) => {
      output += chunk;
      const address = /^ready (\S+)/m.exec(output)?.[1];
      if (!address) return;
      child.stdout?.off('data', listen);
      child.stderr?.off('data', listen);
      child.stdout?.on('data', (later: Buffer) => process.stdout.write(later));
      child.stderr?.on('data', (later: Buffer) => process.stderr.write(later));
      resolve({ address, process: child, stop: () => end(child) });
    };
    child.stdout?.on('data', listen);
    child.stderr?.on('data', listen);
    child.once('error', reject);
    child.once('close', () => reject(new Advice(`The back end didn't start.\n${output.trim()}`)));
  });
}
