import { screen, userEvent } from '@testing-library/react-native';

import { Button, Input, Text } from '@/ui';

import { renderInKit } from './testing';
import { color } from './tokens';

test('a label follows the colour that its button is given', () => {
  const { rerender } = renderInKit(<Button color="$neutralGray200">Save</Button>);
  rerender(<Button color="$primary">Save</Button>);
  expect(screen.getByText('Save')).toHaveStyle({ color: color.primary });
});

test('a disabled button says so and ignores presses', async () => {
  const onPress = jest.fn();
  renderInKit(
    <Button disabled onPress={onPress}>
      {3}
    </Button>,
  );
  await userEvent.press(screen.getByText('3'));
  expect(onPress).not.toHaveBeenCalled();
  expect(screen.getByRole('button', { name: '3' })).toBeDisabled();
});

// Phones know no weights, only faces.
test.each([
  [<Text key="1">A</Text>, { fontFamily: 'PoppinsRegular', fontSize: 14, lineHeight: 21, color: '#383838' }],
  [
    <Text key="2" caption bold>
      A
    </Text>,
    { fontFamily: 'PoppinsSemiBold', fontSize: 12, lineHeight: 18 },
  ],
  [
    <Text key="3" fontSize={30} fontWeight="$medium" fontStyle="italic">
      A
    </Text>,
    { fontFamily: 'PoppinsMediumItalic', fontSize: 30 },
  ],
  [<Button.Text key="4">A</Button.Text>, { fontFamily: 'PoppinsSemiBold', fontSize: 14, color: '#FFFFFF' }],
])('text is drawn in the face of its weight (%#)', (text, style) => {
  renderInKit(text);
  expect(screen.getByText('A')).toHaveStyle(style);
});

test('a password is masked until its button is pressed; other fields of the form ask for clear text', async () => {
  renderInKit(
    <Input.Container>
      <Input testID="password" />
      <Input testID="name" secureTextEntry={false} />
      <Input.PasswordVisibilityButton />
    </Input.Container>,
  );
  const isMasked = (id: string) => screen.getByTestId(id).props.secureTextEntry;
  expect([isMasked('password'), isMasked('name')]).toEqual([true, false]);
  await userEvent.press(screen.getByRole('button', { name: 'Show password' }));
  expect([isMasked('password'), isMasked('name')]).toEqual([false, false]);
});
