import { RefusalError } from '@/services/api/refusal-error';
import { queryClient } from '@/services/query/query-client';

import { teamRepository } from './team-repository';
import { type Decision, getDecisions, reviewSection } from './team-summary';
import { reportID } from './testing';

jest.mock('@/platform/secure-store');

afterAll(() => queryClient.clear());

/** The optional section before it is reviewed last. */
const section = { approvalIndex: 1, sectionIndex: 2 };

test('a rejected section is reset by its place in the report, and one whose rejection is refused is not', async () => {
  const review = jest.spyOn(teamRepository, 'reviewSection').mockRejectedValueOnce(new RefusalError('Not submitted'));
  const reset = jest.spyOn(teamRepository, 'resetSection').mockResolvedValue();
  await expect(reviewSection(reportID, section, 'rejected')).rejects.toThrow('Not submitted');
  expect(reset).not.toHaveBeenCalled();

  review.mockResolvedValue();
  await reviewSection(reportID, section, 'rejected');
  expect(review).toHaveBeenLastCalledWith(reportID, 1, 'rejected');
  expect(reset).toHaveBeenCalledWith(reportID, 2);
  reset.mockClear();
  await reviewSection(reportID, section, 'approved');
  expect(reset).not.toHaveBeenCalled();
});

test.each<[string, boolean, Decision[]]>([
  ['pending', true, ['approved', 'rejected']],
  ['approved', true, []],
  // Its reset has failed: without "Reject", the report could never be submitted.
  ['rejected', true, ['rejected']],
  ['rejected', false, []],
  ['pending', false, []],
])('of a section that is %s (submitted: %s) the leader decides %j', (approvalStatus, isSubmitted, decisions) => {
  expect(getDecisions(approvalStatus, isSubmitted)).toEqual(decisions);
});
