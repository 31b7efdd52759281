import { keepAppFiles } from './app-files';
import { type AppUpdate } from './contracts';

/** The script that names all others, so its own name is another one in each build. */
function getRunningScript(): string | undefined {
  const script = document.querySelector<HTMLScriptElement>('script[src*="/_expo/"][src*="/entry-"]');
  return script ? new URL(script.src).pathname : undefined;
}

export const appUpdate: AppUpdate = {
  hasStore: false,
  installedVersion: null,
  async isAvailable() {
    const running = getRunningScript();
    // The bundler of `npm start` lists no files, and brings each change by itself.
    if (__DEV__ || !running) return false;
    const reply = await fetch('/app-files.json', { cache: 'no-store' });
    if (!reply.ok) throw new Error(`The files of the app are not listed: ${reply.status}`);
    return !((await reply.json()) as string[]).includes(running);
  },
  fetch: keepAppFiles,
  restart: async () => location.reload(),
};
