import { renderHook } from '@testing-library/react-native';

import { files } from '@/platform/files';
import { putInStorage } from '@/services/files/cloud-storage';
import { rootStateStore } from '@/services/stores/root-state-store';

import {
  questionnaireUploadProgressAtom,
  selfieSignatureAttachmentErrorsByIndexAtom,
  signatureAttachmentErrorsByIndexAtom,
} from './attachment-state';
import { useUploadQuestionnaireAttachments } from './use-upload-questionnaire-attachments';

jest.mock('@/services/error-reports/observability-sentry');
jest.mock('@/services/users/use-authed-user', () => ({
  useAuthedUser: () => ({ data: { organizationID: 'juniper-corner' } }),
}));
jest.mock('@/services/files/cloud-storage', () => ({ putInStorage: jest.fn() }));

test('each run counts anew, and a slot whose file is gone gets its mark', async () => {
  await files.write('site42/rep7/there.png', '');
  await files.write('site42/rep7/refused.png', '');
  jest.mocked(putInStorage).mockImplementation(async (path) => {
    if (path.includes('refused')) throw new Error('storage/unauthorized');
  });
  const signatures = ['there', 'refused', 'gone'].map((name) => ({
    ...{ name: '', position: '', isSigned: true },
    path: `site42/rep7/${name}.png`,
  }));
  const report = { signatures, selfieSignatures: [{ title: '', path: 'site42/rep7/lost.jpg' }] };
  const { uploadAttachments } = renderHook(useUploadQuestionnaireAttachments).result.current;
  for (const run of [1, 2]) {
    expect((await uploadAttachments(report)).failed).toHaveLength(3);
    expect([run, rootStateStore.get(questionnaireUploadProgressAtom)]).toEqual([run, 1]);
  }
  expect(Object.keys(rootStateStore.get(signatureAttachmentErrorsByIndexAtom))).toEqual(['2']);
  expect(rootStateStore.get(selfieSignatureAttachmentErrorsByIndexAtom)).toMatchObject({
    0: [{ attachmentUrl: 'site42/rep7/lost.jpg' }],
  });
});
