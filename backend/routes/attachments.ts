import { type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import sharp from 'sharp';
import { z } from 'zod';

import { type BackendEnv, type Routes } from '#backend';
import { readSamplePath } from '#data/sample-pictures';
import { type StoredFile } from '#data/stored-files';
import { drawThumbnail } from '#draw-samples';
import { signedIn } from '#identity';
import { readQuery, reply } from '#reply';
import { protectPages, sendFile } from '#send-file';
import { findFile, isOwnPath, signedAddress } from '#stored-files';

const addressQuery = z.strictObject({ filePath: z.string().min(1) });

/** Stored files as screens show them. */
export const attachmentRoutes: Routes = (app) => {
  app.get('/v1.0/miscellaneous/upload-file/report/signed-url', signedIn, async (c) => {
    const { backend, user } = c.var;
    const { filePath: path } = readQuery(c, addressQuery);
    const { origin } = new URL(c.req.url);
    if (backend.data.uploads.get(path)?.organizationID === user.organizationID) {
      return reply(c, { signedURL: `${origin}/files/${path}` });
    }
    // A file of another organisation is answered like one that doesn't exist.
    if (!isOwnPath(user, path) || !(await findFile(backend, path))) {
      throw new HTTPException(404, { message: 'File not found' });
    }
    return reply(c, { signedURL: await signedAddress(backend, user, origin, path) });
  });

  /** Kind and name are there for those who read them from the address. */
  app.get('/signed-files/:kind/:name', async (c) => {
    const { backend } = c.var;
    const claims = await backend.tokens.read('file', c.req.query('token') ?? '');
    const file = claims && (await findFile(backend, claims.subject));
    if (!file) throw new HTTPException(403, { message: 'This address is no longer valid' });
    return sendFile(c, file);
  });

  /**
   * The service for thumbnails. The app adds a stored path to its address, and nothing that tells who asks: whoever knows
   * the path, with the ids in it, sees the file.
   */
  app.get('/:owner{report|issue}/:organizationID/:place/:kind/:id/:name', async (c, next) => {
    const { owner, organizationID, place, kind, id, name } = c.req.param();
    const folder = [owner, organizationID, place, kind, id].join('/');
    const { storedFiles } = c.var.backend.data;
    // "?h=120%&120%&q=60": the height is in points.
    const height = Number.parseFloat(c.req.query('h') ?? '');
    const sample = readSamplePath(`${folder}/${name}`);
    if (sample && height) return sendPicture(c, await drawThumbnail(sample, ...askedSize(c, height)));

    const file = await findFile(c.var.backend, `${folder}/${name}`);
    if (file) return height ? sendThumbnail(c, file, height) : sendFile(c, file);

    const [, video] = /^thumb_(.+)\.webp$/.exec(name) ?? [];
    const original = storedFiles.all().find(({ path }) => video && path.startsWith(`${folder}/${video}.`));
    return original ? sendThumbnail(c, original, 100) : next();
  });
};

const pixelsPerPoint = 2;

/** The edge in pixels, and the quality. */
function askedSize(c: Context<BackendEnv>, height: number): [number, number] {
  const quality = Math.min(Math.max(Number.parseInt(c.req.query('q') ?? '', 10) || 60, 1), 100);
  return [Math.ceil(Math.min(height, 2000) * pixelsPerPoint), quality];
}

const caching = { 'Cache-Control': 'private, max-age=3600' };

const sendPicture = (c: Context<BackendEnv>, picture: Buffer) =>
  c.body(new Uint8Array(picture), 200, { ...caching, 'Content-Type': 'image/webp' });

async function sendThumbnail(c: Context<BackendEnv>, file: Pick<StoredFile, 'key' | 'type'>, height: number) {
  if (!file.type.startsWith('image/')) {
    protectPages(c, 'image/svg+xml');
    return c.body(videoPoster, 200, { ...caching, 'Content-Type': 'image/svg+xml' });
  }
  const [edge, quality] = askedSize(c, height);
  const picture = await sharp(c.var.backend.files.pathOf(file.key))
    .autoOrient()
    .resize({ width: edge, height: edge, fit: 'outside', withoutEnlargement: true })
    .webp({ quality })
    .toBuffer()
    .catch(() => undefined);
  // A browser may know a format that isn't known here.
  return picture ? sendPicture(c, picture) : sendFile(c, file);
}

/** Every video has the same one: a frame of its own would need a video decoder. */
const videoPoster = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 16"><path fill="#444b54" d="M0 0h16v16H0z"/><path fill="#fff" d="m6 4.5 6 3.5-6 3.5z"/></svg>`;
