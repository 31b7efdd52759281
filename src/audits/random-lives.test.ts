/*
 * Plays random courses of one audit through the app's own modules, on a simulated phone and
 * against a simulated server, and checks that what was entered arrives. An Auditor performs the
 * acts of a person and keeps two accounts in step: the form of the app, and the `life`, which
 * records what should be there. The function at the end chooses a course, runs acts that may
 * overlap, then ends all trouble and gives the audit a few calm rounds to be submitted. Contents
 * are compared on the screen, in the phone's store and on the server. Whenever entries may rightly
 * change without the person, the `life` has to accept that before the next comparison.
 */
import { type OpenReport } from '@/audits/answering/open-report';
import { type ReportFiles } from '@/audits/attachments/report-files';
import { dayjs } from '@/domain/dates';
import { type Question } from '@/domain/question';
import { type Report } from '@/domain/report';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { type Files } from '@/platform/contracts';
import { AuditServer } from '@/testing/audit-server';
import { MortalPhone } from '@/testing/mortal-phone';
import { type Life, testLives } from '@/testing/random-lives';

/** What lies outside the app, beside its store, its files and the back end. Each life has its own. */
const mockWorld = {
  pickPhoto: () => '',
  shrink: async (_content: string) => '',
  upload: async (_storedPath: string, _content: unknown) => {},
  isUploaded: (_storedPath: string) => false,
};
/**
 * Looked up at each call and not kept, so that it gives the files of the module registry in use.
 * Jest lifts the mock factories above the imports and lets them refer only to outer names that
 * begin with "mock".
 */
const mockFiles = (): Files => jest.requireMock('@/platform/files').files;
jest.mock('@/platform/secure-store');
jest.mock('@/platform/device-clock', () => ({ isClockAutomatic: () => true }));
jest.mock('@/audits/check-in/check-in-position', () => ({
  getCheckInPosition: async () => ({ latitude: 1, longitude: 1 }),
}));
jest.mock('@/platform/file-pickers', () => ({
  filePickers: { pickMedia: async () => [{ uri: mockWorld.pickPhoto(), name: 'photo.png', isImage: true }] },
}));
jest.mock('@/platform/pictures', () => ({
  pictures: { resize: (path: string) => mockFiles().lend(path, (content) => mockWorld.shrink(String(content))) },
}));
jest.mock('@/services/files/cloud-storage', () => ({
  // The content is read from the phone under the file's local path, but arrives on the server
  // under its stored path. The two are not interchangeable.
  putInStorage: (path: string, storedPath: string) => {
    const { getPathOnPhone } = jest.requireActual('@/services/files/local-files');
    return mockFiles().lend(getPathOnPhone(path), (content) => mockWorld.upload(storedPath, content));
  },
  isInStorage: async (storedPath: string) => mockWorld.isUploaded(storedPath),
}));

/**
 * Imports run when the phone starts the app and not when the tests load. All exports land in one
 * object, so of two with the same name the later module's would win.
 */
const loadApp = async () => ({
  ...(await import('@/audits/answering/open-report')),
  ...(await import('@/audits/attachments/attachment-names')),
  ...(await import('@/audits/attachments/upload-report-attachments')),
  ...(await import('@/audits/check-in/check-in-params')),
  ...(await import('@/audits/check-in/offline-report-upload')),
  ...(await import('@/audits/check-in/report-usecase')),
  ...(await import('@/audits/questionnaires/offline-audit-repository')),
  ...(await import('@/audits/reports/cached-report')),
  ...(await import('@/audits/reports/report-offline-usecase')),
  ...(await import('@/audits/reports/report-service')),
  ...(await import('@/audits/schedules/schedule-usecase')),
  ...(await import('@/audits/submission/check-out')),
  ...(await import('@/audits/submission/remove-submitted')),
  ...(await import('@/audits/submission/submission-failure')),
  ...(await import('@/audits/submission/submit-report')),
  ...(await import('@/audits/submission/sync-report-with-attachment')),
  ...(await import('@/services/connectivity/connectivity-state')),
  ...(await import('@/services/files/attachment-intake')),
  ...(await import('@/services/files/local-files')),
  ...(await import('@/services/files/stored-paths')),
  ...(await import('@/services/session/auth-state')),
});

