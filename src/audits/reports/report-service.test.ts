import { type Question } from '@/domain/question';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { type CachedReport } from './cached-report';
import { getFirebaseReportID, questionnaireRepository } from './questionnaire-repository';
import { reportService } from './report-service';

jest.mock('@/platform/secure-store');

const firebaseReportID = 'one_report';
const answered = (answer: string, more: Partial<Question> = {}): Question[] => [{ type: 'open', answer, ...more }];
const stored = () => reportService.getCache({ firebaseReportID })!;
const full = new Error('No room');

beforeEach(() => {
  jest.restoreAllMocks();
  jest.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  storage.clear();
  lastSignedInUser.set('ana');
});

const start = (value: Partial<CachedReport> = {}) =>
  reportService.setCache({ firebaseReportID, value: { questions: answered(''), status: 'draft', ...value } });

test('a report can be read by its own key at once, and only by the person who was signed in', () => {
  const team = { firebaseReportID, auditType: 'team', sectionIndex: 0 } as const;
  void start();
  void reportService.setCache({ ...team, value: { questions: answered('section') } });
  expect(stored()).toMatchObject({ status: 'draft', datetimeUpdated: '2026-03-02T08:00:00.000Z' });
  expect(reportService.getCache(team)?.questions).toEqual(answered('section'));

  lastSignedInUser.set('ben');
  expect(stored()).toBeUndefined();
  expect(questionnaireRepository.getAllQuestionnairesFromCache()).toEqual({});
  lastSignedInUser.set('ana');
  expect(Object.keys(questionnaireRepository.getAllQuestionnairesFromCache())).toEqual(['one_report', 'one_report-0']);
});

test('what a server sends as null, and earlier versions have stored so, is missing', async () => {
  await start({ questions: answered('', { multipleChoices: null } as object) });
  expect(stored().questions).toEqual(answered(''));
});

const writes: [string, () => Promise<void>][] = [
  ['set', () => start()],
  ['update', () => reportService.updateCache({ firebaseReportID, value: { totalAnswered: 1 } })],
  ['re-key', () => questionnaireRepository.changeQuestionnaireCacheKey(firebaseReportID, 'another_id')],
];

test.each(writes)('a refused %s says so, at once or later, and loses nothing', async (_, write) => {
  await start({ questions: answered('typed') });
  jest.spyOn(storage, 'set').mockImplementationOnce(() => {
    throw full;
  });
  await expect(write()).rejects.toBe(full);
  expect(stored().questions).toEqual(answered('typed'));

  jest.spyOn(storage, 'settled').mockRejectedValueOnce(full);
  await expect(write()).rejects.toBe(full);
  expect(stored()).toBeDefined();
});

test('what a full phone refuses can still go to the server, and is stored with the next change', async () => {
  await start();
  jest.spyOn(storage, 'set').mockImplementationOnce(() => {
    throw full;
  });
  const refused = reportService.updateCache({ firebaseReportID, value: { questions: answered('typed') } });
  await expect(refused).rejects.toBe(full);
  expect(stored().questions).toEqual(answered('typed'));
  await reportService.updateCache({ firebaseReportID, value: { totalAnswered: 1 } });
  expect(storage.getString('questionnaires/ana/one_report')).toContain('typed');
});

test('the old entry of a new key goes only after the new one is stored, with what was typed meanwhile', async () => {
  await start();
  let confirm = () => undefined as void;
  jest.spyOn(storage, 'settled').mockImplementationOnce(() => new Promise((resolve) => (confirm = resolve)));
  const moved = questionnaireRepository.changeQuestionnaireCacheKey(firebaseReportID, 'another_id');
  await reportService.updateCache({ firebaseReportID, value: { questions: answered('typed meanwhile') } });
  expect(stored().questions).toEqual(answered('typed meanwhile'));
  const before = stored();

  confirm();
  await moved;
  expect(stored()).toBeUndefined();
  expect(reportService.getCache({ firebaseReportID: 'another_id' })).toEqual(before);
  expect(questionnaireRepository.getQuestionnaireIndexes()).toEqual({ another_id: true });
});

