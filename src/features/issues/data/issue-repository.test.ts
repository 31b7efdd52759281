import apiClient from '@/services/api/api-client';
import { confirmed } from '@/services/api/confirmed';
import { NoAnswerError } from '@/services/api/no-answer-error';

import { issueRepository } from './issue-repository';
import { issueUsecase } from './issue-usecase';

jest.mock('@/platform/secure-store');
jest.mock('@/i18n/i18n-context', () => {
  const { createAccessor } = jest.requireActual('@/i18n/accessor');
  const { default: english } = jest.requireActual('@/i18n/en');
  return { currentLL: () => createAccessor(english) };
});

test('a saved filter whose removal lost its reply is removed by the same request, without a failure', async () => {
  const remove = jest.spyOn(apiClient.client, 'delete').mockRejectedValueOnce(new NoAnswerError('NETWORK_ERROR'));
  remove.mockResolvedValueOnce({ ok: true, data: {} } as never);
  await confirmed((request) => issueRepository.deleteIssueCustomFilter('low', request));
  const [first, second] = remove.mock.calls;
  expect(first![2]).toHaveProperty('headers.X-Request-ID');
  expect(second).toEqual(first);
});

test('a filter becomes the default with all that the server wants to know of it', async () => {
  const put = jest.spyOn(apiClient.client, 'put').mockResolvedValue({ ok: true, data: {} } as never);
  const filter = { issueTrackerFilterID: 'low', filterName: 'Low', isDefault: false, filterDetail: { qFlag: ['red'] } };
  await issueRepository.updateIssueCustomFilter(filter, true);
  const body = { value: filter, title: 'Low', id: 'low', isDefault: true, filterId: 'low' };
  expect(put).toHaveBeenCalledWith('/v1.0/issues/issue-tracker-filters/low', body);
});

test.each([
  [400, '', /due date/i],
  [422, '2026-03-04T10:30:00.000Z', /CLIENT_ERROR/],
  [403, '', /CLIENT_ERROR/],
])('a new issue that is refused with %i and no reason, due "%s"', async (status, dueDate, words) => {
  const refused = { ok: false, problem: 'CLIENT_ERROR', status, data: {} } as never;
  jest.spyOn(apiClient.client, 'post').mockResolvedValue(refused);
  const issue = { questionText: 'Three days off', dueDate } as never;
  await expect(issueUsecase.createIssue(issue, 'request')).rejects.toThrow(words);
});
