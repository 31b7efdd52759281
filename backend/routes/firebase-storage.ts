import { randomUUID } from 'node:crypto';

import { type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Backend, type BackendEnv, type Routes } from '#backend';
import { type StoredFile } from '#data/stored-files';
import { type User } from '#data/users';
import { findTokenOwner } from '#firebase-tokens';
import { readBody, readJson } from '#reply';
import { isAuditOf } from '#reports';
import { sendFile } from '#send-file';
import { deleteFile, isOwnPath, keepFile } from '#stored-files';

const maxBytes = 1_000_000_000;
const sessionMs = 7 * 86_400_000;

const descriptionSchema = z.object({
  contentType: z.string().default('application/octet-stream'),
  metadata: z.record(z.string(), z.string()).default({}),
});

/** Cloud Storage for Firebase, as far as the app's client asks for it. It reads why it was refused from the status. */
export const firebaseStorageRoutes: Routes = (app) => {
  app.post('/v0/b/:bucket/o', async (c) => {
    const uploadID = c.req.query('upload_id');
    if (uploadID) return takePiece(c, uploadID);
    const path = c.req.query('name') ?? '';
    const user = await findEditor(c, path);
    if (c.req.header('x-goog-upload-protocol') === 'resumable') return startUpload(c, path);

    const { description, content } = readMultipart(await readBody(c, maxBytes), c.req.header('content-type') ?? '');
    const key = randomUUID();
    await c.var.backend.files.write(key, content);
    const { contentType: type, metadata } = description;
    return c.json(toRecord(c, await keepFile(c.var.backend, user, { path, key, type, metadata })));
  });

  app.get('/v0/b/:bucket/o/:path{.+}', async (c) => {
    const path = c.req.param('path');
    const file = c.var.backend.data.storedFiles.get(path);
    if (c.req.query('alt') === 'media') {
      if (!file || c.req.query('token') !== file.downloadToken) throw new HTTPException(404);
      return sendFile(c, file);
    }
    await findColleague(c, path);
    if (!file) throw new HTTPException(404);
    return c.json(toRecord(c, file));
  });

  app.delete('/v0/b/:bucket/o/:path{.+}', async (c) => {
    const path = c.req.param('path');
    await findEditor(c, path);
    const file = c.var.backend.data.storedFiles.get(path);
    if (!file) throw new HTTPException(404);
    await deleteFile(c.var.backend, file);
    return c.body(null, 204);
  });
};

/** The signed-in person, if the path belongs to the person's organisation. */
async function findColleague(c: Context<BackendEnv>, path: string): Promise<User> {
  const token = c.req.header('authorization')?.replace(/^Firebase /, '') ?? '';
  const user = await findTokenOwner(c.var.backend, 'firebase', token);
  if (user?.status !== 'active') throw new HTTPException(401);
  if (!isOwnPath(user, path)) throw new HTTPException(403);
  return user;
}

/**
 * The same person, if they may put a file there or delete the one that is there. Only files of reports come this way. The files of a report belong to those
 * who do the audit. A report that was begun without a network may send files before it is known here: until then each file
 * belongs to whoever sent it.
 */
async function findEditor(c: Context<BackendEnv>, path: string): Promise<User> {
  const user = await findColleague(c, path);
  if (!path.startsWith('report/')) throw new HTTPException(403);
  const { backend } = c.var;
  const report = backend.data.reports.get(path.split('/')[4] ?? '');
  const sender = backend.data.storedFiles.get(path)?.userID;
  const isTheirs = report ? isAuditOf(backend, user, report) : !sender || sender === user.userID;
  if (!isTheirs) throw new HTTPException(403);
  return user;
}

