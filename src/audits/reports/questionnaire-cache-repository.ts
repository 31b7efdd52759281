import {
  type CachedReport,
  enteredFields,
  hasUnsentEntries,
  isChangedSinceSubmission,
  type PhoneTimes,
} from './cached-report';
import { type CacheGround, QuestionnaireIndexRepository } from './questionnaire-index-repository';
import { mapFilePaths, withPresentPaths } from './report-file-paths';
import { getFingerprint, isSame } from './same-content';

const now = () => new Date().toISOString();

/** What schedule lists show of a report. */
export type ReportOutline = Pick<
  CachedReport,
  'status' | 'isPendingUpload' | 'totalAnswered' | 'totalAnsweredQuestions' | 'schedule'
> &
  Pick<PhoneTimes, 'enteredAt' | 'submittedAt'> & { isChangedSinceSubmission: boolean };

const notFound = (key: string) => new Error(`Error updating questionnaire. Questionnaire with id ${key} is not found`);

/**
 * The reports that are being worked on, an entry each: the cost of an answer doesn't grow with their number.
 * A write is visible to later reads at once; its promise tells whether it was stored.
 */
export class QuestionnaireCacheRepository extends QuestionnaireIndexRepository {
  /** By person and key, until the next write. */
  private readonly outlines = new Map<string, ReportOutline>();
  private readonly unsent = new Map<string, boolean>();
  /** By person and key: the keys under which the reports went on. */
  private readonly newKeys = new Map<string, string>();

  constructor(ground: CacheGround) {
    super(ground);
    this.work.follow((key) => {
      this.outlines.delete(this.own(key));
      this.unsent.delete(this.own(key));
    });
  }

  /** Told of each report that was written, moved or removed, whoever did it. Gives the operation that ends it. */
  follow(notify: (key: string, read: () => CachedReport | undefined) => void): () => void {
    return this.work.follow(notify);
  }

  getAllQuestionnairesFromCache(): Record<string, CachedReport> {
    const keys = Object.keys(this.getQuestionnaireIndexes());
    const entries = keys.map((key) => [key, this.getQuestionnaireCache(key)] as const);
    return Object.fromEntries(entries.filter((entry): entry is [string, CachedReport] => entry[1] !== undefined));
  }

  /** Without reading it. */
  hasQuestionnaireCache = (key: string): boolean => this.work.has(key);

  getQuestionnaireCache(key: string): CachedReport | undefined {
    return this.work.read(key);
  }

  /** Lists ask for those of all reports after each answer: reading the reports whole would hold up the next one. */
  getReportOutline(key: string): ReportOutline | undefined {
    const known = this.outlines.get(this.own(key));
    if (known) return known;
    const report = this.getQuestionnaireCache(key);
    if (!report) return undefined;
    const { status, isPendingUpload, totalAnswered, totalAnsweredQuestions, schedule, phoneTimes } = report;
    const outline = {
      status,
      isPendingUpload,
      totalAnswered,
      totalAnsweredQuestions,
      schedule,
      enteredAt: phoneTimes?.enteredAt,
      submittedAt: phoneTimes?.submittedAt,
      isChangedSinceSubmission: isChangedSinceSubmission(report),
    };
    this.outlines.set(this.own(key), outline);
    return outline;
  }

  /** As `hasUnsentEntries` says. After a write it reads all answers again, so lists ask only for few reports. */
  isUnsent(key: string): boolean {
    const known = this.unsent.get(this.own(key));
    if (known !== undefined) return known;
    const report = this.getQuestionnaireCache(key);
    const isUnsent = report !== undefined && hasUnsentEntries(report);
    this.unsent.set(this.own(key), isUnsent);
    return isUnsent;
  }

  /** A whole record takes the place of the one before and gets the present time as its `datetimeUpdated`. */
  async setQuestionnaireCache(key: string, report: CachedReport): Promise<void> {
    const phoneTimes = report.phoneTimes ?? {
      // Who has worked on it here looks for it here, also when another phone's answers have won.
      enteredAt: this.getQuestionnaireCache(key)?.phoneTimes?.enteredAt,
      serverUpdatedAt: report.datetimeUpdated,
      confirmed: getFingerprint(report.questions),
    };
    // A report may have begun with this key and gone on under another: the key no longer tells.
    this.newKeys.delete(this.own(key));
    await this.work.write(key, { ...report, datetimeUpdated: now(), phoneTimes });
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
    // A file that moves, reaches cloud storage or is made smaller keeps its name.
    const getName = (path: string) => path.split('/').at(-1)!.split('.')[0]!;
    const [after, before] = [brought, report].map((part) => mapFilePaths(part, getName));
    const isChanged = (field: keyof CachedReport) => field in brought && !isSame(after![field], before![field]);
    const phoneTimes = { ...report.phoneTimes };
    if (enteredFields.some(isChanged)) phoneTimes.enteredAt = now();
    // Who signs again because a file got lost was still in time.
    if (isChanged('questions') || isChanged('checkInAt')) delete phoneTimes.pressedAt;
    await this.work.change(key, { ...report, ...brought, phoneTimes });
  }

