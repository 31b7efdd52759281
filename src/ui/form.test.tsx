/*
 * Renders two fields in one form and sets errors on the first by hand, then compares label colours
 * and messages of both to see that an error stays with its own field.
 */
import { act, screen } from '@testing-library/react-native';
import { useForm, type UseFormReturn } from 'react-hook-form';

import { Form, FormDescription, FormField, FormItem, FormLabel, FormMessage } from './form';
import { renderInKit } from './testing';

interface Answers {
  score: string;
  comment: string;
}

/**
 * Filled when `Survey` renders, so that the test can call `setError` from outside the component.
 */
let form: UseFormReturn<Answers>;

function Survey() {
  form = useForm<Answers>({ defaultValues: { score: '', comment: '' } });
  return (
    <Form {...form}>
      {(['score', 'comment'] as const).map((name) => (
        <FormField
          key={name}
          control={form.control}
          name={name}
          render={() => (
            <FormItem>
              <FormLabel>{name}</FormLabel>
              <FormDescription>about</FormDescription>
              <FormMessage testID={`${name} message`} />
            </FormItem>
          )}
        />
      ))}
    </Form>
  );
}

test("a field's error colours its label and is its message, and leaves other fields alone", async () => {
  renderInKit(<Survey />);
  const colorOf = (name: string) => screen.getByText(name).props.style.color;
  const calm = colorOf('score');
  // Both descriptions have the same text, so only ids made separately by each `FormItem` can tell
  // them apart.
  const [one, other] = screen.getAllByText('about').map((description) => description.props.id);
  expect(one).not.toBe(other);

  // Inside `act`, so that the fields have rendered the error before they are looked at.
  await act(async () => form.setError('score', { type: 'required', message: 'Choose a score' }));
  expect(screen.getByTestId('score message')).toHaveTextContent('Choose a score');
  expect(screen.queryByTestId('comment message')).toBeNull();
  expect(colorOf('score')).not.toBe(calm);
  expect(colorOf('comment')).toBe(calm);

  // The error is still there but its text is empty, so the message draws nothing at all.
  await act(async () => form.setError('score', { type: 'required', message: '' }));
  expect(screen.queryByTestId('score message')).toBeNull();
});
