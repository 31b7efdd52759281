import { fireEvent } from '@testing-library/react-native';
import { renderRouter, screen } from 'expo-router/testing-library';

import { AppFrame } from '@/testing/app-frame';

import { SignatureScreen } from './signature-screen';

jest.mock('@/platform/secure-store');

test('the keyboard cuts nothing off the paper that is stored', () => {
  renderRouter({
    index: () => (
      <AppFrame>
        <SignatureScreen />
      </AppFrame>
    ),
  });
  const pad = screen.getByTestId('signature-pad');
  for (const height of [240, 60]) fireEvent(pad, 'layout', { nativeEvent: { layout: { height } } });
  expect(screen.UNSAFE_getAllByProps({ bbHeight: 240 })).not.toHaveLength(0);
});
