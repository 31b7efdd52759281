/*
 * Plays team audits through the routes of one running server, from check-in over the sections to
 * review and submission, and checks who may do what at each step. Before each test the data are
 * reset with the clock at `now`, the same time that the requests carry. `begin` gives the ID of
 * the report, which the other helpers need, and each helper sends one request as the person named.
 * `sendAs` fails with status and reason, so a refusal is matched as a rejected promise.
 */
import { type Question } from '@/domain/question';
import { type Report } from '@/domain/report';

import { type RunningServer } from './server';
import { checkInFacts, nothingEntered, post, sendAs, start } from './testing';

let server: RunningServer;
beforeAll(async () => {
  server = await start();
});
const now = '2026-03-04T03:30:00Z';
beforeEach(() => post(`${server.url}/_dev/reset`, { now }));

const as = (...request: [userID: string, method: string, path: string, body?: object]) => sendAs(server, ...request);

/** Bram leads; Citra and Ayu are members. */
async function begin(userID = 'bram'): Promise<string> {
  const { data } = await as(userID, 'POST', '/schedules/lite/team-audit-checkin', {
    scheduleID: 'warehouse-safety-jakarta-cakung',
    date: '2026-03-04',
    ...checkInFacts,
    deviceTimeIn: now,
    coordinates: { latitude: -6.1664, longitude: 106.9364 },
  });
  return data.reportID;
}
/**
 * A string pattern replaces the first "_" alone, so the site becomes a path segment of its own and
 * the report's "_" stays: `a_b_c` gives `a/b_c`.
 */
const addressOf = (id: string) => id.replace('_', '/');
const take = async (userID: string, reportID: string, sectionIdx: number): Promise<Report> =>
  (await as(userID, 'POST', '/schedules/lite/section-checkin', { reportID, sectionIdx })).data;
/**
 * Without `isSubmitted` this saves a draft, and the section stays open.
 */
const send = (userID: string, id: string, sectionIdx: number, questions: Question[], isSubmitted = false) =>
  as(userID, 'PATCH', `/reports/app/lite/${addressOf(id)}/update-team-audit`, { questions, sectionIdx, isSubmitted });
const reset = (userID: string, reportID: string, sectionIdx: number) =>
  as(userID, 'PATCH', '/schedules/lite/reset-section-progress', { reportID, sectionIdx });
const review = (userID: string, reportID: string, sectionIdx: number, approvalStatus: string) =>
  as(userID, 'POST', '/schedules/lite/review-section', { reportID, sectionIdx, approvalStatus });
/**
 * `leaderId` names Citra although Bram leads: the right to submit hangs on who sends the request,
 * not on this field.
 */
const submit = (userID: string, id: string) =>
  as(userID, 'POST', `/reports/app/lite/${addressOf(id)}/submit-team-audit`, {
    signatures: [],
    emailTargets: null,
    checkOutAt: now,
    submittedAt: now,
    leaderId: 'citra',
  });

/**
 * Changes the comments alone and keeps the number and order of the questions, which an update has
 * to match.
 */
const answered = ({ questions = [] }: Report, comment: string) => questions.map((one) => ({ ...one, comment }));
const sectionsOf = async (id: string) => (await as('ayu', 'GET', `/schedules/lite/sections-progress/${id}`)).sections;

