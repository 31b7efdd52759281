/*
 * Answers a GET to /health with status ok, without asking for a sign-in.
 */
import { type Routes } from '#backend';
import { reply } from '#reply';

export const healthRoutes: Routes = (app) => {
  app.get('/health', (c) => reply(c, { status: 'ok' }));
};
