import { userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { BackHandler, Text } from 'react-native';

import { listMissingFiles } from '@/audits/attachments/missing-files';
import { UploadReportAttachmentsUsecase } from '@/audits/attachments/upload-report-attachments';
import { reportUsecase } from '@/audits/check-in/report-usecase';
import { type CachedReport } from '@/audits/reports/cached-report';
import { questionnaireRepository } from '@/audits/reports/questionnaire-repository';
import { reportService } from '@/audits/reports/report-service';
import { type SiteScheduleDetail } from '@/domain/schedule';
import { ReportProvider, useReportOfScreen } from '@/features/questionnaire/report-provider';
import { AttachmentErrorSheet } from '@/features/review/missing-files-sheet';
import { signatureResultAtom } from '@/features/review/signature-result';
import { useNetworkState } from '@/platform/network-state';
import { RefusalError } from '@/services/api/refusal-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { envConfig } from '@/services/env-config';
import { handOverCapture } from '@/services/files/capture-result';
import { processFile } from '@/services/files/local-files';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';
import { color } from '@/ui';

import { PayoffScreen } from './payoff-screen';
import { QuestionnaireSummaryScreen } from './questionnaire-summary-screen';
import { useOpenMissingFile } from './use-open-missing-file';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/services/files/cloud-storage', () => ({}));
jest.mock('@/platform/files', () => ({
  files: {
    exists: async () => false,
    discard: () => undefined,
    remove: async () => undefined,
    uri: (p: string) => p,
    findObstacle: async () => undefined,
  },
}));
jest.mock('@/services/files/local-files', () => ({
  ...jest.requireActual('@/services/files/local-files'),
  processFile: jest.fn(),
}));

const Layout = () => (
  <AppFrame>
    <Stack />
  </AppFrame>
);
function MissingFiles() {
  const openMissingFile = useOpenMissingFile();
  return (
    <AttachmentErrorSheet
      isOpen
      entries={listMissingFiles(onPhone()!)}
      onGoTo={openMissingFile}
      onClose={() => undefined}
    />
  );
}
function Questions() {
  const opened = useReportOfScreen();
  return (
    opened && (
      <ReportProvider report={opened}>
        <MissingFiles />
      </ReportProvider>
    )
  );
}
const routes = {
  _layout: Layout,
  'questionnaire/index': Questions,
  'home/schedule': () => <Text>Schedules</Text>,
  'questionnaire/summary': QuestionnaireSummaryScreen,
  'questionnaire/payoff': PayoffScreen,
};

const upload = jest.spyOn(UploadReportAttachmentsUsecase.prototype, 'upload');
const post = jest.spyOn(questionnaireRepository, 'submitQuestionnaire');
const allUploaded = { stored: new Map(), failed: [] };

const wait = (ms = 100) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string | RegExp) => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getAllByRole('button', { name }).at(-1)!);
  await wait();
};
const submit = async () => {
  await press('Submit');
  await press('Yes');
};
const onPhone = () => reportService.getCache({ firebaseReportID: 'one' });
const change = (value: Partial<CachedReport>) =>
  act(() => reportService.updateCache({ firebaseReportID: 'one', value }));

const signature = { name: 'Ana', position: 'Cook', path: 'report/org/shop/signatures/one/a.png', isSigned: true };
const report: CachedReport = {
  questions: [{ type: 'binary', answer: 'green-flag', content: 'Is it clean?' }],
  signatures: [signature, { ...signature, name: 'Budi' }],
  schedule: { scheduleType: 'adhoc', siteTimezone: 'Asia/Jakarta' } as SiteScheduleDetail,
};

const address = '/questionnaire/summary?siteID=shop&firebaseReportID=one';

async function open(more: Partial<CachedReport> = {}) {
  await reportService.setCache({ firebaseReportID: 'one', value: { ...report, ...more } });
  const app = renderRouter(routes, { initialUrl: '/home/schedule' });
  await wait();
  act(() => router.push(address));
  await wait();
  return app;
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  storage.clear();
  queryClient.clear();
  lastSignedInUser.set('ana');
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  authStateRepository.setStatus('authenticated');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', organizationID: 'demo' });
  connectivityStateRepository.setEnabledOfflineMode(false);
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  upload.mockReset().mockResolvedValue(allUploaded);
  post.mockReset().mockResolvedValue({});
  jest.spyOn(reportUsecase, 'checkNewVersionOfQuestionnaire').mockResolvedValue({ latestQuestionnaire: true });
});

