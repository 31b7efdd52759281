import { type Context, type Next } from 'hono';

/** So many are remembered. A phone asks again within minutes, or after the restart of a long day. */
const limit = 10_000;

/**
 * Replies to requests that change something, by the ids that the requests bring. Whoever lost a reply asks again with the
 * same id and gets that reply: nothing is made twice. A refused request changed nothing, so it is handled anew.
 */
export class GivenReplies {
  private readonly replies = new Map<string, Promise<Response | undefined>>();

  clear(): void {
    this.replies.clear();
  }

  async answer(c: Context, userID: string, next: Next): Promise<void> {
    const id = c.req.header('x-request-id');
    if (!id || c.req.method === 'GET') return next();
    const name = [userID, c.req.method, c.req.path, id].join(' ');
    const given = await this.replies.get(name);
    if (given) {
      c.res = given.clone();
      return;
    }
    let remember: (reply?: Response) => void = () => undefined;
    // Known from the beginning: the same request may come again before the first one is done.
    this.replies.set(name, new Promise((resolve) => (remember = resolve)));
    try {
      await next();
    } finally {
      remember(c.res.ok ? c.res.clone() : undefined);
      if (!c.res.ok) this.replies.delete(name);
      const [oldest] = this.replies.keys();
      if (oldest && this.replies.size > limit) this.replies.delete(oldest);
    }
  }
}
