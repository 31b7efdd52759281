/*
 * Runs opened reports against the phone's store with fake timers, so that waiting and writing can
 * be followed step by step. Before each test the store gets a blank report for the signed-in user
 * 'ana'. A test typically opens a report as a screen does, enters something through its form, lets
 * time pass or calls `keep`, and compares what the store, the form and the atoms then hold. `open`
 * puts its release into the shared `letGo`, which is called again after each test.
 */
import { AppState } from 'react-native';

import { type CachedReport } from '@/audits/reports/cached-report';
import { questionnaireRepository } from '@/audits/reports/questionnaire-repository';
import { reportService } from '@/audits/reports/report-service';
import { teamReportQueryKeys } from '@/audits/team/team-query-keys';
import { type Question } from '@/domain/question';
import { currentLL } from '@/i18n/i18n-context';
import { RefusalError } from '@/services/api/refusal-error';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { openReport } from './open-report';
import { type ReportRef } from './report-ref';

jest.mock('@/platform/secure-store');

const signature = { name: 'Ana', position: '', path: 'signed.png', isSigned: true };
/**
 * The contents differ from each other and no question has an answer, so counting starts at 0 of 3.
 * Type and content are also what decides whether a stored copy is the same questionnaire.
 */
const blank: Question[] = [1, 2, 3].map((number) => ({ type: 'binary', content: `Question ${number}` }));
const one: ReportRef = { kind: 'single', reportID: 'one' };
const onPhone = (firebaseReportID = 'one') => reportService.getCache({ firebaseReportID })!;
/**
 * Writes past the open report, as an upload would. The report's own `isWriting` is not set then,
 * so `followStore` takes the change in.
 */
const write = (value: Partial<CachedReport>) => reportService.updateCache({ firebaseReportID: 'one', value });

let letGo: () => void;

/** As a screen does. Its person answers with green flags. */
function open(ref = one) {
  // A second call while the report is known gives the same object but another hold, and `letGo`
  // then releases the newer one.
  const report = openReport(ref)!;
  letGo = report.hold();
  const answer = (position: number) => report.form.setValue(['questions', position, 'answer'], 'green-flag');
  const answers = () => report.form.getValues().questions.map(({ answer }) => answer);
  return { report, answer, answers };
}

beforeEach(async () => {
  jest.restoreAllMocks();
  jest.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  storage.clear();
  authStateRepository.setStatus('authenticated');
  // The user has to be set before the report is stored, because the storage key contains the user,
  // as in 'questionnaires/ana/one'.
  lastSignedInUser.set('ana');
  await reportService.setCache({ firebaseReportID: 'one', value: { questions: blank, signatures: [signature] } });
});

afterEach(async () => {
  // Many tests have let go by now, which does no harm, as a release may be called again. Running
  // the timers afterwards lets waiting writes end here instead of in the next test.
  letGo();
  await jest.runAllTimersAsync();
});

test('quick answers cost one write, which brings them and their count, and nothing else', async () => {
  const { report, answer } = open();
  const before = onPhone();
  // Spying starts after `open`, so that counts which `keepCounts` stores right on opening don't
  // add to the number of writes.
  const update = jest.spyOn(reportService, 'updateCache');
  answer(0);
  answer(2);
  await jest.advanceTimersByTimeAsync(500);
  expect(update).toHaveBeenCalledTimes(1);
  expect(Object.keys(update.mock.lastCall![0].value)).not.toContain('phoneTimes');
  expect(rootStateStore.get(report.progressAtom)).toMatchObject({ count: 2, total: 3 });
  const { questions, questionnaireProgress, totalAnswered, signatures, datetimeUpdated } = onPhone();
  expect(questions.map(({ answer }) => answer)).toEqual(['green-flag', undefined, 'green-flag']);
  expect([questionnaireProgress, totalAnswered]).toEqual([{ 0: true, 1: false, 2: true }, 2]);
  expect([signatures, datetimeUpdated]).toEqual([[signature], before.datetimeUpdated]);
});

