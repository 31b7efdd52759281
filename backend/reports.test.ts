/*
 * Plays the app's part against a running server: checking in, saving, submitting and deleting
 * audits, and fetching questionnaires. Much of it concerns requests that arrive twice, late or out
 * of order, as they do from phones with a poor network, and what people of another organisation
 * must not reach. The helpers below send requests, mostly as Ayu, while `stateOf` looks at the
 * server's tables for what replies don't tell. One server serves all the tests, and each begins
 * from the same data and the same morning.
 */
import { type EmailTarget } from '@/domain/email-target';
import { type Question } from '@/domain/question';
import { type SiteScheduleDetail } from '@/domain/schedule';

import { type AuditReport } from './data/reports';
import { type RunningServer } from './server';
import { checkInFacts, nothingEntered, post, sendAs, start } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});

/** A Wednesday. In Jakarta it is 10:30, in Denpasar 11:30. */
const morning = '2026-03-04T03:30:00Z';
/**
 * The day of `morning` in Jakarta and in Denpasar alike.
 */
const today = '2026-03-04';
/**
 * Puts the data back as well as the clock. Several tests check in to the same schedule, which
 * would be refused once an earlier test had submitted it.
 */
const reset = (now = morning) => post(`${server.url}/_dev/reset`, { now });
beforeEach(() => reset());

/** Gives the payload of the reply. */
const as = async (userID: string, method: string, path: string, body?: object) =>
  (await sendAs(server, userID, method, path, body)).data;

/**
 * Braga also serves as the place that is too far from Sudirman.
 */
const sudirman = { latitude: -6.2146, longitude: 106.8183 };
const braga = { latitude: -6.9175, longitude: 107.6094 };
const renon = { latitude: -8.6725, longitude: 115.233 };

/**
 * `deviceTimeIn` is the same instant as `morning`. `more` is spread last, so a test can replace
 * the day or the device's time.
 */
const checkIn = (scheduleID: string, coordinates = sudirman, more: object = {}) =>
  as('ayu', 'POST', '/schedules/lite/check-in-report', {
    scheduleID,
    coordinates,
    date: today,
    deviceTimeIn: '2026-03-04T10:30:00+07:00',
    ...checkInFacts,
    ...more,
  });

/**
 * The schedule as Ayu's list shows it today, or undefined if it isn't there. One day is asked for,
 * so the first entry of `details` is that day.
 */
const rowOf = async (scheduleID: string): Promise<SiteScheduleDetail | undefined> => {
  const { details } = await as('ayu', 'GET', `/schedules/lite/v2?startDate=${today}&endDate=${today}`);
  return details[0].schedules.allSchedules.find((row: SiteScheduleDetail) => row.scheduleID === scheduleID);
};
/**
 * Reads a table as the server holds it, including mails, which no reply mentions.
 */
const stateOf = async (table: string) => (await (await fetch(`${server.url}/_dev/state`)).json()).data[table];
/**
 * Matches the schedule and the day, not the id of a report, so a duplicate made by a repeated
 * request would show up as a second entry.
 */
const reportsOf = async (scheduleID: string): Promise<AuditReport[]> =>
  (await stateOf('reports')).filter(
    (report: AuditReport) => report.scheduleKey === scheduleID && report.datetimeScheduled === today,
  );

/**
 * Answers the questions of the top level and leaves their follow-ups alone. The comment marks
 * which submission the answers came from.
 */
const answerAll = (questions: Question[], comment = 'Fine'): Question[] =>
  questions.map((question) => ({ ...question, answer: 'green-flag', comment }));

