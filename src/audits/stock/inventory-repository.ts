import { z } from 'zod';

import { type EmailTarget } from '@/domain/email-target';
import { ScheduleFrequency, SKUScheduleType, StockAuditType } from '@/domain/stock-audit-types';
import { type LowStockSku } from '@/domain/stock-counts';
import { type SKUDetail, type SKUReport, type StockSignature } from '@/domain/stock-report';
import { type SKUSchedule } from '@/domain/stock-schedule';
import apiClient from '@/services/api/api-client';
import { confirmed } from '@/services/api/confirmed';
import { bodyOf, dataOf } from '@/services/api/data-of';
import { type ApiResponse } from '@/services/api/http-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { pathSegment } from '@/services/api/path-segment';
import { patience } from '@/services/api/patience';
import { RefusalError } from '@/services/api/refusal-error';
import { withRequestID } from '@/services/api/request-id';

export const skuEndpoint = {
  GET_SITE_SKU_SCHEDULE_LIST: (userID: string) => `/v1.0/skus/site-skus/fetchSites/${pathSegment(userID)}`,
  GET_SKU_SCHEDULES_LIST: '/v1.0/skus/schedules/active',
  CREATE_SKU_REPORT: '/v1.0/skus/reports',
  GET_SKU_REPORT: (reportID: string) => `/v1.0/skus/reports/${pathSegment(reportID)}`,
  UPDATE_SKU_REPORT: (reportID: string) => `/v1.0/skus/reports/${pathSegment(reportID)}`,
  FETCH_SKUS: '/v1.0/skus/compact',
  SUBMIT_SKU_REPORT: (reportID: string) => `/v1.0/skus/reports/submit/${pathSegment(reportID)}`,
};

const replyOf = <Data extends z.ZodType>(data: Data) => z.object({ message: z.string(), data });

const siteList = replyOf(
  z.array(z.object({ siteID: z.string(), siteName: z.string(), timezone: z.string(), numberOfSchedules: z.number() })),
);
export type SiteSKUSchedule = z.output<typeof siteList>['data'][number];

const draft = { draftReportID: z.string(), draftReportProgress: z.number() };
const occurrences = z
  .record(
    z.string(),
    z.object({
      ...draft,
      totalScheduled: z.number(),
      totalCompleted: z.number(),
      completedDates: z.array(z.string()),
    }),
  )
  .optional();

const scheduleList = replyOf(
  z.array(
    z.object({
      scheduleID: z.string(),
      name: z.string().default('Stock Audit'),
      description: z.string().optional(),
      organizationID: z.string(),
      siteID: z.string(),
      departmentID: z.string(),
      auditorID: z.string(),
      disabled: z.boolean(),
      startDate: z.string(),
      endDate: z.string(),
      startAt: z.string(),
      endAt: z.string().nullable(),
      timezone: z.string(),
      stockAuditType: z.enum(StockAuditType),
      scheduleType: z.enum(SKUScheduleType),
      scheduleDetails: z.object({
        frequency: z.enum(ScheduleFrequency),
        timeConfig: z.object({
          hasDeadline: z.boolean(),
          startTime: z.number().optional(),
          endTime: z.number().optional(),
        }),
        routineConfig: z.object({
          hasSpecificDays: z.boolean(),
          daysOfWeek: z.array(z.number()).optional(),
          totalOccurencesWeek: z.number().optional(),
          datesOfMonth: z.array(z.number()).nullish(),
          totalOccurencesMonth: z.number().nullish(),
          datesCustom: z.array(z.string()).optional(),
        }),
      }),
      reportConfig: z.object({
        signatures: z.number(),
        selfieSignatures: z.array(z.object({ title: z.string() })),
        emailTargets: z.array(z.string()),
      }),
      reminderTime: z.number().nullable(),
      skuIDs: z.array(z.string()),
      createdAt: z.number(),
      updatedAt: z.number(),
      createdBy: z.string(),
      updatedBy: z.string(),
      specificDaysSchedule: z
        .object({
          unfinishedDates: z.array(z.string()),
          scheduledDates: z.record(z.string(), z.object({ ...draft, isComplete: z.boolean() })),
        })
        .optional(),
      occurenceNumberSchedule: z.object({ weeklyOccurences: occurrences, monthlyOccurences: occurrences }).optional(),
      totalScheduled: z.number().default(0),
      totalCompleted: z.number().default(0),
    }),
  ),
);

const productList = replyOf(
  z.array(
    z.object({
      category: z.string(),
      skus: z.array(
        z.object({
          _id: z.string(),
          skuID: z.string(),
          name: z.string(),
          uom: z.string(),
          threshold: z.number(),
          sites: z.array(
            z.object({ siteID: z.string(), count: z.number(), price: z.number(), disabled: z.boolean().optional() }),
          ),
        }),
      ),
    }),
  ),
);
/** The products of a category. */
export type SKUCategory = z.output<typeof productList>['data'][number];
export type SKUCompact = SKUCategory['skus'][number];

