import { QueryClientProvider } from '@tanstack/react-query';
import { fireEvent, userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { Text } from 'react-native';

import { openReport } from '@/audits/answering/open-report';
import { activeTabAtom, showRequiredQuestionsOnlyAtom } from '@/audits/answering/questionnaire-state';
import { type ReportFile } from '@/audits/attachments/report-files';
import { type UploadResult, UploadReportAttachmentsUsecase } from '@/audits/attachments/upload-report-attachments';
import { reportUsecase } from '@/audits/check-in/report-usecase';
import { questionnaireRepository } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { reportService } from '@/audits/reports/report-service';
import { teamReportQueryKeys } from '@/audits/team/team-query-keys';
import { teamRepository } from '@/audits/team/team-repository';
import { freeSection } from '@/audits/team/testing';
import { type Question } from '@/domain/question';
import { type Report } from '@/domain/report';
import { I18nProvider } from '@/i18n/i18n-context';
import { announce } from '@/platform/announce';
import { useNetworkState } from '@/platform/network-state';
import { NoAnswerError } from '@/services/api/no-answer-error';
import { RefusalError } from '@/services/api/refusal-error';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { organizationPrioritiesQueryKey } from '@/services/issue-settings/organization-priorities';
import { onMutationFailure } from '@/services/query/mutation-failure';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { RootStoreProvider, rootStateStore } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';
import { userQueryKey } from '@/services/users/user-query-key';
import { PortalProvider, UiKitProvider } from '@/ui';
import { ToastProvider } from '@/ui/toast-state';
import { CustomToast, ToastViewport } from '@/ui/toaster';

import { QuestionnaireScreen } from './questionnaire-screen';
import { ReportProvider, useReportOfScreen } from './report-provider';
import { useOpenQuestion } from './use-open-question';

jest.mock('@/platform/announce', () => ({ announce: jest.fn() }));
jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');
jest.mock('@/services/files/cloud-storage', () => ({}));
jest.mock('@/features/questionnaire/attachments/questionnaire-attachments', () => ({
  QuestionnaireAttachments: () => null,
}));

function ToSecondQuestion() {
  const openQuestion = useOpenQuestion();
  return <Text onPress={() => openQuestion(1)}>Go to question 2</Text>;
}
const Overview = () => (
  <ReportProvider report={useReportOfScreen()!}>
    <ToSecondQuestion />
  </ReportProvider>
);

const Layout = () => (
  <UiKitProvider>
    <QueryClientProvider client={queryClient}>
      <RootStoreProvider>
        <I18nProvider>
          <ToastProvider>
            <PortalProvider shouldAddRootHost>
              <Stack />
              <CustomToast />
              <ToastViewport />
            </PortalProvider>
          </ToastProvider>
        </I18nProvider>
      </RootStoreProvider>
    </QueryClientProvider>
  </UiKitProvider>
);
const routes = {
  _layout: Layout,
  'home/schedule': () => <Text>Schedules</Text>,
  'questionnaire/index': QuestionnaireScreen,
  'questionnaire/overview': Overview,
  'questionnaire/summary': () => <Text>Summary</Text>,
  'questionnaire/team-lobby': () => <Text>Lobby</Text>,
};

const update = jest.spyOn(questionnaireUsecase, 'updateQuestionnaire');
const upload = jest.spyOn(UploadReportAttachmentsUsecase.prototype, 'upload');
const fetchReport = jest.spyOn(questionnaireUsecase, 'getQuestionnaire');
const checkVersion = jest.spyOn(reportUsecase, 'checkNewVersionOfQuestionnaire');

const wait = (ms = 100) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string) => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getAllByRole('button', { name }).at(-1)!);
  await wait();
};
const field = (name: string) => screen.getAllByLabelText(name).at(-1)!;
const onPhone = (firebaseReportID = 'one') => reportService.getCache({ firebaseReportID })!;

const name: Question = { type: 'open', content: 'Your name', comment: '' };
const shelf: Question = { type: 'open', content: 'The top shelf', comment: '' };
const keepOnPhone = (questions: Question[], firebaseReportID = 'one') =>
  reportService.setCache({ firebaseReportID, value: { questions, status: 'draft' } });

function signIn() {
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', organizationID: 'demo' });
}

