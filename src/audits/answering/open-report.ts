import { atom } from 'jotai';

import { getMissingFiles } from '@/audits/attachments/missing-files';
import {
  listAllPaths,
  listReportFiles,
  type ReportFile,
  type ReportFiles,
  type StoredPaths,
  withStoredPaths,
} from '@/audits/attachments/report-files';
import { type UploadResult } from '@/audits/attachments/upload-report-attachments';
import { ensureFirebaseReportID } from '@/audits/check-in/ensure-firebase-report-id';
import { type CachedReport } from '@/audits/reports/cached-report';
import { getSiteID } from '@/audits/reports/questionnaire-repository';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { isSame } from '@/audits/reports/same-content';
import { claimSection } from '@/audits/team/take-section';
import { showSectionProgress } from '@/audits/team/team-sections';
import { type Question } from '@/domain/question';
import { type QuestionnaireProgressRecord } from '@/domain/questionnaire-progress';
import { afterFrame } from '@/platform/after-frame';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { getLocalPath, isStoredPath } from '@/services/files/stored-paths';
import { rootStateStore } from '@/services/stores/root-state-store';

import { AnswerSender } from './answer-sender';
import { countAgain, countAnswers, countedFields } from './counted-answers';
import { EntryForm } from './entry-form';
import { findOpenWork, OpenWork } from './open-work';
import { logReportFailure } from './report-failure';
import { keyOf, presentKeyOf, type ReportRef } from './report-ref';
import { isKnownToServer, updateReport } from './report-update';

/** Nobody changes these: with others, it is another version of the questionnaire. */
const hasSameQuestions = (one: Question[], other: Question[]) =>
  one.length === other.length &&
  one.every(({ type, content }, position) => {
    const { type: otherType, content: otherContent } = other[position]!;
    return type === otherType && isSame(content, otherContent);
  });

/**
 * A report that somebody works on. All screens of its audit share this object: what one of them changes, the others show
 * at once. The phone's store stays the truth, and whatever else writes there, as an upload or a check-in, comes in here.
 */
export class OpenReport {
  /** The report as the phone has it, with what was entered since. */
  readonly form: EntryForm<CachedReport>;
  /** Follows the answers half a second later. */
  readonly progressAtom;
  /** How many questions are answered: what shows only that isn't drawn for every key. */
  readonly answeredAtom;
  /** The id under which the report is known now. */
  readonly idAtom;
  /** Counts how often other questions took the place of these: what draws them begins anew. */
  readonly versionAtom = atom(0);
  /** The question that the answering screen shows, from 0. A link may open that of another audit over it. */
  readonly activeIndexAtom = atom(0);
  /** The questions that the server has just so, files included. Null when it lacks something, nothing until that is known. */
  readonly savedAtom = atom<Question[] | null>();
  /** Stays the same when the report gets another id. */
  readonly name: string;

  /** The key by which the phone's store knows it now. */
  key: ReportKey;
  /** The answers to which the progress belongs. */
  private counted: Question[];
  private isWriting = false;
  private hasLeftPhone = false;
  private callOffComparison = (): void => undefined;
  private readonly work: OpenWork<OpenReport, CachedReport>;
  private readonly sender: AnswerSender;

  constructor(
    private readonly ref: ReportRef,
    report: CachedReport,
  ) {
    this.key = presentKeyOf(keyOf(ref));
    this.name = reportService.getCacheKey(keyOf(ref));
    this.form = new EntryForm(report);
    this.counted = report.questions;
    this.progressAtom = atom(countAnswers(report.questions));
    this.answeredAtom = atom((get) => get(this.progressAtom).count);
    this.idAtom = atom(this.id);
    this.work = new OpenWork<OpenReport, CachedReport>(this, {
      form: this.form,
      write: (entered) => this.write(entered),
      // The press is drawn by then, and the next one is furthest away: the write is in nobody's way.
      shortWait: 50,
      isOver: () => this.isOwn() && !reportService.hasCache(this.key),
      files: {
        listPaths: () => listAllPaths(this.form.getValues()),
        listStoredPaths: () => {
          const stored = this.getStored();
          return stored && listAllPaths(stored).map(getLocalPath);
        },
        enterPath: (path, newPath) => this.enterPaths(new Map([[path, newPath]])),
      },
      onBegin: (isAgain) => this.begin(isAgain),
      onEnd: () => {
        this.callOffComparison();
        this.sender.stop();
      },
    });
    this.sender = new AnswerSender({
      getID: () => this.id,
      isSendable: this.isSendable,
      pause: this.work.pause,
      getServerID: this.getServerID,
      save: (serverID, onTurn) => this.save(serverID, onTurn),
      onFailure: (error) => logReportFailure('Debounced update failed', this, error),
    });
  }

