import { openReport } from '@/audits/answering/open-report';
import { listMissingFiles } from '@/audits/attachments/missing-files';
import { type ReportFile, type ReportFiles } from '@/audits/attachments/report-files';
import { type CachedReport } from '@/audits/reports/cached-report';
import { QuestionnaireRepository, questionnaireRepository } from '@/audits/reports/questionnaire-repository';
import { reportService } from '@/audits/reports/report-service';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { dayjs } from '@/domain/dates';
import { type Question } from '@/domain/question';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { files } from '@/platform/files';
import apiClient from '@/services/api/api-client';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { discardChanges, removeIfSubmitted } from './remove-submitted';
import { SubmittedBeforeError } from './submission-failure';
import { type SubmissionGround, submitReport, submitRest, syncReport } from './submit-report';

jest.mock('@/platform/secure-store');
jest.mock('@/services/files/cloud-storage', () => ({}));

const post = jest.spyOn(questionnaireRepository, 'submitQuestionnaire');
const accept = () => post.mockResolvedValueOnce({ siteName: 'Shop' });
const posted = () => post.mock.lastCall![0].payload as CachedReport & { attachmentMetadata: object };
const onPhone = () => reportService.getCache({ firebaseReportID: 'r1' });

const [first, second, signature] = ['shop/r1/Q001-1.jpg', 'shop/r1/Q001-2.jpg', 'shop/r1/sign.png'];
const stored = (path: string) => `report/org/${path.replace('/', '/photo/')}`;
const question: Question = {
  type: 'multiple-choice',
  answer: 'Yes',
  photos: [first, second],
  isConditional: true,
  // Left over from an answer that was changed: nobody uploads these.
  conditionalQuestion: { conditions: { No: [{ type: 'open', photos: ['shop/r1/Q001-CQ001-1.jpg'] }] } },
};
const report: CachedReport = {
  site: 'shop',
  questions: [question],
  signatures: [{ name: 'Ana', position: 'Cook', path: signature, isSigned: true }],
  schedule: { scheduleType: 'adhoc' } as SiteScheduleDetail,
  attachmentDetails: { 'Q001-1': { createdAt: '2026-03-02T08:00:00.000Z' } },
};

const inJakarta = {
  scheduleType: 'scheduled',
  enforceCheckOut: true,
  endTime: 10 * 60,
  scheduledDate: '2020-01-01',
  siteTimezone: 'Asia/Jakarta',
} as SiteScheduleDetail;

const correct = (value: Partial<CachedReport>) => reportService.updateCache({ firebaseReportID: 'r1', value });

const open = () => openReport({ kind: 'single', reportID: 'r1' })!;

/** Files whose names match are refused, or gone from the phone. */
function ground({ refused, gone }: { refused?: RegExp; gone?: RegExp } = {}): SubmissionGround {
  return {
    report: open(),
    uploadFiles: async ({ questions = [], signatures = [] }: ReportFiles) => {
      const photos = questions.flatMap(({ photos = [] }) => photos.map((path) => ({ kind: 'photos', path })));
      const files = [...photos, ...signatures!.map(({ path }) => ({ kind: 'signatures', path }))] as ReportFile[];
      const isFailing = ({ path }: ReportFile) => refused?.test(path) || gone?.test(path);
      const arrived = files.filter((file) => !isFailing(file) && !file.path.startsWith('report/'));
      return {
        stored: new Map(arrived.map(({ path }) => [path, stored(path)])),
        failed: files.filter(isFailing).map((file) => ({ file, isGone: gone?.test(file.path) ?? false })),
      };
    },
  };
}
const submit = (on = ground()) => submitReport(on, 'asked-about');

beforeEach(async () => {
  storage.clear();
  lastSignedInUser.set('ana');
  post.mockReset();
  await reportService.setCache({ firebaseReportID: 'r1', value: report });
});

