/*
 * Checks the signature screen and how its result reaches the screen that asked. The first test
 * draws the screen alone, the second goes from saving to a small review screen, and the third puts
 * a result into the atom by hand.
 */
import { fireEvent, userEvent } from '@testing-library/react-native';
import { router } from 'expo-router';
import { act, renderRouter, screen } from 'expo-router/testing-library';

import { hrefText } from '@/services/navigation/href';
import { useOwnAddress } from '@/services/navigation/use-router';
import { rootStateStore } from '@/services/stores/root-state-store';
import { AppFrame } from '@/testing/app-frame';

import { signatureResultAtom, useSignatureResult } from './signature-result';
import { SignatureScreen } from './signature-screen';

// `babel-jest` lifts this above the imports, so the app's modules already load with the mock.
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
  // The lower second layout is what an open keyboard leaves. The paper must keep the larger of the
  // two, 240.
  for (const height of [240, 60]) fireEvent(pad, 'layout', { nativeEvent: { layout: { height } } });
  // `react-native-svg` hands the height of an `Svg` on as `bbHeight`.
  expect(screen.UNSAFE_getAllByProps({ bbHeight: 240 })).not.toHaveLength(0);
});

test('who loads the screen anew is led back, and only the report that asked gets the signature', async () => {
  const taken: string[] = [];
  function Review() {
    const address = useOwnAddress('/review');
    // Stands first, so it would take the result if the hook didn't compare requesters.
    useSignatureResult('/review?id=another', () => taken.push('for another'));
    useSignatureResult(address, ({ name }) => taken.push(`${name} for ${address}`));
    return null;
  }
  // With a `path`, Save is enabled without a drawing. `%2525` reveals a decoding too many: it
  // would become `%25`, and the requester would no longer equal the address.
  const query = { requester: '/review?id=50%2525', name: 'Ana', position: 'Cook', path: 'shop/ana.png' };
  // The app starts on the signature screen, so no review screen lies below it to return to.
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

test('a report that gets its id from the server while somebody signs still takes the signature', () => {
  const onSignature = jest.fn();
  function Review() {
    useSignatureResult(useOwnAddress('/review'), onSignature);
    return null;
  }
  renderRouter({ review: Review }, { initialUrl: '/review?id=offline-report' });
  act(() => router.setParams({ id: 'report' }));
  // The result still bears the old id, so `useOwnAddress` has to go on giving the address from
  // before `setParams`.
  const signature = { requester: '/review?id=offline-report', index: 0, path: 'a.png', name: 'Ana', position: '' };
  act(() => rootStateStore.set(signatureResultAtom, { ...signature, isSigned: true }));
  expect(onSignature).toHaveBeenCalledTimes(1);
});
