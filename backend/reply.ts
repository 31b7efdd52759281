import { STATUS_CODES } from 'node:http';

import { type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { type ContentfulStatusCode } from 'hono/utils/http-status';
import { type z } from 'zod';

/** The envelope of every good reply. */
export function reply(c: Context, data: unknown, message?: string) {
  return c.json({ data, message });
}

/** The envelope of every refusal. Routes throw an `HTTPException` with the status and the text for the person. */
export function refuse(c: Context, status: ContentfulStatusCode, message = STATUS_CODES[status] ?? 'Failed') {
  // The Firebase client reads the code from an object.
  const isFirebase = c.req.path.includes('.googleapis.com/') || c.req.path.startsWith('/v0/b/');
  return c.json({ message, error: isFirebase ? { code: status, message } : message }, status);
}

const maxBytes = 10_000_000;

/** The whole body. Only uploads need another limit than the usual one. */
export async function readBody(c: Context, limit = maxBytes): Promise<Buffer> {
  const tooLarge = new HTTPException(413, { message: `The body is larger than ${limit} bytes` });
  if (Number(c.req.header('content-length')) > limit) throw tooLarge;
  const chunks: Uint8Array[] = [];
  let size = 0;
  for await (const chunk of c.req.raw.body ?? []) {
    size += chunk.length;
    if (size > limit) throw tooLarge;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

/** A JSON body in the given shape; anything else is answered 400 with the field that is wrong. */
export async function readJson<Schema extends z.ZodType>(c: Context, schema: Schema): Promise<z.output<Schema>> {
  const text = (await readBody(c)).toString();
  let body: unknown;
  try {
    body = text ? JSON.parse(text) : {};
  } catch {
    throw new HTTPException(400, { message: 'The body is not valid JSON' });
  }
  return check(schema, body);
}

/**
 * The query in the given shape, which gets a list of texts for each name. The app's client writes a list as
 * "sites[]=a&sites[]=b".
 */
export function readQuery<Schema extends z.ZodType>(c: Context, schema: Schema): z.output<Schema> {
  const lists = new Map<string, string[]>();
  for (const [key, texts] of Object.entries(c.req.queries())) {
    const name = key.replace(/\[\d*\]$/, '');
    lists.set(name, [...(lists.get(name) ?? []), ...texts]);
  }
  return check(schema, Object.fromEntries(lists));
}

function check<Schema extends z.ZodType>(schema: Schema, value: unknown): z.output<Schema> {
  const result = schema.safeParse(value);
  if (!result.success) {
    const faults = result.error.issues.map(({ path, message }) => [...path, message].join(': '));
    throw new HTTPException(400, { message: faults.join('; ') });
  }
  return result.data;
}
