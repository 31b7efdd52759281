import { dayjs } from '@/domain/dates';
import { type Question } from '@/domain/question';
import { type SiteScheduleDetail } from '@/domain/schedule';
import apiClient from '@/services/api/api-client';
import { type ApiResponse } from '@/services/api/http-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { questionnaireUsecase } from './questionnaire-usecase';
import { reportService } from './report-service';

jest.mock('@/platform/secure-store');

const of = { siteID: 'shop', firebaseReportID: 'one_report' };
const { client } = apiClient;
const accepted = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as ApiResponse<never>;
const refused = (data: object) => ({ ok: false, problem: 'CLIENT_ERROR', status: 400, data }) as ApiResponse<never>;
const answered = (answer: string): Question[] => [{ type: 'open', answer }];
const schedule = { scheduleID: 's', scheduledDate: '2026-03-02', scheduleType: 'scheduled' } as SiteScheduleDetail;

beforeEach(() => {
  jest.restoreAllMocks();
  jest.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  storage.clear();
  lastSignedInUser.set('ana');
});

test('a saved report that the server gives back unchanged never replaces what is typed on the phone', async () => {
  const start = { questions: answered(''), datetimeUpdated: '2026-03-02T07:00:00Z', schedule };
  await reportService.setCache({ ...of, value: start });
  await reportService.updateCache({ ...of, value: { questions: answered('sent') } });
  // The server's clock is ahead of the phone's.
  const saved = { questions: answered('sent'), datetimeUpdated: '2026-03-02T09:00:00Z' };
  const put = jest.spyOn(client, 'put').mockResolvedValue(accepted(saved));
  await questionnaireUsecase.updateQuestionnaire({
    ...of,
    payload: { ...reportService.getCache(of)!, signatures: [] },
  });
  expect(put.mock.lastCall![0]).toBe('/v1.0/reports/app/lite/shop/one_report/update');
  expect(Object.keys(put.mock.lastCall![1] as object).sort()).toEqual(['datetimeUpdated', 'questions', 'schedule']);

  await reportService.updateCache({ ...of, value: { questions: answered('typed later') } });
  jest.spyOn(client, 'get').mockResolvedValue(accepted({ report: saved }));
  expect(await questionnaireUsecase.getQuestionnaire(of)).toMatchObject({ questions: answered('typed later') });

  const fromOthers = { questions: answered('by Ben'), datetimeUpdated: '2026-03-02T09:30:00Z' };
  jest.spyOn(client, 'get').mockResolvedValue(accepted({ report: fromOthers }));
  await questionnaireUsecase.getQuestionnaire(of);
  expect(reportService.getCache(of)).toMatchObject({ questions: answered('by Ben'), schedule });
});

test('a report that the server has complete comes to no phone that has nothing of it', async () => {
  jest.spyOn(client, 'get').mockResolvedValue(accepted({ report: { questions: answered('yes'), status: 'complete' } }));
  expect(await questionnaireUsecase.getQuestionnaire(of)).toBeUndefined();
  expect(reportService.getCache(of)).toBeUndefined();
});

test('a report that comes without questions fails, and takes the place of none', async () => {
  jest.spyOn(client, 'get').mockResolvedValue(accepted({ report: { questions: null, status: 'draft' } }));
  await expect(questionnaireUsecase.getQuestionnaire(of)).rejects.toThrow('no questions');
  expect(reportService.getCache(of)).toBeUndefined();
  await reportService.setCache({ ...of, value: { questions: answered('typed') } });
  expect(await questionnaireUsecase.getQuestionnaire(of)).toMatchObject({ questions: answered('typed') });
});

test('the winning copy is kept on the phone before the server has it', async () => {
  jest.spyOn(client, 'put').mockResolvedValue(refused({ message: 'Too late' }));
  const phoneTimes = { enteredAt: '2026-03-02T08:00:00Z' };
  const copies = [{ questions: answered('server') }, { questions: answered('phone'), phoneTimes }];
  await expect(reportService.useLatestReport('one_report', 'shop', copies)).rejects.toThrow('Too late');
  expect(reportService.getCache(of)?.questions).toEqual(answered('phone'));
});

