import { fireEvent, screen } from '@testing-library/react-native';
import { Animated } from 'react-native';

import { ProgressBar } from './progress-bar';
import { renderInKit } from './testing';

test('on a phone, a bar stands where it belongs from its first moment', () => {
  // Nothing gets anywhere by moving.
  const standing = { start: () => undefined, stop: () => undefined, reset: () => undefined };
  jest.spyOn(Animated, 'timing').mockReturnValue(standing);
  renderInKit(<ProgressBar progress={40} aria-label="Done" />);
  fireEvent(screen.getByLabelText('Done'), 'layout', { nativeEvent: { layout: { width: 100 } } });
  // It is twice as wide as its place, and 40 % of that are seen.
  expect(JSON.stringify(screen.toJSON())).toContain('{"translateX":-160}');
});