test('an audit from its check-in to its submission, each request sent twice', async () => {
  const scheduleID = 'coffee-quality-jakarta-sudirman';
  const { firebaseReportID, siteID, report } = await checkIn(scheduleID);
  // A repeated check-in must return the report that the first one made. A new one would split the
  // answers between two drafts.
  expect((await checkIn(scheduleID)).firebaseReportID).toBe(firebaseReportID);
  expect(await rowOf(scheduleID)).toMatchObject({ status: 'in-progress', totalAnswered: 0, firebaseReportID });

  const address = `${siteID}/${firebaseReportID}`;
  // Index 0 is falsy, so just the first question gets an answer, and one answered question is
  // expected below.
  const questions = report.questions.map((question: Question, index: number) =>
    index ? question : { ...question, answer: 'not-applicable' },
  );
  // The app sends the whole report back, and must not change what isn't entered.
  const update = { ...report, questions, status: 'in-progress', organizationID: 'harbour-lane', auditor: 'bram' };
  // Saving twice must give the same result; in particular, the count of answers stays 1 and
  // doesn't grow to 2.
  for (let i = 0; i < 2; i += 1) {
    const saved = await as('ayu', 'PUT', `/reports/app/lite/${address}/update`, update);
    // Built from the report of the check-in, so it also proves that the foreign `organizationID`
    // and `auditor` in the update were ignored. Besides the questions, only what follows from them
    // may differ: counts, progress and the time of the change.
    expect(saved).toEqual({
      ...report,
      questions,
      totalAnswered: 1,
      totalAnsweredQuestions: 1,
      datetimeUpdated: expect.any(String),
      questionnaireProgress: { ...report.questionnaireProgress, 0: true },
      questionnaireProgressDetail: expect.anything(),
      schedule: { ...report.schedule, totalAnswered: 1 },
    });
    // Read by another person, to show that the reply was what got stored. It also shows that Bram
    // may read Ayu's draft.
    expect((await as('bram', 'GET', `/reports/app/${address}`)).report).toEqual(saved);
  }

  const target = (email: string, enabled = true): EmailTarget => ({
    email,
    enabled,
    setByAdmin: false,
    status: 'unsent',
  });
  // One address is listed twice and another is switched off, so a single mail is due. The
  // check-out at 11:45 is 75 minutes after the check-in at 10:30.
  const submission = {
    questions: answerAll(questions),
    signatures: [{ name: 'Ana', position: 'Manager', path: 'report/juniper-corner/a.png', isSigned: true }],
    selfieSignatures: [],
    emailTargets: [target('a@demo.test'), target('a@demo.test'), target('b@demo.test', false)],
    checkOutAt: '2026-03-04T11:45:00+07:00',
    submittedAt: '2026-03-04T11:45:00+07:00',
    attachmentMetadata: {},
  };
  const payoff = await as('ayu', 'POST', `/reports/app/lite/${address}/submit`, submission);
  // The time of the visit is given in UTC with its offset, so 10:30 in Jakarta reads 03:30 AM.
  expect(payoff).toEqual({
    siteName: 'Café Sudirman',
    flagCount: { red: expect.any(Number), yellow: expect.any(Number), green: expect.any(Number) },
    dateOfVisit: '04 Mar 2026',
    timeOfVisit: '03:30 AM +00:00',
    duration: '1 hour 15 minutes',
  });
  expect(payoff.flagCount.green).toBeGreaterThan(0);
  const repeat = (more: object) => as('ayu', 'POST', `/reports/app/lite/${address}/submit`, { ...submission, ...more });
  // The same `submittedAt` marks a repetition. Its other questions and its later check-out are
  // ignored, and the first reply comes again.
  expect(await repeat({ questions: report.questions, checkOutAt: '2026-03-05T11:45:00+07:00' })).toEqual(payoff);
  // The first reply was lost, and the person has corrected something.
  const [first, ...others] = submission.questions;
  // A later `submittedAt`, 11:50 after 11:45, makes it a correction, which replaces the questions.
  // The one of 11:48 is sent after it but is older, so it must lose: the time of submission
  // decides, not the order of arrival.
  const corrected = [{ ...first, comment: 'Corrected' }, ...others];
  await repeat({ questions: corrected, submittedAt: '2026-03-04T11:50:00+07:00' });
  // An earlier correction, which a slow line held back.
  await repeat({ questions: answerAll(questions, 'Overtaken'), submittedAt: '2026-03-04T11:48:00+07:00' });

  // One mail after four submissions: neither the double address nor the repetitions and
  // corrections send another.
  expect(await stateOf('mails')).toEqual([
    expect.objectContaining({ to: 'a@demo.test', subject: expect.stringMatching(/ at Café Sudirman, 04 Mar 2026$/) }),
  ]);
  // The correction of 11:50 is what remains, in a single report. The signatures are still those of
  // the first submission.
  expect(await reportsOf(scheduleID)).toMatchObject([
    { status: 'complete', questions: corrected, signatures: submission.signatures },
  ]);
  // The row of a schedule says "completed" where the report itself says "complete".
  expect(await rowOf(scheduleID)).toMatchObject({ status: 'completed', firebaseReportID });
  // What comes late changes nothing.
  const late = as('ayu', 'PUT', `/reports/app/lite/${address}/update`, update);
  // An update held back by the network must not turn a submitted report into a draft again, so it
  // is refused, as are deleting and a new check-in.
  await expect(late).rejects.toThrow('409 This report has been submitted already');
  await expect(as('ayu', 'DELETE', `/reports/app/${address}`)).rejects.toThrow('409');
  await expect(checkIn(scheduleID)).rejects.toThrow('403 Check-in is not allowed');
});

