/*
 * Stores a file sent as a form and serves it again by its key. The bytes go to the file store and
 * a record with name, type, size and checksum goes to the data, both under the same random
 * referenceKey, which the download uses to find first the record and then the bytes.
 */
import { createHash, randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import { readBody, reply } from '#reply';
import { sendFile } from '#send-file';

const maxBytes = 100_000_000;

/** The forms of phones encode the whole name, those of browsers none of it. */
function readName(name: string) {
  try {
    const decoded = decodeURIComponent(name);
    // Decoding counts only if encoding gives the same name back. "my%20file.jpg" becomes "my
    // file.jpg", while "a b%20c.jpg" stays as it is because of its plain space.
    return encodeURIComponent(decoded) === name ? decoded : name;
  } catch {
    // A stray percent sign, as in "100%.pdf", makes decoding throw, so the name is kept.
    return name;
  }
}

export const uploadRoutes: Routes = (app) => {
  app.post('/v1.0/miscellaneous/upload-file/attachment', signedIn, async (c) => {
    const { backend, user } = c.var;
    const body = await readBody(c, maxBytes);
    const headers = { 'Content-Type': c.req.header('content-type') ?? '' };
    // The Response serves only to parse the bytes already read. It needs the request's own
    // Content-Type, which holds the boundary between the form's parts. A body that can't be parsed
    // becomes undefined and ends in the 400 below.
    const form = await new Response(new Uint8Array(body), { headers }).formData().catch(() => undefined);
    // React Native's types of a form know no `get`.
    const file = (form as unknown as Map<string, unknown> | undefined)?.get('file');
    if (!(file instanceof File)) throw new HTTPException(400, { message: 'The form has no file' });

    const content = new Uint8Array(await file.arrayBuffer());
    const upload = {
      referenceKey: randomUUID(),
      userID: user.userID,
      organizationID: user.organizationID,
      name: readName(file.name),
      type: file.type || 'application/octet-stream',
      size: content.length,
      checksum: createHash('sha256').update(content).digest('hex'),
    };
    // Written before the record, so a failed write leaves no record that points to absent bytes.
    await backend.files.write(upload.referenceKey, content);
    backend.data.uploads.put(upload);
    return reply(c, { attachment: upload });
  });

  app.get('/files/:referenceKey', async (c) => {
    const { data } = c.var.backend;
    const upload = data.uploads.get(c.req.param('referenceKey'));
    if (!upload) throw new HTTPException(404);
    // Long caching fits because each upload gets a new key, even when the same file is sent twice.
    return sendFile(c, { key: upload.referenceKey, type: upload.type }, 'private, max-age=31536000, immutable');
  });
};
