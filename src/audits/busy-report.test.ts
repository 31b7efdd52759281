import { type OpenReport, openReport } from '@/audits/answering/open-report';
import { type ReportFiles } from '@/audits/attachments/report-files';
import { reportUsecase } from '@/audits/check-in/report-usecase';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
import { submitReport } from '@/audits/submission/submit-report';
import { type Question } from '@/domain/question';
import { type Report } from '@/domain/report';
import { type SiteScheduleDetail } from '@/domain/schedule';
import apiClient from '@/services/api/api-client';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { storage } from '@/services/stores/storage';
import { makeChoice } from '@/testing/make-choice';

jest.mock('@/platform/secure-store');
jest.mock('@/services/files/cloud-storage', () => ({}));
jest.mock('@/platform/files', () => ({ files: { exists: async () => true, move: async () => undefined } }));

const { client } = apiClient;
const schedule = {
  scheduleID: 'daily',
  questionnaireID: 'opening',
  siteID: 'shop',
  scheduledDate: '2026-03-02',
  scheduleType: 'scheduled',
} as SiteScheduleDetail;
const coordinates = { latitude: -6.2, longitude: 106.8 };
const offlineID = reportOfflineUseCase.generateOfflineReportID({ schedule });
const blank = ['Floor', 'Shelves'].map((content): Question => ({ type: 'open', content }));

const copyOf = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value));
const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
const nameOf = (path: string) => path.split('/').at(-1)!;
const entriesOf = (report: Partial<Report> | undefined) =>
  report?.questions?.map(({ answer = '', photos = [] }) => ({ answer, photos: photos.map(nameOf) }));

/**
 * A person works on one report while requests, uploads and photos take their time, the phone is full now and then, and
 * screens come and go. Then the line is good, and the report is submitted, though its person still enters something.
 */
