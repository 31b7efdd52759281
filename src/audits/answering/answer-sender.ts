import { traced } from '@/services/error-reports/traced';

const WAIT_MS = 2_000;

interface Ground {
  /** The id under which the report is known now. */
  getID(): string;
  /** False for a report that has left the phone, for instance. */
  isSendable(): boolean;
  /** Resolves when the person pauses, within half a second. */
  pause(): Promise<void>;
  /** The id by which the server knows the report, which may get its place there only now. */
  getServerID(): Promise<string>;
  /** Waits until the earlier saves of the report have ended, calls `onTurn`, and sends the answers as they are then. */
  save(serverID: string, onTurn: () => void): Promise<unknown>;
  /** For the save that nobody asked for. */
  onFailure(error: unknown): void;
}

/** What error reports call a save, whoever asks for it, and its steps. */
const run = {
  name: 'updateQuestionnaireDebounced',
  op: 'questionnaire.autosave',
  description: 'Auto-save questionnaire changes',
};
export const saveSteps = {
  ensureID: { op: 'questionnaire.ensure.firebase.id', description: 'Ensure Firebase Report ID exists' },
  update: { op: 'questionnaire.update', description: 'Update questionnaire on server' },
};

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
    this.send().catch(this.ground.onFailure);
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

  private sendInTurn(): Promise<void> {
    const endWait = () => (this.waiting = undefined);
    const tags = { firebase_report_id: this.ground.getID() };
    return traced({ ...run, tags }, async (trace) => {
      const serverID = await trace.step(saveSteps.ensureID, this.ground.getServerID).catch((error: unknown) => {
        endWait();
        throw error;
      });
      await trace.step(saveSteps.update, () => this.ground.save(serverID, endWait));
    });
  }
}
