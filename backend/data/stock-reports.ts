/*
 * Builds the report with which a stock audit starts, from its schedule and the products, and keeps
 * such reports in a table. The samples go through the same function as a real check-in and are
 * then filled in as if somebody had counted, so both have the same shape.
 */
import { table } from '#store';
import { getDefaultEmailTarget } from '@/domain/email-target';
import { type SKUDetail, type SKUReport } from '@/domain/stock-report';

import { type Product, products } from './products';
import { daysBefore, type Sampling } from './sampling';
import { type StockSchedule, stockSchedules } from './stock-schedules';

export interface StockReport extends SKUReport {
  organizationID: string;
  auditorID: string;
  status: 'draft' | 'complete';
  /** The day at the site, as "YYYY-MM-DD". */
  scheduledDate: string;
  skuDetails: SKUDetail[];
}

/**
 * `products` may hold more than the schedule asks for; the report picks its own.
 */
interface CheckIn {
  reportID: string;
  schedule: StockSchedule;
  products: Product[];
  scheduledDate: string;
  checkInAt: string;
}

/** The report of a stock audit that has just begun. */
export function newStockReport({ reportID, schedule, products, scheduledDate, checkInAt }: CheckIn): StockReport {
  const { scheduleID, organizationID, siteID, departmentID, auditorID, scheduleType } = schedule;
  // The entries follow the order of `products`, not that of the schedule, and an id without a
  // product is left out silently. A product with no stock noted for the site starts with a `count`
  // of 0.
  const wanted = new Set(schedule.products);
  return {
    reportID,
    scheduleID,
    organizationID,
    siteID,
    departmentID,
    auditorID,
    scheduleType,
    scheduledDate,
    status: 'draft',
    stockAuditType: 'scheduled',
    checkInAt,
    checkOutAt: null,
    submittedAt: null,
    skuDetails: products
      .filter(({ _id }) => wanted.has(_id))
      .map(({ _id: ID, skuID, name, uom, threshold, stock }) => ({
        ID,
        skuID,
        name,
        uom,
        threshold,
        count: stock[siteID] ?? 0,
        photos: [],
        videos: [],
        note: '',
      })),
    signatures: Array.from({ length: schedule.signatures }, () => ({
      name: '',
      position: '',
      attachmentID: '',
      isSigned: false,
    })),
    selfieSignatures: schedule.selfies.map((title) => ({ title, attachmentID: '' })),
    emailTargets: getDefaultEmailTarget(schedule),
    createdAt: checkInAt,
    updatedAt: checkInAt,
  };
}

/** One that was done two weeks ago, so last week's were missed, and one that is under way. */
function sampleReports(sampling: Sampling): StockReport[] {
  // Returns a list of one report, or an empty one if the schedule isn't among the samples, so that
  // the caller can spread it either way.
  const sample = (scheduleID: string, daysAgo: number, counted: number, status: StockReport['status']) => {
    const schedule = stockSchedules.sample(sampling).find((one) => one.scheduleID === scheduleID);
    if (!schedule) return [];
    // One hour, 1/24 of a day, before the check-out: for 14 days ago, the check-in is 14 days and
    // an hour back.
    const checkInAt = daysBefore(sampling.now, daysAgo + 1 / 24);
    const reportID = `sample-${scheduleID}`;
    const scheduledDate = checkInAt.slice(0, 10);
    const report = newStockReport({
      reportID,
      schedule,
      scheduledDate,
      checkInAt,
      products: products.sample(sampling),
    });
    // The first `counted` entries get a `final` equal to the expected count; with 3, those at
    // index 0 to 2. The rest have no `final`, as in a new report. `Infinity` covers a list of any
    // length.
    const skuDetails = report.skuDetails.map((entry, index) =>
      index < counted ? { ...entry, final: entry.count } : entry,
    );
    const checkOutAt = status === 'complete' ? daysBefore(sampling.now, daysAgo) : null;
    return [{ ...report, skuDetails, status, checkOutAt, submittedAt: checkOutAt }];
  };
  return [
    ...sample('stock-movement-sudirman', 14, Infinity, 'complete'),
    ...sample('stock-monthly-kota-tua', 0, 3, 'draft'),
  ];
}

export const stockReports = table<StockReport>({
  // A sample's id derives from its schedule's, so two samples of one schedule would clash.
  id: (report) => report.reportID,
  sample: sampleReports,
  inState: (report) => report,
});
