import { randomUUID } from 'node:crypto';

import { HTTPException } from 'hono/http-exception';
import { z } from 'zod';

import { type Dayjs, dayjs } from '@/domain/dates';
import { type EmailTarget } from '@/domain/email-target';
import { isFilled } from '@/domain/stock-counts';
import { getMonthKey, getWeekKey } from '@/domain/stock-periods';
import { type SKUDetail } from '@/domain/stock-report';

import { type Backend } from './backend';
import { newStockReport, type StockReport } from './data/stock-reports';
import { type StockSchedule } from './data/stock-schedules';
import { type User } from './data/users';
import { mailReport } from './mails';

const time = z.iso.datetime({ offset: true });
/** Nothing until it is counted; some clients send null for that. */
const quantity = z.number().nullish();

/** What somebody enters for a product. What it is, and what there was, isn't the phone's to change. */
const entrySchema = z.looseObject({
  ID: z.string(),
  final: quantity,
  photos: z.array(z.string()).optional(),
  videos: z.array(z.string()).optional(),
  note: z.string().optional(),
  totalIn: quantity,
  totalOut: quantity,
});
type Entry = z.output<typeof entrySchema>;

export const updateSchema = z.strictObject({ skuDetails: z.array(entrySchema) });

const emailTarget = z
  .object({ email: z.email(), enabled: z.boolean(), setByAdmin: z.boolean(), status: z.string() })
  .transform((target) => target as EmailTarget);

export const submissionSchema = updateSchema.extend({
  signatures: z.array(
    z.object({ name: z.string(), position: z.string(), attachmentID: z.string(), isSigned: z.boolean() }),
  ),
  selfieSignatures: z.array(z.object({ title: z.string().optional(), attachmentID: z.string() })),
  emailTargets: z.array(emailTarget),
  checkInAt: time,
  checkOutAt: time,
  submittedAt: time,
});

export const checkInSchema = z.strictObject({ scheduleID: z.string(), scheduledDate: z.iso.date(), checkInAt: time });

const zoneOf = ({ data }: Backend, { siteID }: StockSchedule) => data.sites.get(siteID)?.timezone ?? 'Asia/Jakarta';

const isRunningOn = ({ startDate, endDate }: StockSchedule, day: string) => startDate <= day && day <= endDate;

/** Those that the person does on that day. */
export const ownStockSchedules = ({ data }: Backend, { userID }: User, day: string): StockSchedule[] =>
  data.stockSchedules.all().filter((schedule) => schedule.auditorID === userID && isRunningOn(schedule, day));

/** What the app lists on a day, or on the present one at each site: also what has ended, with an audit that is still open. */
export function listStockSchedules(backend: Backend, { userID }: User, day?: string): StockSchedule[] {
  const { data } = backend;
  const drafts = data.stockReports.all().filter(({ status }) => status === 'draft');
  const begun = new Set(drafts.map(({ scheduleID }) => scheduleID));
  const todayAt = (schedule: StockSchedule) => dayjs(backend.now()).tz(zoneOf(backend, schedule)).format('YYYY-MM-DD');
  return data.stockSchedules
    .all()
    .filter(({ auditorID }) => auditorID === userID)
    .filter((one) => begun.has(one.scheduleID) || isRunningOn(one, day ?? todayAt(one)));
}

/** What has to be done in one go: a week or month with its audits, or a single day. */
interface Span {
  key: string;
  wanted: number;
}

function spanOf({ frequency, perPeriod }: StockSchedule, day: string): Span {
  if (!perPeriod) return { key: day, wanted: 1 };
  return { key: frequency === 'weekly' ? getWeekKey(dayjs(day)) : getMonthKey(dayjs(day)), wanted: perPeriod };
}

function reportsOfSpan({ data }: Backend, schedule: StockSchedule, day: string): StockReport[] {
  const { key } = spanOf(schedule, day);
  return data.stockReports
    .all()
    .filter((one) => one.scheduleID === schedule.scheduleID && spanOf(schedule, one.scheduledDate).key === key);
}

/** Whether there is something left to do on this day. */
export function isDueOn(backend: Backend, schedule: StockSchedule, day: string): boolean {
  const done = reportsOfSpan(backend, schedule, day).filter(({ status }) => status === 'complete');
  return (schedule.dates?.includes(day) ?? true) && done.length < spanOf(schedule, day).wanted;
}

const countFilled = ({ skuDetails, scheduleType }: StockReport) =>
  skuDetails.filter((one) => isFilled(one, scheduleType)).length;

