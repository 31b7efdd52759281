/*
 * Counts for one user what the home page shows: reports, new media, free storage, open issues and
 * stock schedules due. Each number is worked out from the stored data at the time of the request.
 * "Today" is the current day in the organisation's time zone, and the counts that depend on a day
 * share this one value.
 */
import { type Routes } from '#backend';
import { galleryOf } from '#gallery';
import { signedIn } from '#identity';
import { issuesOf } from '#issues';
import { reply } from '#reply';
import { reportsOf } from '#report-lists';
import { isDueOn, ownStockSchedules } from '#stock-audits';
import { storageUse } from '#storage-use';
import { dayjs } from '@/domain/dates';
import { roundInTwoDecimalPlaces } from '@/domain/rounding';

/** What the home page counts. The schedules count their own. */
export const homeRoutes: Routes = (app) => {
  app.get('/v1.0/statistics/dashboard/home-page-metrics', signedIn, (c) => {
    const { backend, user } = c.var;
    const { organizationID } = user;
    const { schedule, storageSize = 0 } = backend.data.organizations.get(organizationID) ?? {};
    // 20:00 UTC on 1 May is already 2 May in Jakarta, so the day must be taken after the change of
    // zone.
    const dayOf = (time: string | Date) => dayjs(time).tz(schedule?.timezone).format('YYYY-MM-DD');
    const today = dayOf(backend.now());
    const newMedia = galleryOf(backend, user).filter(({ submittedDate }) => submittedDate.startsWith(today));
    // Storage is counted in units of 1e9 bytes: of 10, with 2,340,000,000 bytes used, 7.66 are
    // left.
    return reply(c, {
      reportsCompletedToday: reportsOf(backend, user).filter(({ datetimeScheduled }) => datetimeScheduled === today)
        .length,
      todaysGalleryCount: newMedia.length,
      availableStorage: roundInTwoDecimalPlaces(storageSize - storageUse(backend, organizationID).total / 1e9),
      issuesOpen: issuesOf(backend, user).filter(({ status }) => status === 'open').length,
      skuSchedules: ownStockSchedules(backend, user, today).filter((one) => isDueOn(backend, one, today)).length,
    });
  });
};
