/*
 * Checks how the marks of missing files are looked up and taken away, for a question and for its
 * follow-up questions. Short texts are turned into missing files and passed through the error
 * class itself, so that both the input and the expected result have the shape that a submission
 * produces.
 */
import { type ReportFile } from '@/audits/attachments/report-files';
import { ValidateReportAttachmentsError } from '@/audits/attachments/validate-report-attachments';

import { getMarkedPositions, withoutMark } from './attachment-marks';

const question = ['questions', 2];
const followUp = (answer: string, index: number) => [...question, 'conditionalQuestion', 'conditions', answer, index];

/** As a submission leaves them: "photos 1", or "photos 1 of 0 under red-flag" for a follow-up question. */
function marked(...files: string[]) {
  const missing = files.map((file) => {
    // `photos 0 of 1 under red-flag` gives kind photos, position 0, follow-up 1 and parent answer
    // red-flag. Without the part from `of` on, `index` is undefined and no `followUp` is spread
    // in. Positions have a single digit, and a text that doesn't match makes the destructuring
    // throw.
    const [, kind, position, index, parentAnswer] = /^(\w+) (\d)(?: of (\d) under (.+))?$/.exec(file)!;
    const at = { questionIndex: 2, ...(index && { followUp: { index: Number(index), parentAnswer } }) };
    return { kind, position: Number(position), path: 'gone', ...at } as ReportFile;
  });
  return new ValidateReportAttachmentsError(missing).questionAttachmentErrorsByIndex;
}

test('a deleted file takes its mark away, and those behind it move up with their files', () => {
  const errors = marked('photos 1', 'photos 3', 'videos 3', 'photos 0 of 0 under red-flag');
  expect(getMarkedPositions(errors, question, 'photos')).toEqual([1, 3]);
  // Photo 3 becomes 2. The video at 3 and the follow-up's photo stay where they are, as they
  // belong to other lists.
  expect(withoutMark(errors, question, { kind: 'photos', position: 1, isDeleted: true })).toEqual(
    marked('photos 2', 'videos 3', 'photos 0 of 0 under red-flag'),
  );
});

test('a replaced file takes only its own mark away, and the last one leaves nothing behind', () => {
  const first = { kind: 'photos', position: 0, isDeleted: false } as const;
  expect(withoutMark(marked('photos 0', 'photos 1'), question, first)).toEqual(marked('photos 1'));
  // The question's key has to go too, not just the marks in its list.
  expect(withoutMark(marked('photos 0'), question, first)).toEqual({});
});

test('follow-up questions have marks of their own, under the answer that opened them', () => {
  const errors = marked('photos 0', 'photos 0 of 1 under red-flag', 'photos 2 of 1 under red-flag');
  expect(getMarkedPositions(errors, followUp('red-flag', 1), 'photos')).toEqual([0, 2]);
  expect(getMarkedPositions(errors, followUp('red-flag', 0), 'photos')).toEqual([]);
  expect(getMarkedPositions(errors, followUp('green-flag', 1), 'photos')).toEqual([]);

  const deleted = withoutMark(errors, followUp('red-flag', 1), { kind: 'photos', position: 0, isDeleted: true });
  expect(deleted).toEqual(marked('photos 0', 'photos 1 of 1 under red-flag'));
  const replaced = withoutMark(deleted, followUp('red-flag', 1), { kind: 'photos', position: 1, isDeleted: false });
  expect(replaced).toEqual(marked('photos 0'));
});
