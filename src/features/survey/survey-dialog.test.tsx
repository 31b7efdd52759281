/*
 * Takes one survey with a single open question through three presses of Submit: without an answer,
 * refused by the server, and accepted. The spied `post` is the only way out, so the request bodies
 * themselves can be compared. The steps build on each other, and user, network and device are
 * prepared before the dialog is mounted.
 */
import { act, screen, userEvent } from '@testing-library/react-native';
import { useAtomValue } from 'jotai';

import { NpsGoogleTagManagerSource } from '@/domain/nps';
import { useNetworkState } from '@/platform/network-state';
import apiClient from '@/services/api/api-client';
import { connectivityStateRepository } from '@/services/connectivity/connectivity-state';
import { deviceRepository } from '@/services/device/device-info';
import { queryClient } from '@/services/query/query-client';
import { authStateRepository } from '@/services/session/auth-state';
import { rootStateStore } from '@/services/stores/root-state-store';
import { openSurveyAtom } from '@/services/survey/open-survey';
import { userQueryKey } from '@/services/users/user-query-key';
import { AppFrame } from '@/testing/app-frame';
import { renderInKit } from '@/ui/testing';

import SurveyDialog from './survey-dialog';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/network-state');

const post: jest.SpyInstance = jest.spyOn(apiClient.client, 'post');
const onCompleted = jest.fn();

function Dialog() {
  // Draws the dialog only while the atom holds a survey, so the test opens it by setting the atom.
  const survey = useAtomValue(openSurveyAtom);
  return survey && <SurveyDialog survey={survey} />;
}

test('answers that were refused stay, and go again as the same report', async () => {
  jest.useFakeTimers();
  jest.spyOn(deviceRepository, 'getDeviceInfo').mockResolvedValue({ uuid: 'phone' } as never);
  jest.mocked(useNetworkState).mockReturnValue({ connected: true, internetReachable: true });
  connectivityStateRepository.setEnabledOfflineMode(false);
  authStateRepository.setAccessToken('token');
  authStateRepository.setUserId('ana');
  queryClient.setQueryData(userQueryKey.GET_USER_BY_ID('ana'), { userID: 'ana', email: 'ana@demo.test' });
  rootStateStore.set(openSurveyAtom, {
    npsReportId: 'the-report',
    questionnaire: { questionnaireID: 'one', questions: [{ type: 'open', content: 'How is it?' }] },
    gtmTracking: NpsGoogleTagManagerSource.SINGLE_AUDIT,
    startDateTime: '2026-03-02T08:00:00.000Z',
    onCompleted,
  });
  renderInKit(<></>).rerender(
    <AppFrame>
      <Dialog />
    </AppFrame>,
  );
  // User events wait on timers between their steps; under a fake clock they would hang unless they
  // move it themselves.
  const user = userEvent.setup({ advanceTimers: jest.advanceTimersByTime });
  const submit = async () => {
    await user.press(screen.getByRole('button', { name: 'Submit' }));
    await act(async () => jest.advanceTimersByTimeAsync(100));
  };

  // Nothing may be sent here: a third call would break the comparison at the end.
  await submit();
  expect(screen.getByText('Answer could not be empty')).toBeOnTheScreen();
  await user.type(screen.getByPlaceholderText('Enter your opinion here'), 'Fine');
  // A refusal is a resolved reply with `ok: false`, not a rejection. It holds for one call, so the
  // next press needs a reply of its own.
  post.mockResolvedValueOnce({ ok: false, problem: 'CLIENT_ERROR', data: { message: 'Not now' } });
  await submit();
  // The typed text is still in the field and the survey isn't over, so the second try needs no
  // typing.
  expect(screen.getByDisplayValue('Fine')).toBeOnTheScreen();
  expect(onCompleted).not.toHaveBeenCalled();

  post.mockResolvedValueOnce({ ok: true, data: {} });
  await submit();
  expect(screen.getByText('Feedback received!')).toBeOnTheScreen();
  expect(onCompleted).toHaveBeenCalledTimes(1);
  const answers = [{ questionId: '0_1', questionText: 'How is it?', answer: ['Fine'] }];
  // Compares the body, the second argument of each call. Exactly two are expected, with the same
  // report id and answers; `objectContaining` leaves their other fields open.
  expect(post.mock.calls.map(([, body]) => body)).toEqual(
    [1, 2].map(() => expect.objectContaining({ npsReportId: 'the-report', responseDetails: answers })),
  );
});