// The columns are the name of the case, the schedule, where the person stands, changes to the
// request, the time on the server, and part of the refusal, or undefined if the check-in must
// succeed. The cases "too early" and "early enough at its site" share one instant, 22:30 UTC: it
// is too early in Bandung but fine in Denpasar, an hour ahead, so the clock of the site decides.
test.each([
  ['an unknown schedule', 'nothing', sudirman, {}, morning, 'Schedule is not defined'],
  ["somebody else's", 'opening-check-seoul-yeonnam', sudirman, {}, morning, 'Schedule is not defined'],
  ['too far away', 'coffee-quality-jakarta-sudirman', braga, {}, morning, 'User Outside the Check-in Radius'],
  [
    'a day without it',
    'food-safety-jakarta-sudirman',
    sudirman,
    { date: '2026-03-05' },
    morning,
    'Invalid schedule date',
  ],
  ['a day to come', 'opening-check-bandung-braga', braga, { date: '2026-03-06' }, morning, 'future date schedule'],
  // 05:30 in Jakarta and 06:30 in Denpasar.
  ['too early', 'opening-check-bandung-braga', braga, {}, '2026-03-03T22:30:00Z', '29 minutes early for check-in the'],
  ['too late', 'opening-check-denpasar-renon', renon, {}, morning, '5 hours 30 minutes late for check-in the schedule'],
  ['early enough at its site', 'opening-check-denpasar-renon', renon, {}, '2026-03-03T22:30:00Z', undefined],
])('check-in: %s', async (_, scheduleID, coordinates, more, now, refusal) => {
  // The second reset, after that of `beforeEach`, sets the time of the case.
  await reset(now);
  // Not awaited here, because a refusal has to reach `rejects` as a promise.
  const begun = checkIn(scheduleID, coordinates, more);
  if (refusal) await expect(begun).rejects.toThrow(refusal);
  else expect(await begun).toMatchObject({ report: { status: 'draft' } });
});

test('an audit that was done without a network arrives once, with the questions that were answered', async () => {
  const scheduleID = 'opening-check-bandung-braga';
  const version = server.backend.data.questionnaires.get('opening-check-1')!;
  // 19:00 in Jakarta on the day after the audit. This must come before the new version is stored,
  // since a reset would remove it.
  await reset('2026-03-05T12:00:00Z');
  // A newer version appears while the phone is offline. The report must keep "opening-check-1",
  // whose questions were answered.
  server.backend.data.questionnaires.put({ ...version, questionnaireID: 'opening-check-2' });
  // What the phone wrote by itself. Its status and its made-up auditor must give way to "draft"
  // and to the person who sends it.
  const offlineReport = {
    questions: answerAll(version.questions),
    questionnaire: 'opening-check-1',
    datetimeIn: '2026-03-04T08:00:00+07:00',
    status: 'in-progress',
    datetimeOut: '2026-03-04T10:59:00+07:00',
    isPendingUpload: true,
    auditor: 'some-user-id',
  };
  // `date` stays 4 March, the day of the audit, although the server's clock is already on the 5th.
  const upload = () =>
    checkIn(scheduleID, braga, { offlineReport, deviceTimeIn: offlineReport.datetimeIn, onlyCreateReport: true });
  const { firebaseReportID, report } = await upload();
  expect(report).toMatchObject({ ...offlineReport, status: 'draft', auditor: 'ayu' });

  // `submittedAt` equals the server's clock, 19:00 on the 5th, so the two calls below differ in
  // the check-out alone.
  const submit = (checkOutAt: string) =>
    as('ayu', 'POST', `/reports/app/lite/bandung-braga/${firebaseReportID}/submit`, {
      ...nothingEntered,
      questions: offlineReport.questions,
      checkOutAt,
      submittedAt: '2026-03-05T19:00:00+07:00',
    });
  // What counts is when the person checked out, not when the report arrives: 11:01 is refused and
  // 10:59 accepted, though both are sent a day later.
  await expect(submit('2026-03-04T11:01:00+07:00')).rejects.toThrow('attempted after the scheduled time');
  // From 08:00 to 10:59. That this succeeds also shows that the refused attempt left the draft
  // open.
  expect(await submit(offlineReport.datetimeOut)).toMatchObject({ duration: '2 hours 59 minutes' });
  // The upload may be repeated even after the submission, and still finds its report. An ordinary
  // check-in is refused at that point, as the first test shows.
  expect((await upload()).firebaseReportID).toBe(firebaseReportID);
  expect(await reportsOf(scheduleID)).toHaveLength(1);
});

