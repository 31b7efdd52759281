import { STATUS_CODES } from 'node:http';

import { type Context } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { type ContentfulStatusCode } from 'hono/utils/http-status';
import { z } from 'zod';

import { type BackendHandler } from './backend';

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

/** The shape of a body that isn't there. */
export const nothing = z.strictObject({});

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

/** What stands behind the name of a list. Without a mark the name itself is repeated. */
const listMarks = { '[]': /\[\]$/, '[0]': /\[\d+\]$/ };

/**
 * The query in the given shape, which gets a text for each name, or a list of texts. A route takes lists in one form alone:
 * as "sites=a&sites=b", "sites[]=a&sites[]=b" or "sites[0]=a&sites[1]=b".
 */
export function readQuery<Schema extends z.ZodType>(
  c: Context,
  schema: Schema,
  listMark?: keyof typeof listMarks,
): z.output<Schema> {
  c.set('isQueryRead', true);
  const query = new Map<string, string | string[]>();
  for (const [key, texts] of Object.entries(c.req.queries())) {
    const name = listMark ? key.replace(listMarks[listMark], '') : key;
    if (name !== key) query.set(name, [query.get(name) ?? [], texts].flat());
    else if (texts.length === 1) query.set(name, texts[0]!);
    else if (!listMark) query.set(name, texts);
    else throw new HTTPException(400, { message: `${name}: A list goes as "${name}${listMark}"` });
  }
  return check(schema, Object.fromEntries(query));
}

/** Only reads take a query, and only those that look at it. */
export const refuseUnreadQuery: BackendHandler = async (c, next) => {
  const names = Object.keys(c.req.queries());
  const fault = new HTTPException(400, { message: `Nothing here takes ${names.join(', ')}` });
  if (names.length > 0 && c.req.method !== 'GET') throw fault;
  await next();
  if (names.length > 0 && c.res.ok && !c.var.isQueryRead) throw fault;
};

function check<Schema extends z.ZodType>(schema: Schema, value: unknown): z.output<Schema> {
  const result = schema.safeParse(value);
  if (!result.success) {
    const faults = result.error.issues.map(({ path, message }) => [...path, message].join(': '));
    throw new HTTPException(400, { message: faults.join('; ') });
  }
  return result.data;
}