async function startUpload(c: Context<BackendEnv>, path: string) {
  const { backend } = c.var;
  const { contentType: type, metadata } = await readJson(c, descriptionSchema);
  await forgetOldUploads(backend);
  const uploadID = randomUUID();
  backend.data.uploadSessions.put({
    uploadID,
    path,
    type,
    metadata,
    size: Number(c.req.header('x-goog-upload-header-content-length')),
    startedAt: backend.now().toISOString(),
    isFinished: false,
  });
  // The pieces come the way that this request came: through a proxy, for example.
  const address = new URL(c.req.url);
  address.searchParams.set('upload_id', uploadID);
  c.header('X-Goog-Upload-URL', address.href);
  c.header('X-Goog-Upload-Status', 'active');
  return c.body(null);
}

async function forgetOldUploads(backend: Backend) {
  const { data, files } = backend;
  const oldest = backend.now().getTime() - sessionMs;
  for (const { uploadID, startedAt, isFinished } of data.uploadSessions.all()) {
    if (Date.parse(startedAt) >= oldest) continue;
    data.uploadSessions.remove(uploadID);
    if (!isFinished) await files.remove(uploadID);
  }
}

/** A piece may come twice: the phone repeats what it got no answer to. */
async function takePiece(c: Context<BackendEnv>, uploadID: string) {
  const { backend } = c.var;
  const { data, files } = backend;
  const upload = data.uploadSessions.get(uploadID);
  if (!upload) throw new HTTPException(404);
  const user = await findEditor(c, upload.path);
  const answer = (status: 'active' | 'final', received: number) => {
    c.header('X-Goog-Upload-Status', status);
    c.header('X-Goog-Upload-Size-Received', String(received));
    const file = status === 'final' && data.storedFiles.get(upload.path);
    return file ? c.json(toRecord(c, file)) : c.body(null);
  };
  if (upload.isFinished) return answer('final', upload.size);

  const command = c.req.header('x-goog-upload-command') ?? '';
  const before = (await files.size(uploadID)) ?? 0;
  if (command.includes('upload')) {
    const offset = Number(c.req.header('x-goog-upload-offset'));
    const piece = await readBody(c, maxBytes);
    if (offset > before) throw pieceIsMissing();
    await files.writeAt(uploadID, offset, piece);
  }
  const received = (await files.size(uploadID)) ?? 0;
  if (!command.includes('finalize')) return answer('active', received);
  if (received !== upload.size) throw pieceIsMissing();
  await keepFile(backend, user, { ...upload, key: uploadID });
  data.uploadSessions.put({ ...upload, isFinished: true });
  return answer('final', received);
}

/** At this status the client asks how much has arrived, and goes on from there. */
const pieceIsMissing = () => new HTTPException(503, { message: 'A piece is missing' });

/** A small file comes in one request: its description as JSON, then the content, both between lines of dashes. */
function readMultipart(body: Buffer, contentType: string) {
  const broken = new HTTPException(400, { message: 'The body is not a description and a file' });
  const boundary = /boundary=([^;]+)/.exec(contentType)?.[1];
  if (!boundary) throw broken;
  const line = `\r\n--${boundary}`;
  const descriptionStart = body.indexOf('\r\n\r\n') + 4;
  const descriptionEnd = body.indexOf(line, descriptionStart);
  const contentStart = body.indexOf('\r\n\r\n', descriptionEnd + line.length) + 4;
  const contentEnd = body.lastIndexOf(`${line}--`);
  if (descriptionEnd < 0 || contentEnd < contentStart) throw broken;
  const description = descriptionSchema.safeParse(JSON.parse(body.toString('utf8', descriptionStart, descriptionEnd)));
  if (!description.success) throw broken;
  return { description: description.data, content: body.subarray(contentStart, contentEnd) };
}

/** As the client knows a stored file. */
const toRecord = (c: Context, file: StoredFile) => ({
  name: file.path,
  bucket: c.req.param('bucket'),
  size: String(file.size),
  contentType: file.type,
  metadata: file.metadata,
  timeCreated: file.createdAt,
  updated: file.updatedAt,
  downloadTokens: file.downloadToken,
});
