import { getQuestionFilePath } from './attachment-names';

const question = { siteID: 'site42', firebaseReportID: 'rep7', position: 2 };

test.each([
  [{ followUpPosition: 0 }, 'site42/rep7/Q003-CQ001'],
  // Members of a team take their photos at the same time, each in a section that begins with question 1.
  [{ sectionIndex: 0 }, 'site42/rep7/S001-Q003'],
  [{ sectionIndex: 11, followUpPosition: 0 }, 'site42/rep7/S012-Q003-CQ001'],
])('files of the question with %j are named after it, in the folder of their report', (place, path) => {
  expect(getQuestionFilePath({ ...question, ...place })).toBe(path);
});

test.each(['a/b', 'a\\b', '..', ''])('%j names no folder', (id) => {
  expect(() => getQuestionFilePath({ ...question, firebaseReportID: id })).toThrow('Not the name of a folder');
  expect(() => getQuestionFilePath({ ...question, siteID: id })).toThrow('Not the name of a folder');
});