/** As from the schedule list. */
async function open(firebaseReportID = 'one') {
  const app = renderRouter(routes, { initialUrl: '/home/schedule' });
  await wait();
  act(() => router.push(`/questionnaire?siteID=shop&firebaseReportID=${firebaseReportID}`));
  await wait();
  return app;
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date('2026-03-02T08:00:00Z') });
  storage.clear();
  queryClient.clear();
  lastSignedInUser.set('ana');
  authStateRepository.setStatus('authenticated');
  connectivityStateRepository.setEnabledOfflineMode(false);
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  update.mockReset().mockResolvedValue(undefined);
  fetchReport.mockReset().mockRejectedValue(new Error('Being rebuilt'));
  checkVersion.mockReset().mockResolvedValue({ latestQuestionnaire: true });
});

test('Back leaves at once with everything on the phone, and says it when the server refuses', async () => {
  await keepOnPhone([name]);
  const app = await open();
  fireEvent.changeText(field('Your name'), 'typed');
  update.mockRejectedValue(new Error('Being rebuilt'));
  const failures: unknown[] = [];
  const stop = onMutationFailure((error) => failures.push(error));
  await press('Back');
  expect(app.getPathname()).toBe('/home/schedule');
  expect(onPhone().questions[0]!.comment).toBe('typed');
  expect(update.mock.lastCall![0].payload).toEqual({
    questions: [{ ...name, comment: 'typed', answer: 'open-ended' }],
  });
  expect(failures).toEqual([new Error('Being rebuilt')]);
  stop();
});

test("a report that gets the server's id keeps what is being typed; another report doesn't", async () => {
  const offlineID = 'offline-report-1';
  await keepOnPhone([name], offlineID);
  await keepOnPhone([name], 'other');
  const app = await open(offlineID);
  fireEvent.changeText(field('Your name'), 'typed');
  await act(() => questionnaireRepository.changeQuestionnaireCacheKey(offlineID, 'from_server'));
  await wait(600);
  expect(app.getSearchParams()).toEqual({ siteID: 'shop', firebaseReportID: 'from_server' });
  expect(field('Your name')).toHaveDisplayValue('typed');
  expect(onPhone('from_server').questions[0]!.comment).toBe('typed');

  act(() => router.setParams({ firebaseReportID: 'other' }));
  await wait();
  expect(field('Your name')).toHaveDisplayValue('');
});

test.each([
  ['stays closed', undefined, '/home/schedule'],
  ['opens again after "Modify"', '2026-03-02T08:10:00Z', '/questionnaire'],
])('an audit that ended without a network %s', async (_, checkInAt, end) => {
  await keepOnPhone([name]);
  const value = { isPendingUpload: true, datetimeOut: '2026-03-02T08:00:00Z', checkInAt };
  await reportService.updateCache({ firebaseReportID: 'one', value });
  expect((await open()).getPathname()).toBe(end);
});

test('another version of the questionnaire takes the place of the questions on the screen', async () => {
  await keepOnPhone([name, shelf]);
  await open();
  await press('Next');
  await act(() => keepOnPhone([{ ...name, content: 'Your full name' }]));
  await wait();
  expect(field('Your full name')).toBeVisible();
  expect(screen.queryByLabelText('The top shelf')).toBeNull();
  expect(screen.getByRole('button', { name: 'Review' })).toBeVisible();
});

test('the overview leads back to the one answering screen, which shows what was changed meanwhile', async () => {
  await keepOnPhone([name, shelf]);
  const app = await open();
  fireEvent.changeText(field('Your name'), 'typed');
  await press('Questions List');
  expect(update).toHaveBeenCalledTimes(1);
  const questions = onPhone().questions.with(1, { ...shelf, comment: 'uploaded' });
  expect(questions[0]!.comment).toBe('typed');
  await act(() => reportService.updateCache({ firebaseReportID: 'one', value: { questions } }));
  await wait(10_000);
  expect(update).toHaveBeenCalledTimes(1);

  fireEvent.press(screen.getByText('Go to question 2'));
  await wait();
  expect(field('The top shelf')).toHaveDisplayValue('uploaded');
  await press('Back');
  expect(app.getPathname()).toBe('/home/schedule');
});

