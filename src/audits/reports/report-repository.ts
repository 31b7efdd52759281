import apiClient from '@/services/api/api-client';
import { bodyOf, dataOf } from '@/services/api/data-of';

import { reportEndpoint } from './report-endpoint';

/** Reports as lists show them. Each call fails when the server refuses. */
export class ReportRepository {
  private readonly client = apiClient.client;

  async getReportList<Reports>(params: object) {
    const reply = await this.client.get<Reports>(reportEndpoint.GET_REPORT_LIST_V3, params);
    bodyOf(reply, `Get report list failed: ${reply.problem}`);
    return reply;
  }

  async getGroupedReport<Groups>(params: object) {
    const reply = await this.client.get<Groups>(reportEndpoint.GET_REPORT_LIST_V2, params);
    return dataOf(reply, `Get grouped report failed: ${reply.problem}`);
  }

  async deleteReport(of: { firebaseReportId: string; siteId: string }): Promise<void> {
    const reply = await this.client.delete(reportEndpoint.DELETE_REPORT(of));
    bodyOf(reply, `Delete report failed: ${reply.problem}`);
  }
}

export const reportRepository = new ReportRepository();
