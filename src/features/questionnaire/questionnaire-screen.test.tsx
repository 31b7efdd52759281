import { QueryClientProvider } from '@tanstack/react-query';
import { fireEvent, userEvent } from '@testing-library/react-native';
import { router, Stack } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';
import { Text, TextInput } from 'react-native';

import { questionnaireRepository } from '@/audits/reports/questionnaire-repository';
import { questionnaireUsecase } from '@/audits/reports/questionnaire-usecase';
import { reportService } from '@/audits/reports/report-service';
import { reportUsecase } from '@/audits/reports/report-usecase';
import { type Question } from '@/domain/question';
import { type Report } from '@/domain/report';
import { I18nProvider } from '@/i18n/i18n-context';
import { useNetworkState } from '@/platform/network-state';
import { connectivityStateRepository, firebaseReportIDCheckerAtom } from '@/services/connectivity/connectivity-state';
import { onMutationFailure } from '@/services/query/mutation-failure';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { lastSignedInUser } from '@/services/session/personal-data';
import { rootStateStore, RootStoreProvider } from '@/services/stores/root-state-store';
import { storage } from '@/services/stores/storage';
import { PortalProvider, UiKitProvider } from '@/ui';
import { ToastProvider } from '@/ui/toast-state';

import { useActiveQuestionProgressTrigger } from './progress-trigger';
import { QuestionnaireScreen } from './questionnaire-screen';
import { type FieldPath, useFieldValue, useReportForm } from './report-form';
import { useOpenQuestion } from './use-open-question';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');

/** A question whose comment can be typed: how answers look is tested beside the inputs. */
function mockQuestion({ path, questionNumber }: { path: FieldPath; questionNumber: string }) {
  const form = useReportForm();
  const { computeActiveQuestionProgress } = useActiveQuestionProgressTrigger();
  const comment = useFieldValue<string>([...path, 'comment']);
  const type = (text: string) => {
    form.setValue([...path, 'comment'], text);
    computeActiveQuestionProgress();
  };
  return <TextInput accessibilityLabel={`Question ${questionNumber}`} value={comment} onChangeText={type} />;
}
jest.mock('./question/questionnaire-question', () => ({ QuestionnaireQuestion: mockQuestion }), { virtual: true });

function Overview() {
  const openQuestion = useOpenQuestion();
  return <Text onPress={() => openQuestion(1)}>Go to question 2</Text>;
}

const Layout = () => (
  <UiKitProvider>
    <QueryClientProvider client={queryClient}>
      <RootStoreProvider>
        <I18nProvider>
          <ToastProvider>
            <PortalProvider shouldAddRootHost>
              <Stack />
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
};

const update = jest.spyOn(questionnaireUsecase, 'updateQuestionnaire');
const fetchReport = jest.spyOn(questionnaireUsecase, 'getQuestionnaire');
const checkVersion = jest.spyOn(reportUsecase, 'checkNewVersionOfQuestionnaire');

const wait = (ms = 100) => act(async () => void (await jest.advanceTimersByTimeAsync(ms)));
const press = async (name: string) => {
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTimeAsync });
  await user.press(screen.getAllByRole('button', { name }).at(-1)!);
  await wait();
};
const field = (number: number | string) => screen.getByLabelText(`Question ${number}`);
const onPhone = (firebaseReportID = 'one') => reportService.getCache({ firebaseReportID })!;

const open1 = { type: 'open', comment: '' } as const;
const keepOnPhone = (questions: Question[], firebaseReportID = 'one') =>
  reportService.setCache({ firebaseReportID, value: { questions, status: 'draft' } });

/** As from the schedule list. */
async function open(firebaseReportID = 'one') {
  renderRouter(routes, { initialUrl: '/home/schedule' });
  await wait();
  act(() => router.push(`/questionnaire?siteID=shop&firebaseReportID=${firebaseReportID}`));
  await wait();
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
  await keepOnPhone([open1]);
  await open();
  fireEvent.changeText(field(1), 'typed');
  update.mockRejectedValue(new Error('Being rebuilt'));
  const failures: unknown[] = [];
  const stop = onMutationFailure((error) => failures.push(error));
  await press('Back');
  expect(screen).toHavePathname('/home/schedule');
  expect(onPhone().questions[0]!.comment).toBe('typed');
  expect(update.mock.lastCall![0].payload).toEqual({ questions: [{ ...open1, comment: 'typed' }] });
  expect(failures).toEqual([new Error('Being rebuilt')]);
  stop();
});

