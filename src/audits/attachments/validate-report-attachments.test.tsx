/*
 * Puts two reports through the check of their files, one with gaps and one without. The first has
 * gaps in a question, in a follow-up question and in a signature, at differing indexes, so that a
 * mixed-up place would show.
 */
import { renderHook } from '@testing-library/react-native';

import { type Question } from '@/domain/question';
import { files } from '@/platform/files';
import { RootStoreProvider } from '@/services/stores/root-state-store';

import { AttachmentErrorType } from './missing-file-record';
import { setAttachmentErrors, useAttachmentErrorList } from './missing-files';
import { validateReportAttachments, ValidateReportAttachmentsError } from './validate-report-attachments';

jest.mock('@/audits/reports/questionnaire-params-controller', () => ({
  questionnaireParamsController: {
    useFirebaseReportID: () => ['rep7'],
    useAuditType: () => ['single'],
    useSectionIndex: () => [],
  },
}));

const question = (fields: Partial<Question>) => ({ type: 'open', ...fields }) as Question;

test('missing files are found, and listed by their places', async () => {
  await files.write('site42/rep7/there.jpg', '');
  // One video is present and comes first, so the lost one has index 1 and not 0. The document is
  // lost as well.
  const followUp = question({ videos: ['site42/rep7/there.jpg', 'site42/rep7/lost.mp4'], documents: ['lost.pdf'] });
  const photos = ['report/juniper-corner/site42/photo/rep7/a.jpg', '', 'file:///old/lost.jpg'];
  // The first question is complete, which puts the gaps at question index 1. Its answer, 1, opens
  // two follow-up questions, the second being the one with gaps. The same follow-up stands under
  // answer 2, which must not count.
  const questions = [
    question({ photos: ['site42/rep7/there.jpg'] }),
    question({
      ...{ content: 'Is the floor dry?', photos, answer: 1, isConditional: true },
      conditionalQuestion: { conditions: { 1: [question({}), followUp], 2: [followUp] } },
    }),
  ];
  const report = { questions, signatures: [{ path: 'site42/rep7/lost.png', name: '', position: '', isSigned: true }] };

  // Turns the rejection into a value. Should the check pass, `error` is undefined and the next
  // line fails.
  const error = await validateReportAttachments(report).catch((failure: unknown) => failure);
  expect(error).toBeInstanceOf(ValidateReportAttachmentsError);
  expect(error).toMatchObject({
    questionAttachmentErrorsByIndex: {
      1: [
        { type: AttachmentErrorType.EMPTY_ATTACHMENT_URL, attachmentType: 'photos', attachmentIndexPhoto: 1 },
        {
          type: AttachmentErrorType.MISSING_LOCAL_FILE,
          message: 'Local attachment url file:///old/lost.jpg not found.',
        },
        {
          type: AttachmentErrorType.CONDITIONAL_QUESTION_ATTACHMENT_ERROR,
          conditionalQuestionsByIndex: {
            1: [{ attachmentIndexVideo: 1, parentQuestionAnswer: 1 }, { attachmentIndexDocument: 0 }],
          },
        },
      ],
    },
    signatureAttachmentErrorsByIndex: { 0: [{ signatureIndex: 0, attachmentUrl: 'site42/rep7/lost.png' }] },
    selfieSignatureAttachmentErrorsByIndex: {},
  });

  setAttachmentErrors(error as ValidateReportAttachmentsError);
  const { result } = renderHook(() => useAttachmentErrorList(questions), { wrapper: RootStoreProvider });
  // Four for the question: the empty photo, `lost.jpg`, and from the follow-up `lost.mp4` and
  // `lost.pdf`. Counting those under answer 2 as well would give six.
  expect(result.current).toEqual([
    { category: 'question', index: 1, questionName: 'Is the floor dry?', missingAttachmentCount: 4 },
    { category: 'signature', index: 0, missingAttachmentCount: 1 },
  ]);
});

test('a report whose files are all there passes', async () => {
  await files.write('site42/rep7/there.jpg', '');
  // One photo for each way to pass: written to the phone, or with a path in cloud storage.
  const photos = ['site42/rep7/there.jpg', 'report/juniper-corner/site42/photo/rep7/a.jpg'];
  await expect(validateReportAttachments({ questions: [question({ photos })] })).resolves.toBeUndefined();
});
