import apiClient from '@/services/api/api-client';
import { failureText } from '@/services/api/envelope';

import { reportEndpoint } from './report-endpoint';

/** Reports as lists show them. Each call fails when the server refuses. */
export class ReportRepository {
  private readonly client = apiClient.client;

  async getReportList<Reports>(params: object) {
    const reply = await this.client.get<Reports>(reportEndpoint.GET_REPORT_LIST_V3, params);
    if (!reply.ok) throw new Error(`Get report list failed: ${reply.problem}`);
    return reply;
  }

  async getGroupedReport<Groups>(params: object) {
    const reply = await this.client.get<Groups>(reportEndpoint.GET_REPORT_LIST_V2, params);
    if (!reply.ok || !reply.data) throw new Error(`Get grouped report failed: ${reply.problem}`);
    return reply.data;
  }

  async deleteReport(of: { firebaseReportId: string; siteId: string }) {
    const reply = await this.client.delete(reportEndpoint.DELETE_REPORT(of));
    if (!reply.ok) throw new Error(failureText(reply.data) ?? `Delete report failed: ${reply.problem}`);
    return reply;
  }
}

export const reportRepository = new ReportRepository();
