/*
 * Answers /_files/<path> with the file that the app stored under that path, in byte ranges for players, and opens the
 * app without a network, with what app-sw.js has kept of it.
 */

const ADDRESS = '/_files/';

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
    event.respondWith(openedPage(request));
  } else if (/^\/(_expo|assets)\//.test(pathname)) {
    event.respondWith(partOfApp(request, pathname));
  }
});

async function openedPage(request) {
  const answer = fetch(request);
  const end = new Promise((resolve) => setTimeout(resolve, PATIENCE));
  const response = await Promise.race([answer, end]).catch(() => undefined);
  return response?.status < 500 ? response : ((await caches.match(PAGE)) ?? answer);
}

/** Their names change with what is in them. */
async function partOfApp(request, path) {
  return (await caches.match(path, { ignoreVary: true })) ?? fetch(request);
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
