/*
 * Puts the back end together as one Hono application: shared middleware first, then the routes of
 * the subjects, then the replies for whatever no route has taken. A request passes the middleware
 * in the order of registration and comes back through it in reverse, so a step after `next()`
 * finds the reply already made. They all work on the one `Backend` that the caller passes in. A
 * refusal may be thrown at any depth, as the error handler turns it into a reply.
 */
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { HTTPException } from 'hono/http-exception';

import { applyFaults, avoidRepeats } from './apply-faults';
import { type Backend, type BackendEnv, type Routes } from './backend';
import { logFailure } from './log';
import { refuse, refuseUnreadQuery } from './reply';
import { accountMailRoutes } from './routes/account-mails';
import { appUpdateRoutes } from './routes/app-updates';
import { attachmentRoutes } from './routes/attachments';
import { controlRoutes } from './routes/control';
import { errorReportRoutes } from './routes/error-reports';
import { firebaseSignInRoutes } from './routes/firebase-sign-in';
import { firebaseStorageRoutes } from './routes/firebase-storage';
import { galleryRoutes } from './routes/gallery';
import { healthRoutes } from './routes/health';
import { helpRoutes } from './routes/help';
import { homeRoutes } from './routes/home';
import { issueApprovalRoutes } from './routes/issue-approvals';
import { issueMessageRoutes } from './routes/issue-messages';
import { issueRoutes } from './routes/issues';
import { liveDatabaseRoutes } from './routes/live-database';
import { lookUpRoutes } from './routes/look-ups';
import { notificationRoutes } from './routes/notifications';
import { organizationRoutes } from './routes/organizations';
import { questionnaireRoutes } from './routes/questionnaires';
import { reportListRoutes } from './routes/report-lists';
import { reportRoutes } from './routes/reports';
import { repositoryRoutes } from './routes/repository';
import { scheduleRoutes } from './routes/schedules';
import { sessionRoutes } from './routes/session';
import { statisticRoutes } from './routes/statistics';
import { stockAuditRoutes } from './routes/stock-audits';
import { surveyRoutes } from './routes/surveys';
import { teamAuditRoutes } from './routes/team-audits';
import { uploadRoutes } from './routes/uploads';
import { userRoutes } from './routes/users';
import { serveWebApp } from './web-app';

/** Every subject of the interface. A new one is a file in `routes/` and a line here. */
const subjects: Routes[] = [
  healthRoutes,
  sessionRoutes,
  accountMailRoutes,
  userRoutes,
  organizationRoutes,
  lookUpRoutes,
  homeRoutes,
  notificationRoutes,
  statisticRoutes,
  scheduleRoutes,
  questionnaireRoutes,
  reportRoutes,
  reportListRoutes,
  teamAuditRoutes,
  issueRoutes,
  issueMessageRoutes,
  issueApprovalRoutes,
  stockAuditRoutes,
  uploadRoutes,
  firebaseSignInRoutes,
  firebaseStorageRoutes,
  liveDatabaseRoutes,
  attachmentRoutes,
  galleryRoutes,
  repositoryRoutes,
  surveyRoutes,
  appUpdateRoutes,
  helpRoutes,
  errorReportRoutes,
  controlRoutes,
];

/** The whole interface, and the built app of `webDir` beside it. */
export function createApp(backend: Backend, webDir?: string): Hono<BackendEnv> {
  const app = new Hono<BackendEnv>();

  // Comes first because the fault middleware below already reads `c.var.backend`.
  app.use(async (c, next) => {
    c.set('backend', backend);
    await next();
  });
  // The app's development server has a port of its own. Without an `allowHeaders` every asked header is allowed.
  app.use(
    cors({
      origin: (origin) => origin,
      exposeHeaders: ['x-goog-upload-status', 'x-goog-upload-url', 'x-goog-upload-size-received'],
      maxAge: 600,
    }),
  );
  // These wrap the saving step: a fault with a status never reaches the routes, whereas one that
  // drops the 'reply' strikes after the change is saved. `cors` stands before them, so a browser
  // can read an ordered failure, too.
  app.use(avoidRepeats, applyFaults);
  app.use(async (_c, next) => {
    await next();
    // Hono turns a thrown error into a reply within `next()`, so this also runs after a refusal
    // and saves what the route had changed by then. Delivery waits for the save; if that fails,
    // nothing is delivered and the error handler replies.
    await backend.store.save();
    backend.live.deliver();
  });

  app.use('/v1.0/*', refuseUnreadQuery);
  subjects.forEach((routes) => routes(app));
  // Must stand before the web app, whose `*` would otherwise take a GET of an unknown path such as
  // `/v1.0/nothing`.
  app.all('/v1.0/*', (c) => refuse(c, 404));
  app.all('/_dev/*', (c) => refuse(c, 404));
  if (webDir) app.get('*', serveWebApp(webDir));

  app.notFound((c) => refuse(c, 404));
  app.onError((error, c) => {
    // `checkIn` refuses this way: its 403 and its text are handed on as they are, while an empty
    // message becomes undefined.
    if (error instanceof HTTPException) return refuse(c, error.status, error.message || undefined);
    // A phone that is gone in the middle of its request is no fault of the back end.
    if (!c.env.incoming.errored) logFailure(`${c.req.method} ${c.req.path}`, error);
    return refuse(c, 500);
  });
  return app;
}
