/*
 * Joins two changed copies of one start and checks the resulting content, then whether unchanged
 * parts keep their identity.
 */
import { mergeEntries } from './merge-entries';

/**
 * Both lists have the same photos at the same positions. The merge looks up an entered path's
 * position in the old list, so 'b.jpg' at 1 becomes 'report/b.jpg' even when 'a.jpg' was removed.
 */
const uploaded = { photos: ['report/a.jpg', 'report/b.jpg'] };
const local = { photos: ['a.jpg', 'b.jpg'] };

test.each<[string, object, object, object, object]>([
  ['what only others have changed', { answer: '' }, { answer: '' }, { answer: 'yes' }, { answer: 'yes' }],
  ['what was entered here', { answer: '' }, { answer: 'no' }, { answer: '' }, { answer: 'no' }],
  ['of two changes the one made here', { answer: '' }, { answer: 'no' }, { answer: 'yes' }, { answer: 'no' }],
  [
    'changes of different questions',
    { questions: [{ comment: '' }, { comment: '' }] },
    { questions: [{ comment: 'here' }, { comment: '' }] },
    { questions: [{ comment: '' }, { comment: 'there' }] },
    { questions: [{ comment: 'here' }, { comment: 'there' }] },
  ],
  [
    'an added photo beside uploaded ones',
    local,
    { photos: [...local.photos, 'c.jpg'] },
    uploaded,
    {
      photos: [...uploaded.photos, 'c.jpg'],
    },
  ],
  ['a removed photo', local, { photos: ['b.jpg'] }, uploaded, { photos: ['report/b.jpg'] }],
])('it keeps %s', (_, before, entered, elsewhere, expected) => {
  expect(mergeEntries(before, entered, elsewhere)).toEqual(expected);
});

test('what nobody else has changed stays the same object, so that it is not drawn again', () => {
  const [first, second] = [{ comment: 'typed' }, { comment: '' }];
  const merged = mergeEntries([first, second], [first, second], [{ comment: 'typed' }, { comment: 'there' }]);
  // `toBe` compares identity: equal content on both sides gives back the entered object itself.
  expect(merged[0]).toBe(first);
  expect(merged[1]).toEqual({ comment: 'there' });
  const entered = { questions: [first, { comment: 'here' }] };
  // Only the person changed something here, so the entered list, and with it the whole entered
  // record, comes back uncopied.
  expect(mergeEntries({ questions: [first, second] }, entered, { questions: [first, second] })).toBe(entered);
});