test.each([100, 170, 300])(
  'who types a key every %i ms loses no more than half a second, and is seldom held up',
  async (pause) => {
    const { report } = open();
    const update = jest.spyOn(reportService, 'updateCache');
    const typed = ['0'];
    for (let time = 0; time < 3_000; time += 10) {
      if (time % pause === 0) report.form.typeValue(['questions', 0, 'comment'], `${time}`);
      typed.push(report.form.getValues().questions[0]!.comment!);
      await jest.advanceTimersByTimeAsync(10);
      // The comments are rising times, so a larger number is a newer text. `at(-51)` is what the
      // form held 50 steps of 10 ms before the latest entry. With a pause of 100, after the step
      // at 990 that is the entry of 490, so the phone must have at least '400'. Before there are
      // 51 entries, 0 is enough.
      expect(Number(onPhone().questions[0]!.comment ?? 0)).toBeGreaterThanOrEqual(Number(typed.at(-51) ?? 0));
    }
    // At a pause of 100 there are 30 keys in the three seconds, so a write for every key would
    // fail here.
    expect(update.mock.calls.length).toBeLessThanOrEqual(8);
  },
);

test('what was typed last is on the phone as soon as the app leaves the front', () => {
  AppState.currentState = 'active';
  // The spy has to be in place before `open`, since the test calls the listeners it has recorded
  // by hand.
  const listen = jest.spyOn(AppState, 'addEventListener');
  const { report } = open();
  report.form.setValue(['questions', 0, 'comment'], 'typed last');
  expect(onPhone().questions[0]!.comment).toBeUndefined();
  listen.mock.calls.forEach(([, tell]) => tell('background'));
  // No timer is advanced and nothing is awaited after 'background', so this passes only if the
  // write happens within the listener's call.
  expect(onPhone().questions[0]!.comment).toBe('typed last');
});

test('when the phone refuses to store, the count goes on and the next write brings everything', async () => {
  const { report, answer, answers } = open();
  const isFailing = () => rootStateStore.get(report.isFailingAtom);
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const refuse = jest.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('No room');
  });
  answer(0);
  await jest.advanceTimersByTimeAsync(500);
  // The count is set before the store is asked to write, so a refused write still leaves it at 1.
  expect([rootStateStore.get(report.progressAtom).count, isFailing()]).toEqual([1, true]);
  await expect(report.store()).rejects.toThrow('No room');

  // Nobody looks at it, but it isn't safe yet.
  letGo();
  await jest.advanceTimersByTimeAsync(0);
  // With the last holder gone, the object is still found because its answer isn't stored. A new
  // one would be read from the phone and lack the green flag.
  expect(open().report).toBe(report);
  expect(answers()[0]).toBe('green-flag');

  // Another write that is refused leaves nothing safer.
  await questionnaireRepository.noteSave('one', 'sent').catch(() => undefined);

  refuse.mockRestore();
  await report.keep();
  // Looks into the storage itself instead of using `onPhone`, so that only text which has really
  // been written counts.
  expect([storage.getString('questionnaires/ana/one')?.includes('green-flag'), isFailing()]).toEqual([true, false]);
});

test('what the phone refused waits for its person while somebody else is signed in', async () => {
  const { report, answer } = open();
  const refuse = jest.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('No room');
  });
  answer(0);
  await jest.advanceTimersByTimeAsync(500);
  refuse.mockRestore();
  lastSignedInUser.set('ben');
  // A video may arrive only now.
  answer(2);
  letGo();
  await jest.advanceTimersByTimeAsync(500);
  // The key now belongs to 'ben', who has no such report, so he is not given the object that still
  // waits for 'ana'.
  expect(openReport(one)).toBeUndefined();

  lastSignedInUser.set('ana');
  expect(open().report).toBe(report);
  await report.keep();
  // Both answers arrive: the refused one at 0, and the one at 2 that was entered while 'ben' was
  // signed in.
  expect(onPhone().questions.map(({ answer }) => answer)).toEqual(['green-flag', undefined, 'green-flag']);
});

test('all screens see at once what one of them, or anything else, has changed', async () => {
  const { report, answer, answers } = open();
  expect(openReport(one)).toBe(report);
  answer(0);
  // This copy lacks the answer at 0, which is only in the form yet. The two have to be joined:
  // taking the copy as it is would lose that answer, and ignoring it would lose the one at 1.
  await write({ questions: blank.with(1, { ...blank[1]!, answer: 'green-flag' }), isPendingUpload: true });
  expect(answers()).toEqual(['green-flag', 'green-flag', undefined]);
  expect(report.form.getValues().isPendingUpload).toBe(true);
  // No time has passed: `followStore` counts at once when the questions have changed, without
  // waiting for the next write.
  expect(rootStateStore.get(report.progressAtom).count).toBe(2);

  await jest.advanceTimersByTimeAsync(500);
  expect(onPhone().questions.map(({ answer }) => answer)).toEqual(answers());
});

