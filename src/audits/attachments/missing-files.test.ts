/*
 * Builds one report whose files are named `there` or `gone`, and marks the gone ones as missing
 * once, for both tests to read. The first turns the marks into counts by place; the second matches
 * them to moved paths, then drops some after another check.
 */
import { type CachedReport } from '@/audits/reports/cached-report';
import { type Question } from '@/domain/question';

import { getMissingFiles, isMissing, listMissingFiles } from './missing-files';
import { listReportFiles } from './report-files';

const question = (fields: Partial<Question>) => ({ type: 'open', ...fields }) as Question;
const slot = (path: string) => ({ path, name: '', position: '', isSigned: true });

const followUp = question({
  videos: ['shop/one/there.mp4', 'shop/one/gone-1.mp4'],
  documents: ['shop/one/gone-2.pdf'],
});
const report: CachedReport = {
  questions: [
    question({ photos: ['shop/one/there.jpg'] }),
    question({
      content: 'Is the floor dry?',
      photos: ['shop/one/gone-3.jpg', 'shop/one/there.jpg'],
      answer: 1,
      isConditional: true,
      conditionalQuestion: { conditions: { 1: [followUp], 2: [followUp] } },
    }),
  ],
  signatures: [slot('shop/one/there.png'), slot('shop/one/gone-4.png')],
  selfieSignatures: [{ title: '', path: 'shop/one/gone-5.jpg' }],
};
const gone = listReportFiles(report).filter(({ path }) => path.includes('gone'));
const missingFiles = getMissingFiles(undefined, report, gone);

test('missing files are listed by their places, and no longer when they have gone from the report', () => {
  const { questions, ...slots } = { ...report, missingFiles };
  const slotEntries = [
    { category: 'selfie', index: 0, missingAttachmentCount: 1 },
    { category: 'signature', index: 1, missingAttachmentCount: 1 },
  ];
  // The 3 are `gone-3` of the question itself, and `gone-1` and `gone-2` of the follow-up under
  // answer 1. Counted under answer 2 as well, they would make 5.
  expect(listMissingFiles({ questions, ...slots })).toEqual([
    { category: 'question', index: 1, questionName: 'Is the floor dry?', missingAttachmentCount: 3 },
    ...slotEntries,
  ]);
  // `slots` still carries all the old marks, but no question names a marked file now.
  const replaced = question({ photos: ['shop/one/new.jpg'] });
  expect(listMissingFiles({ questions: [replaced, replaced], ...slots })).toEqual(slotEntries);
});

test('a mark follows its file to another folder, and goes when the file was found', () => {
  const paths = ['shop/two/gone-3.jpg', 'report/org/shop/photo/two/gone-3.jpg', 'shop/two/there.jpg'];
  expect(paths.map((path) => isMissing(missingFiles, path))).toEqual([true, true, false]);
  const { questions } = report;
  // Only the questions are checked again, with nothing gone: their three marks go, and those of
  // the signature and the selfie stay.
  expect(getMissingFiles(missingFiles, { questions }, []).sort()).toEqual(['gone-4', 'gone-5']);
});
