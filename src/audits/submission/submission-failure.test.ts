import { reportOfflineUseCase } from '@/audits/reports/report-offline-usecase';
import { createAccessor } from '@/i18n/accessor';
import english from '@/i18n/en';
import * as deviceClock from '@/platform/device-clock';
import { RefusalError } from '@/services/api/refusal-error';

import { getFailureText } from './submission-failure';

jest.mock('@/platform/secure-store');

test('a person reads why a report was not submitted', () => {
  const texts = createAccessor(english).questionnaire.error;
  expect.assertions(5);
  jest.spyOn(deviceClock, 'isClockAutomatic').mockReturnValue(false);
  try {
    reportOfflineUseCase.getCurrentSiteTime('Asia/Jakarta');
  } catch (setByHand) {
    expect(getFailureText(setByHand, texts)).toBe(texts.autoDateTime());
  }
  const late = new Error('Submission was attempted after the scheduled time');
  expect(getFailureText(late, texts)).toBe(texts.afterCheckoutTimeFailedMsg());
  expect(getFailureText(new Error('Being rebuilt'), texts)).toBe(texts.submitFailedMsg());
  expect(getFailureText(new RefusalError('This site is closed'), texts)).toBe('This site is closed');
  expect(getFailureText(new RefusalError('CLIENT_ERROR', false), texts)).toBe(texts.submitFailedMsg());
});