test('an incomplete report says what is missing, and can be submitted once it is there', async () => {
  const app = await open({ signatures: [signature, { ...signature, name: '', path: '' }] });
  const marked = { borderTopColor: color.indicatorred };
  const emptySlot = screen.getByLabelText(/^Tap to sign/);
  expect(emptySlot).not.toHaveStyle(marked);
  await press('Submit');
  expect(screen.getByText('Please add your signature')).toBeOnTheScreen();
  expect(screen.queryByText('Report Submission')).toBeNull();
  expect(emptySlot).toHaveStyle(marked);

  jest.mocked(processFile).mockResolvedValue('shop/one/new.png');
  const result = {
    requester: address,
    index: 1,
    path: 'sig-test/1/testsignature.png',
    name: 'Cici',
    position: 'Cook',
    isSigned: true,
  } as const;
  act(() => rootStateStore.set(signatureResultAtom, result));
  await wait();
  expect(onPhone()!.signatures![1]).toEqual({
    name: 'Cici',
    position: 'Cook',
    path: 'shop/one/new.png',
    isSigned: true,
  });

  post.mockResolvedValue({ siteName: '100% Café %20', duration: '2 hours' });
  await submit();
  expect(app.getPathname()).toBe('/questionnaire/payoff');
  expect(screen.getByText('100% Café %20')).toBeOnTheScreen();
  expect(screen.getAllByText('00')).toHaveLength(3);
  await press('Got It!');
  // What lies beneath would take the second press of a double press.
  expect(app.getPathname()).toBe('/questionnaire/payoff');
  await wait(300);
  expect(app.getPathname()).toBe('/home/schedule');
});

test('an incomplete report that waits for the network says what is missing before it is brought to the server', async () => {
  const update = jest.spyOn(questionnaireRepository, 'updateQuestionnaire').mockResolvedValue(undefined);
  await open({ isPendingUpload: true, signatures: [signature, { ...signature, path: '' }] });
  await press('Sync with Server');
  expect(screen.getByText('Please add your signature')).toBeOnTheScreen();
  expect(update).not.toHaveBeenCalled();

  await change({ signatures: [signature, signature] });
  await press('Sync with Server');
  expect(update).toHaveBeenCalledTimes(1);
  expect(screen.getByRole('button', { name: 'Submit' })).toBeOnTheScreen();
});

test('nobody reads that a report was submitted without a submission behind it', async () => {
  const address = `/questionnaire/payoff?data=${encodeURIComponent('{"siteName":{},"flagCount":{"red":[]}}')}`;
  const app = renderRouter(routes, { initialUrl: address });
  await wait();
  expect(app.getPathname()).toBe('/home/schedule');
});

test.each([
  ['has left the audit', '/home/schedule', '/home/schedule'],
  ['answers another audit', '/questionnaire?firebaseReportID=other', '/questionnaire'],
  ['is still in the audit', '/questionnaire?firebaseReportID=one', '/questionnaire/payoff'],
])('who %s when the submission ends is at %s, and then at %s', async (_, address, end) => {
  let accept = (_payoff: Record<string, unknown>) => {};
  post.mockReturnValue(new Promise((resolve) => (accept = resolve)));
  const app = await open({ questionnaireName: 'Opening Check', siteName: 'Kota Tua' });
  await submit();
  act(() => router.dismissTo(address as never));
  await wait();
  accept({});
  await wait();
  expect(app.getPathname()).toBe(end);
  expect(screen.queryAllByText('Opening Check, Kota Tua')).toHaveLength(end.endsWith('payoff') ? 0 : 1);
});