test('an unfinished question is left with a word, and "Review" leads to what is missing until nothing is', async () => {
  const door: Question = { type: 'binary', answerRequired: true };
  await keepOnPhone([door, name]);
  const app = await open();
  await press('Red Flag (problem is severe)');
  await press('Next');
  expect(screen.getByText('Question 1')).toBeOnTheScreen();
  expect(screen.getByText('Please type in a comment')).toBeOnTheScreen();
  expect(announce).toHaveBeenLastCalledWith('2. Your name');

  rootStateStore.set(activeTabAtom, 'answered');
  rootStateStore.set(showRequiredQuestionsOnlyAtom, true);
  fireEvent.changeText(field('Your name'), 'typed');
  await press('Review');
  expect(app.getPathname()).toBe('/questionnaire/overview');
  expect(rootStateStore.get(activeTabAtom)).toBe('unanswered');
  expect(rootStateStore.get(showRequiredQuestionsOnlyAtom)).toBe(false);

  act(() => router.back());
  await wait();
  await press('Previous');
  await press('Yes');
  await press('Next');
  // Nobody waits until the answers are counted.
  await press('Review');
  expect(app.getPathname()).toBe('/questionnaire/summary');
});

test.each<[string, Partial<Question>, string, string]>([
  ['a unit', { type: 'number', uomOptions: ['kg'] }, '7', 'Select UOM'],
  ['a photo', { type: 'open', photoMinimum: 1 }, 'Clean', 'Attach at least 1 photo(s).'],
])('whoever leaves a question without %s is told so', async (_, question, text, message) => {
  await keepOnPhone([{ content: 'How much?', answerRequired: true, ...question } as Question, name]);
  await open();
  fireEvent.changeText(field('How much?'), text);
  await press('Next');
  expect(screen.getByText('Question 1')).toBeOnTheScreen();
  expect(screen.getByText(message)).toBeOnTheScreen();
});

test('the recommendations that were set can be seen, also an own one that was typed before', async () => {
  await keepOnPhone([{ type: 'binary', potentialRemedies: ['Clean it'] }]);
  await open();
  await press('Recommendation');
  await wait(500);
  fireEvent.press(screen.getByRole('checkbox', { name: 'Custom' }));
  fireEvent.changeText(field('Custom'), 'Buy a broom');
  await press('Close');
  screen.unmount();
  expect(onPhone().questions[0]!.remedy).toBeUndefined();
  await open();
  await press('Recommendation');
  await wait(500);
  fireEvent.press(screen.getByRole('checkbox', { name: 'Clean it' }));
  await press('Set');
  for (const remedy of ['Buy a broom', 'Clean it']) {
    expect(screen.getByRole('button', { name: `Delete: ${remedy}` })).toBeOnTheScreen();
  }
});

test('"Review" waits for a photo that is on its way to its place', async () => {
  await keepOnPhone([{ ...name, comment: 'Ana', answer: 'open-ended', photoMinimum: 1 }]);
  const app = await open();
  const report = openReport({ kind: 'single', reportID: 'one' })!;
  const endArrival = report.files.expectFile({ uri: 'blob:1', kind: 'photos' });
  await press('Review');
  expect(app.getPathname()).toBe('/questionnaire');
  report.form.setValue(['questions', 0, 'photos'], ['shop/one/1.jpg']);
  endArrival();
  await wait();
  expect(app.getPathname()).toBe('/questionnaire/summary');
});

test('two quick presses open the list of questions once', async () => {
  await keepOnPhone([name]);
  const app = await open();
  const list = screen.getByRole('button', { name: 'Questions List' });
  fireEvent.press(list);
  fireEvent.press(list);
  await wait();
  act(() => router.back());
  await wait();
  expect(app.getPathname()).toBe('/questionnaire');
  await press('Questions List');
  expect(app.getPathname()).toBe('/questionnaire/overview');
});

test('Clear empties a question with its follow-up questions', async () => {
  const followUp: Question = { type: 'multiple-choice-score', answer: 'Bad', flag: 'red-flag', remedy: 'Mend it' };
  const question: Question = {
    ...followUp,
    answer: 'No. 2 [left]',
    comment: 'Broken',
    isConditional: true,
    conditionalQuestion: { conditions: { 'No. 2 [left]': [followUp], Other: [followUp] } },
  };
  await keepOnPhone([question]);
  await open();
  fireEvent.changeText(field('Comment'), 'Broken too');
  await wait(600);
  expect(screen.getByText('1/1')).toBeOnTheScreen();

  await press('Clear');
  await press('OK');
  await wait(600);
  const [cleared] = onPhone().questions;
  const empty = { answer: '', answers: [], comment: '', uom: '', photos: [], videos: [], documents: [] };
  const clearedFollowUp = { type: 'multiple-choice-score', ...empty, remedy: 'Mend it' };
  expect(cleared).toEqual({
    ...clearedFollowUp,
    remedy: '',
    isConditional: true,
    conditionalQuestion: { conditions: { 'No. 2 [left]': [clearedFollowUp], Other: [clearedFollowUp] } },
  });
  expect(screen.getByText('0/1')).toBeOnTheScreen();
});

