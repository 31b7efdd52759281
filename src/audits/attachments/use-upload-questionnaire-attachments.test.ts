/*
 * Calls the upload hook twice with the same three signatures, of which one arrives, one is refused
 * and one isn't on the phone, and reads the progress from the root store after each run.
 */
import { renderHook } from '@testing-library/react-native';

import { files } from '@/platform/files';
import { rootStateStore } from '@/services/stores/root-state-store';

import { questionnaireUploadProgressAtom } from './attachment-state';
import { useUploadQuestionnaireAttachments } from './use-upload-questionnaire-attachments';

jest.mock('@/services/error-reports/observability-sentry');
jest.mock('@/services/users/use-authed-user', () => ({
  useAuthedUser: () => ({ data: { organizationID: 'juniper-corner' } }),
}));
// `isInStorage` can be left out, since the paths here are local and only stored ones are asked
// for.
jest.mock('@/services/files/cloud-storage', () => ({
  putInStorage: async (path: string) => {
    if (path.includes('refused')) throw new Error('storage/unauthorized');
  },
}));

test('each run counts anew what has arrived', async () => {
  // `gone.png` isn't written, so it fails before `putInStorage` is reached.
  await files.write('site42/rep7/there.png', '');
  await files.write('site42/rep7/refused.png', '');
  const signatures = ['there', 'refused', 'gone'].map((name) => ({
    name: '',
    position: '',
    isSigned: true,
    path: `site42/rep7/${name}.png`,
  }));
  const { uploadAttachments } = renderHook(useUploadQuestionnaireAttachments).result.current;
  for (const run of [1, 2]) {
    expect((await uploadAttachments({ signatures })).failed).toHaveLength(2);
    // The second run sends `there.png` again, as the report still has its local path; a count
    // carried over would give 2. `run` is on both sides to show which one failed.
    expect([run, rootStateStore.get(questionnaireUploadProgressAtom)]).toEqual([run, 1]);
  }
});
