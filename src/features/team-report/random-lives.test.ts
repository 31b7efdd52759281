/*
 * Plays random lives of a phone on which Ana answers a section, and checks that what she entered
 * isn't lost on its way to a small server. Her requests go through the phone to the server's serve
 * method, while Ben's moves call the server directly. Each life starts the app, makes fifty random
 * steps with pauses between them, then ends the trouble and lets Ana submit. The life object is
 * shared by the server and the checks: it knows what was entered, and it takes the notes and the
 * faults.
 */
import { type OpenReport } from '@/audits/answering/open-report';
import { keyOfSection } from '@/audits/team/take-section';
import { type TeamSection } from '@/audits/team/team-records';
import { formWith, freeSection, reportID } from '@/audits/team/testing';
import { type Question } from '@/domain/question';
import { type ApiRequest } from '@/services/api/send-request';
import { MortalPhone, Refusal } from '@/testing/mortal-phone';
import { type Life, testLives } from '@/testing/random-lives';

import { canReset } from './section-state';

jest.mock('@/platform/secure-store');
jest.mock('@/services/files/cloud-storage', () => ({}));

const contents = ['Floor', 'Shelves'];
const blank = contents.map((content): Question => ({ type: 'open', content }));
/**
 * Answers by the text of their question. With only Floor answered by '3', it gives { Floor: '3',
 * Shelves: undefined }: the unanswered question stays in, so it can be compared too.
 */
const read = (questions: Question[] = []) =>
  Object.fromEntries(questions.map(({ content = '', answer }) => [content, answer]));

/** Has one section, which nobody has yet. Ben leads the team. */
class TeamServer {
  questions = blank;
  holder = '';
  isSubmitted = false;
  resets = 0;
  private checkInAt: string | null = null;
  private checkOutAt: string | null = null;
  private updatedAt = new Date().toISOString();
  private readonly givenReplies = new Map<string, unknown>();

  constructor(private readonly life: Life) {}

  /**
   * The holder can take the section again, which keeps the first check-in time. Anybody else gets
   * a 409 until it is reset.
   */
  take(userID: string) {
    if (this.holder && this.holder !== userID) throw new Refusal(409, `${this.holder} is working on this section`);
    this.holder = userID;
    this.checkInAt ??= new Date().toISOString();
    this.updatedAt = new Date().toISOString();
  }

  /**
   * Only the holder can save. After a submission, a draft that arrives late is refused, so it
   * can't open the section again. Another submission is accepted, but one with the same answers
   * counts as a fault.
   */
  save(userID: string, questions: Question[], isSubmitted: boolean) {
    // The app knows a reset by this very text, with its last character.
    if (this.holder !== userID) throw new Refusal(409, "Section may have been reset by another user'");
    if (this.isSubmitted && !isSubmitted) throw new Refusal(409, 'This section has been submitted already');
    if (this.isSubmitted && JSON.stringify(questions) === JSON.stringify(this.questions)) {
      this.life.fault('The leader has to review the same answers again');
    }
    this.questions = questions;
    this.isSubmitted = isSubmitted;
    this.updatedAt = new Date().toISOString();
    this.checkOutAt = isSubmitted ? this.updatedAt : null;
  }

  /**
   * Without a holder nothing happens, and the reset isn't counted. Ben can reset in any state, Ana
   * only what she holds and hasn't submitted.
   */
  reset(userID: string) {
    if (!this.holder) return;
    if (userID !== 'ben' && this.holder !== userID) throw new Refusal(403, 'Only the leader can reset this section');
    if (userID !== 'ben' && this.isSubmitted) throw new Refusal(409, 'This section has been submitted already');
    this.questions = blank;
    this.resets += 1;
    [this.holder, this.isSubmitted, this.checkInAt, this.checkOutAt] = ['', false, null, null];
    this.updatedAt = new Date().toISOString();
  }

  /**
   * A request that comes again with the same ID gets the first reply, and changes nothing a second
   * time. A refusal throws before it is stored, so the next try is judged anew. It is an arrow
   * function because the phone gets it without its object.
   */
  serve = (request: ApiRequest) => {
    const id = request.headers?.['X-Request-ID'] ?? '';
    const reply = this.givenReplies.get(id) ?? this.answer(request);
    if (id) this.givenReplies.set(id, reply);
    return reply;
  };

