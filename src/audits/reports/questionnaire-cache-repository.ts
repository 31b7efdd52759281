import { StorageKey } from '@/audits/questionnaires/storage-key';

import { type CachedReport } from './cached-report';
import { QuestionnaireIndexRepository } from './questionnaire-index-repository';
import { mapFilePaths, withPresentPaths } from './report-file-paths';
import { getFingerprint, isSame } from './same-content';

/** What people enter. The rest of a report is computed, or comes from the server. */
export const enteredFields = [
  'questions',
  'signatures',
  'selfieSignatures',
  'emailTargets',
  'checkInAt',
  'datetimeOut',
] as const satisfies (keyof CachedReport)[];

type PhoneTimes = NonNullable<CachedReport['phoneTimes']>;

const now = () => new Date().toISOString();

/** What schedule lists show of a report. */
export type ReportOutline = Pick<
  CachedReport,
  'status' | 'isPendingUpload' | 'totalAnswered' | 'totalAnsweredQuestions'
>;

const notFound = (key: string) => new Error(`Error updating questionnaire. Questionnaire with id ${key} is not found`);

/**
 * The reports that are being worked on, an entry each: the cost of an answer doesn't grow with their number.
 * A write is visible to later reads at once; its promise tells whether it was stored.
 */
export class QuestionnaireCacheRepository extends QuestionnaireIndexRepository {
  /** By the names of entries, until the next write. */
  private readonly outlines = new Map<string, ReportOutline>();
  /** By the names of entries: changes that a full phone refused to store. They can still go to the server. */
  private readonly unstored = new Map<string, string>();
  /** From the names of entries to the keys under which their reports went on. */
  private readonly newKeys = new Map<string, string>();

  getAllQuestionnairesFromCache(): Record<string, CachedReport> {
    const keys = Object.keys(this.getQuestionnaireIndexes());
    const entries = keys.map((key) => [key, this.getQuestionnaireCache(key)] as const);
    return Object.fromEntries(entries.filter((entry): entry is [string, CachedReport] => entry[1] !== undefined));
  }

  getQuestionnaireCache(key: string): CachedReport | undefined {
    const name = this.entryName(key);
    const text = this.read(name);
    return text ? this.parse(name, text) : undefined;
  }

  /** Lists ask for those of all reports after each answer: reading the reports whole would hold up the next one. */
  getReportOutline(key: string): ReportOutline | undefined {
    const name = this.entryName(key);
    const report = this.outlines.get(name) ?? this.getQuestionnaireCache(key);
    if (!report) return undefined;
    const { status, isPendingUpload, totalAnswered, totalAnsweredQuestions } = report;
    const outline = { status, isPendingUpload, totalAnswered, totalAnsweredQuestions };
    this.outlines.set(name, outline);
    return outline;
  }

  /** A whole record takes the place of the one before and gets the present time as its `datetimeUpdated`. */
  async setQuestionnaireCache(key: string, report: CachedReport): Promise<void> {
    const phoneTimes = report.phoneTimes ?? {
      serverUpdatedAt: report.datetimeUpdated,
      confirmed: getFingerprint(report.questions),
    };
    await this.replace(key, JSON.stringify({ ...report, datetimeUpdated: now(), phoneTimes }));
  }

  /**
   * Fields of the patch win, the others stay. One without questions is the trace of a form that isn't filled yet. A
   * screen may still know the report by its old key.
   */
  async updateQuestionnaireCache(oldKey: string, patch: Partial<CachedReport>): Promise<void> {
    if (patch.questions?.length === 0) return;
    const key = this.getPresentKey(oldKey);
    const report = this.getQuestionnaireCache(key);
    if (!report) throw notFound(key);
    const brought = Object.fromEntries(
      Object.entries(withPresentPaths(patch)).filter(([, value]) => value !== undefined),
    );
    // A file that moves, or reaches cloud storage, keeps its name.
    const [after, before] = [brought, report].map((part) => mapFilePaths(part, (path) => path.split('/').at(-1)!));
    const isEntered = enteredFields.some((field) => field in brought && !isSame(after![field], before![field]));
    const phoneTimes = isEntered ? { ...report.phoneTimes, enteredAt: now() } : report.phoneTimes;
    await this.change(key, { ...report, ...brought, phoneTimes });
  }

  /**
   * Before a save of this phone: its reply may be lost, and it may even arrive after later ones. The server's copy must
   * not count as a foreign one then. `fingerprint` is that of the questions.
   */
  async noteSave(key: string, fingerprint: string): Promise<void> {
    const report = this.getQuestionnaireCache(key);
    if (!report) return;
    const phoneTimes = { ...report.phoneTimes, unanswered: [...(report.phoneTimes?.unanswered ?? []), fingerprint] };
    await this.change(key, { ...report, phoneTimes });
  }