const ask = (...contents: string[]) => contents.map((content): Question => ({ type: 'open', content }));
const firstVersion = {
  questionnaireID: 'v1',
  questionnaireIndexID: 'opening',
  title: 'Opening',
  questions: ask('Floor', 'Shelves'),
};
/**
 * The same index with another id makes it a newer version of the same questionnaire. Only this one
 * asks for "Till", so that field stays empty for as long as the first version is in use.
 */
const nextVersion = { ...firstVersion, questionnaireID: 'v2', questions: ask('Floor', 'Shelves', 'Till') };
const fields = ['Floor', 'Shelves', 'Till', 'photos of Floor', 'photos of Shelves', 'photos of Till', 'signature'];
/**
 * Names each field with no value, so that a report without a question or a photo still gives an
 * entry to compare, instead of leaving the field out.
 */
const blank = Object.fromEntries(fields.map((field) => [field, undefined]));
/**
 * Undefined and null count as the same, as JSON can't hold undefined. The order within a list
 * matters: the same photos in another order are a difference.
 */
const isSame = (one: unknown, other: unknown) => JSON.stringify(one ?? null) === JSON.stringify(other ?? null);
/**
 * Stands for the content of a file that can't be found. With an empty path it gives the beginning
 * that all such marks share.
 */
const nothingAt = (path: string) => `nothing at ${path}`;
const organizationID = 'juniper-corner';
const coordinates = { latitude: 1, longitude: 1 };

/** Somebody who does one audit alone, with the phone, and all that happens around it. */
class Auditor {
  /**
   * Replaced at each start. A method that goes on after an await keeps the app it began with in a
   * local variable, as its work belongs to that one.
   */
  app!: Awaited<ReturnType<typeof loadApp>>;
  isDone = false;
  readonly phone: MortalPhone;
  readonly server: AuditServer;
  /**
   * Stays the day on which the audit began, even when the clock passes midnight.
   */
  private readonly day = dayjs().format('YYYY-MM-DD');
  private report?: OpenReport;
  private screens: (() => void)[] = [];
  /** Something runs that leaves no room for another press. */
  private isBusy = false;
  /**
   * Makes each answer, photo and signature unique, so that an older entry can't pass for a newer
   * one.
   */
  private count = 0;
  /** As it was checked out last. From then on it can be submitted at any time. */
  private checkedOut?: Record<string, unknown>;
  /** "Submit" was pressed in time, and nothing was changed since. */
  private pressedAt?: number;
  /** The answers were thrown away, as far as anybody knows. */
  private mayBeBlank = false;
  /** What other phones have saved, and when. */
  private readonly elsewhere: { entries: Record<string, unknown>; savedAt: number }[] = [];
  /** What other phones had before them when they saved or reset it. */
  private readonly seenElsewhere: Record<string, unknown>[] = [];
  /**
   * When an answer or photo was last entered here. Copies that other phones saved before it have
   * lost against this one.
   */
  private enteredAt = 0;

  constructor(
    private readonly life: Life,
    private readonly hasDeadline: boolean,
  ) {
    // With a deadline the window ends at 13 * 60 = 780 minutes, which is 13:00. That course begins
    // at noon, so there is about an hour to check out or submit.
    const window = { startTime: 0, endTime: hasDeadline ? 13 * 60 : 0, enforceCheckOut: hasDeadline };
    const site = { siteID: 'shop', siteName: 'Shop', siteTimezone: dayjs.tz.guess(), siteRadius: 'none' };
    const of = {
      scheduleID: 'daily',
      questionnaireID: 'opening',
      scheduleType: 'scheduled',
      auditType: 'single',
    } as const;
    this.server = new AuditServer({ ...of, ...window, ...site, signatures: 1 }, [firstVersion]);
    this.phone = new MortalPhone(life, this.server.serve);
    mockWorld.pickPhoto = () => `photo ${(this.count += 1)}`;
    // "photo 4" becomes "small photo 4". The comparisons take the first "small " off again, so it
    // makes no difference whether a picture has been shrunk yet.
    mockWorld.shrink = async (content) => {
      await life.wait(5, 300, 5_000);
      return `small ${content}`;
    };
    mockWorld.upload = async (storedPath, content) => {
      await life.wait(20, 900, 9_000);
      // Looked at after the wait, so an upload fails if the network goes while it runs. With a
      // network but a bad line, chance decides. The server gets the file only when nothing was
      // thrown.
      if (this.phone.isOffline || !(this.phone.isLineGood || life.choose(true, false)))
        throw new Error('The line broke');
      this.server.files.set(storedPath, content);
    };
    mockWorld.isUploaded = (storedPath) => this.server.files.has(storedPath);
  }