const progressOf = (report: StockReport) => Math.round((countFilled(report) / (report.skuDetails.length || 1)) * 100);

const draftOf = (reports: StockReport[]) => {
  const draft = reports.find(({ status }) => status === 'draft');
  return { draftReportID: draft?.reportID ?? '', draftReportProgress: draft ? progressOf(draft) : 0 };
};

/**
 * The schedule as the app's lists want it on a day, with what has been done of it. A daily one is about this day, and those
 * whose audit is still open.
 */
export function withProgress(backend: Backend, schedule: StockSchedule, today: string) {
  const { scheduleID, frequency, window, perPeriod, signatures, selfies, emailTargets, ...same } = schedule;
  const all = backend.data.stockReports.all().filter((report) => report.scheduleID === scheduleID);
  const open = all.filter(({ status }) => status === 'draft').map(({ scheduledDate }) => scheduledDate);
  const present = isRunningOn(schedule, today) ? [today] : [];
  const dates = frequency === 'daily' ? [...new Set([...open, ...present])] : schedule.dates;
  const reports = all.filter(({ scheduledDate }) => dates?.includes(scheduledDate) ?? true);
  const done = reports.filter(({ status }) => status === 'complete');
  const days = daysBetween(dayjs(schedule.startDate), dayjs(schedule.endDate));
  const keys = [...new Set(days.map((day) => spanOf(schedule, day).key))];

  const occurrences = Object.fromEntries(
    keys.map((key) => {
      const ofPeriod = reports.filter(({ scheduledDate }) => spanOf(schedule, scheduledDate).key === key);
      const completedDates = ofPeriod.filter(({ status }) => status === 'complete').map((one) => one.scheduledDate);
      const counts = { totalScheduled: perPeriod ?? 1, totalCompleted: completedDates.length, completedDates };
      return [key, { ...counts, ...draftOf(ofPeriod) }];
    }),
  );
  const scheduledDates = Object.fromEntries(
    (dates ?? []).map((day) => {
      const ofDay = reports.filter(({ scheduledDate }) => scheduledDate === day);
      return [day, { isComplete: ofDay.some(({ status }) => status === 'complete'), ...draftOf(ofDay) }];
    }),
  );
  const created = Date.parse(schedule.createdAt);
  return {
    ...same,
    scheduleID,
    disabled: false,
    startAt: schedule.startDate,
    endAt: null,
    stockAuditType: 'scheduled',
    timezone: zoneOf(backend, schedule),
    skuIDs: schedule.products,
    reminderTime: null,
    scheduleDetails: {
      frequency,
      timeConfig: { hasDeadline: Boolean(window), ...window },
      routineConfig: {
        hasSpecificDays: Boolean(dates),
        ...(frequency === 'weekly' && { totalOccurencesWeek: perPeriod }),
        totalOccurencesMonth: frequency === 'monthly' ? perPeriod : null,
        datesOfMonth: null,
        datesCustom: dates,
      },
    },
    reportConfig: { signatures, selfieSignatures: selfies.map((title) => ({ title })), emailTargets },
    createdAt: created,
    updatedAt: created,
    createdBy: 'dewi',
    updatedBy: 'dewi',
    totalScheduled: dates?.length ?? keys.length * (perPeriod ?? 1),
    totalCompleted: done.length,
    ...(dates && {
      specificDaysSchedule: {
        scheduledDates,
        unfinishedDates: dates.filter((day) => !scheduledDates[day]?.isComplete),
      },
    }),
    ...(perPeriod && {
      occurenceNumberSchedule:
        frequency === 'weekly' ? { weeklyOccurences: occurrences } : { monthlyOccurences: occurrences },
    }),
  };
}

function daysBetween(first: Dayjs, last: Dayjs): string[] {
  const length = last.diff(first, 'day') + 1;
  return Array.from({ length }, (_, index) => first.add(index, 'day').format('YYYY-MM-DD'));
}

/** The draft that is open, or a new one. Who asks twice, because the first reply was lost, gets the same. */
export function checkInStock(backend: Backend, user: User, asked: z.output<typeof checkInSchema>): StockReport {
  const { data } = backend;
  const { scheduledDate, checkInAt } = asked;
  const schedule = ownStockSchedules(backend, user, scheduledDate).find((one) => one.scheduleID === asked.scheduleID);
  if (!schedule || (schedule.dates && !schedule.dates.includes(scheduledDate))) {
    throw new HTTPException(404, { message: 'Nothing is scheduled here for this day' });
  }
  const { wanted } = spanOf(schedule, scheduledDate);
  const reports = reportsOfSpan(backend, schedule, scheduledDate);
  const draft = reports.find(({ status }) => status === 'draft');
  if (draft) return draft;
  if (reports.length >= wanted) throw new HTTPException(409, { message: 'This stock audit is done already' });

  const products = data.products.all().filter(({ disabled }) => !disabled);
  const report = newStockReport({ reportID: randomUUID(), schedule, products, scheduledDate, checkInAt });
  data.stockReports.put(report);
  return report;
}

