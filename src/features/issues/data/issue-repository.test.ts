import apiClient from '@/services/api/api-client';
import { confirmed } from '@/services/api/confirmed';
import { NoAnswerError } from '@/services/api/no-answer-error';

import { issueRepository } from './issue-repository';

test('a saved filter whose removal lost its reply is removed by the same request, without a failure', async () => {
  const remove = jest.spyOn(apiClient.client, 'delete').mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  remove.mockResolvedValueOnce({ ok: true, data: {} } as never);
  await confirmed((request) => issueRepository.deleteIssueCustomFilter('low', request));
  const [first, second] = remove.mock.calls;
  expect(first![2]).toHaveProperty('headers.X-Request-ID');
  expect(second).toEqual(first);
});