  startApp = async () => {
    // The phone may not have stored the press yet.
    if (Date.now() - (this.pressedAt ?? 0) < 1_000) this.pressedAt = undefined;
    // These belonged to the app that ended. The screens are forgotten without being closed, as a
    // dead app closes nothing. Only the accounts of what was entered live on.
    [this.report, this.screens, this.isBusy] = [undefined, [], false];
    this.app = await this.phone.start(loadApp);
    // The new app has to be told how the phone's network stands, as setOffline told only the app
    // before it.
    this.app.connectivityStateRepository.setEnabledOfflineMode(this.phone.isOffline);
  };

  setOffline(isOffline: boolean) {
    this.phone.isOffline = isOffline;
    this.app.connectivityStateRepository.setEnabledOfflineMode(isOffline);
    this.life.note(isOffline ? 'no network' : 'a network');
  }

  /** Nothing to press comes in between. */
  private async busily(work: () => Promise<void>) {
    if (this.isBusy) return;
    this.isBusy = true;
    const { app } = this;
    try {
      await work();
    } finally {
      // Work from before a restart may end only now. It must not unlock the new app, where other
      // work may be running.
      if (app === this.app) this.isBusy = false;
    }
  }

  /**
   * Turns a report into contents by field, since paths differ between phone and server while
   * contents don't. A question "Floor" with the answer "3" and one photo gives Floor: "3" and
   * "photos of Floor": ["photo 4"]. An empty answer or list counts as none, and no report at all
   * gives only empty fields.
   */
  private read(report: Partial<Report> | undefined, contentAt: (path: string) => unknown): Record<string, unknown> {
    const contentOf = (path: string) => String(contentAt(path) ?? nothingAt(path)).replace('small ', '');
    const entries = (report?.questions ?? []).flatMap(({ content, answer, photos }) => [
      [content, answer || undefined],
      [`photos of ${content}`, photos?.length ? photos.map(contentOf) : undefined],
    ]);
    const path = report?.signatures?.[0]?.path;
    return { ...blank, ...Object.fromEntries(entries), signature: path ? contentOf(path) : undefined };
  }

  /**
   * The phone's own file comes first. One that is no longer there still counts as present when the
   * server has it under the same path.
   */
  private readonly contentHere = (path: string) =>
    this.phone.files.get(this.app.getPathOnPhone(this.app.getLocalPath(path))) ?? this.server.files.get(path);

  private readEntered = () => Object.fromEntries(fields.map((field) => [field, this.life.getEntered(field)]));
  private readHere = (report: Partial<Report> | undefined) => this.read(report, this.contentHere);
  private readServer = () => this.read(this.server.reports.at(-1), (path) => this.server.files.get(path));

  /**
   * A report that is checked out takes no entries until it is opened to be modified, and neither
   * does one that has left the phone.
   */
  private get isAnswering() {
    return !this.isBusy && this.report?.isOnPhone() && !this.app.getOfflineCheckOut(this.report.form.getValues());
  }

  /** The review lets nobody end an audit without it. */
  private get isSigned() {
    return Boolean(this.report?.form.getValue(['signatures', 0, 'path']));
  }

  /**
   * Each new entry makes an earlier press of "Submit" worthless, as that didn't cover it, and ends
   * the time in which empty answers are acceptable. A signature doesn't move enteredAt, because
   * copies from elsewhere are compared without it.
   */
  private enter(field: string, value: unknown) {
    this.life.enter(field, value);
    if (field !== 'signature') this.enteredAt = Date.now();
    [this.pressedAt, this.mayBeBlank] = [undefined, false];
  }

  // What the person does.

  type = () => {
    if (!this.isAnswering) return;
    const { form } = this.report!;
    // `choose` picks one of its arguments, so this is the first or the last question and never one
    // between: 0 or 1 in the first version, 0 or 2 in the second.
    const position = this.life.choose(0, form.getValues().questions.length - 1);
    const answer = `${(this.count += 1)}`;
    this.enter(form.getValues().questions[position]!.content!, answer);
    form.setValue(['questions', position, 'answer'], answer);
  };

