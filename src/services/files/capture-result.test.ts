/*
 * Checks that a capture goes to the screen named in the camera's address and waits until that
 * screen appears.
 */
import { act, renderHook } from '@testing-library/react-native';

import { cameraHref, type Capture, handOverCapture, useCapture } from './capture-result';

test('a photo reaches the one who asked for it, once, also when they appear later', () => {
  const capture: Capture = { kind: 'photo', uri: 'file:///a.jpg', capturedAt: '' };
  const [onMessage, onSheet] = [jest.fn(), jest.fn()];
  renderHook(() => useCapture('issue/message', onMessage));
  const address = cameraHref({ requester: 'issue/sheet', slot: 1, mode: 'photo' });
  // `previousScreen` carries both the requester and the slot, which is how the 1 reaches `onSheet`
  // later.
  act(() => handOverCapture(String((address as { query?: Record<string, unknown> }).query?.previousScreen), capture));
  expect(onMessage).not.toHaveBeenCalled();
  renderHook(() => useCapture('issue/sheet', onSheet));
  // The first hook has already taken the capture, so this one gets nothing.
  renderHook(() => useCapture('issue/sheet', onSheet));
  expect(onSheet.mock.calls).toEqual([[expect.objectContaining(capture), 1]]);
});