test('a team begins one report, and each section has one holder', async () => {
  const id = await begin();
  expect(await begin('citra')).toBe(id);
  const first = await take('citra', id, 0);
  expect((await take('citra', id, 0)).questions).toEqual(first.questions);
  await expect(take('ayu', id, 0)).rejects.toThrow('409 Citra Halim is working on this section');
  // Gede is not in the team, and gets the same reply as for a report that doesn't exist.
  await expect(as('gede', 'GET', `/schedules/lite/audit-members/${id}`)).rejects.toThrow('404');

  await send('citra', id, 0, answered(first, 'Fine'));
  // The sections beside it stay as they were.
  expect((await take('ayu', id, 1)).questions?.[0]?.comment).toBe('');
  const [begun, ...others] = first.questions ?? [];
  await send('citra', id, 0, [{ ...begun!, answer: 'green-flag' }, ...others]);
  // The section has three questions, and one answer of three is rounded to 33.
  expect((await sectionsOf(id))[0]).toMatchObject({ userID: 'citra', totalAnsweredQuestions: 1, percentage: 33 });
  const lacking = first.questions?.slice(1) ?? [];
  await expect(send('citra', id, 0, lacking)).rejects.toThrow('400 Section 0 has another number of questions');
  // The list is too short here as well, but the holder is judged before the number of questions,
  // so Ayu gets 409 and not 400. The pattern is anchored because the app compares the whole text,
  // with its last apostrophe.
  await expect(send('ayu', id, 0, lacking)).rejects.toThrow(/^409 Section may have been reset by another user'$/);
  expect(await as('ayu', 'GET', `/schedules/lite/audit-members/${id}`)).toMatchObject({
    leaderId: 'bram',
    auditors: [{ performingAudit: false }, { userID: 'citra', performingAudit: true }, { userID: 'ayu' }],
  });
});

test('the ways of single audits change nothing of a team', async () => {
  const id = await begin();
  const { questions } = await take('citra', id, 0);
  const body = { ...nothingEntered, questions, checkOutAt: now, submittedAt: now };
  await expect(as('citra', 'PUT', `/reports/app/lite/${addressOf(id)}/update`, body)).rejects.toThrow('403');
  await expect(as('citra', 'POST', `/reports/app/lite/${addressOf(id)}/submit`, body)).rejects.toThrow('403');
  await expect(as('citra', 'DELETE', `/reports/app/${addressOf(id)}`)).rejects.toThrow('403');
});

test('the leader rejects, approves and submits, and nobody else does', async () => {
  const id = await begin();
  // Section 1 is left untouched: it isn't required and must not hold up the submission.
  for (const index of [0, 2, 3]) {
    await send('citra', id, index, answered(await take('citra', id, index), `Part ${index}`), true);
  }
  const { sections } = (await as('bram', 'GET', `/reports/app/${id}`)).data;
  // Nobody has to do the suggestions, so they are reviewed last.
  expect(sections.map(({ sectionIndex }: { sectionIndex: number }) => sectionIndex)).toEqual([0, 2, 3, 1]);
  await expect(review('citra', id, 1, 'approved')).rejects.toThrow('403');
  // Reviews name a place in the order above, not a section: place 3 is section 1, which nobody has
  // submitted.
  await expect(review('bram', id, 3, 'approved')).rejects.toThrow('409 This section has not been submitted');

  // Place 1 is section 2, the one that is reset below.
  await review('bram', id, 1, 'rejected');
  await expect(reset('ayu', id, 2)).rejects.toThrow('403');
  // Citra holds the section, but once it is submitted only the leader can reset it.
  await expect(reset('citra', id, 2)).rejects.toThrow('409 This section has been submitted');
  await reset('bram', id, 2);
  expect((await sectionsOf(id))[2]).toMatchObject({ userID: '', isSubmitted: false, totalAnsweredQuestions: 0 });
  const again = await take('ayu', id, 2);
  expect(again.questions?.[0]?.comment).toBe('');
  await send('ayu', id, 2, answered(again, 'Once more'), true);
  await expect(send('ayu', id, 2, answered(again, 'Late'))).rejects.toThrow('409 This section has been submitted');

  // Places 0 and 1 are sections 0 and 2. Section 3, at place 2, still waits, so the submission
  // below fails.
  for (const index of [0, 1]) await review('bram', id, index, 'approved');
  await expect(submit('bram', id)).rejects.toThrow('409 Not every required section has been approved');
  await review('bram', id, 2, 'approved');
  await expect(submit('citra', id)).rejects.toThrow('403');
  const payoff = await submit('bram', id);
  expect(payoff).toMatchObject({ message: 'Submitted', data: { siteName: 'Cakung Distribution Centre' } });
  // A leader whose first reply was lost can send the submission again and gets the same result.
  expect(await submit('bram', id)).toEqual(payoff);
  await expect(sectionsOf(id)).rejects.toThrow(/^409 reportsubmitted$/);
  await expect(take('citra', id, 0)).rejects.toThrow(/^409 reportsubmitted$/);
});