  goOn = () => this.report?.sendSoon();

  takePhoto = async () => {
    if (!this.isAnswering) return;
    const { app } = this;
    const report = this.report!;
    const position = this.life.choose(0, 1);
    const place = ['questions', position, 'photos'];
    const endArrival = report.files.expectFile({ uri: '', kind: 'photos' });
    const base = app.getQuestionFilePath({ siteID: 'shop', firebaseReportID: report.id, position });
    const { paths } = await app.pickImages({ limit: 1, base, position: 0 });
    // The report may have gone while the picker was open, or no picture came. The photos are read
    // from the form only after that wait, so that a change made meanwhile isn't overwritten.
    if (paths[0] && report.isOnPhone()) {
      const photos = [...(report.form.getValue<string[]>(place) ?? []), paths[0]];
      this.enterPhotos(report, position, photos);
      void report.keep();
      // Nobody waits for the shrinking, and a failure is ignored: the photo as it was taken is
      // just as good for the comparison.
      report.files.shrinkPicture(paths[0]).catch(() => undefined);
    }
    endArrival();
  };

  deletePhoto = () => {
    if (!this.isAnswering) return;
    const position = this.life.choose(0, 1);
    const [deleted, ...photos] = this.report!.form.getValue<string[]>(['questions', position, 'photos']) ?? [];
    if (!deleted) return;
    this.enterPhotos(this.report!, position, photos);
    // The form has let go of the path by now. Deleted earlier, the file would be gone while the
    // report still named it.
    void this.report!.files.deleteUnused([deleted]);
  };

  private enterPhotos({ form }: OpenReport, position: number, photos: string[]) {
    const field = `photos of ${form.getValues().questions[position]!.content}`;
    // Enters what the files hold at this moment. A photo whose file is gone already is entered
    // with its mark, so that it isn't reported as lost a second time.
    const contents = photos.map((path) => String(this.contentHere(path) ?? nothingAt(path)).replace('small ', ''));
    this.enter(field, contents.length ? contents : undefined);
    form.setValue(['questions', position, 'photos'], photos);
  }

  sign = async () => {
    if (!this.isAnswering) return;
    const report = this.report!;
    const uri = `signature ${(this.count += 1)}`;
    const { app } = this;
    const path = await app.processFile({ uri, folderPath: app.getReportFolder('shop', report.id) });
    // While the file was copied, the person may have left, checked out or opened another report.
    // The signature then belongs nowhere, so its file is removed and nothing is entered.
    if (!this.isAnswering || report !== this.report) return app.deleteAttachmentByURI(path);
    this.enter('signature', uri);
    const before = report.form.getValue<string>(['signatures', 0, 'path']);
    report.form.setValue(['signatures', 0], { name: 'Ana', position: 'Cook', path, isSigned: true });
    if (before) void report.files.deleteUnused([before]);
  };

  openScreen = () => void (this.report && this.screens.push(this.report.hold()));
  /**
   * Closes the oldest screen but not the last one, which only leaving, a reset or a sign-out
   * closes.
   */
  closeScreen = () => void (this.screens.length > 1 && this.screens.shift()!());

  leave = () => {
    const { report } = this;
    if (!report || this.isBusy) return;
    this.life.note('leaves');
    // Forgotten first, so that no other act can use a report that is being left. Pending changes
    // are passed on while the screens still hold it, and only then are those closed.
    this.report = undefined;
    report.sendPending();
    this.screens.splice(0).forEach((close) => close());
    return report.send();
  };