test('a sync brings the files first, keeps what is typed meanwhile, and tells of a file that is left, not of a lost reply', async () => {
  signIn();
  await keepOnPhone([{ ...name, photos: ['shop/one/1.jpg', 'shop/one/2.jpg'] }]);
  await open();
  let endUpload = (_result: UploadResult) => undefined as void;
  upload.mockReturnValueOnce(new Promise((resolve) => (endUpload = resolve)));
  await press('Sync with Server');
  fireEvent.changeText(field('Your name'), 'typed');
  const file = { kind: 'photos', path: 'shop/one/2.jpg' } as ReportFile;
  endUpload({ stored: new Map([['shop/one/1.jpg', 'report/1.jpg']]), failed: [{ file, isGone: false }] });
  await wait();
  const sent = { ...name, photos: ['report/1.jpg', 'shop/one/2.jpg'], comment: 'typed', answer: 'open-ended' };
  expect(update.mock.lastCall![0].payload).toEqual({ questions: [sent] });
  expect(onPhone().questions).toEqual([sent]);
  expect(screen.getByText('Unsaved')).toBeOnTheScreen();

  const failures: unknown[] = [];
  const stop = onMutationFailure((error) => failures.push(error));
  upload.mockResolvedValueOnce({ stored: new Map(), failed: [{ file, isGone: true }] });
  await press('Sync with Server');
  stop();
  expect(failures).toEqual([new Error('Some attachments have issue')]);

  upload.mockResolvedValueOnce({ stored: new Map([['shop/one/2.jpg', 'report/2.jpg']]), failed: [] });
  update.mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  await press('Sync with Server');
  expect(screen.getByText('Saved')).toBeOnTheScreen();
});

test('a sync fails with nothing when the audit is reset meanwhile', async () => {
  signIn();
  await keepOnPhone([{ ...name, photos: ['shop/one/1.jpg'] }]);
  await open();
  const failures: unknown[] = [];
  const stop = onMutationFailure((error) => failures.push(error));
  let endUpload = (_result: UploadResult) => undefined as void;
  upload.mockReturnValueOnce(new Promise((resolve) => (endUpload = resolve)));
  await press('Sync with Server');
  await press('Back');
  act(() => reportService.removeCache({ firebaseReportID: 'one' }));
  endUpload({ stored: new Map(), failed: [] });
  await wait();
  expect(failures).toEqual([]);
  stop();
});

test('only what the server lacks is unsaved', async () => {
  const status = () => screen.getByRole('status').props.children;
  await keepOnPhone([name, shelf]);
  await open();
  expect(status()).toBe('Saved');
  fireEvent.changeText(field('Your name'), 'typed');
  await wait(600);
  expect(status()).toBe('Unsaved');
  await press('Next');
  await wait(2_000);
  expect(status()).toBe('Saved');
  // The server has its path, and not the file.
  const questions = onPhone().questions.with(1, { ...shelf, photos: ['shop/one/1.jpg'] });
  await act(() => reportService.updateCache({ firebaseReportID: 'one', value: { questions } }));
  await press('Previous');
  await wait(2_000);
  expect(update.mock.lastCall![0].payload).toEqual({ questions });
  expect(status()).toBe('Unsaved');
});

test('an audit that was begun without a network misses nothing before the first answer', async () => {
  connectivityStateRepository.setEnabledOfflineMode(true);
  await keepOnPhone([name], 'offline-report-1');
  await open('offline-report-1');
  expect(screen.queryByText(/saved/i)).toBeNull();
  fireEvent.changeText(field('Your name'), 'typed');
  expect(screen.getByText('Unsaved')).toBeOnTheScreen();
  await press('Save');
  await wait(2_000);
  expect(screen.getByText('Saved Locally')).toBeOnTheScreen();
});