  get id(): string {
    return this.key.firebaseReportID;
  }

  get cacheKey(): string {
    return reportService.getCacheKey(this.key);
  }

  /** Where the audit takes place. */
  get siteID(): string {
    if (this.ref.kind === 'section') return getSiteID(this.ref.teamReportID);
    const { site, schedule } = this.form.getValues();
    return site || schedule?.siteID || '';
  }

  // What these do, `OpenWork` says.
  get files() {
    return this.work.files;
  }
  get isFailingAtom() {
    return this.work.isFailingAtom;
  }
  hold = () => this.work.hold();
  during = <Result>(work: () => Promise<Result>) => this.work.during(work);
  keep = () => this.work.keep();
  store = () => this.work.store();
  settled = () => this.work.settled();
  isOwn = () => this.work.isOwn();
  isOnPhone = () => this.work.isOnPhone();
  isSendable = () => this.work.isSendable();

  /** As the phone has it. Nothing when it was submitted, or thrown away. */
  getStored = (): CachedReport | undefined => (this.isOwn() ? reportService.getCache(this.key) : undefined);

  /** Uploads files of the report and enters where they are then, so that no later attempt sends them again. */
  async upload(report: ReportFiles, upload: (report: ReportFiles) => Promise<UploadResult>): Promise<UploadResult> {
    const result = await upload(report);
    if (result.stored.size > 0) {
      this.enterPaths(result.stored);
      await this.keep();
    }
    const gone = result.failed.filter(({ isGone }) => isGone);
    this.markMissing(
      report,
      gone.map(({ file }) => file),
    );
    return result;
  }

  /** Lets the screens show which files are nowhere any more, of those that were looked for. */
  markMissing(lookedFor: ReportFiles, missing: ReportFile[]): void {
    const before = this.form.getValues().missingFiles;
    const missingFiles = getMissingFiles(before, lookedFor, missing);
    if (isSame(before, missingFiles)) return;
    this.form.setValue(['missingFiles'], missingFiles);
    void this.keep();
  }

  /** For the save that nobody asked for: after two quiet seconds, or when `sendPending` brings it forward. */
  sendSoon = (): void => {
    this.work.keepSoon();
    this.sender.sendSoon();
  };
  sendPending = (): void => this.sender.sendPending();

  /** Sends the answers as they are when the earlier saves have ended. False when nothing can be sent. */
  send = (): Promise<boolean> => this.during(() => this.sender.send());

  /** The id by which the server knows the report, which may get its place there only now. */
  getServerID = async (): Promise<string> => {
    if (this.ref.kind === 'section') {
      await claimSection(this.id, this.ref.index);
      return this.id;
    }
    // Without a network it keeps the phone's own.
    return connectivityStateRepository.getEnabledOfflineMode() ? this.id : ensureFirebaseReportID(this.id);
  };

  /** The store has another copy of the report at its key, or has none there any more. */
  followStore(read: () => CachedReport | undefined): void {
    if (this.isWriting) return;
    let report = read();
    if (!report) {
      this.key = presentKeyOf(this.key);
      report = this.getStored();
      rootStateStore.set(this.idAtom, this.id);
    }
    const isNext = this.hasLeftPhone;
    this.hasLeftPhone = !report;
    // It stays on the screen when it leaves the phone.
    if (!report?.questions?.length) return;
    const { questions } = this.form.getValues();
    if (isNext || !hasSameQuestions(questions, report.questions)) {
      this.work.startAnew(report);
      rootStateStore.set(this.versionAtom, (version) => version + 1);
    } else {
      this.work.takeOver(report);
    }
    if (this.form.getValues().questions === questions) return;
    this.count();
    this.compareWithServer();
  }

