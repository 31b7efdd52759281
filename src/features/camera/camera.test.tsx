import { fireEvent, screen, userEvent, waitFor } from '@testing-library/react-native';
import * as mockReact from 'react';
import { Text as MockText } from 'react-native';

import { cameraPermissions } from '@/platform/camera';
import { type CameraProps, type PhotoProps } from '@/platform/contracts';
import { files } from '@/platform/files';
import { pictures } from '@/platform/pictures';
import { useUserOrganizationQuery } from '@/services/organization/organization-settings';
import { resetPersonalCells } from '@/services/stores/personal-cell';
import { RootStoreProvider } from '@/services/stores/root-state-store';
import { renderInKit } from '@/ui/testing';

import { Camera } from './camera';
import { CameraSheet } from './camera-sheet';

jest.mock('@/services/error-reports/observability-sentry');
jest.mock('@/services/location/use-location-controller', () => ({ useLocationController: jest.fn() }));
jest.mock('@/services/organization/organization-settings', () => ({ useUserOrganizationQuery: jest.fn() }));
jest.mock('expo-video', () => ({
  useVideoPlayer: () => ({ play: jest.fn(), addListener: () => ({ remove: jest.fn() }) }),
  VideoView: 'Video',
}));
jest.mock('@/platform/pictures', () => ({ pictures: { capture: jest.fn(), saveToGallery: jest.fn() } }));
const mockRecord = jest.fn(async () => 'video.mp4');
jest.mock('@/platform/camera', () => ({
  hasFlash: true,
  cameraPermissions: { get: jest.fn(), ask: jest.fn() },
  DeviceCamera: function DeviceCamera({ ref, onReady }: CameraProps) {
    mockReact.useEffect(() => onReady(true), [onReady]);
    mockReact.useImperativeHandle(ref, () => ({
      takePhoto: async () => ({ uri: 'raw.jpg', width: 1000, height: 2000 }),
      record: mockRecord,
      stop: () => undefined,
    }));
    return null;
  },
}));
jest.mock('@/platform/photo', () => ({
  Photo: ({ onLoad, onLoadFailed }: PhotoProps) => (
    <>
      <MockText onPress={onLoad}>drawn</MockText>
      <MockText onPress={onLoadFailed}>broken</MockText>
    </>
  ),
}));
const { get, ask } = jest.mocked(cameraPermissions);
const organizationQuery = jest.mocked(useUserOrganizationQuery);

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
  organizationQuery.mockReturnValue({ data: undefined } as ReturnType<typeof useUserOrganizationQuery>);
  resetPersonalCells();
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

test('a photo can be used when it is drawn, and its original goes', async () => {
  jest.mocked(pictures.capture).mockResolvedValue('finished.jpg');
  jest.mocked(pictures.saveToGallery).mockResolvedValue();
  const discard = jest.spyOn(files, 'discard').mockReturnValue();
  const { onUse } = open();
  const user = userEvent.setup();
  const take = async () => {
    await user.press(await screen.findByLabelText('Take photo'));
    fireEvent(await screen.findByTestId('annotate-img'), 'layout', {
      nativeEvent: { layout: { width: 390, height: 700 } },
    });
  };
  await take();
  await user.press(await screen.findByText('broken'));
  expect(await screen.findByText("The photo couldn't be finished. Please try again.")).toBeTruthy();
  await user.press(screen.getByText('Use Photo'));
  expect(pictures.capture).not.toHaveBeenCalled();

  await user.press(screen.getByText('Retake'));
  expect(discard).toHaveBeenCalledTimes(1);
  await take();
  await user.press(await screen.findByText('drawn'));
  await user.press(screen.getByText('Use Photo'));
  await waitFor(() => expect(onUse).toHaveBeenCalledWith(expect.objectContaining({ uri: 'finished.jpg' })));
  screen.unmount();
  expect(discard.mock.calls).toEqual([['raw.jpg'], ['raw.jpg']]);
});

test('the second video is handed over, though the gallery refuses it, and the first one goes', async () => {
  jest.mocked(pictures.saveToGallery).mockRejectedValue(new Error('No room'));
  const discard = jest.spyOn(files, 'discard').mockReset();
  const { onUse } = open({ mode: 'video' });
  const user = userEvent.setup();
  await user.press(await screen.findByLabelText('Start recording'));
  await user.press(await screen.findByText('Retake'));
  expect(discard).toHaveBeenCalledWith('video.mp4');
  await user.press(await screen.findByLabelText('Start recording'));
  await user.press(await screen.findByText('Use Video'));
  await waitFor(() => expect(onUse).toHaveBeenCalledWith(expect.objectContaining({ kind: 'video', uri: 'video.mp4' })));
  screen.unmount();
  expect(discard).toHaveBeenCalledTimes(1);
});

test('a video that nobody uses goes with the camera, also when its recording ends later', async () => {
  const discard = jest.spyOn(files, 'discard').mockReset();
  open({ mode: 'video' });
  const user = userEvent.setup();
  await user.press(await screen.findByLabelText('Start recording'));
  await screen.findByText('Use Video');
  screen.unmount();
  expect(discard.mock.calls).toEqual([['video.mp4']]);

  let end = (_uri: string) => {};
  mockRecord.mockReturnValueOnce(new Promise((resolve) => (end = resolve)));
  open({ mode: 'video' });
  await user.press(await screen.findByLabelText('Start recording'));
  screen.unmount();
  end('late.mp4');
  await waitFor(() => expect(discard).toHaveBeenLastCalledWith('late.mp4'));
});

test.each([
  ['decides the size', { isDefaultCameraResolution: true, cameraResolutionSize: 'low' }, 'Small (640x480)', false],
  ['proposes a size', { isDefaultCameraResolution: false, cameraResolutionSize: 'medium' }, 'Medium (1280x780)', true],
  ['leaves it to the person', { isDefaultCameraResolution: false }, 'Large (1920x1080)', true],
])('where the organisation %s, a choice holds for as long as it should', async (_, organization, next, isAsked) => {
  organizationQuery.mockReturnValue({ data: organization } as ReturnType<typeof useUserOrganizationQuery>);
  open();
  const user = userEvent.setup();
  const button = await screen.findByTestId('camera-resolution-picker');
  if (!isAsked) await user.press(button);
  await user.press(await screen.findByText('Large (1920x1080)'));
  expect(button).toHaveTextContent('Large (1920x1080)');

  screen.unmount();
  open();
  expect(await screen.findByTestId('camera-resolution-picker')).toHaveTextContent(next);
  expect(screen.queryByText('Original')).toBeNull();
});

test('a selfie needs no size, no other side and no flash', async () => {
  open({ isSelfie: true });
  expect(await screen.findByLabelText('Take photo')).toBeTruthy();
  expect(screen.queryByText('Original')).toBeNull();
  expect(screen.queryByLabelText('Flip camera')).toBeNull();
  expect(screen.queryByLabelText('Flash')).toBeNull();
});

test('the camera over another screen closes with its video', async () => {
  const [onUse, onClose] = [jest.fn(), jest.fn()];
  renderInKit(
    <RootStoreProvider>
      <CameraSheet onClose={onClose} mode="video" onUse={onUse} />
    </RootStoreProvider>,
  );
  const user = userEvent.setup();
  await user.press(await screen.findByLabelText('Start recording'));
  await user.press(await screen.findByText('Use Video'));
  await waitFor(() => expect(onUse).toHaveBeenCalledTimes(1));
  expect(onClose).toHaveBeenCalledTimes(1);
});