test("a report that can't be loaded says so, and opens after another try", async () => {
  await open();
  expect(screen.getByText('Cannot retrieve report data')).toBeOnTheScreen();
  const report: Report = { questions: [name] };
  fetchReport.mockImplementation(async (of) => {
    await reportService.setCache({ ...of, value: report });
    return report;
  });
  await press('Retry');
  expect(field('Your name')).toBeOnTheScreen();
});

test('a report that is submitted, and not on this phone, leads to the schedules', async () => {
  fetchReport.mockResolvedValue(undefined);
  expect((await open()).getPathname()).toBe('/home/schedule');
});

test('issue settings that come late give a flagged answer its priority, also when its question is closed', async () => {
  signIn();
  await keepOnPhone([{ type: 'binary-with-red-flag', content: 'Is it clean?' }, shelf]);
  await open();
  await press('No');
  await press('Next');
  await wait(1000);
  expect(onPhone().questions[0]).toMatchObject({ answer: 'yellow-flag' });
  expect(onPhone().questions[0]!.priority).toBeFalsy();
  const queryKey = organizationPrioritiesQueryKey.GET_ORGANIZATION_PRIORITIES({ organizationID: 'demo' });
  act(() => void queryClient.setQueryData(queryKey, { useAutoDueDate: true }));
  await wait(1000);
  expect(onPhone().questions[0]).toMatchObject({ priority: 'p1' });
});

test('a newer questionnaire is offered until the person goes on with the old one', async () => {
  await keepOnPhone([name]);
  checkVersion.mockResolvedValue({ latestQuestionnaire: false });
  await open();
  expect(screen.getByText('Questionnaire Updated')).toBeOnTheScreen();
  await press('Continue');
  await wait(120_000);
  expect(checkVersion.mock.calls.length).toBeGreaterThan(1);
  expect(screen.queryByText('Questionnaire Updated')).toBeNull();
});

test('who has a section open that somebody has reset is told without leaving the question', async () => {
  const section = { firebaseReportID: 'shop_a_b', auditType: 'team', sectionIndex: 0 } as const;
  await reportService.setCache({ ...section, value: { questions: [name], status: 'draft' } });
  const listHolder = (userID: string) =>
    queryClient.setQueryData(teamReportQueryKeys.reportSections('shop_a_b'), [{ ...freeSection, userID }]);
  listHolder('ana');
  await open('shop_a_b&auditType=team&sectionIndex=0');
  // The screen saves when it opens.
  await wait(5000);
  fireEvent.changeText(field('Your name'), 'Ana');
  await wait(5000);
  expect(update).not.toHaveBeenCalled();

  update.mockRejectedValue(new Error("Section may have been reset by another user'"));
  act(() => listHolder(''));
  await wait(5000);
  expect(screen.getByText('Section Has Been Reset')).toBeOnTheScreen();
});

test('who has read that somebody else has the section leaves it without another word', async () => {
  const section = { firebaseReportID: 'shop_a_b', auditType: 'team', sectionIndex: 0 } as const;
  const phoneTimes = { enteredAt: '2026-03-02T07:00:00Z', isUnclaimed: true };
  await reportService.setCache({ ...section, value: { questions: [name], status: 'draft', phoneTimes } });
  jest.spyOn(teamRepository, 'takeSection').mockRejectedValue(new RefusalError('Ben is working on this section'));
  await open('shop_a_b&auditType=team&sectionIndex=0');
  await wait(5000);
  expect(screen.getByText('Somebody Else Has This Section')).toBeOnTheScreen();
  const failures: unknown[] = [];
  const stop = onMutationFailure((error) => failures.push(error));
  await press('Return to Team Page');
  await wait();
  expect(failures).toEqual([]);
  stop();
});

test('the person knows while the phone stores nothing', async () => {
  await keepOnPhone([name]);
  await open();
  await wait(600);
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const refuse = jest.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('No room');
  });
  fireEvent.changeText(field('Your name'), 'typed');
  await wait(600);
  expect(screen.getByText('Error saving report locally')).toBeOnTheScreen();
  refuse.mockRestore();
  fireEvent.changeText(field('Your name'), 'typed on');
  await wait(600);
  expect(screen.queryByText('Error saving report locally')).toBeNull();
});
