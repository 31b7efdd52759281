/*
 * Builds the stock records: audit reports, stock units, their settings and the inventory of a
 * site. Most take one source object, but `OrganizationSKU` takes its values by position, so the
 * order of its table is the order of the constructor's arguments, and a field put in the middle
 * shifts those of its callers. A report without a schedule gets its day from the time of filling:
 * at 15:30, `scheduledDate` becomes that day as YYYY-MM-DD text and `scheduledAt` its midnight,
 * both in the zone that `dayjs` works in. Fields marked `ifLeftOut` have defaults, so callers can
 * stop before them.
 */
import { dayjs } from '@/domain/dates';
import { type EmailTarget } from '@/domain/email-target';
import { type SKUScheduleType, type StockAuditType } from '@/domain/stock-audit-types';
import { type SKUDetail, type SKUReport as SKUReportData, type StockSignature } from '@/domain/stock-report';

import { ifLeftOut, or, unchanged } from './fill-rules';
import { type FieldsOf, positional, record } from './record';
import { now, nowAsText } from './times';

/** Times are dates here, and texts in replies. */
export class SKUReport
  extends record({
    reportID: or(''),
    departmentID: or(''),
    organizationID: or(''),
    scheduleID: or(''),
    siteID: or(''),
    auditorID: or(''),
    team: or({}),
    signatures: or<StockSignature[]>([]),
    selfieSignatures: or<{ title?: string; attachmentID: string }[]>([]),
    emailTargets: or<EmailTarget[]>([]),
    isMakeUp: or(false),
    makeUpReason: or(''),
    status: or('draft'),
    stockAuditType: or<StockAuditType>('scheduled'),
    scheduleType: or<SKUScheduleType>('movement'),
    skuDetails: or<SKUDetail[]>([]),
    isGenerated: or(false),
    downloadAttachmentID: or(''),
    scheduledDate: or((_: unknown, time: Date) => dayjs(time).format('YYYY-MM-DD')),
    scheduledAt: or((_: unknown, time: Date) => dayjs(time).startOf('day').toDate()),
    scheduleDetails: or(null),
    checkInAt: or<Date | null>(null),
    checkOutAt: or<Date | null>(null),
    submittedAt: or<Date | null>(null),
    createdAt: or(now),
    updatedAt: or(now),
    createdBy: or(''),
    updatedBy: or(''),
  })
  implements FieldsOf<SKUReportData, 'checkInAt' | 'checkOutAt' | 'submittedAt' | 'createdAt' | 'updatedAt'> {}

/** `new OrganizationSKU(number, organizationID, …)` */
export class OrganizationSKU extends positional({
  number: unchanged(),
  organizationID: unchanged<string>(),
  name: unchanged<string>(),
  description: unchanged<string>(),
  price: unchanged<number>(),
  photoURLs: unchanged<string[]>(),
  tags: unchanged<unknown[]>(),
  /** Below it the stock is low. */
  threshold: unchanged<number>(),
  thresholdType: unchanged(),
  maxLimit: unchanged(),
  updatedBy: unchanged<string>(),
  createdBy: unchanged<string>(),
  unit: unchanged<string>(),
  inOrigin: unchanged(),
  updatedAt: ifLeftOut(nowAsText),
  createdAt: ifLeftOut(nowAsText),
  disabled: ifLeftOut(false),
  sites: ifLeftOut({}),
  batches: ifLeftOut({}),
  sku: ifLeftOut(''),
  skuID: ifLeftOut(''),
}) {}

/**
 * Default times are `Date` objects here, whereas `OrganizationSKU` gets ISO texts from
 * `nowAsText`. Code that sorts or compares the times of both has to bring them to one form first.
 */
export class SKUSettings extends record({
  organizationID: or(''),
  categories: or([]),
  updatedAt: or(now),
  updatedBy: or(''),
  createdAt: or(now),
  createdBy: or(''),
  disabled: or(false),
}) {}

/** The stock of one unit at a site, and what came in and went out. */
export class Inventory extends record({
  organizationID: or(''),
  siteID: or(''),
  reportID: or(''),
  skuID: or(''),
  poID: or(''),
  final: or(0),
  in: or(0),
  out: or(0),
  inventoryDate: or(now),
  recordedBy: or(''),
  type: or(''),
  updatedAt: or(now),
}) {}