test("a team's section goes to the server's report, and neither kind is sent without questions", async () => {
  const section = { siteID: 'shop', firebaseReportID: 'shop_one_report', auditType: 'team' } as const;
  const patch = jest.spyOn(client, 'patch').mockResolvedValue(accepted({}));
  const put = jest.spyOn(client, 'put');
  const payload = { questions: answered('x'.repeat(50_000)), totalAnswered: 1 };
  await questionnaireUsecase.updateQuestionnaire({ ...section, sectionIndex: 2, payload });
  // A large one has 1 s more for each 5 kB before it is given up.
  const seconds = (patch.mock.lastCall?.[2]?.timeout ?? 0) / 1000;
  expect(Math.round(seconds)).toBe(25);
  expect(patch.mock.calls).toEqual([
    [
      '/v1.0/reports/app/lite/shop/one_report/update-team-audit',
      { questions: payload.questions, sectionIdx: 2 },
      expect.anything(),
    ],
  ]);
  const withoutSection = questionnaireUsecase.updateQuestionnaire({ ...section, payload });
  await expect(withoutSection).rejects.toThrow('Section ID is required');
  const empty = questionnaireUsecase.updateQuestionnaire({ ...section, sectionIndex: 2, payload: { questions: [] } });
  await expect(empty).rejects.toThrow('Questions are required');
  await questionnaireUsecase.updateQuestionnaire({ ...of, payload: { questions: [] } });
  expect(put).not.toHaveBeenCalled();
});

const window = { ...schedule, startTime: 8 * 60, endTime: 24 * 60, enforceCheckOut: true };

test.each<[string, string, Partial<SiteScheduleDetail>, string]>([
  ['before the site opens', '2026-03-02T07:59:00+07:00', { enforceCheckIn: true }, 'CHECK_OUT_BEFORE_CHECK_IN_TIME'],
  ['then, with check-in at any time', '2026-03-02T07:59:00+07:00', {}, 'SUCCESS'],
  ['at the last moment', '2026-03-03T00:00:00+07:00', {}, 'SUCCESS'],
  ['after it', '2026-03-03T00:00:01+07:00', {}, 'CHECK_OUT_AFTER_SCHEDULED_TIME'],
  ['after it, when nobody minds', '2026-03-03T00:00:01+07:00', { enforceCheckOut: false }, 'SUCCESS'],
  ['after it, adhoc', '2026-03-03T00:00:01+07:00', { scheduleType: 'adhoc' }, 'SUCCESS'],
  [
    'on a day that can’t be read',
    '2026-03-02T09:00:00+07:00',
    { scheduledDate: '?' },
    'CHECK_OUT_AFTER_SCHEDULED_TIME',
  ],
])('a submission %s', (_, time, more, message) => {
  jest.setSystemTime(new Date(time));
  const asked = { schedule: { ...window, ...more }, siteTimezone: 'Asia/Jakarta' };
  expect(questionnaireUsecase.validateCheckoutTime(asked).message).toBe(message);
});

test('an audit that ended in time without a network is judged by that time', () => {
  jest.setSystemTime(new Date('2026-03-05T10:00:00+07:00'));
  const asked = { schedule: window, siteTimezone: 'Asia/Jakarta' };
  const verdict = (time: string) => questionnaireUsecase.validateCheckoutTime({ ...asked, checkOutAt: dayjs(time) });
  expect(verdict('2026-03-02T23:59:00+07:00').message).toBe('SUCCESS');
  expect(verdict('2026-03-03T00:01:00+07:00').message).toBe('CHECK_OUT_AFTER_SCHEDULED_TIME');
});

test('a submission before the check-in, by a clock that was turned back', () => {
  jest.setSystemTime(new Date('2026-03-02T10:00:00+07:00'));
  const asked = { schedule: window, siteTimezone: 'Asia/Jakarta', datetimeIn: dayjs('2026-03-02T11:00:00+07:00') };
  expect(questionnaireUsecase.validateCheckoutTime(asked).message).toBe('CHECK_OUT_BEFORE_CHECK_IN_TIME');
});
