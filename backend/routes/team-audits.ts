/*
 * Takes a team audit from check-in, through sections that members take, fill in, free and review,
 * to the submission. The handlers read the request, leave the work to #team-audits and shape the
 * reply. An audit is addressed either by one ID or by a site ID and a report ID in the path, which
 * are joined with an underscore before use.
 */
import { z } from 'zod';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import { readJson, readQuery, reply } from '#reply';
import {
  checkInTeam,
  findOpenAudit,
  membersOf,
  progressOf,
  resetSection,
  reviewSchema,
  reviewSection,
  sectionAddressSchema,
  sectionReport,
  sectionSchema,
  sectionSummaryOf,
  submitTeam,
  summaryOf,
  takeSection,
  teamCheckInSchema,
  teamReportID,
  teamSubmissionSchema,
  updateSection,
} from '#team-audits';

/**
 * Query values arrive as text. Digits alone are accepted, so the later conversion can't give a
 * negative number, a fraction or NaN.
 */
const summaryQuery = z.strictObject({ sectionIndex: z.string().regex(/^\d+$/).optional() });

/** An audit that several people do. A phone never knows whether its request arrived, so each may be repeated. */
export const teamAuditRoutes: Routes = (app) => {
  app.post('/v1.0/schedules/lite/team-audit-checkin', signedIn, async (c) => {
    const report = checkInTeam(c.var.backend, c.var.user, await readJson(c, teamCheckInSchema));
    // The reply uses other names than the stored report: scheduleKey goes out as scheduleID and
    // site as siteID.
    const { scheduleKey, siteName, site } = report;
    return reply(c, { reportID: teamReportID(report), scheduleID: scheduleKey, siteName, siteID: site });
  });

  /** This reply and the next one have no envelope. */
  app.get('/v1.0/schedules/lite/audit-members/:teamID', signedIn, (c) => {
    const { backend, user } = c.var;
    const audit = findOpenAudit(backend, user, c.req.param('teamID'));
    return c.json({ auditors: membersOf(backend, audit), leaderId: audit.leaderID, message: 'Members' });
  });

  app.get('/v1.0/schedules/lite/sections-progress/:teamID', signedIn, (c) => {
    const { backend, user } = c.var;
    const sections = progressOf(backend, findOpenAudit(backend, user, c.req.param('teamID')));
    // Full means that each section has somebody's userID: with two of three sections taken it is
    // false. An audit without sections would count as full.
    return c.json({ sections, full: sections.every(({ userID }) => userID), message: 'Sections' });
  });

  app.get('/v1.0/schedules/lite/all-report-sections/:teamID', signedIn, (c) => {
    const audit = findOpenAudit(c.var.backend, c.var.user, c.req.param('teamID'));
    // A section is identified by its position, so the reports keep the order of the audit's
    // sections.
    return reply(c, { reports: audit.sections.map((_section, index) => sectionReport(audit, index)) });
  });

  app.post('/v1.0/schedules/lite/section-checkin', signedIn, async (c) => {
    const { reportID, sectionIdx } = await readJson(c, sectionAddressSchema);
    return reply(c, takeSection(c.var.backend, c.var.user, reportID, sectionIdx));
  });

  app.patch('/v1.0/schedules/lite/reset-section-progress', signedIn, async (c) => {
    const { reportID, sectionIdx } = await readJson(c, sectionAddressSchema);
    resetSection(c.var.backend, c.var.user, reportID, sectionIdx);
    return reply(c, {}, 'The section is free');
  });

  app.patch('/v1.0/reports/app/lite/:siteID/:reportID/update-team-audit', signedIn, async (c) => {
    const { siteID, reportID } = c.req.param();
    const entered = await readJson(c, sectionSchema);
    // The path holds the ID in two pieces: site "a" and report "b" address the audit "a_b". The
    // submission below builds its ID in the same way, and the two must stay alike to reach the
    // same audit.
    return reply(c, updateSection(c.var.backend, c.var.user, `${siteID}_${reportID}`, entered));
  });

  app.post('/v1.0/schedules/lite/review-section', signedIn, async (c) => {
    reviewSection(c.var.backend, c.var.user, await readJson(c, reviewSchema));
    // Written with c.json because full stands beside data, not within it. The message is given in
    // both places.
    return c.json({ data: { message: 'Reviewed' }, message: 'Reviewed', full: false });
  });

  app.get('/v1.0/reports/app/:teamID', signedIn, (c) => {
    const { backend, user } = c.var;
    const { sectionIndex } = readQuery(c, summaryQuery);
    const id = c.req.param('teamID');
    // The test is on the text, not the number: "0" is a non-empty string and so gets the summary
    // of the first section. Converted beforehand, 0 would be falsy and give the summary of the
    // whole audit.
    const summary = sectionIndex
      ? sectionSummaryOf(backend, user, id, Number(sectionIndex))
      : summaryOf(backend, user, id);
    return reply(c, summary, 'Summary');
  });

  app.post('/v1.0/reports/app/lite/:siteID/:reportID/submit-team-audit', signedIn, async (c) => {
    const { siteID, reportID } = c.req.param();
    const submission = await readJson(c, teamSubmissionSchema);
    return reply(c, submitTeam(c.var.backend, c.var.user, `${siteID}_${reportID}`, submission), 'Submitted');
  });
};
