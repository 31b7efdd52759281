import { fireEvent, screen } from '@testing-library/react-native';

import { renderInKit } from '@/ui/testing';

import { EmailSection } from './email-targets';

jest.mock('@/platform/secure-store');

test('an address with a slip stays in its field until it is right', async () => {
  const add = jest.fn();
  renderInKit(<EmailSection emailTargets={[]} onAdd={add} onRemove={() => undefined} />);
  fireEvent.press(screen.getByText('Add Email'));
  const field = await screen.findByLabelText('Input Email');
  for (const slip of ['owner', 'owner@demo,test', 'owner@demo.test,']) {
    fireEvent.changeText(field, slip);
    expect(screen.queryByText('Please enter a valid email.')).toBeNull();
    fireEvent.press(screen.getByText('Save'));
    expect(screen.getByText('Please enter a valid email.')).toBeOnTheScreen();
    expect(field).toHaveDisplayValue(slip);
  }
  expect(add).not.toHaveBeenCalled();
  fireEvent.changeText(field, ' owner@demo.test');
  fireEvent.press(screen.getByText('Save'));
  expect(add).toHaveBeenCalledWith('owner@demo.test');
});
