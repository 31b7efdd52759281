import { act, screen } from '@testing-library/react-native';

import { copyText } from '@/platform/clipboard';
import { envConfig } from '@/services/env-config';
import { renderInKit } from '@/ui/testing';

import { useCopyLink } from './copy-link';

jest.mock('@/platform/clipboard', () => ({ copyText: jest.fn() }));

test('a folder is linked by its id, a file by its address, and a refusal is told', async () => {
  jest.replaceProperty(envConfig, 'webAdminUrl', 'https://admin.test');
  let copyLink: ReturnType<typeof useCopyLink>;
  const Entry = () => {
    copyLink = useCopyLink();
    return null;
  };
  renderInKit(<Entry />);
  const copy = (kind: 'file' | 'folder') =>
    act(() => copyLink({ entityID: 'a/b', name: 'Plans', kind, signedURL: 'https://files.test/1?token=2' }));

  await copy('folder');
  await copy('file');
  expect(jest.mocked(copyText).mock.calls).toEqual([
    ['https://admin.test/repository?folderID=a%2Fb'],
    ['https://files.test/1?token=2'],
  ]);
  expect(screen.getByText('Link Copied!')).toBeOnTheScreen();

  jest.mocked(copyText).mockRejectedValueOnce(new Error('Not allowed'));
  await copy('file');
  expect(screen.getByText("The link couldn't be copied")).toBeOnTheScreen();
});
