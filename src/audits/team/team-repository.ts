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
import { type ServerEnvelope } from '@/services/api/envelope';
import { type ApiResponse, type CallOptions } from '@/services/api/http-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { lastSignedInUser } from '@/services/session/personal-data';

import { checkSubmitted, ReportSubmittedError } from './submitted-report';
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

  /** `findBegun` reads from the server what the check-in would have given, or nothing if it hasn't arrived. */
  async startReport(
    request: StartCheckInReportParams,
    findBegun: () => Promise<StartedTeamReport | undefined>,
  ): Promise<StartedTeamReport | undefined> {
    const path = scheduleEndpoint.START_CHECK_IN_TEAM_REPORT;
    let begun: StartedTeamReport | undefined;
    const started = await confirmed(
      async (sameRequest) => {
        const options = { ...PRESS, ...sameRequest };
        return withoutNulls(given(await answerOf('', this.client.post<StartedTeamReport>(path, request, options))));
      },
      async () => (begun = await findBegun()) !== undefined,
    );
    return started ?? begun;
  }

  async getMembers(reportID: string) {
    const path = scheduleEndpoint.GET_TEAM_MEMBERS({ reportId: reportID });
    const body = await answerOf(reportID, this.client.get(path, undefined, POLL));
    return (await records()).memberListSchema.parse(body);
  }

  async getSections(reportID: string) {
    const path = scheduleEndpoint.ALL_SECTIONS({ reportId: reportID });
    const body = await answerOf(reportID, this.client.get(path, undefined, POLL));
    return (await records()).sectionListSchema.parse(body).sections;
  }

  private async getHolder(reportID: string, index: number): Promise<string | undefined> {
    const sections = await this.getSections(reportID);
    return sections.find(({ sectionIdx }) => sectionIdx === index)?.userID;
  }

  /** Each stands at the place of its section. */
  async getSectionForms(reportID: string): Promise<(SectionForm | undefined)[] | undefined> {
    const path = scheduleEndpoint.ALL_REPORT_SECTIONS({ reportId: reportID });
    const sent = this.client.get<{ reports?: (SectionForm | null)[] }>(path, undefined, LONG);
    return (await answerOf(reportID, sent)).data?.reports?.map((form) => (form ? ownPart(form) : undefined));
  }

  async takeSection(reportID: string, sectionIdx: number): Promise<SectionForm | undefined> {
    const path = scheduleEndpoint.CHECK_IN_REPORT_SECTION;
    const request = { reportID, sectionIdx };
    const form = await confirmed(
      async (sameRequest) => {
        const options = { ...PRESS, ...sameRequest };
        return ownPart(given(await answerOf(reportID, this.client.post<SectionForm>(path, request, options))));
      },
      async () => (await this.getHolder(reportID, sectionIdx)) === lastSignedInUser.get(),
    );
    return form ?? (await this.getSectionForms(reportID))?.[sectionIdx];
  }

  async resetSection(reportID: string, sectionIdx: number): Promise<void> {
    const path = scheduleEndpoint.RESET_SECTION;
    const request = { reportID, sectionIdx };
    await confirmed(
      // Somebody may have taken the section since the first one: under the same id, the second resets nothing.
      (sameRequest) => answerOf(reportID, this.client.patch(path, request, { ...PRESS, ...sameRequest })),
      async () => (await this.getHolder(reportID, sectionIdx)) === '',
    );
  }

  async getSummary(reportID: string) {
    const path = reportEndpoint.GET_TEAM_AUDIT_REPORT_SUMMARY({ mongoReportId: reportID });
    const body = await answerOf(reportID, this.client.get(path, undefined, PRESS));
    return (await records()).summarySchema.parse(body).data;
  }

  async getSectionSummary(reportID: string, sectionIndex: number) {
    const path = reportEndpoint.GET_TEAM_AUDIT_REPORT_SUMMARY({ mongoReportId: reportID });
    const body = await answerOf(reportID, this.client.get(path, { sectionIndex }, PRESS));
    return (await records()).sectionSummarySchema.parse(body).data;
  }

  async reviewSection(reportID: string, approvalIndex: number, approvalStatus: 'approved' | 'rejected') {
    const body = { reportID, sectionIdx: approvalIndex, approvalStatus };
    const path = scheduleEndpoint.POST_APPROVAL_STATUS;
    await confirmed(
      (sameRequest) => answerOf(reportID, this.client.post(path, body, { ...PRESS, ...sameRequest })),
      async () => {
        const { sections } = await this.getSummary(reportID);
        return sections.some((one) => one.approvalIndex === approvalIndex && one.approvalStatus === approvalStatus);
      },
    );
  }

  /** Gives what the server made of it, and nothing when only a look tells that it has arrived. */
  async submitReport(reportID: string, siteId: string, submission: TeamSubmission): Promise<object | undefined> {
    const path = reportEndpoint.SUBMIT_TEAM_ADUIT({ siteId, reportId: getFirebaseReportID(reportID) });
    const send = async (sameRequest: CallOptions) =>
      given(await answerOf(reportID, this.client.post<object>(path, submission, { ...LONG, ...sameRequest })));
    return confirmed(send, () => this.isSubmitted(reportID));
  }

  private async isSubmitted(reportID: string): Promise<boolean> {
    try {
      await this.getSections(reportID);
      return false;
    } catch (error) {
      if (error instanceof ReportSubmittedError) return true;
      throw error;
    }
  }
}

/** The signatures and addresses are those of the whole report: the leader enters them. */
const ownPart = (form: SectionForm): SectionForm => ({
  ...withoutNulls(form),
  ...{ signatures: [], selfieSignatures: [], emailTargets: [] },
});

/** Of a reply that can't be empty: such a one has lost its way. */
function given<Data>({ data }: ServerEnvelope<Data>): Data {
  if (!data) throw new NoAnswerError('CONNECTION_ERROR');
  return data;
}

/** Also tells a refusal that means that the report is done, whatever its status. */
async function answerOf<Data>(reportID: string, sent: Promise<ApiResponse<Data>>): Promise<ServerEnvelope<Data>> {
  try {
    return bodyOf(await sent);
  } catch (error) {
    checkSubmitted(reportID, error instanceof Error ? error.message : undefined);
    throw error;
  }
}

export const teamRepository = new TeamRepository();
