import { renderHook, waitFor } from '@testing-library/react-native';
import { File, Paths } from 'expo-file-system';
import { type PropsWithChildren } from 'react';

import { I18nProvider } from '@/i18n/i18n-context';
import { filePickers } from '@/platform/file-pickers';
import { files } from '@/platform/files';
import { UploadList } from '@/services/files/upload-list';
import { lastSignedInUser } from '@/services/session/personal-data';
import { ToastProvider } from '@/ui';

import { useUploadIntake } from './use-upload-intake';

jest.mock('@/platform/secure-store');
jest.mock('@/platform/file-pickers', () => ({ filePickers: { pickMedia: jest.fn(), pickDocuments: jest.fn() } }));
jest.mock('@/services/files/upload-attachment', () => ({ uploadAttachment: () => new Promise(() => undefined) }));

const Frame = ({ children }: PropsWithChildren) => (
  <ToastProvider>
    <I18nProvider>{children}</I18nProvider>
  </ToastProvider>
);

test('as soon as a file lies on the phone, its draft has it after a restart', async () => {
  lastSignedInUser.set('ana');
  const plan = new File(Paths.cache, 'Plan.pdf');
  plan.write('A plan');
  jest.mocked(filePickers.pickDocuments).mockResolvedValue([{ uri: plan.uri, name: 'Plan.pdf', isImage: false }]);
  // The app ends before anything more is read.
  jest.spyOn(files, 'size').mockReturnValue(new Promise(() => undefined));
  const { result } = renderHook(() => useUploadIntake('comment'), { wrapper: Frame });
  void result.current.pickDocument();
  const getHeld = () => Object.values(new UploadList('ana', 'comment').get());
  await waitFor(() => expect(getHeld()).toHaveLength(1));
  const [held] = getHeld();
  expect(await files.readText(held!.file.path)).toBe('A plan');
});