test('a deleted report makes room for a new one, and an adhoc audit for the next', async () => {
  const scheduleID = 'incident-report-jakarta-kota-tua';
  // Checks in at Kota Tua and gives the id of the report, which tells whether a new one was begun.
  const begin = async () => (await checkIn(scheduleID, { latitude: -6.1352, longitude: 106.8133 })).firebaseReportID;
  const first = await begin();
  // Bram may read such a report, but deleting it is refused with 403. The report must survive this
  // for the next step to mean anything.
  await expect(as('bram', 'DELETE', `/reports/app/jakarta-kota-tua/${first}`)).rejects.toThrow('403');
  // Deleted twice, because the reply to the first request may get lost. The second must succeed as
  // well and not answer 404.
  await as('ayu', 'DELETE', `/reports/app/jakarta-kota-tua/${first}`);
  await as('ayu', 'DELETE', `/reports/app/jakarta-kota-tua/${first}`);
  expect((await rowOf(scheduleID))?.firebaseReportID).toBeUndefined();

  const second = await begin();
  // The deleted report isn't revived: the next check-in begins a new one under another id.
  expect(second).not.toBe(first);
  const { report } = await as('ayu', 'GET', `/reports/app/jakarta-kota-tua/${second}`);
  await as('ayu', 'POST', `/reports/app/lite/jakarta-kota-tua/${second}/submit`, {
    ...nothingEntered,
    questions: report.questions,
    checkOutAt: '2026-03-04T11:00:00+07:00',
    submittedAt: '2026-03-04T11:00:00+07:00',
  });
  // An adhoc audit can be done again on the same day, so its row goes back to the start, without a
  // report and with no answers. The scheduled one in the first test stays "completed" and keeps
  // its id.
  const row = await rowOf(scheduleID);
  expect([row?.status, row?.firebaseReportID, row?.totalAnswered]).toEqual(['not-started', undefined, 0]);
  expect(await begin()).not.toBe(second);
});

test('nobody sees or changes a report of another organisation', async () => {
  // Any draft in the starting data will do, taken from the server's own tables because Nils
  // couldn't find it through a request.
  const { reportID, site, questions } = server.backend.data.reports.all().find(({ status }) => status === 'draft')!;
  for (const [method, path] of [
    ['GET', `/reports/app/${site}/${reportID}`],
    ['DELETE', `/reports/app/${site}/${reportID}`],
    ['GET', '/organizations/juniper-corner/issue-tracker-settings'],
  ] as const)
    await expect(as('nils', method, path)).rejects.toThrow('404');
  // Sends the report's real questions, so the refusal can't be put down to a malformed body. The
  // answer is 404 and not 403, which would admit that the report exists.
  await expect(as('nils', 'PUT', `/reports/app/lite/${site}/${reportID}/update`, { questions })).rejects.toThrow('404');
  // The DELETE above must have left the report in place, not just have answered 404.
  expect(server.backend.data.reports.get(reportID)).toBeDefined();
  // The same path works for Ayu, so the 404 for Nils was about the person and not about a wrong
  // address.
  expect(await as('ayu', 'GET', '/organizations/juniper-corner/issue-tracker-settings')).toMatchObject({
    useAutoDueDate: true,
  });
});

