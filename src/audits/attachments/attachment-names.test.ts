import { getQuestionFilePath } from './attachment-names';

test('files are named after their question, in the folder of their report', () => {
  expect(getQuestionFilePath('site42', 'rep7', 2, 0)).toBe('site42/rep7/Q003-CQ001');
});

test.each(['a/b', 'a\\b', '..', ''])('%j names no folder', (id) => {
  expect(() => getQuestionFilePath('site42', id, 0)).toThrow('Not the name of a folder');
  expect(() => getQuestionFilePath(id, 'rep7', 0)).toThrow('Not the name of a folder');
});