  /**
   * Only Ana uses the app, so each change that comes by request is made in her name. The three
   * changing calls all reply with the form as it is afterwards.
   */
  private answer({ url, data }: ApiRequest): unknown {
    const { questions, isSubmitted } = (data ?? {}) as { questions: Question[]; isSubmitted?: boolean };
    if (url.includes('/sections-progress/')) return { sections: [this.getSection()], full: false, message: 'Sections' };
    if (url.includes('/all-report-sections/')) return { data: { reports: [this.getForm()] } };
    if (url.endsWith('/section-checkin')) this.take('ana');
    else if (url.endsWith('/reset-section-progress')) this.reset('ana');
    else if (url.endsWith('/update-team-audit')) this.save('ana', questions, isSubmitted ?? false);
    else throw new Error(`Nobody expected ${url}`);
    return { data: this.getForm() };
  }

  private getForm() {
    return { ...formWith('', this.updatedAt), questions: this.questions };
  }

  private getSection(): TeamSection {
    const { holder, isSubmitted, checkInAt, checkOutAt } = this;
    // One answer to the two questions gives 50 percent. The lock below is set while nobody has the
    // section, and again once it is submitted.
    const totalAnsweredQuestions = this.questions.filter(({ answer }) => answer).length;
    return {
      ...{ ...freeSection, userID: holder, displayName: holder, isSubmitted, checkInAt, checkOutAt },
      ...{ totalAnsweredQuestions, percentage: (totalAnsweredQuestions / blank.length) * 100 },
      sectionWriteLock: !holder || isSubmitted,
    };
  }
}

/**
 * Imports when it is called, not when the file loads, so that each start of the app goes through
 * it again. The storing of queries is turned on before the rest is imported.
 */
async function loadApp() {
  const { keepQueriesStored } = await import('@/services/query/stored-queries');
  keepQueriesStored();
  return {
    ...(await import('@/audits/answering/open-report')),
    ...(await import('@/audits/answering/send-left-behind')),
    ...(await import('@/audits/reports/report-service')),
    ...(await import('@/audits/submission/submit-report')),
    ...(await import('@/audits/submission/submit-section')),
    ...(await import('@/audits/team/lost-section')),
    ...(await import('@/audits/team/reset-section')),
    ...(await import('@/audits/team/take-section')),
    ...(await import('@/audits/team/team-queries')),
    ...(await import('@/audits/team/team-query-keys')),
    ...(await import('@/audits/team/team-sections')),
    ...(await import('@/services/api/refusal-error')),
    ...(await import('@/services/connectivity/connectivity-state')),
    ...(await import('@/services/query/query-client')),
    ...(await import('@/services/stores/root-state-store')),
    QueryObserver: (await import('@tanstack/react-query')).QueryObserver,
  };
}

