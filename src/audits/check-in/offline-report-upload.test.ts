import { type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { scheduleOfflineRepository } from '@/audits/schedules/schedule-offline-repository';
import { type Question } from '@/domain/question';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { files } from '@/platform/files';
import apiClient from '@/services/api/api-client';
import { type ApiResponse } from '@/services/api/http-client';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';

import { getSettledID } from './offline-report-upload';
import { reportUsecase } from './report-usecase';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/files', () => ({ files: { exists: jest.fn(), move: jest.fn() } }));

const { client } = apiClient;
const accepted = (data: unknown) => ({ ok: true, problem: null, status: 200, data: { data } }) as ApiResponse<never>;
const schedule = {
  scheduleID: 'daily',
  questionnaireID: 'opening',
  siteID: 'shop',
  scheduledDate: '2026-03-02',
  scheduleType: 'scheduled',
} as SiteScheduleDetail;
const offlineID = reportOfflineUseCase.generateOfflineReportID({ schedule });
const serverReport = {
  questions: [],
  auditor: 'ana',
  site: 'shop',
  status: 'draft',
  datetimeUpdated: '2026-03-02T05:00:00Z',
};
const coordinates = { latitude: 1, longitude: 2 };

const onPhone = (firebaseReportID: string) => reportService.getCache({ firebaseReportID });
const photo = (reportID: string, name: string) => `shop/${reportID}/${name}.jpg`;
const questionsWith = (reportID: string, answer: string): Question[] => [
  {
    type: 'binary',
    answer,
    photos: [photo(reportID, 'a'), `report/demo/shop/photo/${offlineID}/stored.jpg`],
    conditionalQuestion: { conditions: { no: [{ type: 'open', photos: [photo(reportID, 'b')] }] } },
  },
];
const type = (answer: string) =>
  reportService.updateCache({ firebaseReportID: offlineID, value: { questions: questionsWith(offlineID, answer) } });
const upload = () =>
  reportUsecase.startCheckInReport({
    schedule,
    startCheckInReportParams: {
      coordinates: { latitude: 9, longitude: 9 },
      deviceTimeIn: 'now',
    } as StartCheckInReportParams,
  });

let onDisk: Set<string>;
let post: jest.SpyInstance;
let put: jest.SpyInstance;

beforeEach(async () => {
  jest.restoreAllMocks();
  storage.clear();
  lastSignedInUser.set('ana');
  onDisk = new Set([photo(offlineID, 'a'), photo(offlineID, 'b')]);
  jest.mocked(files.exists).mockImplementation(async (path) => onDisk.has(path));
  jest.mocked(files.move).mockImplementation(async (from, to) => {
    if (!onDisk.delete(from)) throw new Error(`No such file: ${from}`);
    onDisk.add(to);
  });
  post = jest
    .spyOn(client, 'post')
    .mockResolvedValue(accepted({ firebaseReportID: 'one_report', report: serverReport }));
  put = jest
    .spyOn(client, 'put')
    .mockImplementation(async (_, body) => accepted({ ...serverReport, ...(body as object) }));
  const value = {
    questions: questionsWith(offlineID, 'yes'),
    phoneTimes: { enteredAt: '2026-03-02T04:00:00Z' },
    schedule,
    coordinates,
    datetimeIn: 'then',
    auditor: 'some-user-id',
    signatures: [],
  };
  await reportService.setCache({ firebaseReportID: offlineID, value });
});

test('a report that was begun offline reaches the server with its files, under the id that it has there', async () => {
  expect(await upload()).toMatchObject({ firebaseReportID: 'one_report', reportID: offlineID, siteID: 'shop' });
  expect(post.mock.lastCall![1]).toMatchObject({
    onlyCreateReport: true,
    deviceTimeIn: 'then',
    coordinates,
    offlineReport: { questions: questionsWith(offlineID, 'yes') },
  });
  expect(put.mock.lastCall![0]).toBe('/v1.0/reports/app/lite/shop/one_report/update');
  expect(put.mock.lastCall![1]).toMatchObject({
    auditor: 'ana',
    status: 'in-progress',
    questions: questionsWith('one_report', 'yes'),
  });
  expect(put.mock.lastCall![1]).not.toHaveProperty('signatures');
  expect([...onDisk]).toEqual([photo('one_report', 'a'), photo('one_report', 'b')]);
  expect(onPhone(offlineID)).toBeUndefined();
  expect(onPhone('one_report')).toMatchObject({
    auditor: 'ana',
    questions: questionsWith('one_report', 'yes'),
    schedule: { firebaseReportID: 'one_report' },
  });
});

test('who wants to delete a report during its upload gets the id that it has then', async () => {
  let settledID;
  put.mockImplementation(async () => {
    settledID = getSettledID(offlineID);
    return accepted(serverReport);
  });
  await upload();
  expect(await settledID).toBe('one_report');
});

test('what is typed meanwhile stays, also by a form that still has the old id and the old paths', async () => {
  put.mockImplementation(async (_, body) => {
    await type('typed meanwhile');
    return accepted({ ...serverReport, ...(body as object) });
  });
  await upload();
  expect(onPhone('one_report')!.questions).toEqual(questionsWith('one_report', 'typed meanwhile'));
  await type('typed later');
  expect(onPhone('one_report')!.questions).toEqual(questionsWith('one_report', 'typed later'));
  expect(reportService.getPresentID(offlineID)).toBe('one_report');
});

test('an audit that is signed and checked out meanwhile stays so', async () => {
  const entered = {
    signatures: [{ name: 'Ana', position: '', path: photo('one_report', 'sign'), isSigned: true as const }],
    selfieSignatures: [{ title: 'At the door', path: photo('one_report', 'selfie') }],
    emailTargets: [{ email: 'ana@demo.test', enabled: true, setByAdmin: false, status: 'unsent' as const }],
    datetimeOut: '2026-03-02T12:00:00+07:00',
    isPendingUpload: true,
  };
  put.mockImplementation(async () => {
    await reportService.updateCache({ firebaseReportID: offlineID, value: entered });
    const blank = { signatures: [], selfieSignatures: [], emailTargets: [], datetimeOut: '', isPendingUpload: false };
    return accepted({ ...serverReport, ...blank });
  });
  await upload();
  expect(onPhone('one_report')).toMatchObject(entered);
});

test.each([
  ['Network connection failed', () => put.mockRejectedValueOnce(new Error('Network connection failed'))],
  ['Failed to update server report', () => put.mockResolvedValueOnce(accepted(undefined))],
])('a break after the files moved loses nothing, and another try ends it: %s', async (reason, breakOff) => {
  breakOff();
  await expect(upload()).rejects.toThrow(reason);
  expect(onPhone(offlineID)!.questions).toEqual(questionsWith('one_report', 'yes'));
  await upload();
  expect(onPhone('one_report')!.questions).toEqual(questionsWith('one_report', 'yes'));
});

test('a file that can not be moved keeps its path', async () => {
  jest.mocked(files.move).mockRejectedValueOnce(new Error('Busy'));
  await upload();
  const [{ photos, conditionalQuestion }] = onPhone('one_report')!.questions as [Question];
  const paths = [photos![0], conditionalQuestion!.conditions.no![0]!.photos![0]];
  expect(paths.every((path) => onDisk.has(path!))).toBe(true);
});

test('two screens that ask at the same time get one report', async () => {
  const [one, other] = await Promise.all([upload(), upload()]);
  expect(one).toBe(other);
  expect(post).toHaveBeenCalledTimes(1);
});

test('when the network goes again, the row of the list still leads to the report', async () => {
  const day = { startDate: schedule.scheduledDate, endDate: schedule.scheduledDate };
  const details = [{ date: schedule.scheduledDate, schedules: { allSchedules: [schedule] } }];
  scheduleOfflineRepository.saveActiveSchedule(day, { details });
  await upload();
  const begun = { firebaseReportID: 'one_report', status: 'in-progress' };
  expect(scheduleOfflineRepository.getActiveSchedule(day)).toMatchObject([begun]);

  // A list that was on its way meanwhile knows nothing of it.
  scheduleOfflineRepository.saveActiveSchedule(day, { details });
  const startCheckInReportParams = { coordinates } as StartCheckInReportParams;
  const organization = { geoPrecision: 'low' };
  const row = { ...schedule, siteCoordinates: coordinates };
  const again = { schedule: row, startCheckInReportParams, organization, isOfflineMode: true };
  expect(await reportUsecase.startCheckInReport(again)).toMatchObject({
    firebaseReportID: 'one_report',
    report: { questions: questionsWith('one_report', 'yes') },
  });
  expect(scheduleOfflineRepository.getActiveSchedule(day)).toMatchObject([begun]);
});

test("a report in which nothing was entered doesn't wipe the answers that the server has", async () => {
  reportService.removeCache({ firebaseReportID: offlineID });
  await reportService.setCache({
    firebaseReportID: offlineID,
    value: { questions: questionsWith(offlineID, ''), schedule },
  });
  const answerElsewhere = (answer: string) => {
    const report = { ...serverReport, questions: [{ type: 'open', answer }] };
    post.mockResolvedValue(accepted({ firebaseReportID: 'one_report', report }));
    return report.questions;
  };
  answerElsewhere('from another phone');
  put.mockRejectedValueOnce(new Error('Network connection failed'));
  await expect(upload()).rejects.toThrow();
  const questions = answerElsewhere('later, from there');
  await upload();
  expect(put.mock.lastCall![1].questions).toEqual(questions);
  expect(onPhone('one_report')!.questions).toEqual(questions);
});

test('a row whose offline report is gone is refused', async () => {
  reportService.removeCache({ firebaseReportID: offlineID });
  const row = { ...schedule, firebaseReportID: offlineID };
  const started = reportUsecase.startCheckInReport({ schedule: row, startCheckInReportParams: {} as never });
  await expect(started).rejects.toThrow('Failed to get offline report');
});