  /**
   * To be called before this phone saves answers on the server. The reply may be lost, and the save may even arrive after
   * later ones: by this note the server's copy is then known as this phone's own. `fingerprint` is that of the questions.
   */
  async noteSave(key: string, fingerprint: string): Promise<void> {
    const report = this.getQuestionnaireCache(key);
    if (!report) return;
    const phoneTimes = { ...report.phoneTimes, unanswered: [...(report.phoneTimes?.unanswered ?? []), fingerprint] };
    await this.work.change(key, { ...report, phoneTimes });
  }

  /** To be called when the server has refused such a save: it will never be there. */
  async forgetSave(key: string, fingerprint: string): Promise<void> {
    const report = this.getQuestionnaireCache(key);
    const { unanswered = [], overtaken = 0 } = report?.phoneTimes ?? {};
    const position = unanswered.lastIndexOf(fingerprint);
    if (!report || position < 0) return;
    const others = unanswered.filter((_, at) => at !== position);
    const noted = { unanswered: others, overtaken: Math.min(overtaken, others.length) };
    await this.work.change(key, { ...report, phoneTimes: { ...report.phoneTimes, ...noted } });
  }

  /** To be called after the reply to such a save: the server's copy is newer now, and still nobody else changed it. */
  async setServerTime(key: string, serverUpdatedAt: string | undefined, fingerprint?: string): Promise<void> {
    const report = this.getQuestionnaireCache(key);
    if (!report || !serverUpdatedAt) return;
    const unanswered = [...(report.phoneTimes?.unanswered ?? [])];
    // Other saves with the same answers may still be on their way.
    const position = unanswered.lastIndexOf(fingerprint ?? '');
    if (position >= 0) unanswered.splice(position, 1);
    const known = fingerprint && { confirmed: fingerprint, overtaken: Math.max(position, 0) };
    const phoneTimes = { ...report.phoneTimes, serverUpdatedAt, unanswered, ...known };
    await this.work.change(key, { ...report, phoneTimes });
  }

  async noteTimes(
    key: string,
    times: Omit<PhoneTimes, 'enteredAt' | 'serverUpdatedAt' | 'unanswered' | 'confirmed' | 'overtaken'>,
  ): Promise<void> {
    const report = this.getQuestionnaireCache(key);
    if (!report) return;
    const phoneTimes = { ...report.phoneTimes, ...times };
    await this.work.change(key, { ...report, phoneTimes });
  }

  /** Failures are only logged: what was to go has been confirmed by the server, or thrown away by the person. */
  removeQuestionnaireCache(reportId: string): void {
    try {
      this.work.remove(reportId);
    } catch (cause) {
      const error = new Error('Failed to remove questionnaire from cache', { cause });
      this.ground.observability.logError(error, { reportId });
    }
  }

  settled = (key: string): Promise<void> => this.work.settled(key);

  /** The key itself, unless its report got another one since the app was started. */
  getPresentKey(key: string): string {
    const passed = new Set([key]);
    let present = key;
    for (;;) {
      const next = this.newKeys.get(this.own(present));
      if (!next || passed.has(next) || this.work.has(present)) break;
      passed.add(next);
      present = next;
    }
    return present === key || this.work.has(present) ? present : key;
  }

  /** The old entry goes only after the store has confirmed the new one. */
  async changeQuestionnaireCacheKey(oldReportId: string, newReportId: string): Promise<void> {
    if (!this.getQuestionnaireCache(oldReportId)) throw notFound(oldReportId);
    const timestamp = now();
    this.ground.observability.logEvent('Changing questionnaire cache key', { oldReportId, newReportId, timestamp });
    // Who is told that the old entry has gone asks for the new one at once.
    this.newKeys.set(this.own(oldReportId), newReportId);
    await this.work.move(oldReportId, newReportId);
  }

  private own(key: string): string {
    return `${this.ground.getUserID()}/${key}`;
  }
}
