import { screen, userEvent, waitFor } from '@testing-library/react-native';
import * as mockReact from 'react';

import { isDefaultCameraResolutionAtom, selectedCameraResolutionAtom } from '@/audits/answering/questionnaire-state';
import { cameraPermissions } from '@/platform/camera';
import { type CameraProps } from '@/platform/contracts';
import { pictures } from '@/platform/pictures';
import { rootStateStore, RootStoreProvider } from '@/services/stores/root-state-store';
import { renderInKit } from '@/ui/testing';

import { Camera } from './camera';
import { CameraSheet } from './camera-sheet';

jest.mock('@/services/error-reports/observability-sentry');
jest.mock('@/services/location/use-location-controller', () => ({ useLocationController: jest.fn() }));
jest.mock('expo-video', () => ({
  useVideoPlayer: () => ({ play: jest.fn(), addListener: () => ({ remove: jest.fn() }) }),
  VideoView: 'Video',
}));
jest.mock('@/platform/pictures', () => ({ pictures: { capture: jest.fn(), saveToGallery: jest.fn() } }));
jest.mock('@/platform/camera', () => ({
  hasFlash: true,
  cameraPermissions: { get: jest.fn(), ask: jest.fn() },
  DeviceCamera: function DeviceCamera({ ref, onReady }: CameraProps) {
    mockReact.useEffect(() => onReady(true), [onReady]);
    mockReact.useImperativeHandle(ref, () => ({
      takePhoto: async () => ({ uri: 'raw.jpg', width: 1000, height: 2000 }),
      record: async () => 'video.mp4',
      stop: () => undefined,
    }));
    return null;
  },
}));
const { get, ask } = jest.mocked(cameraPermissions);

const open = (props: Partial<Parameters<typeof Camera>[0]> = {}) => {
  const [onUse, onClose] = [jest.fn(), jest.fn()];
  renderInKit(
    <RootStoreProvider>
      <Camera mode="photo" onUse={onUse} onClose={onClose} {...props} />
    </RootStoreProvider>,
  );
  return { onUse, onClose };
};

beforeEach(() => {
  get.mockResolvedValue({ isGranted: true, canAskAgain: true });
  ask.mockReset();
});

test.each([
  ['photo', 'camera', true, 'Camera access denied.'],
  ['photo', 'camera', false, 'Camera access denied. Please enable it in settings.'],
  ['video', 'microphone', true, 'Microphone access denied.'],
] as const)('a %s without the %s closes the camera and says why', async (mode, device, canAskAgain, message) => {
  get.mockImplementation(async (asked) => ({ isGranted: asked !== device, canAskAgain }));
  ask.mockResolvedValue({ isGranted: false, canAskAgain: false });
  const { onClose } = open({ mode });
  expect(await screen.findByText(message)).toBeTruthy();
  expect(onClose).toHaveBeenCalledTimes(1);
});

test('a video that was recorded is handed over, though the gallery refuses it', async () => {
  jest.mocked(pictures.saveToGallery).mockRejectedValue(new Error('No room'));
  const { onUse } = open({ mode: 'video' });
  const user = userEvent.setup();
  await user.press(await screen.findByLabelText('Start recording'));
  await user.press(await screen.findByText('Use Video'));
  await waitFor(() => expect(onUse).toHaveBeenCalledWith(expect.objectContaining({ kind: 'video', uri: 'video.mp4' })));
});

test('the chosen size is kept only where the organisation leaves it to the person', async () => {
  rootStateStore.set(selectedCameraResolutionAtom, 'low');
  rootStateStore.set(isDefaultCameraResolutionAtom, true);
  open();
  const user = userEvent.setup();
  await user.press(await screen.findByText('Small (640x480)'));
  await user.press(await screen.findByText('Large (1920x1080)'));
  expect(await screen.findByText('Large (1920x1080)')).toBeTruthy();
  expect(rootStateStore.get(selectedCameraResolutionAtom)).toBe('low');
});

test('a selfie needs no size, no other side and no flash', async () => {
  open({ isSelfie: true });
  expect(await screen.findByLabelText('Take photo')).toBeTruthy();
  expect(screen.queryByText('Original')).toBeNull();
  expect(screen.queryByLabelText('Flip camera')).toBeNull();
  expect(screen.queryByLabelText('Flash')).toBeNull();
});

test('the camera over another screen closes with its video', async () => {
  const [onUse, onOpenChange] = [jest.fn(), jest.fn()];
  renderInKit(
    <RootStoreProvider>
      <CameraSheet open onOpenChange={onOpenChange} mode="video" onUse={onUse} />
    </RootStoreProvider>,
  );
  const user = userEvent.setup();
  await user.press(await screen.findByLabelText('Start recording'));
  await user.press(await screen.findByText('Use Video'));
  await waitFor(() => expect(onUse).toHaveBeenCalledTimes(1));
  expect(onOpenChange.mock.calls).toEqual([[false]]);
});
