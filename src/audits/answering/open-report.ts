import { atom } from 'jotai';

import { FileKeeper } from '@/audits/attachments/file-keeper';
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
import { type CachedReport } from '@/audits/reports/cached-report';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { isSame } from '@/audits/reports/same-content';
import { claimSection } from '@/audits/team/take-section';
import { showSectionProgress } from '@/audits/team/team-sections';
import { type Question } from '@/domain/question';
import { type QuestionnaireProgressRecord } from '@/domain/questionnaire-progress';
import { tabTurn } from '@/platform/tab-turn';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { isOriginal } from '@/services/files/attachment-intake';
import { getLocalPath, isStoredPath } from '@/services/files/stored-paths';
import { authState, authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';

import { AnswerSender } from './answer-sender';
import { countAnswers, countedFields } from './counted-answers';
import { EntryForm } from './entry-form';
import { EntryKeeper } from './entry-keeper';
import { Holders } from './holders';
import { keyOf, presentKeyOf, type ReportRef } from './report-ref';
import { isKnownToServer, updateReport } from './report-update';

/** A screen says it: a check-in needs the phone's position and the organisation's rules. */
export interface WayToServer {
  siteID: string;
  /** Gives a report that was begun without a network its place on the server. */
  ensureServerID(reportID: string): Promise<string>;
}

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
  /** The id under which the report is known now. */
  readonly idAtom;
  /** Counts how often other questions took the place of these: what draws them begins anew. */
  readonly versionAtom = atom(0);
  readonly files = new FileKeeper({
    hold: () => this.hold(),
    store: () => this.store(),
    listPaths: () => listAllPaths(this.form.getValues()),
    listStoredPaths: () => {
      const stored = this.getStored();
      return stored && listAllPaths(stored).map(getLocalPath);
    },
    enterPath: (path, newPath) => this.enterPaths(new Map([[path, newPath]])),
  });
  /** The questions that the server has just so, files included. Null when it lacks something, nothing until that is known. */
  readonly savedAtom = atom<Question[] | null>();
  /** Stays the same when the report gets another id. */
  readonly name: string;

  /** By which the phone's store knows it now. */
  key: ReportKey;
  private way?: WayToServer;
  private readonly holders = new Holders(
    () => this.begin(),
    () => void this.endUnlessHeld(),
  );
  private isWriting = false;
  private hasLeftPhone = false;
  private readonly personID = lastSignedInUser.get();
  private readonly keeper: EntryKeeper<CachedReport>;
  private readonly sender: AnswerSender;

  constructor(
    private readonly ref: ReportRef,
    report: CachedReport,
  ) {
    this.key = presentKeyOf(keyOf(ref));
    this.name = reportService.getCacheKey(keyOf(ref));
    this.form = new EntryForm(report);
    this.progressAtom = atom(countAnswers(report.questions));
    this.idAtom = atom(this.id);
    this.keeper = new EntryKeeper(this.form, (entered) => this.write(entered));
    this.sender = new AnswerSender({
      isSendable: this.isSendable,
      getServerID: this.getServerID,
      save: (serverID, onTurn) => this.save(serverID, onTurn),
    });
  }

  get id(): string {
    return this.key.firebaseReportID;
  }

  get cacheKey(): string {
    return reportService.getCacheKey(this.key);
  }

  /** The last write failed: what was entered since then is on the screen alone. */
  get isFailingAtom() {
    return this.keeper.isFailingAtom;
  }

  /** For as long as somebody works on it. Gives the operation that lets go, which may be called again. */
  hold = (): (() => void) => this.holders.hold();

  /** Holds the report while somebody's work on it runs, who may leave its screens meanwhile. */
  during = <Result>(work: () => Promise<Result>): Promise<Result> => this.holders.during(work);

  reachBy = (way: WayToServer): void => void (this.way = way);

  /** At once. Resolves when the phone has stored everything, or has refused to; `store` fails then. */
  keep = (): Promise<void> => this.keeper.keep();
  store = (): Promise<void> => this.keeper.store();

  /** Not when it was submitted, or thrown away. */
  isOnPhone = (): boolean => this.isOwn() && reportService.hasCache(this.key);

  /** As the phone has it. Nothing when it was submitted, or thrown away. */
  getStored = (): CachedReport | undefined => (this.isOwn() ? reportService.getCache(this.key) : undefined);

  /** For whoever ends the report: resolves when each file is in its place, and everything is on the phone. */
  async settled(): Promise<void> {
    await this.files.allArrived();
    await this.keep();
  }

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
  sendSoon = (): void => this.sender.sendSoon();
  sendPending = (): void => this.sender.sendPending();

  /** Sends the answers as they are when the earlier saves have ended. False when nothing can be sent. */
  send = (): Promise<boolean> => this.during(() => this.sender.send());

  /** The id by which the server knows the report, which may get its place there only now. */
  getServerID = async (): Promise<string> => {
    if (this.ref.kind === 'section') {
      await claimSection(this.id, this.ref.index);
      return this.id;
    }
    if (!this.way) throw new Error('No screen has said how the report gets to the server');
    return this.way.ensureServerID(this.id);
  };

  /** Not in offline mode, nor a report that has left the phone: it was submitted, or thrown away. */
  isSendable = (): boolean => {
    const isOffline = connectivityStateRepository.getEnabledOfflineMode();
    const isSignedOut = authStateRepository.getStatus() === 'unauthenticated';
    return !isOffline && !isSignedOut && this.isOnPhone();
  };

  /** Of the person who is signed in. The next one may have a report of the same id. */
  isOwn = (): boolean => lastSignedInUser.get() === this.personID;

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
      this.keeper.startAnew(report);
      rootStateStore.set(this.versionAtom, (version) => version + 1);
    } else {
      this.keeper.takeOver(report);
    }
    if (this.form.getValues().questions === questions) return;
    this.count();
    this.compareWithServer();
  }

  private begin(): void {
    // A screen may be drawn with it before the last one lets go, and hold it only after that.
    if (!openReports.has(this)) {
      openReports.add(this);
      this.followStore(this.getStored);
    }
    this.keeper.start();
    this.keepCounts();
    this.compareWithServer();
    this.shrinkOriginals();
  }

  /** The app may have ended before they were small. */
  private shrinkOriginals(): void {
    const { questions } = this.form.getValues();
    listReportFiles({ questions })
      .filter(({ path }) => isOriginal(path) && !isStoredPath(path))
      .forEach(({ path }) =>
        this.files.shrinkPicture(path).catch((error: unknown) => observabilitySentry.logError(error)),
      );
  }

  private enterPaths(paths: StoredPaths): void {
    const { questions, signatures, selfieSignatures } = withStoredPaths(this.form.getValues(), paths);
    const changed = { questions, ...(signatures && { signatures }), ...(selfieSignatures && { selfieSignatures }) };
    this.form.replaceValues({ ...this.form.getValues(), ...changed });
  }

  private async endUnlessHeld(): Promise<void> {
    await this.keep();
    if (this.holders.hasAny() || (this.isOnPhone() && !this.keeper.hasKeptAll())) return;
    this.keeper.stop();
    this.sender.stop();
    openReports.delete(this);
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
    const progress = countAnswers(this.form.getValues().questions);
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
    this.change(counted).catch((error: unknown) => observabilitySentry.logError(error));
  }

  private write(entered: Partial<CachedReport>): Promise<void> {
    return this.change({ ...entered, ...(entered.questions && countedFields(this.count())) });
  }

  private change(value: Partial<CachedReport>): Promise<void> {
    if (!this.isOwn()) throw new Error('Somebody else has signed in');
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
    await updateReport({ ...this.key, firebaseReportID: serverID, siteID: this.way!.siteID, getPayload });
    this.noteSaved(sent);
  }
}

/** Work on a report may outlast a sign-out: a photo that is still made smaller, an upload. */
const openReports = new Set<OpenReport>();
const findOwn = (isWanted: (report: OpenReport) => boolean) =>
  [...openReports].filter((report) => report.isOwn() && isWanted(report));

reportService.follow((cacheKey, read) =>
  findOwn((report) => report.cacheKey === cacheKey).forEach((report) => report.followStore(read)),
);

rootStateStore.sub(authState.status, () => {
  if (authStateRepository.getStatus() === 'unauthenticated') openReports.forEach((report) => void report.keep());
});

// What was typed doesn't wait for a photo that is still made smaller.
tabTurn.beforeEnd(async () => {
  const reports = [...openReports];
  await Promise.all(reports.map((report) => report.keep()));
  await Promise.all(reports.map((report) => report.settled()));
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
  const [known] = findOwn((report) => report.cacheKey === cacheKey || (hasLeftPhone && report.name === cacheKey));
  if (known) return known;
  const report = reportService.getCache(key);
  if (!report?.questions?.length) return undefined;
  const opened = new OpenReport(ref, report);
  openReports.add(opened);
  return opened;
}
