import { fireEvent, userEvent } from '@testing-library/react-native';
import { renderRouter, screen } from 'expo-router/testing-library';

import { hrefText } from '@/services/navigation/href';
import { useOwnAddress } from '@/services/navigation/use-router';
import { AppFrame } from '@/testing/app-frame';

import { useSignatureResult } from './signature-result';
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

test('who loads the screen anew is led back, and only the report that asked gets the signature', async () => {
  const taken: string[] = [];
  function Review() {
    const address = useOwnAddress('/review');
    useSignatureResult('/review?id=another', () => taken.push('for another'));
    useSignatureResult(address, ({ name }) => taken.push(`${name} for ${address}`));
    return null;
  }
  const query = { requester: '/review?id=50%2525', name: 'Ana', position: 'Cook', path: 'shop/ana.png' };
  const initialUrl = hrefText({ pathname: '/signature', query });
  const frame = () => (
    <AppFrame>
      <SignatureScreen />
    </AppFrame>
  );
  const app = renderRouter({ signature: frame, review: Review }, { initialUrl });
  await userEvent.press(screen.getByRole('button', { name: 'Save' }));
  expect(app.getPathname()).toBe('/review');
  expect(taken).toEqual(['Ana for /review?id=50%2525']);
});
