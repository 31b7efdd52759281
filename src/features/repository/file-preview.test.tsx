import { screen, userEvent } from '@testing-library/react-native';
import { Pressable } from 'react-native';

import { renderInKit } from '@/ui/testing';

import { FilePreview } from './file-preview';
import { findFreshEntry } from './repository-queries';

const mockQuery = { uri: 'old', entityID: 'a', name: 'Tour', mimeType: '' };
jest.mock('@/services/navigation/use-router', () => ({ useRouter: () => ({ query: mockQuery }) }));
jest.mock('./repository-queries', () => ({ findFreshEntry: jest.fn() }));

/** Shows the address, and fails when it is pressed. */
function mockViewer({ uri, onLoadFailed }: { uri: string; onLoadFailed: () => void }) {
  return <Pressable aria-label={uri} onPress={onLoadFailed} />;
}
jest.mock('@/features/attachments/video-player', () => ({ VideoPlayer: mockViewer }));
jest.mock('@/features/attachments/zoomable-picture', () => ({ ZoomablePicture: mockViewer }));

test.each(['video/mp4', 'image/png'])(
  '%s whose address has ended comes from the one that the list has now',
  async (type) => {
    mockQuery.mimeType = type;
    renderInKit(<FilePreview />);
    const fail = async (uri: string) => userEvent.press(await screen.findByLabelText(uri));
    const retry = () => userEvent.press(screen.getByText('Retry'));

    const giveNew = (signedURL: string) =>
      jest.mocked(findFreshEntry).mockResolvedValueOnce({ entityID: 'a', name: 'Tour', kind: 'file', signedURL });
    giveNew('new');
    await fail('old');
    await fail('new');
    // Without a network there is no other address.
    jest.mocked(findFreshEntry).mockRejectedValueOnce(new Error('No network'));
    await retry();
    await fail('new');
    giveNew('newest');
    await retry();
    expect(await screen.findByLabelText('newest')).toBeOnTheScreen();
  },
);