  /** Opens the audit from today's list. */
  open = () =>
    this.busily(async () => {
      const { app, life } = this;
      if (this.report?.isOnPhone()) return;
      const schedule = await this.findInList();
      if (!schedule) {
        // Of an earlier day, it is listed only until the server has it.
        if (this.server.reports.at(-1)?.status === 'complete') this.end('the list');
        return;
      }
      if (schedule.status === 'completed') return this.end('the list');
      // Only a report that waits for its upload can be modified, and only until its check-out is
      // past. The chance on the next line then leaves some of them as they are.
      const canModify = schedule.isPendingUpload && !app.reportOfflineUseCase.isPastCheckOut(schedule);
      const isModified = canModify && life.choose(true, false);
      const startCheckInReportParams = app.buildCheckInParams(schedule, coordinates);
      const { isOffline: isOfflineMode } = this.phone;
      const params = { schedule, startCheckInReportParams, organization: {}, isOfflineMode };
      const { firebaseReportID, reportID } = await app.reportUsecase.openReport(params);
      const id = firebaseReportID || reportID!;
      const isReturned = await app.reportOfflineUseCase.returnToCheckOut(id);
      if (isModified) await app.reportOfflineUseCase.modifyReport(id);
      // Returned to its check-out, the report has lost what was changed after it, so only the
      // state at the check-out is expected. If "Submit" was pressed in time, the later entries
      // count and stay expected.
      if (isReturned && !this.pressedAt) life.accept(this.checkedOut!);
      this.show(id, `opens ${id}${isModified ? ' to modify it' : ''}${isReturned ? ' as it was checked out' : ''}`);
    });

  /** As another screen may do. */
  checkInAgain = async () => {
    const schedule = this.report?.getStored()?.schedule;
    if (!schedule || this.isBusy || this.phone.isOffline) return;
    const startCheckInReportParams = this.app.buildCheckInParams(schedule, coordinates);
    const present = { ...schedule, firebaseReportID: this.report!.id };
    await this.app.reportUsecase.startCheckInReport({ schedule: present, startCheckInReportParams });
  };

  private async findInList(): Promise<SiteScheduleDetail | undefined> {
    const today = dayjs().format('YYYY-MM-DD');
    // Asks for the day that the clock shows, which after midnight is no longer the day of the
    // audit. The row is then chosen by the audit's own day, so an older one is found only if the
    // list still carries it.
    const query = { startDate: today, endDate: today };
    const { scheduleUsecase } = this.app;
    const { details } = await scheduleUsecase
      .getActiveSchedule(query, this.phone.isOffline)
      .catch(() => scheduleUsecase.getActiveSchedule(query, true));
    const rows = details.flatMap(({ schedules }) => Object.values(schedules).flat());
    const found = rows.filter(({ scheduledDate }) => scheduledDate === this.day);
    if (found.length > 1) this.life.fault(`the list has the audit ${found.length} times`);
    return found[0];
  }

  private show(id: string, step: string) {
    this.report = this.app.openReport({ kind: 'single', reportID: id });
    this.life.note(step);
    if (!this.report) return this.life.fault('the report is not on the phone');
    this.openScreen();
    this.expectHere('the screen', this.readHere(this.report.form.getValues()));
  }

  /**
   * First takes over what may rightly have come from another phone, then compares. The other way
   * round, each such change would count as a loss.
   */
  private expectHere(place: string, shown: Record<string, unknown>) {
    if (this.isFromElsewhere(shown)) this.life.accept(shown);
    this.life.expectEntered(place, shown);
  }

  /** The copy that was changed last wins as a whole, but for the signature, which only a submission takes along. */
  private isFromElsewhere(shown: Record<string, unknown>) {
    const isLike = (other: Record<string, unknown>) =>
      fields.every((field) => field === 'signature' || isSame(shown[field], other[field]));
    // Empty answers pass only after a reset or a new beginning that may have reached this phone.
    // Otherwise one newer copy has to match in every field: half of one copy and half of another
    // is a loss.
    return (this.mayBeBlank && isLike(blank)) || this.listNewerCopies().some(({ entries }) => isLike(entries));
  }

  /**
   * A copy saved at 12:05 counts if the last entry here was at 12:03, but not if it was at 12:06.
   * Copies with Infinity outlast all later entries.
   */
  private listNewerCopies = () => this.elsewhere.filter(({ savedAt }) => savedAt >= this.enteredAt);

  private readonly uploadFiles = async (files: ReportFiles) => {
    const result = await new this.app.UploadReportAttachmentsUsecase({ organizationID }).upload(files);
    // The person may have deleted some meanwhile.
    const present = JSON.stringify(this.report?.form.getValues() ?? {});
    const gone = result.failed.filter(({ isGone }) => isGone).map(({ file }) => file.path);
    const entered = JSON.stringify(this.readEntered());
    // A file counts as lost when it can't be found, the form still names it and its loss wasn't
    // known when it was entered. Without the second condition, a photo deleted during the upload
    // would be reported.
    const lost = gone.filter((path) => present.includes(path) && !entered.includes(nothingAt(path)));
    if (lost.length) this.life.fault(`lost files: ${lost}; there are ${[...this.phone.files.keys()]}`);
    return result;
  };