test('the progress of a submission lies over the review of its own report only', async () => {
  let accept = (_payoff: Record<string, unknown>) => {};
  post.mockReturnValue(new Promise((resolve) => (accept = resolve)));
  await open();
  await submit();
  expect(screen.getByText('Progress')).toBeOnTheScreen();

  await reportService.setCache({ firebaseReportID: 'two', value: report });
  act(() => router.dismissTo('/home/schedule'));
  act(() => router.push('/questionnaire/summary?siteID=shop&firebaseReportID=two'));
  await wait();
  expect(screen.queryByText('Progress')).toBeNull();
  expect(screen.getByRole('button', { name: 'Submit' })).toBeDisabled();
  expect(screen.getByText(/^Another report is being submitted/)).toBeOnTheScreen();

  act(() => router.dismissTo('/home/schedule'));
  act(() => router.push(address));
  await wait();
  expect(screen.getByText('Progress')).toBeOnTheScreen();
  accept({});
  await wait();
  expect(screen.queryByText('Progress')).toBeNull();
});

test('a report that was not accepted can be tried again, or later', async () => {
  post.mockRejectedValue(new Error('Being rebuilt'));
  const app = await open();
  queryClient.setQueryData(['schedules'], {});
  await submit();
  // It may have arrived.
  expect(queryClient.getQueryState(['schedules'])!.isInvalidated).toBe(true);
  expect(screen.getByText('Our server encountered a problem. Please try again later.')).toBeOnTheScreen();
  await press('Retry');
  expect(post).toHaveBeenCalledTimes(2);
  act(() => connectivityStateRepository.setEnabledOfflineMode(true));
  expect(screen.getByText(/safely stored on this device/)).toBeOnTheScreen();
  expect(screen.queryByRole('button', { name: 'Retry' })).toBeNull();
  await press('OK');
  expect(onPhone()).toBeDefined();

  act(() => connectivityStateRepository.setEnabledOfflineMode(false));
  post.mockResolvedValue({});
  await submit();
  expect(app.getPathname()).toBe('/questionnaire/payoff');
});

test('changes that came after the submission can be thrown away, and nobody is told to try again', async () => {
  post.mockRejectedValue(new RefusalError('This report has been submitted already'));
  jest.spyOn(reportService, 'fetchReport').mockResolvedValueOnce({ ...report, status: 'complete' });
  const app = await open();
  await submit();
  expect(screen.getByText(/^This report had been submitted before/)).toBeOnTheScreen();
  expect(screen.queryByRole('button', { name: 'Retry' })).toBeNull();
  await press('Discard Changes');
  expect(app.getPathname()).toBe('/home/schedule');
  expect(onPhone()).toBeUndefined();
});

test('a report that gets its place on the server on the way is still the same submission', async () => {
  let fail = () => {};
  upload.mockImplementation(async () => {
    await reportService.changeID('one', 'from_server');
    return allUploaded;
  });
  post.mockReturnValue(new Promise((_, reject) => (fail = () => reject(new Error('Being rebuilt')))));
  await open();
  await submit();
  expect(screen.getByText('Progress')).toBeOnTheScreen();
  expect(screen.queryByText(/^Another report is being submitted/)).toBeNull();
  fail();
  await wait();
  expect(screen.getByText('Our server encountered a problem. Please try again later.')).toBeOnTheScreen();
});

test('with a failed file the person decides; a failed signature must get through', async () => {
  const path = 'shop/one/photo.jpg';
  const photo = { kind: 'photos', path, position: 0, questionIndex: 0 } as const;
  upload.mockResolvedValue({ stored: new Map(), failed: [{ file: photo, isGone: false }] });
  const app = await open({ questions: [{ ...report.questions[0]!, photos: [path] }] });
  await submit();
  expect(screen.getByText('Attachment Upload Failed')).toBeOnTheScreen();
  expect(post).not.toHaveBeenCalled();

  upload.mockResolvedValue({ stored: new Map(), failed: [{ file: { ...photo, kind: 'signatures' }, isGone: false }] });
  await press('Retry');
  expect(screen.getByText('Sorry, failed to upload signature. Please try again.')).toBeOnTheScreen();

  upload.mockResolvedValue({ stored: new Map(), failed: [{ file: photo, isGone: false }] });
  await submit();
  await press('Yes');
  expect(post.mock.lastCall![0].payload).toMatchObject({ questions: [{ photos: [] }] });
  expect(app.getPathname()).toBe('/questionnaire/payoff');
});

