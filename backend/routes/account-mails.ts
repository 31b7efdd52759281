/*
 * Lets people choose a password through a link that they get by mail, for a new account or a
 * forgotten password. Both requests look the person up by address, check the status and leave the
 * rest to sendLink, which stores the link and the mail. The page behind the link finds it again by
 * its code, and saving the form sets the password, uses up the link and ends the person's
 * sessions.
 */
import { randomUUID } from 'node:crypto';

import { type Context } from 'hono';
import { html } from 'hono/html';
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Backend, type BackendEnv, type Routes } from '#backend';
import { type User } from '#data/users';
import { hashPassword } from '#passwords';
import { readBody, readJson, reply } from '#reply';

const requestSchema = z.strictObject({ email: z.string() });
const linkHours = 24;
const minPasswordLength = 8;

/** Activation and forgotten passwords: both send a link to a page on which the person chooses a password. */
export const accountMailRoutes: Routes = (app) => {
  app.post('/v1.0/users/activate-user', async (c) => {
    const user = await findAddressee(c);
    if (!user) throw new HTTPException(404, { message: 'No account is registered with this email address.' });
    if (user.status !== 'registered') throw new HTTPException(409, { message: 'This account is already activated.' });
    sendLink(c.var.backend, user, 'Activate your account', 'Your account is ready. Choose a password to activate it:');
    return reply(c, {});
  });

  app.post('/v1.0/users/reset-password', async (c) => {
    // An account that isn't activated yet is answered like an unknown address; it has to go
    // through activation.
    const user = await findAddressee(c);
    // By this very text the app tells that nobody has the address.
    if (user?.status !== 'active') throw new HTTPException(404, { message: 'Internal server error' });
    sendLink(
      c.var.backend,
      user,
      'Reset your password',
      'Somebody, hopefully you, asked for a new password. Choose it here:',
    );
    return reply(c, {});
  });

  // The code is in the query, because failures are logged with their path.
  app.get('/password', (c) => (findLink(c) ? c.html(passwordPage()) : c.html(voidPage, 410)));

  app.post('/password', async (c) => {
    const { data } = c.var.backend;
    // A form without the field gives an empty password, which then counts as too short.
    const password = new URLSearchParams((await readBody(c)).toString()).get('password') ?? '';
    // Looked up before the password is judged: a void link answers 410 whatever was typed, while a
    // password that is too short leaves the link usable for another try.
    const link = findLink(c);
    const user = link && data.users.get(link.userID);
    if (!user) return c.html(voidPage, 410);
    if (password.length < minPasswordLength) return c.html(passwordPage('That is too short.'), 400);

    data.accounts.put({
      userID: user.userID,
      passwordHash: hashPassword(password),
      passwordID: randomUUID(),
      hasDemoPassword: false,
    });
    // Only activation changes the status; after a reset the person is active already.
    if (user.status === 'registered') data.users.put({ ...user, status: 'active' });
    // A link sets a password once.
    data.passwordLinks.remove(user.userID);
    // They began with the old password, which somebody else may have known.
    const sessions = data.sessions.all().filter(({ userID }) => userID === user.userID);
    sessions.forEach(({ sessionID }) => data.sessions.remove(sessionID));
    return c.html(page('Your password is set', html`<p>Go back to the app and sign in with it.</p>`));
  });
};

async function findAddressee(c: Context<BackendEnv>): Promise<User | undefined> {
  const email = (await readJson(c, requestSchema)).email.toLowerCase();
  // Only the typed address is lowercased, so a stored one must be in lower case to be found. An
  // empty address finds nobody.
  return c.var.backend.data.users.all().find((user) => email && user.email === email);
}

/** A second mail holds the same link as the first, so that either works. */
function sendLink(backend: Backend, { userID, email }: User, subject: string, text: string): void {
  const { data, address } = backend;
  const now = backend.now();
  const known = data.passwordLinks.get(userID);
  // The code stays but its end moves. Asked for at 10:00 and again at 20:00, the link in both
  // mails works until 20:00 the next day. After its end a new code is made.
  const code = known && known.endsAt > now.toISOString() ? known.code : randomUUID();
  data.passwordLinks.put({ userID, code, endsAt: new Date(now.getTime() + linkHours * 3_600_000).toISOString() });
  data.mails.put({
    mailID: randomUUID(),
    to: email,
    subject,
    text: `${text}\n${address}/password?code=${code}\nThe link works for ${linkHours} hours.`,
  });
}

function findLink(c: Context<BackendEnv>) {
  const { backend } = c.var;
  const now = backend.now().toISOString();
  // Both times are ISO text in UTC and compare as times. A request without a code matches no link.
  return backend.data.passwordLinks.all().find(({ code, endsAt }) => code === c.req.query('code') && endsAt > now);
}

/**
 * The html helper escapes plain strings and leaves alone what html itself has made, so content
 * must come from html to keep its tags.
 */
const page = (title: string, content: unknown) =>
  html`<!doctype html>
    <html lang="en">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>${title}</title>
      <body style="font: 18px/1.5 system-ui; max-width: 24em; margin: 3em auto; padding: 0 1em">
        <h1>${title}</h1>
        ${content}
      </body>
    </html>`;

/**
 * The form has no action, so the browser posts it to the page's own address, and the code in the
 * query comes along.
 */
const passwordPage = (problem = '') =>
  page(
    'Choose a password',
    html`<form method="post">
      <p>
        <label for="password">New password, at least ${minPasswordLength} characters</label>
        <input id="password" name="password" type="password" autocomplete="new-password" required autofocus />
      </p>
      <p role="alert">${problem}</p>
      <button>Save</button>
    </form>`,
  );

const voidPage = page('This link no longer works', html`<p>Ask for a new one in the app.</p>`);
