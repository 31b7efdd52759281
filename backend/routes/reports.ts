/*
 * Takes a report through its life: check-in, reading, changing, deleting and submitting. The
 * handlers check the body by its schema, then leave the rules to the functions of the reports and
 * check-in modules, which get the backend, the user and the address parameters. Check-in gives out
 * the reportID and siteID that the later addresses contain.
 */
import { type Routes } from '#backend';
import { checkIn, checkInSchema } from '#check-in';
import { signedIn } from '#identity';
import { readJson, reply } from '#reply';
import {
  deleteReport,
  enteredSchema,
  findReport,
  submissionSchema,
  submitReport,
  updateReport,
  withSchedule,
} from '#reports';

/** From the check-in to the submission. A phone never knows whether its request arrived, so each may be repeated. */
export const reportRoutes: Routes = (app) => {
  app.post('/v1.0/schedules/lite/check-in-report', signedIn, async (c) => {
    const { backend, user } = c.var;
    const report = checkIn(backend, user, await readJson(c, checkInSchema));
    const { reportID, scheduleKey, site } = report;
    // One ID goes out under two names, and the scheduleKey of the report is called scheduleID
    // here.
    return reply(c, {
      firebaseReportID: reportID,
      reportID,
      scheduleID: scheduleKey,
      siteID: site,
      report: withSchedule(backend, report),
    });
  });

  app.get('/v1.0/reports/app/:siteID/:reportID', signedIn, (c) => {
    const { backend, user } = c.var;
    // The parameters go on as one object, siteID and reportID together, as they do for changing,
    // deleting and submitting.
    return reply(c, { report: withSchedule(backend, findReport(backend, user, c.req.param())) });
  });

  app.delete('/v1.0/reports/app/:siteID/:reportID', signedIn, (c) => {
    deleteReport(c.var.backend, c.var.user, c.req.param());
    return reply(c, {});
  });

  app.put('/v1.0/reports/app/lite/:siteID/:reportID/update', signedIn, async (c) => {
    const { backend, user } = c.var;
    const entered = await readJson(c, enteredSchema);
    // The report is the whole reply here, whereas check-in and reading put it under "report".
    return reply(c, withSchedule(backend, updateReport(backend, user, c.req.param(), entered)));
  });

  app.post('/v1.0/reports/app/lite/:siteID/:reportID/submit', signedIn, async (c) => {
    const { backend, user } = c.var;
    const submission = await readJson(c, submissionSchema);
    return reply(c, submitReport(backend, user, c.req.param(), submission));
  });
};