/** Ana answers a section, and Ben empties it or takes it meanwhile. Then the line is good, and she submits it. */
async function live(life: Life) {
  const { choose } = life;
  const server = new TeamServer(life);
  const phone = new MortalPhone(life, server.serve);
  const key = keyOfSection(reportID, 0);
  // Replaced at each start. The helpers below read it when they run, so they use the app that is
  // running then.
  let app!: Awaited<ReturnType<typeof loadApp>>;
  /** While Ana has it open. */
  let report: OpenReport | undefined;
  let close: () => void = () => undefined;
  /** Of the two presses in the lobby, and of submissions, one runs at a time. */
  let [isPressed, isSubmitting] = [false, false];
  /** Whoever empties a section takes what was entered until then, and nothing else. */
  let emptied: Record<string, unknown> = {};
  /** How many resets there were when Ana last read of one. */
  let readOf = 0;
  let count = 0;

  const noteEmptied = () => (emptied = Object.fromEntries(contents.map((name) => [name, life.getEntered(name)])));
  // Compares what a place shows with what was entered, after accepting the blanks that have a
  // reason: nothing was entered, or a reset took exactly that value. If '3' was emptied and
  // nothing came after it, a blank is fine. If she has typed '4' since, the blank isn't accepted,
  // and the loss shows.
  const expectAnswers = (place: string, questions?: Question[]) => {
    const shown = { ...read(blank), ...read(questions) };
    const isAllowed = ([name, answer]: [string, unknown]) => {
      const entered = life.getEntered(name);
      const isGone = !entered || emptied[name] === entered;
      // Without a network, a section may begin with the answers that it had when it was downloaded.
      return isGone && (!answer || phone.isOffline);
    };
    life.accept(Object.fromEntries(Object.entries(shown).filter(isAllowed)));
    life.expectEntered(place, shown);
  };
  /** Nobody waits for its end. Ana reads why it failed, and may try again. */
  const begin = (step: string, work: () => Promise<unknown>) => {
    life.note(step);
    // A failed step is only noted, so the life goes on, as it would for someone who tries again
    // later.
    work().catch((error: unknown) => life.note(`${step} failed: ${String(error)}`));
  };

  const sendRest = async () => {
    const section = app.findSection(reportID, 0);
    if (phone.isOffline || !section) return;
    // With a section open, or one whose submission isn't Ana's own, what is left on the phone is
    // sent. Otherwise her submission has arrived, and the copy can go.
    if (report || !app.isOwnSubmission(section)) await app.sendLeftBehind(reportID, 0);
    else await app.forgetSubmitted(reportID, 0);
  };
  // Does the lobby's part once for each start: it listens for the notice of a lost section, and
  // sends what is left when a new list has come.
  const enterLobby = () => {
    // It leaves the phone where Ben has emptied it, and she reads why, if only when she opens it again.
    app.rootStateStore.sub(app.lostSectionAtom, async () => {
      // Lets the code that set the notice go on first, before the cache is looked at.
      await Promise.resolve();
      if (app.reportService.hasCache(key)) return;
      if (app.rootStateStore.get(app.lostSectionAtom)) {
        const isNew = (name: string) => life.getEntered(name) && life.getEntered(name) !== emptied[name];
        // An answer is new if it differs from what was emptied last. Say that she read of reset 1,
        // which took '3', and then typed '4'. If the phone drops '4' while the server still counts
        // one reset, that reset was applied twice.
        if (server.resets === readOf && contents.some(isNew)) life.fault('One reset has taken answers twice');
        readOf = server.resets;
      }
      noteEmptied();
    });
    app.connectivityStateRepository.setEnabledOfflineMode(phone.isOffline);
    const list = new app.QueryObserver(app.queryClient, app.teamQueries.sections(reportID));
    list.subscribe(({ isFetching, data }) => {
      // While a fetch is running the list may be old, so only a finished one leads to sending.
      if (isFetching || !data || phone.isOffline) return;
      if (!report) begin('the lobby sends the rest', sendRest);
      else if (data[0]?.userID !== 'ana') report.sendSoon();
    });
  };
  const fetchList = async () => {
    if (phone.isOffline) return;
    await app.queryClient.refetchQueries({ queryKey: app.teamReportQueryKeys.reportSections(reportID) });
    const sections = app.getSections(reportID) ?? [];
    // The forms are asked for by the list of sections, so that has to come first. Forms that were
    // fetched less than ten minutes ago are used again.
    await app.queryClient.fetchQuery({ ...app.teamQueries.sectionForms(reportID, sections), staleTime: 600_000 });
  };
  const askAgain = () => begin('the lobby asks again', fetchList);
  const endApp = async () => {
    // Cleared by hand, since the work that would have cleared them may have ended together with
    // the app.
    [report, isPressed, isSubmitting] = [undefined, false, false];
    app = await phone.start(loadApp);
    enterLobby();
  };
  const loseOrFindNetwork = () => {
    phone.isOffline = !phone.isOffline;
    app.connectivityStateRepository.setEnabledOfflineMode(phone.isOffline);
    begin(phone.isOffline ? 'the network goes' : 'the network comes', sendRest);
  };

  const press = (step: string, work: (section: TeamSection) => Promise<unknown>) => {
    const section = app.findSection(reportID, 0);
    if (report || isPressed || !section || app.isDone(section)) return;
    isPressed = true;
    begin(step, () => work(section).finally(() => (isPressed = false)));
  };
  const take = () =>
    press('takes it', async (section) => {
      // A section that is neither locked nor Ana's is being worked on by somebody else. A free one
      // has its lock set, so it passes.
      if (!section.sectionWriteLock && section.userID !== 'ana') return;
      if (!(await app.takeSection(reportID, section, { userID: 'ana', displayName: 'Ana' }))) return;
      const opened = app.openReport({ kind: 'section', teamReportID: reportID, index: 0 });
      if (!opened) return life.fault('A section that was taken is not on the phone');
      report = opened;
      const letGo = opened.hold();
      const stopFollowing = opened.form.follow([], () => {
        if (app.findSection(reportID, 0)?.userID !== 'ana') opened.sendSoon();
      });
      close = () => [letGo, stopFollowing].forEach((stop) => stop());
      // Checked before anything is sent, so it shows what the phone itself had for her.
      expectAnswers('the section as it opens', opened.form.getValues().questions);
      opened.sendSoon();
      await sendRest();
    });
  const giveBack = () =>
    press('gives it back', async (section) => {
      const person = { userID: 'ana', isLeader: false };
      if (!canReset(section, person)) return;
      noteEmptied();
      // Read before the request, because a reset that succeeds leaves the section without a
      // holder.
      const isOfBen = server.holder === 'ben';
      await app.resetSection(reportID, 0, person);
      life.note('it is given back');
      // Her list may not know yet that Ben has it. What she entered too late for it stays then.
      if (!isOfBen) life.accept(read(blank));
    });
  const type = () => {
    const place = choose(0, 1);
    // The count only goes up, so no value is entered twice in a life, and an old answer can't pass
    // for a new one.
    life.enter(contents[place]!, `${(count += 1)}`);
    report?.form.setValue(['questions', place, 'answer'], `${count}`);
  };
  const goOn = () => report?.sendSoon();
  const leave = () => {
    const left = report;
    if (!left) return;
    // Set first, so that a second call, as from a notice that she reads later, finds nothing to
    // leave.
    report = undefined;
    void left.keep();
    left.sendPending();
    close();
    begin('leaves', left.send);
  };
  const submit = () => {
    const submitted = report;
    if (!submitted || phone.isOffline || isSubmitting) return;
    isSubmitting = true;
    const uploadFiles = async () => ({ stored: new Map<string, string>(), failed: [] });
    const submitNow = async () => {
      const { state } = await app.submitReport({ report: submitted, uploadFiles }, 'asked-about');
      life.note(`the submission has ended: ${state}`);
      // After any other outcome she stays in the section, and can submit again.
      if (state !== 'submitted') return;
      // Ben may have emptied the section since it was submitted. Then the server's answers are no
      // longer hers to check.
      if (server.holder === 'ana') expectAnswers('the submitted section', server.questions);
      // While the submission ran, she may have left, or the app may have started anew. A report
      // that was opened since then stays open.
      if (report === submitted) leave();
      await app.queryClient.invalidateQueries({ queryKey: app.teamReportQueryKeys.report(reportID) });
    };
    begin('submits', () => submitNow().finally(() => (isSubmitting = false)));
  };
  /** Ana reads that she has lost the section, and leaves it. */
  const readNotice = () => {
    const lost = app.rootStateStore.get(app.lostSectionAtom);
    if (!lost) return;
    life.note(`reads: ${lost.title}`);
    app.rootStateStore.set(app.lostSectionAtom, null);
    leave();
  };

  const emptyAsLeader = () => {
    if (!server.holder) return;
    life.note('Ben empties it');
    // Noted before the reset, and only if Ana has the section: what Ben empties of his own takes
    // nothing from her.
    if (server.holder === 'ana') noteEmptied();
    server.reset('ben');
  };
  const takeAsLeader = () => {
    if (server.holder) return;
    life.note('Ben takes it');
    server.take('ben');
    if (choose(true, false)) server.save('ben', blank, true);
  };

  const pass = async (...times: number[]) => {
    await life.pass(...times);
    readNotice();
  };

  // The line is good for the first start and download only, so that each life begins with the
  // section on the phone. The random steps then run on a bad line.
  phone.isLineGood = true;
  await endApp();
  await life.finish(fetchList());
  phone.isLineGood = false;
  // A step that is listed more often fills more of the places to choose from. In the lobby, take
  // has 6 of 15 and endApp has 1.
  const inLobby = [take, take, take, giveBack, askAgain];
  const inSection = [type, type, type, type, goOn, leave, submit, submit];
  const others = [loseOrFindNetwork, loseOrFindNetwork, emptyAsLeader, takeAsLeader, endApp];
  for (let step = 0; step < 50; step += 1) {
    const act = choose<() => unknown>(...(report ? inSection : inLobby), ...(report ? inSection : inLobby), ...others);
    await act();
    await pass(0, 10, 600, 4_000, 12_000);
  }

  if (phone.isOffline) loseOrFindNetwork();
  phone.endTrouble();
  // Nothing is left once the server has the submission and the phone has dropped its copy. If Ben
  // has the section, Ana can do no more.
  const isLeft = () => server.holder !== 'ben' && (!server.isSubmitted || app.reportService.hasCache(key));
  // Each round asks for the list, takes the section and submits it, with time for each to end.
  // Steps that don't apply do nothing: take returns if a section is open, submit if none is.
  for (let tries = 0; tries < 5 && isLeft(); tries += 1) {
    await pass(60_000);
    askAgain();
    await pass(20_000);
    take();
    await pass(20_000);
    submit();
    await pass(20_000);
  }
  // Her answers can't reach a section that Ben holds, so the phone is checked for them instead of
  // the server.
  if (server.holder === 'ben') {
    leave();
    await pass(20_000);
    expectAnswers('the phone, while Ben has the section', app.reportService.getCache(key)?.questions);
  } else {
    expectAnswers('the server', server.questions);
    if (isLeft()) life.fault('The section is still on the phone, or not submitted');
  }
}

testLives(
  'whatever happens while somebody answers a section of a team, all that was entered reaches the server',
  5,
  live,
);