  private begin(isAgain: boolean): void {
    // A screen may be drawn with it before the last one lets go, and hold it only after that.
    if (isAgain) this.followStore(this.getStored);
    this.keepCounts();
    // With a long audit this takes a moment, and the person waits for its first question.
    this.callOffComparison();
    this.callOffComparison = afterFrame(() => this.compareWithServer());
    const { questions } = this.form.getValues();
    const paths = listReportFiles({ questions }).map(({ path }) => path);
    this.files.shrinkOriginals(paths.filter((path) => !isStoredPath(path)));
  }

  private enterPaths(paths: StoredPaths): void {
    const { questions, signatures, selfieSignatures, checkedOut } = withStoredPaths(this.form.getValues(), paths);
    const changed = {
      questions,
      ...(signatures && { signatures }),
      ...(selfieSignatures && { selfieSignatures }),
      ...(checkedOut && { checkedOut }),
    };
    this.form.replaceValues({ ...this.form.getValues(), ...changed });
  }

  private compareWithServer(): void {
    const { questions } = this.form.getValues();
    this.noteSaved(isKnownToServer(this.key, { questions }) ? questions : null);
  }

  private noteSaved(questions: Question[] | null): void {
    const hasAllFiles = questions && listReportFiles({ questions }).every(({ path }) => isStoredPath(path));
    rootStateStore.set(this.savedAtom, hasAllFiles ? questions : null);
  }

  private count(): QuestionnaireProgressRecord {
    const { questions } = this.form.getValues();
    const progress = countAgain(questions, this.counted, rootStateStore.get(this.progressAtom));
    this.counted = questions;
    rootStateStore.set(this.progressAtom, progress);
    if (this.ref.kind === 'section') {
      const { teamReportID: reportID, index: sectionIndex } = this.ref;
      const { count: answeredCount, total: totalQuestions } = progress;
      showSectionProgress({ reportID, sectionIndex, answeredCount, totalQuestions });
    }
    return progress;
  }

  /** A report that comes from the server has none. */
  private keepCounts(): void {
    const counted = countedFields(rootStateStore.get(this.progressAtom));
    const known = this.form.getValues();
    const names = Object.keys(counted) as (keyof typeof counted)[];
    if (names.every((name) => isSame(counted[name], known[name])) || !this.isOnPhone()) return;
    this.change(counted).catch((error: unknown) => observabilitySentry.logError(error, { ...this.key }));
  }

  private write(entered: Partial<CachedReport>): Promise<void> {
    return this.change({ ...entered, ...(entered.questions && countedFields(this.count())) });
  }

  private change(value: Partial<CachedReport>): Promise<void> {
    this.isWriting = true;
    try {
      return reportService.updateCache({ ...this.key, value });
    } finally {
      this.isWriting = false;
    }
  }

  private async save(serverID: string, onTurn: () => void): Promise<void> {
    let sent: Question[] | null = null;
    const getPayload = () => {
      onTurn();
      if (!this.isOnPhone()) return undefined;
      sent = this.form.getValues().questions;
      return { questions: sent };
    };
    await updateReport({ ...this.key, firebaseReportID: serverID, siteID: this.siteID, getPayload });
    this.noteSaved(sent);
  }
}

reportService.follow((cacheKey, read) => {
  const reports = findOpenWork(OpenReport).filter((report) => report.cacheKey === cacheKey);
  reports.forEach((report) => report.followStore(read));
});

/**
 * A person's one object of a report for as long as anybody holds it, and until everything in it is stored. Nothing when the
 * phone doesn't have the report.
 */
export function openReport(ref: ReportRef): OpenReport | undefined {
  const key = presentKeyOf(keyOf(ref));
  const cacheKey = reportService.getCacheKey(key);
  // One that has left the phone is still on a screen, which may know it by its first id.
  const hasLeftPhone = !reportService.hasCache(key);
  const isWanted = (report: OpenReport) => report.cacheKey === cacheKey || (hasLeftPhone && report.name === cacheKey);
  const known = findOpenWork(OpenReport).find(isWanted);
  if (known) return known;
  const report = reportService.getCache(key);
  return report?.questions?.length ? new OpenReport(ref, report) : undefined;
}
