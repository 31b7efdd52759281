/*
 * Pins `isChangedSinceSubmission` to a fingerprint as phones already hold it: the same entries
 * count as unchanged, while a different answer counts as changed.
 */
import { type CachedReport, isChangedSinceSubmission } from './cached-report';

test('an earlier version of the app has submitted an audit that had ended without a network: it counts as that still', () => {
  // `submitted` is written out, not computed, so altered hashing fails here.
  const submitted = {
    questions: [{ type: 'binary', answer: 'Yes' }],
    datetimeOut: '2026-03-02T09:00:00+07:00',
    phoneTimes: { submittedAt: '2026-03-02T09:05:00+07:00', submitted: '80-4204071403-3358533405' },
  } as CachedReport;
  expect(isChangedSinceSubmission(submitted)).toBe(false);
  expect(isChangedSinceSubmission({ ...submitted, questions: [{ type: 'binary', answer: 'No' }] })).toBe(true);
});
