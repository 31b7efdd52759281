import { Directory, File, Paths } from 'expo-file-system';
import { startActivityAsync } from 'expo-intent-launcher';
import { shareAsync } from 'expo-sharing';
import { Platform } from 'react-native';

import { fetchForOtherApp } from './fetch-for-other-app';

jest.mock('expo-intent-launcher', () => ({ startActivityAsync: jest.fn() }));
jest.mock('expo-sharing', () => ({ shareAsync: jest.fn() }));

const view = jest.mocked(startActivityAsync);
const share = jest.mocked(shareAsync);

/** What the next request finds, or how it fails. */
function answerWith(answer: string | Error) {
  jest.spyOn(File, 'createDownloadTask').mockImplementationOnce((_address, target) => {
    const downloadAsync = async () => {
      if (answer instanceof Error) throw answer;
      (target as File).write(answer);
      return target as File;
    };
    return { downloadAsync, release() {} } as unknown as ReturnType<typeof File.createDownloadTask>;
  });
}

const type = 'application/pdf';
const fetchPlan = () => fetchForOtherApp({ address: 'https://files.test/1', name: 'Plan: 1.pdf', type });

test.each([
  ['ios', false, 'shared'],
  ['android', true, 'viewed'],
  ['android', false, 'shared'],
] as const)('on %s, with an app for it: %s, a file is %s', async (system, hasViewer, expected) => {
  const platform = jest.replaceProperty(Platform, 'OS', system);
  view.mockReset().mockImplementation(async () => {
    if (!hasViewer) throw new Error('No activity found');
    return { resultCode: 0 };
  });
  share.mockReset();
  answerWith('plan');
  const handOver = await fetchPlan();
  expect(view).not.toHaveBeenCalled();
  await handOver();
  platform.restore();

  if (expected === 'viewed') {
    // Android lets no app read another one's path.
    const file = { data: expect.not.stringMatching(/^file:/), type, flags: 1 };
    expect(view).toHaveBeenCalledWith('android.intent.action.VIEW', file);
    expect(share).not.toHaveBeenCalled();
  } else {
    const [address] = share.mock.lastCall!;
    expect(new File(address)).toMatchObject({ name: 'Plan_ 1.pdf' });
    expect(new File(address).textSync()).toBe('plan');
  }
});

test('an error page is no file, and nothing of it stays', async () => {
  const opened = () => new Directory(Paths.cache, 'opened').list().length;
  const before = opened();
  answerWith(new Error('server returned HTTP 403'));
  await expect(fetchPlan()).rejects.toMatchObject({ failure: 'refused', status: 403 });
  expect(opened()).toBe(before);
});