  /** After a reply to a save of this phone: the server's copy is newer now, and still nobody else changed it. */
  async setServerTime(key: string, serverUpdatedAt: string | undefined, fingerprint?: string): Promise<void> {
    const report = this.getQuestionnaireCache(key);
    if (!report || !serverUpdatedAt) return;
    const unanswered = [...(report.phoneTimes?.unanswered ?? [])];
    // Of several saves with the same answers, the others are still on their way.
    const position = unanswered.lastIndexOf(fingerprint ?? '');
    if (position >= 0) unanswered.splice(position, 1);
    const known = fingerprint && { confirmed: fingerprint, overtaken: Math.max(position, 0) };
    const phoneTimes = { ...report.phoneTimes, serverUpdatedAt, unanswered, ...known };
    await this.change(key, { ...report, phoneTimes });
  }

  async noteTimes(key: string, times: Pick<PhoneTimes, 'pressedAt' | 'submittedAt'>): Promise<void> {
    const report = this.getQuestionnaireCache(key);
    if (!report) return;
    const phoneTimes = { ...report.phoneTimes, ...times };
    await this.change(key, { ...report, phoneTimes });
  }

  /** Failures are only logged: what was to go has been confirmed by the server, or thrown away by the person. */
  removeQuestionnaireCache(reportId: string): void {
    this.outlines.delete(this.entryName(reportId));
    this.unstored.delete(this.entryName(reportId));
    try {
      this.ground.storage.remove(this.entryName(reportId));
      this.removeQuestionnaireIndex(reportId);
    } catch (cause) {
      const error = new Error('Failed to remove questionnaire from cache', { cause });
      this.ground.observability.logError(error, { reportId });
    }
  }

  /** The key itself, unless its report got another one since the app was started. */
  getPresentKey(key: string): string {
    const newKey = this.newKeys.get(this.entryName(key));
    const isMoved = newKey && !this.getQuestionnaireIndexes()[key] && this.getQuestionnaireIndexes()[newKey];
    return isMoved ? newKey : key;
  }

  /** The old entry goes only after the store has confirmed the new one. */
  async changeQuestionnaireCacheKey(oldReportId: string, newReportId: string): Promise<void> {
    if (!this.getQuestionnaireCache(oldReportId)) throw notFound(oldReportId);
    const timestamp = now();
    this.ground.observability.logEvent('Changing questionnaire cache key', { oldReportId, newReportId, timestamp });
    const read = () => this.read(this.entryName(oldReportId));
    let moved;
    // An answer may reach the old entry while the store confirms the new one.
    for (let text = read(); text && text !== moved; text = read()) {
      await this.replace(newReportId, text);
      moved = text;
    }
    for (const [name, key] of this.newKeys) if (key === oldReportId) this.newKeys.set(name, newReportId);
    this.newKeys.set(this.entryName(oldReportId), newReportId);
    this.removeQuestionnaireCache(oldReportId);
  }

  private read(name: string): string | undefined {
    return this.unstored.get(name) ?? this.ground.storage.getString(name);
  }

  /** Of a report that is there. */
  private change(key: string, report: CachedReport): Promise<void> {
    const text = JSON.stringify(report);
    try {
      return this.write(key, text);
    } catch (error) {
      this.unstored.set(this.entryName(key), text);
      throw error;
    }
  }

  private async replace(key: string, text: string): Promise<void> {
    const name = this.entryName(key);
    const old = this.ground.storage.getString(name);
    if (old && !this.parse(name, old)) {
      const spare = `${StorageKey.QUESTIONNAIRES_UNREADABLE}/${this.ground.getUserID()}/${key}/${now()}`;
      this.ground.storage.set(spare, old);
      await this.ground.storage.settled(spare);
    }
    const stored = this.write(key, text);
    await Promise.all([stored, this.addQuestionnaireIndex(key)]);
  }

  /** Throws when the store refuses at once; the promise tells what comes later. */
  private write(key: string, text: string): Promise<void> {
    if (!this.ground.getUserID()) throw new Error('A report needs the person whom it belongs to');
    const name = this.entryName(key);
    this.outlines.delete(name);
    try {
      this.ground.storage.set(name, text);
    } catch (error) {
      const cacheSize = text.length;
      const failure = new Error('Failed to set questionnaires to cache', { cause: error });
      this.ground.observability.logError(failure, { cacheSize });
      throw error;
    }
    this.unstored.delete(name);
    return this.ground.storage.settled(name);
  }
}
