import { NpsGoogleTagManagerSource } from '@/domain/nps';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { rootStateStore } from '@/services/stores/root-state-store';
import { userQueryKey } from '@/services/users/user-query-key';

import { npsController } from './nps-controller';
import { npsUsecase } from './survey/nps-requests';
import { openSurveyAtom } from './survey/open-survey';

jest.mock('@/platform/secure-store');

const { SINGLE_AUDIT, RESOLVED_ISSUE } = NpsGoogleTagManagerSource;
const questionnaire = { questionnaireID: 'one', questions: [{ type: 'open' as const, content: 'How is it?' }] };
const getDue = jest.spyOn(npsUsecase, 'getDueQuestionnaire');
const dismiss = jest.spyOn(npsUsecase, 'dismiss');
const getSurvey = () => rootStateStore.get(openSurveyAtom);

beforeEach(() => {
  jest.useFakeTimers();
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana' });
  connectivityStateRepository.setEnabledOfflineMode(false);
  rootStateStore.set(openSurveyAtom, null);
  getDue.mockReset().mockResolvedValue(questionnaire);
  dismiss.mockReset().mockResolvedValue({});
});

test('a survey that is due keeps the person until it is closed; the next one runs nothing of the last', async () => {
  const goHome = jest.fn();
  await npsController.trigger(SINGLE_AUDIT, goHome);
  expect(getSurvey()).toMatchObject({ questionnaire, gtmTracking: SINGLE_AUDIT });
  expect(goHome).not.toHaveBeenCalled();
  npsController.dismiss();
  expect([getSurvey(), goHome.mock.calls.length]).toEqual([null, 1]);

  await npsController.trigger(RESOLVED_ISSUE);
  npsController.dismiss();
  expect([getSurvey(), goHome.mock.calls.length]).toEqual([null, 1]);
});

test.each<[string, () => void]>([
  ['is not due', () => getDue.mockResolvedValue(undefined)],
  ['is refused', () => getDue.mockRejectedValue(new Error('No'))],
  ['does not come within three seconds', () => getDue.mockReturnValue(new Promise(() => undefined))],
  ['would need a network', () => connectivityStateRepository.setEnabledOfflineMode(true)],
])('the person goes on when a survey %s', async (_, prepare) => {
  prepare();
  const goHome = jest.fn();
  void npsController.trigger(SINGLE_AUDIT, goHome);
  await jest.advanceTimersByTimeAsync(3_000);
  expect([getSurvey(), goHome.mock.calls.length]).toEqual([null, 1]);
});

test('an open survey stays when another one is due, and goes with its session', async () => {
  await npsController.trigger(SINGLE_AUDIT);
  const survey = getSurvey();
  const goOn = jest.fn();
  await npsController.trigger(RESOLVED_ISSUE, goOn);
  expect(getSurvey()).toBe(survey);
  expect(goOn).toHaveBeenCalled();

  rootStateStore.set(openSurveyAtom, null);
  const goHome = jest.fn();
  const asking = npsController.trigger(SINGLE_AUDIT, goHome);
  authStateRepository.setUserId('bram');
  await asking;
  expect([getSurvey(), goHome.mock.calls.length]).toEqual([null, 0]);
});
