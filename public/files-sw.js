/*
 * Answers /_files/<path> with the file that the app stored under that path, in byte ranges for players, and keeps the
 * built app, so that it opens without a network.
 */

const ADDRESS = '/_files/';

/** The built app's files, as scripts/web-build.ts lists them; the page that names the others comes last. */
const LIST = '/app-files.json';
const PAGE = '/index.html';
/** Milliseconds. A line that is there but brings nothing must not keep the app closed. */
const PATIENCE = 4000;

self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));

self.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (origin !== self.location.origin) return;
  if (pathname.startsWith(ADDRESS)) {
    event.respondWith(storedFile(pathname.slice(ADDRESS.length), request.headers.get('range')));
  } else if (request.mode === 'navigate') {
    event.respondWith(networkFirst(request, PAGE));
  } else if (/^\/(_expo|assets)\//.test(pathname)) {
    event.respondWith(networkFirst(request, pathname));
  }
});

async function networkFirst(request, path) {
  const answer = fetch(request);
  const end = new Promise((resolve) => setTimeout(resolve, PATIENCE));
  const response = await Promise.race([answer, end]).catch(() => undefined);
  // An app that is replaced while it runs still asks for its own files.
  if (response?.ok || (request.mode === 'navigate' && response?.status < 500)) return response;
  return (await caches.match(path, { ignoreVary: true })) ?? answer;
}

let keeping;

/** The page asks for it, and hears the reason when it fails. */
self.addEventListener('message', (event) => {
  const [port] = event.ports;
  keeping ??= keepApp().finally(() => (keeping = undefined));
  event.waitUntil(
    keeping.then(
      () => port.postMessage(undefined),
      (error) => port.postMessage(String(error)),
    ),
  );
});

/** Until all of a new app is there, the old one stays whole. */
async function keepApp() {
  const list = await fetch(LIST, { cache: 'no-cache' });
  // The bundler of `npm start` has none.
  if (list.status === 404 || !list.headers.get('content-type')?.includes('json')) return;
  const paths = await list.json();
  const cache = await caches.open('app');
  const kept = new Set((await cache.keys()).map(({ url }) => new URL(url).pathname));
  const missing = paths.filter((path) => !kept.has(path));
  await Promise.all(missing.map((path) => cache.add(new Request(path, { priority: 'low' }))));
  await cache.add(new Request(PAGE, { cache: 'no-cache' }));
  const old = [...kept].filter((path) => path !== PAGE && !paths.includes(path));
  await Promise.all(old.map((path) => cache.delete(path)));
}

async function storedFile(path, range) {
  let file;
  try {
    const parts = path.split('/').map(decodeURIComponent);
    const name = parts.pop();
    let folder = await navigator.storage.getDirectory();
    for (const part of parts) {
      folder = await folder.getDirectoryHandle(part);
    }
    file = await (await folder.getFileHandle(name)).getFile();
  } catch {
    return new Response('No such file', { status: 404 });
  }

  const headers = {
    'Accept-Ranges': 'bytes',
    'Content-Type': file.type || 'application/octet-stream',
    // A page or drawing that somebody attached must not run its scripts as the app's own.
    ...(/(html|xml)$/.test(file.type) && { 'Content-Security-Policy': 'sandbox' }),
  };
  const [, first, last] = /^bytes=(\d*)-(\d*)$/.exec(range ?? '') ?? [];
  if (!first && !last) {
    return new Response(file, { headers: { ...headers, 'Content-Length': file.size } });
  }
  // "bytes=-500" asks for the last 500.
  const start = first ? Number(first) : Math.max(0, file.size - Number(last));
  const end = first && last ? Math.min(Number(last), file.size - 1) : file.size - 1;
  if (start > end) {
    return new Response(null, { status: 416, headers: { 'Content-Range': `bytes */${file.size}` } });
  }
  return new Response(file.slice(start, end + 1, file.type), {
    status: 206,
    headers: { ...headers, 'Content-Length': end - start + 1, 'Content-Range': `bytes ${start}-${end}/${file.size}` },
  });
}