test('a report that gets another id stays the same object, and is kept under that', async () => {
  await reportService.setCache({ firebaseReportID: 'offline-report-1', value: { questions: blank } });
  const { report, answer } = open({ kind: 'single', reportID: 'offline-report-1' });
  answer(0);
  // The answer at 0 isn't written yet when the id changes. The old key is then empty, so the
  // report looks up its present key and later writes both answers there, which makes 2.
  await questionnaireRepository.changeQuestionnaireCacheKey('offline-report-1', 'from_server');
  expect(rootStateStore.get(report.idAtom)).toBe('from_server');
  expect(openReport({ kind: 'single', reportID: 'from_server' })).toBe(report);
  answer(1);
  await report.keep();
  expect(onPhone('from_server').totalAnswered).toBe(2);
});

test('it stays on the screen when it leaves the phone, and the next audit of the same id begins blank', async () => {
  const { report, answer, answers } = open();
  answer(0);
  await report.keep();
  reportService.removeCache({ firebaseReportID: 'one' });
  answer(1);
  expect(openReport(one)).toBe(report);
  expect([answers()[0], report.isSendable()]).toEqual(['green-flag', false]);

  await reportService.setCache({ firebaseReportID: 'one', value: { questions: blank } });
  // Type and content are the same as before, yet the form is blank: `hasLeftPhone` makes
  // `followStore` start anew instead of joining the new copy with the old answers.
  expect(openReport(one)!.form.getValues().questions).toEqual(blank);

  reportService.removeCache({ firebaseReportID: 'one' });
  answer(1);
  letGo();
  await jest.advanceTimersByTimeAsync(0);
  // An answer that isn't stored would otherwise keep the object known. Once the report has left
  // the phone, there is nowhere to store it, and the object ends with its last holder.
  expect(openReport(one)).toBeUndefined();
});

test('another audit that begins with the same id changes nothing of the first, nor gets anything from it', async () => {
  const ref: ReportRef = { kind: 'single', reportID: 'offline-report-1' };
  const begin = () => reportService.setCache({ firebaseReportID: ref.reportID, value: { questions: blank } });
  await begin();
  const { report, answer, answers } = open(ref);
  await questionnaireRepository.changeQuestionnaireCacheKey(ref.reportID, 'from_server');
  answer(0);
  await begin();
  const next = openReport(ref)!;
  // The first report's `name` still matches this id, but a name counts only when the phone has
  // nothing at the key. Here it has the second audit, so a new object is made.
  expect([next === report, next.form.getValues().questions]).toEqual([false, blank]);
  const letGoOfNext = next.hold();
  next.form.setValue(['questions', 2, 'answer'], 'red-flag');
  reportService.removeCache({ firebaseReportID: ref.reportID });
  // The first audit once moved from this id to 'from_server'. The second must not follow that move
  // when its own copy goes, or it would take the first one's place.
  expect([next.id, next.isOnPhone()]).toEqual([ref.reportID, false]);

  await begin();
  reportService.removeCache({ firebaseReportID: 'from_server' });
  expect([report.id, answers()]).toEqual(['from_server', ['green-flag', undefined, undefined]]);
  expect(openReport({ kind: 'single', reportID: 'from_server' })).toBe(report);
  // `letGo` belongs to the first report, so this hold has to be released separately.
  letGoOfNext();
});

test('of another version of the questionnaire, no question gets an answer that was given to an older one', async () => {
  const { answer, report } = open();
  answer(0);
  const questions = blank.map(({ type, content }) => ({ type, content: `${content}, in other words` }));
  await reportService.setCache({ firebaseReportID: 'one', value: { questions } });
  // The number and types of the questions are unchanged, only their wording differs. That is
  // enough to start anew, so the green flag at 0 is gone.
  expect(report.form.getValues().questions).toEqual(questions);
});

test('a screen that is drawn with it while the last one lets go still keeps what is entered there', async () => {
  const { report } = open();
  letGo();
  await jest.advanceTimersByTimeAsync(0);
  await write({ isPendingUpload: true });
  letGo = report.hold();
  // The write came while nobody held the report. Holding it again reads the store once more, which
  // brings in `isPendingUpload`.
  expect([openReport(one), report.form.getValues().isPendingUpload]).toEqual([report, true]);
  report.form.setValue(['questions', 0, 'comment'], 'typed');
  await jest.advanceTimersByTimeAsync(500);
  expect(onPhone().questions[0]!.comment).toBe('typed');
});