test('a report names no file of another organisation, wherever it stands', async () => {
  const { firebaseReportID, siteID, report } = await checkIn('coffee-quality-jakarta-sudirman');
  // Puts the path into the first question, or into a follow-up that hangs under its red flag. The
  // check has to descend into follow-ups, or a foreign file could be named there.
  const update = (path: string, { isInFollowUp = false } = {}) => {
    const question = { ...report.questions[0], photos: [path] };
    const conditionalQuestion = { conditions: { 'red-flag': [question] } };
    const first = isInFollowUp ? { ...report.questions[0], conditionalQuestion } : question;
    const questions = [first, ...report.questions.slice(1)];
    return as('ayu', 'PUT', `/reports/app/lite/${siteID}/${firebaseReportID}/update`, { questions });
  };
  // The second part of the path names the organisation. In the first test, a path under
  // "juniper-corner" is accepted from the same person.
  const foreign = 'report/harbour-lane/pier/photo/0mm_1/1.jpg';
  await expect(update(foreign)).rejects.toThrow('400 A file belongs to another organisation');
  await expect(update(foreign, { isInFollowUp: true })).rejects.toThrow('400');
  // One that waits on the phone to be sent.
  await update(`${firebaseReportID}/photo/1.jpg`);
});

test('a phone learns which questionnaires it lacks, and gets them', async () => {
  // `shouldReturnIDOnly` takes any value, because the tests send numbers as well as true, or leave
  // it out.
  const check = (questionnaireMap: object, shouldReturnIDOnly?: unknown, userID = 'ayu') =>
    as(userID, 'POST', '/schedules/lite/check-questionnaire', {
      query: { startDate: today, endDate: today },
      questionnaireMap,
      shouldReturnIDOnly,
    });
  // A phone that holds nothing lacks everything. With 0 the reply brings the questionnaires whole,
  // besides the short list of options.
  const first = await check({}, 0);
  expect(first.newQuestionnaires).toHaveLength(first.newQuestionnaireOptions.length);
  expect(first.newQuestionnaires[0].questions[0]).toHaveProperty('content');
  // Maps each questionnaire to the version held, such as "closing-check" to "closing-check-1".
  // Sent back unchanged, it must bring nothing new; the number of its keys stands for true there,
  // so no whole questionnaires are expected.
  const held = first.questionnaireMap;
  expect(await check(held, Object.keys(held).length)).toEqual({ newQuestionnaireOptions: [], questionnaireMap: held });

  // Stored next to the first version, which stays. Only this questionnaire may be reported as new,
  // and with true it comes as an id and a title, without its questions.
  const version = server.backend.data.questionnaires.get('food-safety-1')!;
  server.backend.data.questionnaires.put({ ...version, questionnaireID: 'food-safety-2' });
  const next = await check(held, true);
  expect(next.newQuestionnaires).toBeUndefined();
  expect(next.newQuestionnaireOptions).toMatchObject([{ questionnaireID: 'food-safety-2', title: version.title }]);
  // The check of one report asks about an audit that may not be planned on that day.
  expect((await check({ 'closing-check': 'x' }, undefined, 'bram')).questionnaireMap['closing-check']).toBe(
    'closing-check-1',
  );

  // A list in the form without brackets, the name repeated for each id. An older version can still
  // be fetched by its id.
  const ids = 'questionnaireIDs=food-safety-2&questionnaireIDs=opening-check-1';
  const fetched = await as('ayu', 'GET', `/schedules/lite/questionnaire-id?${ids}`);
  expect(fetched.map(({ questionnaireID }: { questionnaireID: string }) => questionnaireID)).toEqual([
    'food-safety-2',
    'opening-check-1',
  ]);
  // For ids of another organisation the list is empty, with no error to tell that they exist.
  expect(await as('nils', 'GET', `/schedules/lite/questionnaire-id?${ids}`)).toEqual([]);
});
