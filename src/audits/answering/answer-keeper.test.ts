import { questionnaireRepository } from '@/audits/reports/questionnaire-repository';
import { type ReportKey, reportService } from '@/audits/reports/report-service';
import { type Question } from '@/domain/question';
import { queryClient } from '@/services/query/query-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';

import { AnswerKeeper } from './answer-keeper';
import { teamReportQueryKeys } from './team-section-progress';

jest.mock('@/platform/secure-store');

const signature = { name: 'Ana', position: '', path: 'signed.png', isSigned: true };
const blank: Question[] = [1, 2, 3].map((number) => ({ type: 'binary', content: `Question ${number}` }));

/** A screen whose person answers with green flags. */
async function openScreen(report: ReportKey = { firebaseReportID: 'one' }) {
  await reportService.setCache({ ...report, value: { questions: blank, signatures: [signature] } });
  let questions = blank;
  const keeper = new AnswerKeeper(report, { get: () => questions, replace: (other) => (questions = other) });
  const answer = (position: number) => {
    questions = questions.with(position, { ...questions[position]!, answer: 'green-flag' });
    keeper.keepSoon();
  };
  return { keeper, answer, getQuestions: () => questions, onPhone: () => reportService.getCache(report)! };
}

beforeEach(() => {
  jest.restoreAllMocks();
  jest.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  storage.clear();
  lastSignedInUser.set('ana');
});

test('quick answers all count, and nothing else of the report changes', async () => {
  const { keeper, answer, onPhone } = await openScreen();
  const before = onPhone();
  const write = jest.spyOn(reportService, 'updateCache');
  answer(0);
  answer(2);
  await jest.advanceTimersByTimeAsync(500);
  expect(write).toHaveBeenCalledTimes(1);
  expect(rootStateStore.get(keeper.progressAtom)).toMatchObject({ count: 2, total: 3 });
  const { questions, questionnaireProgress, totalAnswered, signatures, datetimeUpdated } = onPhone();
  expect(questions.map(({ answer }) => answer)).toEqual(['green-flag', undefined, 'green-flag']);
  expect([questionnaireProgress, totalAnswered]).toEqual([{ 0: true, 1: false, 2: true }, 2]);
  expect([signatures, datetimeUpdated]).toEqual([[signature], before.datetimeUpdated]);
});

test('when the phone refuses to store, the count goes on and the next write brings everything', async () => {
  const { keeper, answer, getQuestions, onPhone } = await openScreen();
  const isFailing = () => rootStateStore.get(keeper.isFailingAtom);
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const refuse = jest.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('No room');
  });
  answer(0);
  await jest.advanceTimersByTimeAsync(500);
  expect([rootStateStore.get(keeper.progressAtom).count, isFailing()]).toEqual([1, true]);

  // The phone's copy is the older one.
  keeper.takeOver();
  expect(getQuestions()[0]!.answer).toBe('green-flag');

  refuse.mockRestore();
  await keeper.keep();
  expect([onPhone().questions[0]!.answer, isFailing()]).toEqual(['green-flag', false]);
});

test('what another screen has changed is taken over, unless the person has entered something since', async () => {
  const { keeper, answer, getQuestions } = await openScreen();
  await keeper.keep();
  const uploaded = blank.with(1, { ...blank[1]!, photos: ['report/1.jpg'] });
  await reportService.updateCache({ firebaseReportID: 'one', value: { questions: uploaded } });
  keeper.takeOver();
  expect(getQuestions()).toEqual(uploaded);

  answer(0);
  keeper.takeOver();
  expect(getQuestions()[0]!.answer).toBe('green-flag');
});

test('a report that has got another id meanwhile is kept under that', async () => {
  const { keeper, answer } = await openScreen({ firebaseReportID: 'offline-report-1' });
  await questionnaireRepository.changeQuestionnaireCacheKey('offline-report-1', 'from_server');
  answer(0);
  await keeper.keep();
  expect(reportService.getCache({ firebaseReportID: 'from_server' })!.totalAnswered).toBe(1);
});

test("a team's section shows how far it is in the team's list, if the phone has that", async () => {
  const section = { sectionIdx: 2, percentage: 0, totalAnsweredQuestions: 0 };
  const key = teamReportQueryKeys.reportSections('site_a_b');
  const { keeper, answer, onPhone } = await openScreen({
    firebaseReportID: 'site_a_b',
    auditType: 'team',
    sectionIndex: 2,
  });
  answer(0);
  await keeper.keep();
  expect(queryClient.getQueryData(key)).toBeUndefined();

  queryClient.setQueryData(key, [{ ...section, sectionIdx: 1 }, section]);
  answer(1);
  await keeper.keep();
  expect(onPhone().totalAnswered).toBe(2);
  expect(queryClient.getQueryData(key)).toEqual([
    { ...section, sectionIdx: 1 },
    { sectionIdx: 2, percentage: 67, totalAnsweredQuestions: 2 },
  ]);
});
