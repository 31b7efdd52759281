import { envConfig } from '@/services/env-config';

import { arrangeMessages, getAttachments } from './issue-messages';

jest.mock('@/platform/secure-store');
jest.mock('@/services/firebase/firebase-repository', () => ({ firebaseRepository: {} }));

const message = { key: '', issueId: '1', messageType: 'comment', createdAt: '' };

test.each([
  ['an empty first entry', { attachments: ['', 'a/photo/1'] }, ['a/photo/1']],
  ['a record', { attachments: [{ path: 'a/photo/1' }, null, {}] }, ['a/photo/1']],
  ['a list with gaps, which the database gives as a record', { attachments: { 3: 'a' } as never }, ['a']],
  ['an older message', { attachments: [], documents: ['c'], photos: ['a'], videos: ['b'] }, ['a', 'b', 'c']],
  ['none', {}, []],
])('the files of a message with %s', (_, fields, paths) => {
  const bucket = envConfig.storageBucket;
  expect(getAttachments({ ...message, ...fields })).toEqual(paths.map((path) => `${bucket}/${path}`));
});

const messages = [
  { ...message, key: 'b', createdAt: '2026-03-04T10:00:00+07:00' },
  { ...message, key: 'c', createdAt: '2026-03-04T04:00:00Z' },
  { ...message, key: 'a', createdAt: '2026-03-04T02:00:00Z', messageType: 'status' },
];

test.each([
  ['all', 'newest', 'cba'],
  ['all', 'oldest', 'abc'],
  ['comments', 'oldest', 'bc'],
  ['history', 'newest', 'a'],
] as const)('%s, %s first', (type, sort, keys) => {
  expect(arrangeMessages(messages, type, sort).map(({ key }) => key)).toEqual([...keys]);
});