test('who lets go twice, as of a picked photo, ends it for nobody else', async () => {
  const { report, answer } = open();
  const endArrival = report.files.expectFile({ uri: 'picked.jpg', kind: 'photos' });
  endArrival();
  // The second call must not use up the screen's hold. If it did, the report would end here and
  // the answer below would never be written.
  endArrival();
  await jest.advanceTimersByTimeAsync(0);
  answer(0);
  await jest.advanceTimersByTimeAsync(500);
  expect(onPhone().questions[0]!.answer).toBe('green-flag');
});

test('a sign-out puts everything on the phone; what arrives after it reaches its own person and nobody else', async () => {
  const { report, answer } = open();
  const add = (photo: string) => {
    report.form.setValue(['questions', 0, 'photos'], [photo]);
    return report.keep();
  };
  answer(0);
  authStateRepository.setStatus('unauthenticated');
  // Nothing is awaited after the sign-out, so the answer must be stored before `setStatus`
  // returns.
  expect(onPhone().questions[0]!.answer).toBe('green-flag');

  authStateRepository.setStatus('authenticated');
  await write({ questions: onPhone().questions.with(1, { ...blank[1]!, comment: 'Back again' }) });
  await add('late.jpg');
  // The photo comes through the object from before the sign-out, the comment from a write after
  // it. Both are there because the object is still joined with the store of the same user.
  expect(onPhone().questions).toMatchObject([{ photos: ['late.jpg'] }, { comment: 'Back again' }, {}]);

  lastSignedInUser.set('ben');
  await reportService.setCache({ firebaseReportID: 'one', value: { questions: blank } });
  await add('later.jpg');
  // `keep` is called for a report of 'ana' while 'ben' has one of the same id. His stays blank,
  // and `getStored` gives nothing for a user who isn't the report's own.
  expect([onPhone().questions, report.getStored()]).toEqual([blank, undefined]);
  expect(openReport(one)!.form.getValues().questions).toEqual(blank);
});

test('who corrects a report whose submission got no answer learns that it has to be submitted again', async () => {
  const refusal = new RefusalError('This report has been submitted already', true, 409);
  jest.spyOn(questionnaireRepository, 'updateQuestionnaire').mockRejectedValue(refusal);
  const { report, answer } = open();
  answer(0);
  // Without a known time of submission the refusal is passed on as it is. Once `submittedAt` is
  // noted, the same refusal comes as the `cause` of an error with its own text.
  await expect(report.send()).rejects.toBe(refusal);
  await reportService.noteTimes({ firebaseReportID: 'one' }, { submittedAt: '2026-03-02T08:00:00Z' });
  const { submitAgain } = currentLL().inventory.review.errors;
  await expect(report.send()).rejects.toMatchObject({ message: submitAgain(), cause: refusal });
});

test("a team's section shows how far it is in the team's list, if the phone has that", async () => {
  const section = { sectionIdx: 2, percentage: 0, totalAnsweredQuestions: 0 };
  const key = teamReportQueryKeys.reportSections('site_a_b');
  const address = { firebaseReportID: 'site_a_b', auditType: 'team', sectionIndex: 2 } as const;
  await reportService.setCache({ ...address, value: { questions: blank } });
  const { report, answer } = open({ kind: 'section', teamReportID: 'site_a_b', index: 2 });
  answer(0);
  await report.keep();
  // Without a list in the query cache none is created, as one with a single section would look
  // like the whole team's.
  expect(queryClient.getQueryData(key)).toBeUndefined();

  queryClient.setQueryData(key, [{ ...section, sectionIdx: 1 }, section]);
  answer(1);
  await report.keep();
  expect(reportService.getCache(address)!.totalAnswered).toBe(2);
  // Two of three answers are 66.7 percent, rounded to 67. The entry is found by `sectionIdx`, so
  // section 1 keeps its zeros.
  expect(queryClient.getQueryData(key)).toEqual([
    { ...section, sectionIdx: 1 },
    { sectionIdx: 2, percentage: 67, totalAnsweredQuestions: 2 },
  ]);
});