/** A refusal gives the server's reason. A reply of another form is refused whole. */
function checked<Reply extends ReturnType<typeof replyOf>>(form: Reply, reply: ApiResponse): z.output<Reply>['data'] {
  return form.parse(bodyOf(reply)).data as z.output<Reply>['data'];
}

export interface InventorySubmission {
  skuDetails: SKUDetail[];
  signatures: StockSignature[];
  selfieSignatures: NonNullable<SKUReport['selfieSignatures']>;
  emailTargets: EmailTarget[];
  /** ISO 8601 texts. */
  checkInAt: string;
  checkOutAt: string;
  submittedAt: string;
}

/** What the server makes of a submission. Any of it may be missing. */
export interface SubmissionReply {
  siteName?: string;
  checkIn?: string;
  checkOut?: string;
  totalSKUChecked?: number;
  lowStockSKUs?: { total: number; skus: (Omit<LowStockSku, 'count'> & { count: number | string })[] };
}

/** Somebody waits for a report, with thousands of products on a slow line. */
const REPORT_MS = 60_000;
const SAVE_MS = 15_000;

/** Stock audits on the server. */
export class InventoryRepository {
  private readonly client = apiClient.client;

  async getSiteSKUScheduleList(userID: string): Promise<SiteSKUSchedule[]> {
    return checked(siteList, await this.client.get(skuEndpoint.GET_SITE_SKU_SCHEDULE_LIST(userID)));
  }

  /** The schedules of one day. */
  async getSKUSchedulesListBySite(query: {
    siteID: string;
    userID: string;
    startDate: string;
    endDate: string;
    timezone: string;
  }): Promise<SKUSchedule[]> {
    return checked(scheduleList, await this.client.get(skuEndpoint.GET_SKU_SCHEDULES_LIST, query));
  }

  async fetchSKUs(query: { siteID: string; scheduleID: string; withDisabled?: boolean }): Promise<SKUCategory[]> {
    return checked(productList, await this.client.get(skuEndpoint.FETCH_SKUS, query, { timeout: REPORT_MS }));
  }

  async createSKUReport(body: { scheduleID: string; scheduledDate: string; checkInAt: string }) {
    const options = { timeout: REPORT_MS };
    return reportOf(await this.client.post<SKUReport>(skuEndpoint.CREATE_SKU_REPORT, body, options));
  }

  fetchSKUReport = async (reportID: string) => reportOf(await this.askForReport(reportID, REPORT_MS));

  private askForReport = (reportID: string, timeout: number) =>
    this.client.get<SKUReport>(skuEndpoint.GET_SKU_REPORT(reportID), undefined, { timeout });

  async resetSKUReport(reportID: string): Promise<void> {
    const path = skuEndpoint.GET_SKU_REPORT(reportID);
    await confirmed(
      async () => dataOf(await this.client.delete(path, undefined, { timeout: SAVE_MS })),
      () => this.isGone(reportID),
    );
  }

  /** The server refuses a report that isn't there, or answers without one. */
  private async isGone(reportID: string): Promise<boolean> {
    try {
      return dataOf(await this.askForReport(reportID, SAVE_MS)) === undefined;
    } catch (error) {
      if (error instanceof RefusalError) return error.status === 404;
      throw error;
    }
  }

  async updateSKUReport(reportID: string, body: { skuDetails: SKUDetail[] }): Promise<void> {
    const path = skuEndpoint.UPDATE_SKU_REPORT(reportID);
    const reply = await this.client.patch(path, body, patience(body, SAVE_MS));
    bodyOf(reply, 'Failed to update report');
    if (!reply.data) throw new Error('Failed to update report');
  }

  async submitSkuReport(
    reportID: string,
    submission: InventorySubmission,
    requestID: string,
  ): Promise<SubmissionReply> {
    const path = skuEndpoint.SUBMIT_SKU_REPORT(reportID);
    const options = { ...patience(submission, REPORT_MS), ...withRequestID(requestID) };
    const result = dataOf(await this.client.post<SubmissionReply>(path, submission, options));
    // The phone gives everything away after it: an empty success proves too little.
    if (!result) throw new NoAnswerError('CONNECTION_ERROR');
    return result;
  }
}

/** What isn't there yet may be missing in the reply. */
const slotsOf = <Slot extends { attachmentID: string }>(slots: (Slot | Omit<Slot, 'attachmentID'>)[] = []) =>
  slots.map((slot) => ({ attachmentID: '', ...slot }) as Slot);

function reportOf(reply: ApiResponse<SKUReport>): SKUReport {
  const report = dataOf(reply);
  if (!report?.reportID || !report.siteID || !report.scheduleID) throw new Error('SKU Report not found');
  return {
    ...report,
    signatures: slotsOf(report.signatures),
    selfieSignatures: slotsOf(report.selfieSignatures),
    emailTargets: report.emailTargets?.filter(({ email }) => email),
  };
}

export const inventoryRepository = new InventoryRepository();