  sync = () => this.report && this.app.syncReport({ report: this.report, uploadFiles: this.uploadFiles });

  syncAll = () =>
    new this.app.SyncReportWithAttachmentUseCase({ user: { organizationID } }).syncAllReportWithAttachment();

  checkOut = () =>
    this.busily(async () => {
      const { report } = this;
      if (!this.phone.isOffline || !report?.isOnPhone()) return;
      if (!this.isSigned || this.app.getOfflineCheckOut(report.form.getValues())) return;
      await this.app.checkOut(report);
      // Taken from the store and not from the form, since the store is what a later return to the
      // check-out brings back.
      this.checkedOut = this.readHere(report.getStored());
      this.life.note('checked out');
      void this.leave();
    });

  submit = async () => {
    const { report, app, life } = this;
    if (this.isBusy || this.phone.isOffline || !report?.isOnPhone()) return;
    // The press only signs in this case. It takes another one to submit.
    if (!this.isSigned) return this.sign();
    life.note('submits');
    // Noted before anything is sent, because the deadline goes by the moment of the press. A new
    // entry during the submission clears it again, and so does an error.
    this.pressedAt = Date.now();
    const ground = { report, uploadFiles: this.uploadFiles };
    const send = async () => {
      const result = await app.submitReport(ground, 'asked-about');
      // Only when files failed, no retry can help and the rest can go alone is it sent without
      // them. Before that, the lost photos have to leave the account, or the server would seem to
      // lack them.
      if (result.state !== 'files-failed' || !result.rest || result.canRetry) return result;
      this.giveUpLostPhotos();
      return app.submitRest(ground, result.rest);
    };
    const result = await send().catch((error) => {
      this.pressedAt = undefined;
      return { state: `fails: ${error}` };
    });
    life.note(`submission ${result.state}`);
    if ('error' in result && result.error instanceof app.SubmittedBeforeError) return this.discardChanges(report);
    if (result.state !== 'submitted') return;
    this.end('the app');
  };

  /** The server may give back what was thrown away here, with the path of a photo that never arrived. */
  private giveUpLostPhotos() {
    this.life.note('goes on without lost photos');
    for (const [field, value] of Object.entries(this.readEntered())) {
      if (!Array.isArray(value)) continue;
      // Of ["photo 4", "nothing at a/b"] only "photo 4" stays expected. With none left the field
      // is expected to be empty, just as a report without photos is read.
      const present = value.filter((content) => !content.startsWith(nothingAt('')));
      this.life.accept({ [field]: present.length ? present : undefined });
    }
  }

  /** As the person is told: the server has the report without the last changes, and takes no others. */
  private async discardChanges(report: OpenReport) {
    const { life, server } = this;
    // Giving up changes is right only if the server refuses corrections and really lacks
    // something. Both are checked before its state is accepted as the new expectation.
    if (server.takesCorrections) life.fault('the server would take the changes');
    if (fields.every((field) => isSame(this.readServer()[field], life.getEntered(field)))) {
      life.fault('the server has all of it');
    }
    life.accept(this.readServer());
    await this.app.discardChanges(report);
    this.end('the person');
  }

  private end(teller: string) {
    const { life, server } = this;
    life.note(`${teller} says that it is submitted`);
    this.isDone = true;
    if (server.reports.at(-1)?.status !== 'complete') life.fault('it is not submitted');
    life.expectEntered('the server', this.readServer());
  }

  reset = () =>
    this.busily(async () => {
      const { app } = this;
      if (this.report) return;
      const schedule = await this.findInList();
      if (schedule?.status !== 'in-progress' || schedule.isPendingUpload) return;
      // The list may still carry the id that the phone gave, while the report has got the server's
      // by now. Whether the reset needs a network depends on the settled one.
      const firebaseReportID = schedule.firebaseReportID && (await app.getSettledID(schedule.firebaseReportID));
      const isOnServer = !app.reportOfflineUseCase.isOfflineReport(firebaseReportID);
      if (this.phone.isOffline && isOnServer) return;
      this.life.note('resets it');
      // The server may have got some of it without telling, and gives it back.
      const copies = isOnServer ? [] : [this.readEntered(), this.readHere(this.server.reports.at(-1))];
      this.elsewhere.push(...copies.map((entries) => ({ entries, savedAt: Infinity })));
      this.mayBeBlank = true;
      await app.scheduleUsecase.resetScheduleReport({
        ...{ siteId: 'shop', schedule: { ...schedule, firebaseReportID } },
        enabledOfflineMode: this.phone.isOffline,
      });
      this.startAnew();
    });