test('files that were given up need no second question', async () => {
  const checked = jest.replaceProperty(envConfig, 'prevalidatedOrganizations', ['demo']);
  const file = { kind: 'photos', path: 'shop/one/gone.jpg', position: 0, questionIndex: 0 } as const;
  upload.mockResolvedValue({ stored: new Map(), failed: [{ file, isGone: true }] });
  const app = await open({ questions: [{ ...report.questions[0]!, photos: [file.path] }] });
  await submit();
  expect(screen.getByText('Issue with Attachments')).toBeOnTheScreen();
  post.mockRejectedValueOnce(new Error('Being rebuilt'));
  await press('Submit');
  await press('Retry');
  expect(app.getPathname()).toBe('/questionnaire/payoff');
  checked.restore();
});

test("a selfie that can't be stored leaves the old one, and says so", async () => {
  await open({ selfieSignatures: [{ title: 'At the door', path: 'shop/one/old.jpg' }] });
  jest.mocked(processFile).mockRejectedValueOnce(new Error('No room'));
  const capture = { kind: 'photo', uri: 'new.jpg', capturedAt: '' } as const;
  act(() => handOverCapture(address, capture));
  await wait();
  expect(screen.getByText('Your last change could not be stored')).toBeOnTheScreen();
  expect(onPhone()!.selfieSignatures![0]!.path).toBe('shop/one/old.jpg');

  jest.mocked(processFile).mockResolvedValueOnce('shop/one/new.jpg');
  act(() => handOverCapture(address, capture));
  await wait();
  expect(onPhone()!.selfieSignatures).toEqual([{ title: 'At the door', path: 'shop/one/new.jpg' }]);
});

test('a submission waits for a new selfie that is still being stored', async () => {
  await open({ selfieSignatures: [{ title: 'At the door', path: 'report/old.jpg' }] });
  let store = (_path: string) => {};
  jest.mocked(processFile).mockReturnValue(new Promise((resolve) => (store = resolve)));
  act(() => handOverCapture(address, { kind: 'photo', uri: 'blob:1', capturedAt: '' }));
  await submit();
  store('report/new.jpg');
  await wait();
  const { payload } = post.mock.lastCall![0];
  expect(payload).toMatchObject({ selfieSignatures: [{ path: 'report/new.jpg' }] });
});

test('a photo that is in its place only now counts', async () => {
  await open();
  expect(screen.getByText('Total Attachments 0')).toBeOnTheScreen();
  await change({ questions: [{ ...report.questions[0]!, photos: ['shop/one/late.jpg'] }] });
  expect(screen.getByText('Total Attachments 1')).toBeOnTheScreen();
  expect(screen.getByLabelText('Image: 1')).toBeOnTheScreen();
});

test('without a network a report is checked out, and waits', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  const app = await open();
  await change({ schedule: {} as SiteScheduleDetail });
  await press('Check Out');
  expect(screen.getByText(/This site has no time zone/)).toBeOnTheScreen();
  expect(screen.queryByText('Report Successfully Saved')).toBeNull();
  await change({ schedule: report.schedule });
  const listen = jest.spyOn(BackHandler, 'addEventListener');
  await press('Check Out');
  expect(screen.getByText('Report Successfully Saved')).toBeOnTheScreen();
  expect(onPhone()).toMatchObject({ isPendingUpload: true, datetimeOut: expect.stringContaining('2026-03-02T') });
  // Android's back button closes the dialog.
  act(() => void listen.mock.lastCall![1](undefined as never));
  await wait();
  expect(app.getPathname()).toBe('/home/schedule');
});

test('a missing signature is found from the questions and on the summary itself', async () => {
  const app = await open();
  await change({ missingFiles: ['gone'], signatures: [signature, { ...signature, path: 'shop/one/gone.png' }] });
  await press('View Details');
  await press('Go To Signature');
  expect(app.getPathname()).toBe('/questionnaire/summary');
  act(() => router.back());
  await wait();
  expect(app.getPathname()).toBe('/home/schedule');

  act(() => router.push('/questionnaire?siteID=shop&firebaseReportID=one'));
  await wait();
  await press('Go To Signature');
  expect(app.getPathname()).toBe('/questionnaire/summary');
});
