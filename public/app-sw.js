/*
 * Keeps the built app, so that it opens without a network, and faster: what a browser keeps while a worker is being
 * installed, it also translates ahead of time. The app registers it for a place without pages (app-files.web.ts), and
 * a new app installs it anew, since the list is part of it.
 */

importScripts('/app-files.js');

/** Names the others, so it comes last: until all of a new app is there, the old one stays whole. */
const PAGE = '/index.html';

self.addEventListener('install', (event) => event.waitUntil(keepApp()));

async function keepApp() {
  const cache = await caches.open('app');
  const kept = new Set((await cache.keys()).map(({ url }) => new URL(url).pathname));
  const missing = appFiles.filter((path) => !kept.has(path));
  await Promise.all(missing.map((path) => cache.add(new Request(path, { priority: 'low' }))));
  await cache.add(new Request(PAGE, { cache: 'no-cache' }));
  const old = [...kept].filter((path) => path !== PAGE && !appFiles.includes(path));
  await Promise.all(old.map((path) => cache.delete(path)));
}
