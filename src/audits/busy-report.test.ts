import { type OpenReport, openReport } from '@/audits/answering/open-report';
import { type ReportFiles } from '@/audits/attachments/report-files';
import { reportUsecase } from '@/audits/check-in/report-usecase';
import { type CachedReport } from '@/audits/reports/cached-report';
import { type StartCheckInReportParams } from '@/audits/reports/check-in-records';
import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { reportService } from '@/audits/reports/report-service';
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
jest.mock('@/platform/files', () => ({ files: { exists: async () => true, move: async () => undefined } }));

const { client } = apiClient;
const schedule = {
  ...{ scheduleID: 'daily', questionnaireID: 'opening', siteID: 'shop' },
  ...{ scheduledDate: '2026-03-02', scheduleType: 'scheduled' },
} as SiteScheduleDetail;
const offlineID = reportOfflineUseCase.generateOfflineReportID({ schedule });
const blank = ['Floor', 'Shelves'].map((content): Question => ({ type: 'open', content }));

const copyOf = <Value>(value: Value): Value => JSON.parse(JSON.stringify(value));
const pass = (milliseconds: number) => jest.advanceTimersByTimeAsync(milliseconds);
const nameOf = (path: string) => path.split('/').at(-1)!;
const entriesOf = (report: Partial<Report> | undefined) =>
  report?.questions?.map(({ answer = '', photos = [] }) => ({ answer, photos: photos.map(nameOf) }));

/**
 * A person works on one report while requests, uploads and photos take their time, the phone is full now and then, and
 * screens come and go. Gives what is left in the end, on a good line.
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
  const save = ({ questions }: Pick<Report, 'questions'>) =>
    (onServer = { status: 'draft', site: 'shop', questions, datetimeUpdated: new Date().toISOString() });
  jest.spyOn(client, 'post').mockImplementation((_path, body) => {
    const { offlineReport } = copyOf(body as StartCheckInReportParams);
    return answer(() => {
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
  const ensureServerID = async (id: string) =>
    reportOfflineUseCase.isOfflineReport(id) ? (await checkIn()).firebaseReportID! : id;

  await reportService.setCache({ firebaseReportID: offlineID, value: { questions: blank, schedule } as CachedReport });
  let report!: OpenReport;
  const screens: (() => void)[] = [];
  const openScreen = () => {
    report = openReport({ kind: 'single', reportID: choose(offlineID, reportService.getPresentID(offlineID)) })!;
    screens.push(report.hold());
    report.reachBy({ siteID: 'shop', ensureServerID });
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
    const endArrival = of.expectFile({ uri: photo, kind: 'photos', base: 'Q001' });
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
  const left = { form: report.form.getValues(), onPhone, onServer };
  screens.forEach((close) => close());
  await pass(0);
  return { seed, events, entered, left };
}

test('whatever is under way while a person works on a report, form, phone and server have all of it in the end', async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  connectivityStateRepository.setEnabledOfflineMode(false);
  for (let seed = 1; seed <= 100; seed += 1) {
    jest.setSystemTime(new Date('2026-03-02T04:00:00Z'));
    storage.clear();
    lastSignedInUser.set('ana');
    authStateRepository.setStatus('authenticated');
    const { entered, left, ...run } = await work(seed * 7919);
    const { form, onPhone, onServer } = left;
    expect({ ...run, copies: [form, onPhone, onServer].map(entriesOf) }).toEqual({
      ...run,
      copies: [entered, entered, entered],
    });
  }
});