test('a report leaves the phone when the server has answered, with nothing in it that only the phone can open', async () => {
  accept();
  expect(await submit()).toEqual({ state: 'submitted', payoff: { siteName: 'Shop' } });
  expect(posted().questions[0]!.photos).toEqual([first, second].map(stored));
  expect(posted().signatures![0]!.path).toBe(stored(signature));
  expect(JSON.stringify(posted())).not.toMatch(/"shop\//);
  expect(posted().attachmentMetadata).toEqual({
    'Q001-1': { uri: stored(first), createdAt: '2026-03-02T08:00:00.000Z' },
  });
  expect(onPhone()).toBeUndefined();
});

test.each([
  ['scheduled', 'completed'],
  ['adhoc', 'not-started'],
])('when the network goes after the submission, the list shows the %s audit as %s', async (scheduleType, status) => {
  const date = '2026-03-02';
  const schedule = { scheduledDate: date, scheduleType, status: 'in-progress' } as SiteScheduleDetail;
  const ofDay = { startDate: date, endDate: date };
  const details = [{ date, schedules: { allSchedules: [schedule] } }];
  scheduleOfflineRepository.saveActiveSchedule(ofDay, { details });
  await reportService.updateCache({ firebaseReportID: 'r1', value: { schedule } });
  accept();
  await submit();
  expect(scheduleOfflineRepository.getActiveSchedule(ofDay)).toMatchObject([{ status }]);
});

test('nothing is posted while a file is missing; another try sends only that one', async () => {
  expect(await submit(ground({ refused: /1-2/ }))).toMatchObject({ state: 'files-failed' });
  expect(post).not.toHaveBeenCalled();
  expect(onPhone()!.questions[0]!.photos).toEqual([stored(first), second]);

  accept();
  await submit();
  expect(posted().questions[0]!.photos).toEqual([first, second].map(stored));
});

test('a person may go on without files that failed, but not while none gets through', async () => {
  const result = await submit(ground({ gone: /1-2/ }));
  if (result.state !== 'files-failed' || !result.rest) throw new Error(result.state);
  accept();
  await submitRest(ground(), result.rest);
  expect(posted().questions[0]!.photos).toEqual([stored(first)]);

  await reportService.setCache({ firebaseReportID: 'r1', value: { ...report, signatures: [] } });
  const refused = { state: 'files-failed', rest: undefined, canRetry: true };
  expect(await submit(ground({ refused: /./ }))).toMatchObject(refused);
  expect(await submit(ground({ gone: /./ }))).toMatchObject({ rest: { firebaseReportID: 'r1' }, canRetry: false });
});

test('a save that waits for the end of the submission sends nothing more of the report', async () => {
  authStateRepository.setStatus('authenticated');
  connectivityStateRepository.setEnabledOfflineMode(false);
  const update = jest.spyOn(questionnaireRepository, 'updateQuestionnaire').mockResolvedValue(undefined);
  let save;
  post.mockImplementationOnce(async () => {
    save = open().send();
    return {};
  });
  expect(await submit()).toMatchObject({ state: 'submitted' });
  expect(await save).toBe(true);
  expect(update).not.toHaveBeenCalled();
});

test('missing files are marked in their own report until they are found', async () => {
  const listMissing = () => listMissingFiles(onPhone()!).map(({ category }) => category);
  await files.write(first, 'photo');
  expect(await submitReport(ground(), 'looked-for')).toMatchObject({ state: 'files-missing' });
  expect(listMissing()).toEqual(['question', 'signature']);
  expect(await submit(ground({ gone: /1-2/ }))).toMatchObject({ state: 'files-failed' });
  expect(listMissing()).toEqual(['question']);
  await submit(ground({ refused: /1-2/ }));
  expect(listMissing()).toEqual([]);
});

test('a failed signature stops the submission', async () => {
  await expect(submit(ground({ refused: /sign|1-2/ }))).rejects.toMatchObject({ reason: 'signatureUploadFailedMsg' });
  expect(post).not.toHaveBeenCalled();
});

test('who signed may have left: without the file of a signature, the report can go, with its slot unsigned', async () => {
  const selfieSignatures = [{ title: 'At the door', path: 'shop/r1/selfie.jpg' }];
  await correct({ selfieSignatures });
  const result = await submit(ground({ gone: /sign/ }));
  if (result.state !== 'files-failed' || !result.rest) throw new Error(result.state);
  expect(listMissingFiles(onPhone()!)).toMatchObject([{ category: 'signature' }]);
  accept();
  expect(await submitRest(ground(), result.rest)).toMatchObject({ state: 'submitted' });
  expect(posted()).toMatchObject({
    signatures: [{ name: '', position: '', path: '', isSigned: false }],
    selfieSignatures: [{ title: 'At the door', path: '' }],
  });
});

test('after a failure the report is still there, and is posted with the same files', async () => {
  post.mockRejectedValueOnce(new Error('Being rebuilt'));
  expect((await submit()).state).toBe('not-posted');
  accept();
  expect((await submit()).state).toBe('submitted');
  expect(posted().questions[0]!.photos).toEqual([first, second].map(stored));
});

test('an audit that must end in time is refused before anything is uploaded', async () => {
  await reportService.updateCache({ firebaseReportID: 'r1', value: { schedule: inJakarta } });
  const uploadFiles = jest.fn();
  await expect(submit({ ...ground(), uploadFiles })).rejects.toMatchObject({ reason: 'afterCheckoutTimeFailedMsg' });
  expect(uploadFiles).not.toHaveBeenCalled();
});

const endedInTime = { schedule: inJakarta, isPendingUpload: true, datetimeOut: '2020-01-01T09:00:00+07:00' };

test('an audit that ended in time without a network is submitted later, with the time of its end', async () => {
  jest.useFakeTimers({ now: new Date('2020-01-02T08:00:00+07:00') });
  await reportService.updateCache({ firebaseReportID: 'r1', value: endedInTime });
  accept();
  expect((await submit()).state).toBe('submitted');
  expect(posted()).toMatchObject({ checkOutAt: endedInTime.datetimeOut, submittedAt: dayjs().format() });
  jest.useRealTimers();
});

test('one that was taken up again since is judged by the present time', async () => {
  const value = { ...endedInTime, checkInAt: '2020-01-01T09:30:00+07:00' };
  await reportService.updateCache({ firebaseReportID: 'r1', value });
  await expect(submit()).rejects.toMatchObject({ reason: 'afterCheckoutTimeFailedMsg' });
});

test('what is in cloud storage leaves the phone with its report, and nothing else does', async () => {
  jest.spyOn(files, 'exists').mockResolvedValue(true);
  const remove = jest.spyOn(files, 'remove').mockResolvedValue();
  const result = await submit(ground({ refused: /1-2/ }));
  if (result.state !== 'files-failed' || !result.rest) throw new Error(result.state);
  expect(remove).not.toHaveBeenCalled();
  accept();
  await submitRest(ground(), result.rest);
  await new Promise(process.nextTick);
  expect(remove.mock.calls).toEqual([[first], [signature]]);
});

describe('what comes into the report while it is on its way reaches the server, too:', () => {
  const late = 'shop/r1/Q001-3.jpg';
  const withLatePhoto = { questions: [{ ...question, photos: [first, second, late] }] };

  test('a photo that is still made smaller', async () => {
    accept();
    const endArrival = open().files.expectFile({ uri: 'blob:1', kind: 'photos' });
    const submission = submit();
    await correct(withLatePhoto);
    endArrival();
    expect(await submission).toMatchObject({ state: 'submitted' });
    expect(post).toHaveBeenCalledTimes(1);
    expect(posted().questions[0]!.photos).toEqual([first, second, late].map(stored));
  });

  test('a photo that is added during the upload', async () => {
    accept();
    const { uploadFiles, ...others } = ground();
    const addDuringFirst = jest.fn(uploadFiles).mockImplementationOnce(async (files) => {
      await correct(withLatePhoto);
      return uploadFiles(files);
    });
    expect(await submit({ ...others, uploadFiles: addDuringFirst })).toMatchObject({ state: 'submitted' });
    expect(posted().questions[0]!.photos).toEqual([first, second, late].map(stored));
  });

  test('a correction during the submission itself', async () => {
    post.mockImplementationOnce(async () => {
      await correct({ questions: [{ ...question, comment: 'Corrected' }] });
      return {};
    });
    accept();
    expect(await submit()).toMatchObject({ state: 'submitted' });
    expect(posted().questions[0]!.comment).toBe('Corrected');
    expect(onPhone()).toBeUndefined();
    const [one, other] = post.mock.calls.map(([{ payload }]) => (payload as { submittedAt: string }).submittedAt);
    // Otherwise the server takes it for an old one that was overtaken.
    expect(dayjs(other).isAfter(one)).toBe(true);
  });

  test('what was typed just before the reply', async () => {
    post.mockImplementationOnce(async () => {
      open().form.setValue(['questions', 0, 'comment'], 'Typed');
      return {};
    });
    accept();
    expect(await submit()).toMatchObject({ state: 'submitted' });
    expect(posted().questions[0]!.comment).toBe('Typed');
  });

  test.each([
    ['what was typed', (enter: () => void) => enter()],
    [
      'what came with a photo on its way',
      (enter: () => void) => {
        const endArrival = open().files.expectFile({ uri: 'blob:1', kind: 'photos' });
        setTimeout(() => [enter, endArrival].forEach((step) => step()), 50);
      },
    ],
  ])('%s while its files were being removed', async (_, act) => {
    jest.spyOn(files, 'exists').mockImplementationOnce(async () => {
      const { form } = open();
      act(() => form.setValue(['questions', 0, 'comment'], 'Typed'));
      return false;
    });
    accept();
    accept();
    expect(await submit()).toMatchObject({ state: 'submitted' });
    expect(posted().questions[0]!.comment).toBe('Typed');
  });

  test('a correction that was made before somebody goes on without a lost file', async () => {
    const result = await submit(ground({ gone: /1-2/ }));
    if (result.state !== 'files-failed' || !result.rest) throw new Error(result.state);
    await correct({ questions: [{ ...question, photos: [first], comment: 'Corrected' }] });
    post.mockResolvedValue({});
    await submitRest(ground(), result.rest);
    expect(posted().questions[0]!.comment).toBe('Corrected');
  });
});

describe('with photos that are still made smaller', () => {
  const inFakeTime = async (passed: number, endsArrival: boolean) => {
    jest.useFakeTimers({ now: new Date('2020-01-01T09:59:58+07:00') });
    await correct({ schedule: inJakarta });
    accept();
    const endArrival = open().files.expectFile({ uri: 'blob:1', kind: 'photos' });
    const submission = submit().then(
      ({ state }) => state,
      () => 'failed',
    );
    await jest.advanceTimersByTimeAsync(passed);
    if (endsArrival) endArrival();
    const state = await submission;
    endArrival();
    jest.useRealTimers();
    return state;
  };

  test('a report that was submitted in time is in time', async () => {
    expect(await inFakeTime(5_000, true)).toBe('submitted');
  });

  test('a submission ends, though one of them never arrives', async () => {
    expect(await inFakeTime(60_000, false)).toBe('failed');
  });
});

test('what was typed during a submission that arrived can be sent after the deadline', async () => {
  jest.useFakeTimers({ now: new Date('2020-01-01T09:50:00+07:00') });
  await correct({ schedule: inJakarta });
  post.mockImplementationOnce(async () => {
    await correct({ questions: [{ ...question, comment: 'Corrected' }] });
    return {};
  });
  post.mockRejectedValueOnce(new Error('No answer'));
  expect(await submit()).toMatchObject({ state: 'not-posted' });
  jest.setSystemTime(new Date('2020-01-01T10:10:00+07:00'));
  accept();
  expect(await submit()).toMatchObject({ state: 'submitted' });
  expect(posted().questions[0]!.comment).toBe('Corrected');
  jest.useRealTimers();
});

test('who has pressed in time is in time, though the line is back only after the deadline', async () => {
  jest.useFakeTimers({ now: new Date('2020-01-01T09:50:00+07:00') });
  await correct({ schedule: inJakarta, questions: [question, { type: 'open' }] });
  jest.advanceTimersByTime(1_000);
  const silent = ground();
  jest.spyOn(silent.report, 'getServerID').mockRejectedValueOnce(new Error('No answer'));
  await expect(submit(silent)).rejects.toThrow('No answer');
  jest.setSystemTime(new Date('2020-01-01T10:10:00+07:00'));
  post.mockRejectedValueOnce(new Error('No answer'));
  expect(await submit()).toMatchObject({ state: 'not-posted' });
  const { checkOutAt, submittedAt } = post.mock.lastCall![0].payload as Record<string, string>;
  expect([checkOutAt, submittedAt].map((time) => new Date(time!).toISOString())).toEqual([
    '2020-01-01T02:50:01.000Z',
    '2020-01-01T03:10:00.000Z',
  ]);

  // Signing again, because the file got lost, changes no answer.
  await correct({ signatures: [{ ...report.signatures![0]!, path: 'shop/r1/again.png' }], emailTargets: [] });
  post.mockRejectedValueOnce(new Error('No answer'));
  expect(await submit()).toMatchObject({ state: 'not-posted' });
  expect(post.mock.lastCall![0].payload).toMatchObject({ checkOutAt });

  await correct({ questions: [{ ...question, comment: 'Too late' }] });
  await expect(submit()).rejects.toMatchObject({ reason: 'afterCheckoutTimeFailedMsg' });
  jest.useRealTimers();
});

describe('a reply gets lost or tells nothing, so the server is asked what it has:', () => {
  const reply = (status: number, data: unknown) =>
    ({ ok: status < 300, status, problem: status < 300 ? null : 'CLIENT_ERROR', data }) as never;
  const silence = new NoAnswerError('TIMEOUT_ERROR');
  const refusal = reply(409, { message: 'This report has been submitted already' });
  const request = jest.spyOn(apiClient.client, 'post');
  const onServer = jest.spyOn(reportService, 'fetchReport');
  const sent = () => request.mock.lastCall![1] as CachedReport;

  beforeEach(() => {
    const { submitQuestionnaire } = QuestionnaireRepository.prototype;
    post.mockImplementation((submission) => submitQuestionnaire.call(questionnaireRepository, submission));
    request.mockReset();
    onServer.mockReset().mockImplementation(async () => ({ ...sent(), status: 'complete' }));
  });
  afterAll(() => [request, onServer].forEach((mock) => mock.mockRestore()));

  test.each([
    ['silence', () => request.mockRejectedValueOnce(silence)],
    ['a 204', () => request.mockResolvedValueOnce(reply(204, ''))],
  ])('after %s it is submitted if the server has it, and not otherwise', async (_, answer) => {
    onServer.mockImplementationOnce(async () => ({ ...sent(), status: 'draft' }));
    answer();
    expect(await submit()).toMatchObject({ state: 'not-posted' });
    expect(onPhone()).toBeDefined();
    answer();
    expect(await submit()).toMatchObject({ state: 'submitted' });
    expect(onPhone()).toBeUndefined();
  });

  test('the end of an audit tells the flags of follow-up questions, too', async () => {
    const red: Question = { type: 'binary', answer: 'red-flag' };
    await correct({ questions: [{ ...question, conditionalQuestion: { conditions: { Yes: [red] } } }, red] });
    request.mockRejectedValueOnce(silence);
    expect(await submit()).toMatchObject({ payoff: { flagCount: { red: 2, yellow: 0, green: 0 } } });
  });

  test('the phone knows later what it sent without the files that it had lost', async () => {
    const date = '2026-03-02';
    const schedule = { ...report.schedule!, siteID: 'shop', scheduledDate: date };
    const details = [{ date, schedules: { allSchedules: [schedule] } }];
    scheduleOfflineRepository.saveActiveSchedule({ startDate: date, endDate: date }, { details });
    onServer.mockRejectedValueOnce(silence);
    request.mockRejectedValueOnce(silence);
    const lost = ground({ gone: /1-2|sign/ });
    expect(await submitReport(lost, 'given-up')).toMatchObject({ state: 'not-posted' });
    await removeIfSubmitted({ ...schedule, firebaseReportID: 'r1' });
    expect(onPhone()).toBeUndefined();
  });

  test.each([
    ['', {}],
    [', also after a check-out without a network', { isPendingUpload: true, datetimeOut: '2026-03-02T09:00:00+07:00' }],
  ])('a refusal of the next press means that the first one has arrived%s', async (_, later) => {
    onServer.mockRejectedValueOnce(silence);
    request.mockRejectedValueOnce(silence).mockResolvedValueOnce(refusal);
    expect(await submit()).toMatchObject({ state: 'not-posted', error: silence });
    const first = sent();
    onServer.mockResolvedValue({ ...first, status: 'complete' });
    await correct(later);
    expect(await submit()).toMatchObject({ state: 'submitted' });
  });

  test.each<[string, Partial<CachedReport>]>([
    ['an answer', { questions: [{ ...question, answer: 'No' }] }],
    ['a signature', { signatures: [{ ...report.signatures![0]!, path: 'shop/r1/again.png' }] }],
    ['an address', { emailTargets: [{ email: 'new@demo.test', enabled: true, setByAdmin: false, status: 'unsent' }] }],
  ])('%s that was entered since never passes for sent, and stays until the person throws it away', async (_, later) => {
    onServer.mockRejectedValueOnce(silence);
    request.mockRejectedValueOnce(silence).mockResolvedValue(refusal);
    await submit();
    const first = sent();
    onServer.mockResolvedValue({ ...first, status: 'complete' });
    await correct(later);
    for (let press = 0; press < 2; press += 1) {
      expect(await submit()).toMatchObject({ state: 'not-posted', error: expect.any(SubmittedBeforeError) });
    }
    expect(onPhone()).toBeDefined();
    await discardChanges(open());
    expect(onPhone()).toBeUndefined();
  });

  test.each([
    ['what another phone has submitted', { signatures: [] }],
    ['what the server says nothing of', { signatures: undefined }],
  ])('%s is not what was signed here', async (_, found) => {
    onServer.mockImplementation(async () => ({ ...sent(), ...found, status: 'complete' }));
    request.mockRejectedValueOnce(silence).mockResolvedValueOnce(refusal);
    expect(await submit()).toMatchObject({ state: 'not-posted', error: silence });
    expect(await submit()).toMatchObject({ state: 'not-posted', error: expect.any(SubmittedBeforeError) });
  });
});

test('a sync sends nothing of a report that was thrown away while its files were on their way', async () => {
  const update = jest.spyOn(questionnaireRepository, 'updateQuestionnaire').mockResolvedValue(undefined);
  const { uploadFiles, ...others } = ground();
  await syncReport({ ...others, uploadFiles });
  expect(update).toHaveBeenCalledTimes(1);
  const throwAway = async (files: ReportFiles) => {
    reportService.removeCache({ firebaseReportID: 'r1' });
    return uploadFiles(files);
  };
  await syncReport({ ...others, uploadFiles: throwAway });
  expect(update).toHaveBeenCalledTimes(1);
});
