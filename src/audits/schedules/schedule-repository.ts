import { withoutPhoneTimes } from '@/audits/reports/cached-report';
import { type CheckInReportResult, type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { type ActiveScheduleDetails } from '@/domain/schedule';
import apiClient from '@/services/api/api-client';
import { dataOf } from '@/services/api/data-of';
import { type ApiResponse } from '@/services/api/http-client';
import { patience } from '@/services/api/patience';
import { RefusalError } from '@/services/api/refusal-error';
import { organizationSettingsController } from '@/services/organization/organization-settings';

import { scheduleEndpoint } from './schedule-endpoint';

/** What a schedule list asks for. Days are "YYYY-MM-DD". */
export interface ScheduleQueryParams {
  startDate?: string;
  endDate?: string;
  siteIds?: string[];
  /** One status alone may stay a text. */
  statuses?: string | string[];
  userIds?: string[];
  /** Audit types, in spite of its name. */
  scheduleType?: string[];
  types?: string[];
  viewBy?: string;
  search?: string;
  sortFields?: string;
  sortDirections?: string;
  date?: string;
}

/** The reply holds all questions. */
const CHECK_IN_MS = 30_000;

/** The check-in itself was refused, and none of the requests around it. */
export class CheckInRefusal extends RefusalError {}

/** What the server made of a check-in. */
export function checkInOf(reply: ApiResponse<CheckInReportResult>, otherwise: string): CheckInReportResult {
  try {
    return dataOf(reply, otherwise) ?? {};
  } catch (error) {
    if (!(error instanceof RefusalError)) throw error;
    throw new CheckInRefusal(error.message, error.isExplained, error.status);
  }
}

const toServerQuery = ({ siteIds, statuses, userIds, ...others }: ScheduleQueryParams) => ({
  ...others,
  sites: siteIds,
  status: statuses,
  users: userIds,
});

/** Hands on refusals. */
export class ScheduleRepository {
  private readonly client = apiClient.client;

  /** `features`: those of the organisation, for whoever needs them as well. */
  async getActiveSchedule(query: ScheduleQueryParams, features = organizationSettingsController.getFeatures()) {
    const organization = await features;
    const path = organization?.features?.devFeatures?.teamAudit?.APP_V1_TO_V2_MIGRATION
      ? scheduleEndpoint.GET_ACTIVE_SCHEDULE_V2
      : scheduleEndpoint.GET_ACTIVE_SCHEDULE;
    return this.client.get<ActiveScheduleDetails>(path, toServerQuery(query));
  }

  getActivePeriodSchedule(query: ScheduleQueryParams) {
    return this.client.get<ActiveScheduleDetails>(scheduleEndpoint.GET_ACTIVE_PERIOD_SCHEDULES, toServerQuery(query));
  }

  /** The percentage that is completed. */
  getActiveScheduleProgress(query: ScheduleQueryParams) {
    const { startDate, endDate, sites, status, users, types } = toServerQuery(query);
    const asked = { startDate, endDate, sites, status, users, types };
    return this.client.get<number>(scheduleEndpoint.GET_ACTIVE_SCHEDULE_PROGRESS, asked);
  }

  /** By day, "YYYY-MM-DD": whether the users have audits then. */
  getActiveScheduleIndicator(query: { startDate: string; endDate: string; users: string[] }) {
    return this.client.get<Record<string, boolean>>(scheduleEndpoint.GET_ACTIVE_SCHEDULE_INDICATOR, query);
  }

  startCheckInReport({ offlineReport, ...payload }: StartCheckInReportParams, atMost = CHECK_IN_MS) {
    const body = { ...payload, ...(offlineReport && { offlineReport: withoutPhoneTimes(offlineReport) }) };
    const options = patience(body, atMost);
    return this.client.post<CheckInReportResult>(scheduleEndpoint.START_CHECK_IN_REPORT, body, options);
  }
}

export const scheduleRepository = new ScheduleRepository();
