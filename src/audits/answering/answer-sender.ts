import { observabilitySentry } from '@/services/error-reports/observability-sentry';

const WAIT_MS = 2_000;

interface Ground {
  /** False for a report that has left the phone, for instance. */
  isSendable(): boolean;
  /** Resolves when the person pauses, within half a second. */
  pause(): Promise<void>;
  /** The id by which the server knows the report, which may get its place there only now. */
  getServerID(): Promise<string>;
  /** Waits until the earlier saves of the report have ended, calls `onTurn`, and sends the answers as they are then. */
  save(serverID: string, onTurn: () => void): Promise<unknown>;
}

/** Brings the answers of one report to the server, and goes on with that when its screen has closed. */
export class AnswerSender {
  private timer?: ReturnType<typeof setTimeout>;
  private waiting?: Promise<void>;

  constructor(private readonly ground: Ground) {}

  /** For the save that nobody asked for: its failure is only logged, since the phone has the answers. */
  sendSoon = (): void => {
    clearTimeout(this.timer);
    const timer = setTimeout(async () => {
      await this.ground.pause();
      if (this.timer === timer) this.sendPending();
    }, WAIT_MS);
    this.timer = timer;
  };

  /** Brings forward what `sendSoon` has put off. */
  sendPending = (): void => {
    if (this.timer === undefined) return;
    this.stop();
    this.send().catch((cause: unknown) => {
      observabilitySentry.logError(new Error('Debounced update failed', { cause }));
    });
  };

  /** Who asks while a save waits for its turn is served by that one. False when nothing can be sent. */
  send = async (): Promise<boolean> => {
    if (!this.ground.isSendable()) return false;
    this.waiting ??= this.sendInTurn();
    await this.waiting;
    return true;
  };

  stop = (): void => {
    clearTimeout(this.timer);
    this.timer = undefined;
  };

  private async sendInTurn(): Promise<void> {
    const endWait = () => (this.waiting = undefined);
    const serverID = await this.ground.getServerID().catch((error: unknown) => {
      endWait();
      throw error;
    });
    await this.ground.save(serverID, endWait);
  }
}
