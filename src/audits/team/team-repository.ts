import { type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { getFirebaseReportID } from '@/audits/reports/questionnaire-repository';
import { reportEndpoint } from '@/audits/reports/report-endpoint';
import { scheduleEndpoint } from '@/audits/schedules/schedule-endpoint';
import { type EmailTarget } from '@/domain/email-target';
import { type Signature } from '@/domain/signatures';
import { withoutNulls } from '@/domain/without-nulls';
import apiClient from '@/services/api/api-client';
import { confirmed } from '@/services/api/confirmed';
import { bodyOf } from '@/services/api/data-of';
import { failureText } from '@/services/api/envelope';
import { type ApiResponse } from '@/services/api/http-client';

import { checkSubmitted } from './submitted-report';
import { type SectionForm, type StartedTeamReport } from './team-records';

/** The lobby asks again every ten seconds. */
const POLL = { timeout: 10_000 };
/** Somebody waits for it. */
const PRESS = { timeout: 15_000 };
/** Large replies, and those for which the server makes documents. */
const LONG = { timeout: 60_000 };

/** The checks of replies need a large library. Whoever only lists schedules doesn't wait for it. */
const records = () => import('./team-records');

/** What the leader sends at the end. Local times with their offset. */
export interface TeamSubmission {
  signatures: Signature[];
  emailTargets: EmailTarget[];
  checkOutAt: string;
  submittedAt: string;
  leaderId: string;
}

/** `reportID` is that of the team. Each call fails with the server's reason. */
export class TeamRepository {
  private readonly client = apiClient.client;

  async startReport(request: StartCheckInReportParams): Promise<StartedTeamReport | undefined> {
    const path = scheduleEndpoint.START_CHECK_IN_TEAM_REPORT;
    return confirmed(async () => answerOf('', await this.client.post<StartedTeamReport>(path, request, PRESS)).data);
  }

  async getMembers(reportID: string) {
    const path = scheduleEndpoint.GET_TEAM_MEMBERS({ reportId: reportID });
    const body = answerOf(reportID, await this.client.get(path, undefined, POLL));
    return (await records()).memberListSchema.parse(body);
  }

  async getSections(reportID: string) {
    const path = scheduleEndpoint.ALL_SECTIONS({ reportId: reportID });
    const body = answerOf(reportID, await this.client.get(path, undefined, POLL));
    return (await records()).sectionListSchema.parse(body).sections;
  }

  /** Each stands at the place of its section. */
  async getSectionForms(reportID: string): Promise<(SectionForm | undefined)[] | undefined> {
    const path = scheduleEndpoint.ALL_REPORT_SECTIONS({ reportId: reportID });
    const reply = await this.client.get<{ reports?: SectionForm[] }>(path, undefined, LONG);
    return answerOf(reportID, reply).data?.reports?.map(ownPart);
  }

  async takeSection(reportID: string, sectionIdx: number): Promise<SectionForm | undefined> {
    const path = scheduleEndpoint.CHECK_IN_REPORT_SECTION;
    const request = { reportID, sectionIdx };
    return confirmed(async () =>
      ownPart(answerOf(reportID, await this.client.post<SectionForm>(path, request, PRESS)).data),
    );
  }

  async resetSection(reportID: string, sectionIdx: number): Promise<void> {
    const request = { reportID, sectionIdx };
    await confirmed(async () =>
      answerOf(reportID, await this.client.patch(scheduleEndpoint.RESET_SECTION, request, PRESS)),
    );
  }

  async getSummary(reportID: string) {
    const path = reportEndpoint.GET_TEAM_AUDIT_REPORT_SUMMARY({ mongoReportId: reportID });
    const body = answerOf(reportID, await this.client.get(path, undefined, PRESS));
    return (await records()).summarySchema.parse(body).data;
  }

  async getSectionSummary(reportID: string, sectionIndex: number) {
    const path = reportEndpoint.GET_TEAM_AUDIT_REPORT_SUMMARY({ mongoReportId: reportID });
    const body = answerOf(reportID, await this.client.get(path, { sectionIndex }, PRESS));
    return (await records()).sectionSummarySchema.parse(body).data;
  }

  async reviewSection(reportID: string, approvalIndex: number, approvalStatus: 'approved' | 'rejected') {
    const body = { reportID, sectionIdx: approvalIndex, approvalStatus };
    const path = scheduleEndpoint.POST_APPROVAL_STATUS;
    await confirmed(async () => answerOf(reportID, await this.client.post(path, body, PRESS)));
  }

  /** What the server made of it. It counts as submitted whatever that is, but not when another page has answered. */
  async submitReport(reportID: string, siteId: string, submission: TeamSubmission): Promise<object> {
    const path = reportEndpoint.SUBMIT_TEAM_ADUIT({ siteId, reportId: getFirebaseReportID(reportID) });
    const { data } = await confirmed(async () =>
      answerOf(reportID, await this.client.post<object>(path, submission, LONG)),
    );
    if (!data) throw new Error('Failed to submit the report of a team: No response data');
    return data;
  }
}

/** The signatures and addresses are those of the whole report: the leader enters them. */
function ownPart(form: SectionForm | null | undefined): SectionForm | undefined {
  return form ? { ...withoutNulls(form), signatures: [], selfieSignatures: [], emailTargets: [] } : undefined;
}

/** Also tells a refusal that means that the report is done. */
function answerOf<Data>(reportID: string, reply: ApiResponse<Data>) {
  if (!reply.ok) checkSubmitted(reportID, failureText(reply.data));
  return bodyOf(reply);
}

export const teamRepository = new TeamRepository();
