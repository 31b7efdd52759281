import { act, screen } from '@testing-library/react-native';
import { setStringAsync } from 'expo-clipboard';

import { envConfig } from '@/services/env-config';
import { renderInKit } from '@/ui/testing';

import { useCopyLink } from './copy-link';

jest.mock('expo-clipboard', () => ({ setStringAsync: jest.fn() }));

const setText = jest.mocked(setStringAsync);

test('a folder is linked by its id, a file by its address, and a device that copies nothing is not believed', async () => {
  jest.replaceProperty(envConfig, 'webAdminUrl', 'https://admin.test');
  let copyLink: ReturnType<typeof useCopyLink>;
  const Entry = () => {
    copyLink = useCopyLink();
    return null;
  };
  renderInKit(<Entry />);
  const copy = (kind: 'file' | 'folder') =>
    act(() => copyLink({ entityID: 'a/b', name: 'Plans', kind, signedURL: 'https://files.test/1?token=2' }));

  setText.mockResolvedValue(true);
  await copy('folder');
  await copy('file');
  expect(setText.mock.calls).toEqual([
    ['https://admin.test/repository?folderID=a%2Fb'],
    ['https://files.test/1?token=2'],
  ]);
  expect(screen.getByText('Link Copied!')).toBeOnTheScreen();

  setText.mockResolvedValue(false);
  await copy('file');
  expect(screen.getByText("The link couldn't be copied")).toBeOnTheScreen();
});