async function work(seed: number) {
  const choose = makeChoice(seed);
  const wait = (...times: number[]) => new Promise((resolve) => setTimeout(resolve, choose(...times)));
  const events: string[] = [];
  const entered = blank.map(() => ({ answer: '', photos: [] as string[] }));
  let onServer: Partial<Report> | undefined;
  let isLineGood = false;
  let isPhoneFull = false;
  let count = 0;

  const answer = async (handle: () => unknown) => {
    await wait(20, 400, 3_000);
    const fate = isLineGood ? 'arrives' : choose('arrives', 'arrives', 'is lost', 'loses its reply');
    events.push(`a request ${fate}`);
    const data = fate === 'is lost' ? undefined : copyOf(handle());
    await wait(20, 400, 3_000);
    if (fate !== 'arrives') throw new Error('Network connection failed');
    return { ok: true, problem: null, status: 200, data: { data } } as never;
  };
  const save = ({ questions }: Pick<Report, 'questions'>, status = 'draft') =>
    (onServer = { status, site: 'shop', questions, datetimeUpdated: new Date().toISOString() });
  jest.spyOn(client, 'post').mockImplementation((path, body) => {
    const { offlineReport, ...sent } = copyOf(body as StartCheckInReportParams & Report);
    return answer(() => {
      if (path.endsWith('/submit')) return save(sent, 'complete');
      const report = onServer ?? save({ questions: offlineReport?.questions ?? blank });
      return { firebaseReportID: 'from_server', siteID: 'shop', report };
    });
  });
  jest.spyOn(client, 'put').mockImplementation((_path, body) => {
    const sent = copyOf(body as Report);
    return answer(() => save(sent));
  });
  const set = storage.set.bind(storage);
  const setting = jest.spyOn(storage, 'set').mockImplementation((key, value) => {
    if (isPhoneFull) throw new Error('No room');
    set(key, value);
  });

  const checkIn = () => {
    const firebaseReportID = reportService.getPresentID(offlineID);
    const startCheckInReportParams = { type: 'scheduled' } as StartCheckInReportParams;
    return reportUsecase.startCheckInReport({ schedule: { ...schedule, firebaseReportID }, startCheckInReportParams });
  };

  await reportService.setCache({
    firebaseReportID: offlineID,
    value: { questions: blank, schedule, coordinates } as CachedReport,
  });
  let report!: OpenReport;
  const screens: (() => void)[] = [];
  const openScreen = () => {
    report = openReport({ kind: 'single', reportID: choose(offlineID, reportService.getPresentID(offlineID)) })!;
    screens.push(report.hold());
  };
  const closeScreen = () => screens.shift()?.();
  const leave = () => {
    screens.splice(0).forEach((close) => close());
    return report.send();
  };
  const signOutAndIn = () => {
    authStateRepository.setStatus('unauthenticated');
    screens.splice(0).forEach((close) => close());
    authStateRepository.setStatus('authenticated');
  };
  const fillOrFreePhone = () => void (isPhoneFull = !isPhoneFull);

  const type = () => {
    const position = choose(0, 1);
    entered[position]!.answer = `${(count += 1)}`;
    report.form.setValue(['questions', position, 'answer'], `${count}`);
  };
  const changePhotos = (of: OpenReport, position: number, change: (photos: string[]) => string[]) => {
    entered[position]!.photos = change(entered[position]!.photos).map(nameOf);
    const path = ['questions', position, 'photos'];
    of.form.setValue(path, change(of.form.getValue<string[]>(path) ?? []));
    return of.keep();
  };
  const takePhoto = async () => {
    const [of, position] = [report, choose(0, 1)];
    const photo = `shop/${of.id}/${seed}-${(count += 1)}.jpg`;
    const endArrival = of.files.expectFile({ uri: photo, kind: 'photos' });
    await wait(5, 300, 5_000);
    void changePhotos(of, position, (photos) => [...photos, photo]);
    endArrival();
  };
  const deletePhoto = () => changePhotos(report, choose(0, 1), (photos) => photos.slice(1));

  const upload = async ({ questions = [] }: ReportFiles) => {
    const photos = questions.flatMap((question) => question.photos ?? []).filter((path) => !path.startsWith('report/'));
    await wait(20, 900, 9_000);
    const arrived = photos.filter(() => isLineGood || choose(true, false));
    return { stored: new Map(arrived.map((path) => [path, `report/${path}`])), failed: [] };
  };
  const send = () => report.send();
  const sync = () =>
    report.during(async () => {
      await report.getServerID();
      await report.upload({ questions: report.form.getValues().questions }, upload);
      await report.send();
    });

  const ofPerson = [type, type, type, takePhoto, deletePhoto, send, sync, checkIn];
  for (let step = 0; step < 30; step += 1) {
    if (screens.length === 0) openScreen();
    const act = choose<() => unknown>(...ofPerson, openScreen, closeScreen, leave, signOutAndIn, fillOrFreePhone);
    events.push(act.name);
    // Nobody waits for the end of it.
    void (async () => act())().catch(() => undefined);
    await pass(choose(0, 10, 600, 4_000));
  }
  [isLineGood, isPhoneFull] = [true, false];
  if (screens.length === 0) openScreen();
  await pass(60_000);
  void sync();
  await pass(60_000);
  setting.mockRestore();
  const onPhone = JSON.parse(storage.getString('questionnaires/ana/from_server') ?? '{}') as Report;
  const copies = copyOf([report.form.getValues(), onPhone, onServer].map(entriesOf));
  const expected = copyOf([entered, entered, entered]);

  const submission = submitReport({ report, uploadFiles: upload }, 'asked-about');
  for (const act of [type, takePhoto, type]) {
    await pass(choose(10, 600, 4_000));
    // The submission may have ended by now.
    if (report.isOnPhone()) void act();
  }
  await pass(60_000);
  const { state } = await submission;
  screens.forEach((close) => close());
  await pass(0);
  return {
    found: { seed, events, copies, state, submitted: entriesOf(onServer), isOnPhone: report.isOnPhone() },
    expected: { seed, events, copies: expected, state: 'submitted', submitted: entered, isOnPhone: false },
  };
}

test('whatever is under way while a person works on a report, form, phone and server have all of it, once', async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  connectivityStateRepository.setEnabledOfflineMode(false);
  for (let seed = 1; seed <= 100; seed += 1) {
    jest.setSystemTime(new Date('2026-03-02T04:00:00Z'));
    storage.clear();
    lastSignedInUser.set('ana');
    authStateRepository.setStatus('authenticated');
    const { found, expected } = await work(seed * 7919);
    expect(found).toEqual(expected);
  }
});