test('an update or a new key for a report that is not there fails', async () => {
  const reason = 'Error updating questionnaire. Questionnaire with id one_report is not found';
  await expect(reportService.updateCache({ firebaseReportID, value: {} })).rejects.toThrow(reason);
  const moved = questionnaireRepository.changeQuestionnaireCacheKey(firebaseReportID, 'another_id');
  await expect(moved).rejects.toThrow(reason);
});

test('unreadable entries are reported without their text; a report is copied aside before it is replaced', async () => {
  const logError = jest.spyOn(observabilitySentry, 'logError');
  await start();
  storage.set('questionnaires/ana/one_report', '{"questions":[{"answer":"typed"');
  expect(stored()).toBeUndefined();
  expect(questionnaireRepository.getQuestionnaireIndexes()).toEqual({ one_report: true });
  expect(JSON.stringify(logError.mock.calls.map(([error]) => String(error)))).not.toContain('typed');

  await start();
  expect(stored().status).toBe('draft');
  const spare = storage.keys().find((key) => key.startsWith('questionnaires-unreadable/ana/one_report'));
  expect(storage.getString(spare!)).toBe('{"questions":[{"answer":"typed"');
});

test.each<[string, Partial<CachedReport>, boolean]>([
  ['an answer', { questions: answered('yes') }, true],
  ['a file', { questions: answered('', { photos: ['a.jpg'] }) }, true],
  ['a signature', { signatures: [{ name: 'Ana', position: '', path: 'a.png', isSigned: true }] }, true],
  ['what a form fills in when it opens', { questions: answered('', { comment: '', photos: [] }) }, false],
  ['what is computed', { totalAnswered: 3, questionnaireProgress: { 0: true } }, false],
])('%s has its own time only when a person entered it', async (_, value, isEntered) => {
  await start();
  jest.advanceTimersByTime(60_000);
  await reportService.updateCache({ firebaseReportID, value });
  expect(stored()).toMatchObject({ ...value, datetimeUpdated: '2026-03-02T08:00:00.000Z' });
  expect(stored().phoneTimes?.enteredAt).toBe(isEntered ? '2026-03-02T08:01:00.000Z' : undefined);
});

test('a patch without questions changes nothing, and a field that it leaves open stays', async () => {
  await start({ emailTargets: [{ email: 'ana@demo.test', enabled: true, setByAdmin: false, status: 'unsent' }] });
  await reportService.updateCache({ firebaseReportID, value: { questions: [], totalAnswered: 9 } });
  await reportService.updateCache({ firebaseReportID, value: { emailTargets: undefined, totalAnswered: 2 } });
  expect(stored()).toMatchObject({ totalAnswered: 2, emailTargets: [{ email: 'ana@demo.test' }] });
});

test.each([
  ['2026-03-02T07:59:59Z', 'saved'],
  ['2026-03-02T08:00:00Z', 'error'],
  ['2026-03-02T08:00:01Z', 'not saved'],
  [undefined, 'not saved'],
])('a form of %s is %s', async (datetimeUpdated, status) => {
  expect(reportService.getCacheStatus({ firebaseReportID, report: { datetimeUpdated } })).toBe('not saved');
  await start();
  expect(reportService.getCacheStatus({ firebaseReportID, report: { datetimeUpdated } })).toBe(status);
});

test('a submission whose reply is lost is sent again under the same id, and gives what the server made of it', async () => {
  const reply = { ok: true, data: { data: { siteName: 'Shop' } } } as never;
  const post = jest.spyOn(apiClient.client, 'post').mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  post.mockResolvedValueOnce(reply);
  const look = { isMade: async () => false, isRepeated: false };
  const payoff = await reportService.submitReport({ siteID: 'shop', firebaseReportID, payload: {}, ...look });
  expect(payoff).toEqual({ siteName: 'Shop' });
  const ids = post.mock.calls.map(([, , options]) => options?.headers?.['X-Request-ID']);
  expect(ids).toEqual([expect.any(String), ids[0]]);
});

test.each([
  ['site_one_report', 'one_report'],
  ['one_report', 'one_report'],
  ['offline-report-1', 'offline-report-1'],
])('the server knows %s as %s', (id, serverId) => expect(getFirebaseReportID(id)).toBe(serverId));
