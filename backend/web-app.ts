import { readFile, stat } from 'node:fs/promises';
import { join, resolve, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

import { getMimeType } from 'hono/utils/mime';

import { type BackendHandler } from './backend';

/** In the order of preference. */
const encoders = {
  br: (body: Buffer) => promisify(brotliCompress)(body, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } }),
  gzip: (body: Buffer) => promisify(gzip)(body),
};
const worthPacking = /^text\/|javascript|json|svg|font\/[ot]tf|wasm/;

/** Bundler output: the name changes with the content, so a browser may keep it for ever. */
const hashedName = /[.-][0-9a-f]{32}\.\w+$/;

/** Serves the built app; every address that isn't a file is a page of the app, which index.html opens. */
export function serveWebApp(directory: string): BackendHandler {
  const root = resolve(directory);
  const packed = new Map<string, ReturnType<typeof encoders.br>>();

  return async (c, next) => {
    const path = decodePath(c.req.path);
    // A call to an address that doesn't exist must fail, so only a browser that opens a page gets one.
    const wantsPage = path === '/' || (c.req.header('accept')?.includes('text/html') && !getMimeType(path));
    const file = (await findFile(root, path)) ?? (wantsPage ? await findFile(root, 'index.html') : undefined);
    if (!file) return next();

    const type = getMimeType(file.name) ?? 'application/octet-stream';
    const version = `"${file.size.toString(36)}-${file.mtimeMs.toString(36)}"`;
    c.header('Content-Type', type);
    c.header('ETag', version);
    c.header('Cache-Control', hashedName.test(file.name) ? 'public, max-age=31536000, immutable' : 'no-cache');
    if (c.req.header('if-none-match') === version) return c.body(null, 304);

    const accepted = c.req.header('accept-encoding') ?? '';
    if (file.size < 1000 || !worthPacking.test(type)) return c.body(await readFile(file.name));
    c.header('Vary', 'Accept-Encoding', { append: true });
    // The build has packed what never changes under its name.
    const built = accepted.includes('br') && hashedName.test(file.name) && (await findFile(root, `${path}.br`));
    if (built) {
      c.header('Content-Encoding', 'br');
      return c.body(await readFile(built.name));
    }

    const body = await readFile(file.name);
    const encoding = (['br', 'gzip'] as const).find((name) => accepted.includes(name));
    if (!encoding) return c.body(body);
    const key = `${encoding} ${file.name} ${version}`;
    const packing = packed.get(key) ?? encoders[encoding](body);
    packed.set(key, packing);
    c.header('Content-Encoding', encoding);
    return c.body(await packing);
  };
}

function decodePath(path: string): string {
  try {
    return decodeURIComponent(path);
  } catch {
    return path;
  }
}

async function findFile(root: string, path: string) {
  const name = join(root, path);
  if (!name.startsWith(root + sep) || name.includes('\0')) return undefined;
  const found = await stat(name).catch(() => undefined);
  return found?.isFile() ? { name, size: found.size, mtimeMs: found.mtimeMs } : undefined;
}