test("a report that gets the server's id keeps what is being typed; another report doesn't", async () => {
  const offlineID = 'offline-report-1';
  await keepOnPhone([open1], offlineID);
  await keepOnPhone([open1], 'other');
  await open(offlineID);
  fireEvent.changeText(field(1), 'typed');
  await questionnaireRepository.changeQuestionnaireCacheKey(offlineID, 'from_server');
  act(() => rootStateStore.set(firebaseReportIDCheckerAtom, 'from_server'));
  await wait(600);
  expect(screen).toHaveSearchParams({ siteID: 'shop', firebaseReportID: 'from_server' });
  expect(field(1).props.value).toBe('typed');
  expect(onPhone('from_server').questions[0]!.comment).toBe('typed');

  act(() => router.setParams({ firebaseReportID: 'other' }));
  await wait();
  expect(field(1).props.value).toBe('');
});

test('the overview leads back to the one answering screen, which shows what was changed meanwhile', async () => {
  await keepOnPhone([open1, open1]);
  await open();
  fireEvent.changeText(field(1), 'typed');
  await press('Questions List');
  expect(update).toHaveBeenCalledTimes(1);
  const questions = onPhone().questions.with(1, { ...open1, comment: 'uploaded' });
  expect(questions[0]!.comment).toBe('typed');
  await reportService.updateCache({ firebaseReportID: 'one', value: { questions } });
  await wait(10_000);
  expect(update).toHaveBeenCalledTimes(1);

  fireEvent.press(screen.getByText('Go to question 2'));
  await wait();
  expect(field(2).props.value).toBe('uploaded');
  await press('Back');
  expect(screen).toHavePathname('/home/schedule');
});

test('only a complete report can be reviewed, and Clear empties a question with its follow-up questions', async () => {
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
  expect(screen.getByRole('button', { name: 'Review' })).toBeDisabled();
  fireEvent.changeText(field('1 a'), 'Broken too');
  await wait(600);
  expect(screen.getByRole('button', { name: 'Review' })).toBeEnabled();
  expect(screen.getByText('1/1')).toBeOnTheScreen();

  await press('Clear');
  await press('OK');
  await wait(600);
  const [cleared] = onPhone().questions;
  const empty = { answer: '', answers: [], comment: '', uom: '', photos: [], videos: [], documents: [] };
  const clearedFollowUp = { type: 'multiple-choice-score', ...empty, remedy: 'Mend it' };
  expect(cleared).toEqual({
    ...{ ...clearedFollowUp, remedy: '' },
    isConditional: true,
    conditionalQuestion: { conditions: { 'No. 2 [left]': [clearedFollowUp], Other: [clearedFollowUp] } },
  });
  expect(screen.getByText('0/1')).toBeOnTheScreen();
});

test("a report that can't be loaded says so, and opens after another try", async () => {
  await open();
  expect(screen.getByText('Cannot retrieve report data')).toBeOnTheScreen();
  const report: Report = { questions: [open1] };
  fetchReport.mockImplementation(async (of) => {
    await reportService.setCache({ ...of, value: report });
    return report;
  });
  await press('Retry');
  expect(field(1)).toBeOnTheScreen();
});

test('a newer questionnaire is offered until the person goes on with the old one', async () => {
  await keepOnPhone([open1]);
  checkVersion.mockResolvedValue({ latestQuestionnaire: false });
  await open();
  expect(screen.getByText('Questionnaire Updated')).toBeOnTheScreen();
  await press('Continue');
  await wait(120_000);
  expect(checkVersion.mock.calls.length).toBeGreaterThan(1);
  expect(screen.queryByText('Questionnaire Updated')).toBeNull();
});

test('the person knows while the phone stores nothing', async () => {
  await keepOnPhone([open1]);
  await open();
  await wait(600);
  jest.spyOn(console, 'error').mockImplementation(() => undefined);
  const refuse = jest.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('No room');
  });
  fireEvent.changeText(field(1), 'typed');
  await wait(600);
  expect(screen.getByText('Error saving report locally')).toBeOnTheScreen();
  refuse.mockRestore();
  fireEvent.changeText(field(1), 'typed on');
  await wait(600);
  expect(screen.queryByText('Error saving report locally')).toBeNull();
});