  redo = () =>
    this.busily(async () => {
      const { report, app } = this;
      if (!report?.isOnPhone() || this.phone.isOffline || app.reportOfflineUseCase.isOfflineReport(report.id)) return;
      this.life.note('does it anew');
      this.mayBeBlank = true;
      try {
        const of = { firebaseReportID: report.id, coordinates };
        const { firebaseReportID } = await app.reportUsecase.redoReportWithUpdatedQuestionnaire(of);
        this.startAnew();
        this.show(firebaseReportID!, 'begins anew');
      } finally {
        if (!report.isOnPhone()) this.startAnew();
      }
    });

  private startAnew() {
    this.life.note('it is gone');
    this.life.accept(blank);
    // A check-out or press belonged to the answers that are gone. Kept, it would make the new,
    // empty audit look as if it had been finished in time.
    [this.checkedOut, this.pressedAt] = [undefined, undefined];
    this.screens.splice(0).forEach((close) => close());
    this.report = undefined;
  }

  // What happens around the person.

  signOutAndIn = () => {
    this.app.authStateRepository.setStatus('unauthenticated');
    this.report = undefined;
    this.screens.splice(0).forEach((close) => close());
    this.app.authStateRepository.setStatus('authenticated');
  };

  loseOrFindNetwork = () => this.setOffline(!this.phone.isOffline);
  fillOrFreePhone = () => void (this.phone.isFull = !this.phone.isFull);
  download = () => this.app.offlineAuditRepository.updateQuestionnairesToCache([this.server.versions.at(-1)!]);
  changeQuestionnaire = () => void (this.server.versions.length === 1 && this.server.versions.push(nextVersion));

  answerElsewhere = () => {
    const report = this.server.reports.at(-1);
    if (report?.status !== 'draft') return;
    this.seenElsewhere.push(this.readServer());
    const answer = `elsewhere ${(this.count += 1)}`;
    const questions = report.questions.map((question, at) => (at === 0 ? { ...question, answer } : question));
    this.server.save(report, { questions });
    this.elsewhere.push({ entries: this.readHere(report), savedAt: Date.now() });
    this.life.note(`another phone saves ${answer}`);
  };

  resetElsewhere = () => {
    const report = this.server.reports.at(-1);
    if (report?.status !== 'draft') return;
    // What only this phone has outlives that.
    this.seenElsewhere.push(this.readServer());
    // The reset may empty this phone only if some other phone had seen all that is entered here.
    // If an answer "5" was never sent, no seen state matches, and empty answers here are a loss.
    this.mayBeBlank = this.seenElsewhere.some((seen) =>
      fields.every((field) => isSame(seen[field], this.life.getEntered(field))),
    );
    this.server.remove(report);
    this.life.note('another phone resets it');
  };

  /** To be called when everything has had its time on a good line. */
  async expectCopies() {
    await this.syncAll();
    const { report } = this;
    // The sync before this may have taken the report off the phone, and a complete one is compared
    // when the audit ends.
    if (!report?.isOnPhone() || this.server.reports.at(-1)?.status === 'complete') return;
    this.life.expectEntered('the phone', this.readHere(report.getStored()));
    // A signature goes only with the submission.
    const { signature, ...saved } = this.readServer();
    if (this.listNewerCopies().length === 0) this.life.expectEntered('the server', saved);
  }

  /** After the submission nothing takes up room any more. */
  expectEmptyPhone() {
    // A photo that arrives just as its report gets the server's id stays in the folder of the old one.
    const files = [...this.phone.files.keys()].filter((path) => !path.includes('/offline-report-'));
    const left = [...files, ...this.phone.keys('questionnaires/')];
    if (left.length) this.life.fault(`still on the phone: ${left}`);
  }

