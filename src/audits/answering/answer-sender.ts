import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { type Question } from '@/domain/question';
import { connectivityStateRepository, firebaseReportIDCheckerAtom } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { authStateRepository } from '@/services/session/auth-state';
import { rootStateStore } from '@/services/stores/root-state-store';

import { presentReport } from './present-report';
import { updateReport } from './report-update';

const WAIT_MS = 2_000;

interface Ground {
  report: ReportKey & { siteID: string };
  getQuestions(): Question[];
  /** Gives a report that was begun without a network its place on the server. */
  ensureServerID(firebaseReportID: string): Promise<string>;
}

/** Brings the answers of one screen to the server, and goes on with that when the screen has closed. */
export class AnswerSender {
  private timer?: ReturnType<typeof setTimeout>;
  private waiting?: Promise<void>;

  constructor(private readonly ground: Ground) {}

  /** For the save that nobody asked for: its failure is only logged, since the phone has the answers. */
  sendSoon = (): void => {
    clearTimeout(this.timer);
    this.timer = setTimeout(this.sendPending, WAIT_MS);
  };

  /** Brings forward what `sendSoon` has put off. */
  sendPending = (): void => {
    if (this.timer === undefined) return;
    clearTimeout(this.timer);
    this.timer = undefined;
    this.send().catch((cause: unknown) => {
      observabilitySentry.logError(new Error('Debounced update failed', { cause }));
    });
  };

  /**
   * Sends the answers as they are when the earlier saves have ended; who asks while one waits for that is served by it.
   * False when nothing can be sent, see `isSendable`.
   */
  send = async (): Promise<boolean> => {
    if (!this.isSendable()) return false;
    this.waiting ??= this.sendInTurn();
    await this.waiting;
    return true;
  };

  /** Resolves when the server has a place for the report. False when nothing can be sent. */
  reachServer = async (): Promise<boolean> => {
    if (!this.isSendable()) return false;
    await this.takeServerID();
    return true;
  };

  /** Not in offline mode, nor a report that has left the phone: it was submitted, or thrown away. */
  private isSendable(): boolean {
    const isOffline = connectivityStateRepository.getEnabledOfflineMode();
    const isSignedOut = authStateRepository.getStatus() === 'unauthenticated';
    return !isOffline && !isSignedOut && reportService.getCache(presentReport(this.ground.report)) !== undefined;
  }

  private async takeServerID(): Promise<string> {
    const { report, ensureServerID } = this.ground;
    const firebaseReportID = await ensureServerID(report.firebaseReportID);
    rootStateStore.set(firebaseReportIDCheckerAtom, firebaseReportID);
    return firebaseReportID;
  }

  private async sendInTurn(): Promise<void> {
    const { report, getQuestions } = this.ground;
    const endWait = () => (this.waiting = undefined);
    const firebaseReportID = await this.takeServerID().catch((error: unknown) => {
      endWait();
      throw error;
    });
    const getPayload = () => {
      endWait();
      return { questions: getQuestions() };
    };
    await updateReport({ ...report, firebaseReportID, getPayload });
  }
}
