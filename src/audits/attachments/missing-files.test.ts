import { act, renderHook } from '@testing-library/react-native';

import { rootStateStore } from '@/services/stores/root-state-store';

import { questionAttachmentErrorsByIndexAtom } from './attachment-state';
import { removeQuestionAttachmentError, setAttachmentErrors, useIsMissing } from './missing-files';
import { type ReportFile } from './report-files';
import { ValidateReportAttachmentsError } from './validate-report-attachments';

const photo = (name: string, more: Partial<ReportFile> = {}) =>
  ({ kind: 'photos', path: `shop/one/${name}.jpg`, position: 0, questionIndex: 2, ...more }) as ReportFile;
const first = photo('Q003-001-a');
const second = photo('Q003-002-b', { position: 1 });
const ofFollowUp = photo('Q003-CQ001-001-c', { followUp: { index: 0, parentAnswer: 'red-flag' } });

test('a mark follows its file to another folder, and goes only with it', () => {
  const getErrors = () => rootStateStore.get(questionAttachmentErrorsByIndexAtom);
  const errorsOf = (...files: ReportFile[]) => new ValidateReportAttachmentsError(files);
  setAttachmentErrors(errorsOf(first, second, ofFollowUp));
  const { result } = renderHook(useIsMissing);
  const paths = ['a/b/Q003-001-a.jpg', 'report/org/shop/photo/two/Q003-002-b.jpg', ofFollowUp.path, 'a/b/other.jpg'];
  expect(paths.filter(result.current)).toEqual(paths.slice(0, 3));

  const remove = (path: string) => act(() => removeQuestionAttachmentError(path));
  remove(paths[0]!);
  expect(paths.filter(result.current)).toEqual(paths.slice(1, 3));
  remove(ofFollowUp.path);
  expect(getErrors()).toEqual(errorsOf(second).questionAttachmentErrorsByIndex);
  remove(second.path);
  expect(getErrors()).toEqual({});
});