  /** Who answers until after the deadline can't submit. An audit that was only looked at is gone with its day. */
  get canBeSubmitted() {
    // Others were reset on another phone.
    const [onPhone, ...others] = Object.values(this.app.reportService.getAllCaches());
    const hasEntries = fields.some((field) => this.life.getEntered(field));
    if (onPhone && others.length === 0) this.expectHere('the phone', this.readHere(onPhone));
    return hasEntries && (!this.hasDeadline || this.checkedOut !== undefined || this.pressedAt !== undefined);
  }
}

async function live(life: Life) {
  const { choose, pass } = life;
  // "usual" stands twice, so that half of the choices fall on it.
  const course = choose('usual', 'usual', 'deadline', 'midnight');
  jest.setSystemTime(
    course === 'midnight' ? dayjs().hour(23).minute(50).valueOf() : dayjs().hour(12).minute(0).valueOf(),
  );
  // The clock is set before this, because the auditor takes the day of the audit from it when it
  // is made.
  const auditor = new Auditor(life, course === 'deadline');
  const trouble = choose('deaths', 'a full phone', 'none');
  const hasOthers = choose(true, false, false);
  life.note(`${course}${hasOthers ? ' with others' : ''}, trouble: ${trouble}`);
  const { type, takePhoto, sign, open, leave, checkOut } = auditor;
  const throwsAway = choose(true, false);
  // A course either throws answers away or has a server that takes corrections, never both. The
  // act that discards changes relies on the refusal.
  auditor.server.takesCorrections = !throwsAway;
  // An act that is listed more often is chosen more often, such as typing with three entries.
  // Deaths, a full phone, other people and resets join only in the courses chosen for them.
  const acts = [
    ...[type, type, type, auditor.goOn, takePhoto, takePhoto, auditor.deletePhoto, sign, open, open, leave],
    ...[checkOut, checkOut, auditor.sync, auditor.syncAll, auditor.submit, auditor.openScreen, auditor.closeScreen],
    ...[auditor.signOutAndIn, auditor.loseOrFindNetwork, auditor.download, auditor.changeQuestionnaire],
    ...{ deaths: [auditor.startApp], 'a full phone': [auditor.fillOrFreePhone], none: [] }[trouble],
    ...(hasOthers ? [auditor.answerElsewhere, auditor.resetElsewhere] : [auditor.checkInAgain]),
    ...(throwsAway ? [auditor.reset, auditor.redo] : []),
  ];
  // Acts are started and not awaited, so that the next one can come into the middle of them. The
  // async wrapper also catches what an act throws at once, and an error ends up as a note in the
  // course.
  const run = (act: () => unknown) => {
    // Nobody waits for the end of it.
    void (async () => act())().catch((error: unknown) => life.note(String(error)));
  };
  await auditor.startApp();
  // The first version should be on the phone before the random acts can take the network away.
  run(auditor.download);
  await pass(1_000);
  // Sets how far one step can carry the clock. From 23:50, five pauses of 120 s reach midnight,
  // and from noon four of 900 s reach 13:00.
  const longest = { usual: 8_000, deadline: 900_000, midnight: 120_000 }[course];
  for (let step = 0; step < 40 && !auditor.isDone; step += 1) {
    run(choose(...acts));
    await pass(0, 10, 600, 4_000, 20_000, longest);
  }

  auditor.phone.endTrouble();
  auditor.setOffline(false);
  await pass(100_000);
  // More than one round, because entries made during a submission, or an unsigned report, can
  // leave the audit open. Each round leaves the report at its end, so that the next one opens it
  // from the list again.
  for (let round = 0; round < 4 && !auditor.isDone; round += 1) {
    run(open);
    await pass(60_000);
    run(sign);
    await pass(10_000);
    run(() => auditor.expectCopies());
    await pass(60_000);
    run(auditor.submit);
    // These come while the submission is still running. What is entered then must either go along
    // with it or stay on the phone for the next round.
    for (const act of [type, takePhoto, type]) {
      await pass(10, 600, 4_000);
      run(act);
    }
    await pass(200_000);
    run(leave);
    await pass(60_000);
  }
  // What was thrown away, here or elsewhere, may leave files behind.
  if (auditor.isDone && trouble === 'none' && !throwsAway && !hasOthers) auditor.expectEmptyPhone();
  if (!auditor.isDone && auditor.canBeSubmitted) life.fault('it can not be submitted');
}

testLives('whatever happens while somebody does an audit, all that was entered reaches the server, once', 20, live);