/** A report of somebody else is answered like one that doesn't exist. */
export function findStockReport({ data }: Backend, { userID }: User, reportID: string): StockReport {
  const report = data.stockReports.get(reportID);
  if (report?.auditorID !== userID) throw new HTTPException(404, { message: 'Report not found' });
  return report;
}

function withEntries(report: StockReport, entries: Entry[]): StockReport {
  const entered = new Map(entries.map((entry) => [entry.ID, entry]));
  const skuDetails = report.skuDetails.map((own): SKUDetail => {
    const entry = entered.get(own.ID);
    if (!entry) return own;
    const { ID, skuID, name, uom, threshold, count } = own;
    const final = entry.final ?? undefined;
    const isLowStock = final !== undefined && threshold !== undefined && final < threshold;
    return { ...own, ...entry, ID, skuID, name, uom, threshold, count, final, isLowStock } as SKUDetail;
  });
  return { ...report, skuDetails };
}

const alreadyDone = () => new HTTPException(409, { message: 'This stock audit has been submitted already' });

export function updateStock(backend: Backend, user: User, reportID: string, entries: Entry[]): StockReport {
  const report = findStockReport(backend, user, reportID);
  if (report.status === 'complete') throw alreadyDone();
  const saved = { ...withEntries(report, entries), updatedAt: backend.now().toISOString() };
  backend.data.stockReports.put(saved);
  return saved;
}

/** Does nothing when there is none: the first reply may have been lost. */
export function resetStock(backend: Backend, user: User, reportID: string): void {
  if (!backend.data.stockReports.get(reportID)) return;
  if (findStockReport(backend, user, reportID).status === 'complete') throw alreadyDone();
  backend.data.stockReports.remove(reportID);
}

export function submitStock(backend: Backend, user: User, reportID: string, body: z.output<typeof submissionSchema>) {
  const { data } = backend;
  const report = findStockReport(backend, user, reportID);
  if (report.status === 'complete') throw alreadyDone();

  const { skuDetails, ...entered } = body;
  const files = [
    ...skuDetails.flatMap(({ photos = [], videos = [] }) => [...photos, ...videos]),
    ...[...entered.signatures, ...entered.selfieSignatures].map(({ attachmentID }) => attachmentID).filter(Boolean),
  ];
  const isKnown = (key: string) => data.uploads.get(key)?.organizationID === user.organizationID;
  if (!files.every(isKnown)) throw new HTTPException(400, { message: 'A photo or signature has not been uploaded' });

  const emailTargets = entered.emailTargets.map((one) => (one.enabled ? { ...one, status: 'sent' as const } : one));
  const submitted = withEntries({ ...report, ...entered, emailTargets, status: 'complete' }, skuDetails);
  data.stockReports.put({ ...submitted, updatedAt: backend.now().toISOString() });
  keepCounts(backend, submitted);
  const result = getResult(backend, submitted);
  mailReport(
    backend,
    emailTargets,
    `Stock audit at ${result.siteName}, ${report.scheduledDate}`,
    `${user.displayName} has counted ${result.totalSKUChecked} products. Low: ${result.lowStockSKUs.total}.`,
  );
  return result;
}

/** The next audit starts from what there is now. */
function keepCounts({ data }: Backend, { siteID, skuDetails }: StockReport): void {
  for (const { ID, final } of skuDetails) {
    const product = data.products.get(ID);
    if (product && final !== undefined) data.products.put({ ...product, stock: { ...product.stock, [siteID]: final } });
  }
}

function getResult({ data }: Backend, report: StockReport) {
  const { siteID, scheduleType, checkInAt, checkOutAt, skuDetails } = report;
  const low = skuDetails.filter(({ isLowStock }) => isLowStock);
  return {
    siteName: data.sites.get(siteID)?.name,
    checkIn: checkInAt,
    checkOut: checkOutAt,
    scheduleType,
    totalSKUChecked: countFilled(report),
    lowStockSKUs: {
      total: low.length,
      skus: low.map(({ name, skuID, final, uom }) => ({ skuName: name, skuID, count: final, uom })),
    },
  };
}
