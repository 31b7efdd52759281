/*
 * Leads a user from the sites that have stock audits, through a site's schedules and their
 * products, to a report that is checked in, updated, reset or submitted. The lists of sites,
 * schedules and products are put together here from stored data. The requests about reports pass
 * the user and what was sent on to the functions of #stock-audits, which do the work.
 */
import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Routes } from '#backend';
import { signedIn } from '#identity';
import { day, flag } from '#query-fields';
import { readJson, readQuery, reply } from '#reply';
import {
  checkInSchema,
  checkInStock,
  findStockReport,
  listStockSchedules,
  resetStock,
  submissionSchema,
  submitStock,
  updateSchema,
  updateStock,
  withProgress,
} from '#stock-audits';
import { arrayToMapArray } from '@/domain/lists';

/**
 * All the fields must be sent, though the handler needs only siteID and startDate: the person is
 * again the one who is signed in.
 */
const schedulesQuery = z.strictObject({
  siteID: z.string(),
  userID: z.string(),
  startDate: day,
  endDate: day,
  timezone: z.string(),
});
const productsQuery = z.strictObject({ siteID: z.string(), scheduleID: z.string(), withDisabled: flag.optional() });

/** From a site's schedules to the submission. A phone never knows whether its request arrived, so each may be repeated. */
export const stockAuditRoutes: Routes = (app) => {
  /** The person is the one who asks, whoever the address names. */
  app.get('/v1.0/skus/site-skus/fetchSites/:userID', signedIn, (c) => {
    const { backend, user } = c.var;
    // Three schedules, two at one site and one at another, become two entries with
    // numberOfSchedules 2 and 1. A site without schedules doesn't appear.
    const bySite = arrayToMapArray(listStockSchedules(backend, user), 'siteID');
    const sites = Object.entries(bySite).map(([siteID, schedules]) => {
      // A schedule may name a site that has no record. It is still listed, with an empty name and
      // the default time zone, which also serves a site that has no time zone of its own.
      const { name = '', timezone } = backend.data.sites.get(siteID) ?? {};
      return { siteID, siteName: name, timezone: timezone ?? 'Asia/Jakarta', numberOfSchedules: schedules.length };
    });
    return reply(c, sites, 'Sites with stock audits');
  });

  app.get('/v1.0/skus/schedules/active', signedIn, (c) => {
    const { backend, user } = c.var;
    const { siteID, startDate } = readQuery(c, schedulesQuery);
    const schedules = listStockSchedules(backend, user, startDate).filter((one) => one.siteID === siteID);
    return reply(
      c,
      schedules.map((schedule) => withProgress(backend, schedule, startDate)),
      'Stock audits of the site',
    );
  });

  /** The products of a schedule, by category. */
  app.get('/v1.0/skus/compact', signedIn, (c) => {
    const { data } = c.var.backend;
    const { siteID, scheduleID, withDisabled } = readQuery(c, productsQuery);
    const schedule = data.stockSchedules.get(scheduleID);
    // For an unknown scheduleID the optional chaining gives undefined, which differs from the
    // user's organisation. So a schedule that doesn't exist, one of another organisation and one
    // of another site all get the same 404.
    if (schedule?.organizationID !== c.var.user.organizationID || schedule.siteID !== siteID) {
      throw new HTTPException(404, { message: 'Schedule not found' });
    }
    const wanted = new Set(schedule.products);
    // The order is that of the stored products, not that of the schedule's list, and an ID in that
    // list without a product is left out. Disabled products appear only on request.
    const found = data.products.all().filter(({ _id, disabled }) => wanted.has(_id) && (!disabled || withDisabled));
    const categories = Object.entries(arrayToMapArray(found, 'category')).map(([category, products]) => ({
      category,
      skus: products.map(({ _id, skuID, name, uom, threshold, price, disabled, stock }) => {
        // Stock maps site IDs to counts and is listed for all its sites, not just the one asked
        // about. Price and disabled belong to the product, so they repeat at each site.
        const sites = Object.entries(stock).map(([site, count]) => ({ siteID: site, count, price, disabled }));
        return { _id, skuID, name, uom, threshold, sites };
      }),
    }));
    return reply(c, categories, 'Products of the schedule');
  });

  app.post('/v1.0/skus/reports', signedIn, async (c) =>
    reply(c, checkInStock(c.var.backend, c.var.user, await readJson(c, checkInSchema))),
  );

  app.get('/v1.0/skus/reports/:reportID', signedIn, (c) =>
    reply(c, findStockReport(c.var.backend, c.var.user, c.req.param('reportID'))),
  );

  app.patch('/v1.0/skus/reports/:reportID', signedIn, async (c) => {
    const { skuDetails } = await readJson(c, updateSchema);
    return reply(c, updateStock(c.var.backend, c.var.user, c.req.param('reportID'), skuDetails));
  });

  app.delete('/v1.0/skus/reports/:reportID', signedIn, (c) => {
    resetStock(c.var.backend, c.var.user, c.req.param('reportID'));
    return reply(c, {});
  });

  app.post('/v1.0/skus/reports/submit/:reportID', signedIn, async (c) => {
    const submission = await readJson(c, submissionSchema);
    return reply(c, submitStock(c.var.backend, c.var.user, c.req.param('reportID'), submission));
  });
};
