/*
 * Shows one form field with its label, description and error, wired to react-hook-form and checked
 * by a zod schema. Typed text goes through `field.onChange` into the form, which checks it and
 * hands the error to the parts around the input.
 */
import { useForm } from 'react-hook-form';
import { z } from 'zod';

import { Button, Form, FormDescription, FormField, FormItem, FormLabel, FormMessage, Input, useFormField } from '@/ui';
import { useSchemaValidation } from '@/ui/use-schema-validation';

import { Example, Group } from './examples';

/**
 * Spaces count as well: nine characters fail and ten pass.
 */
const schema = z.object({ summary: z.string().min(10, 'Must be at least 10 characters') });

export function FormExamples() {
  // With `onChange` the error comes and goes while typing, without waiting for the button.
  const form = useForm({ defaultValues: { summary: '' }, mode: 'onChange', resolver: useSchemaValidation(schema) });
  return (
    <Group name="Forms">
      <Example about="A field with its label, description and error">
        <Form {...form}>
          <FormField
            control={form.control}
            name="summary"
            render={({ field }) => (
              <FormItem w="100%">
                <FormLabel>Summary</FormLabel>
                <SummaryInput value={field.value} onChangeText={field.onChange} />
                <FormDescription>What went wrong, in a few words</FormDescription>
                <FormMessage />
              </FormItem>
            )}
          />
          <Button onPress={form.handleSubmit(() => undefined)}>Check</Button>
        </Form>
      </Example>
    </Group>
  );
}

/**
 * A component of its own, so that `useFormField` runs beneath the `FormField` and `FormItem` it
 * asks about, not above them in `FormExamples`.
 */
function SummaryInput(props: { value: string; onChangeText: (text: string) => void }) {
  const { formDescriptionId, error } = useFormField();
  return <Input error={Boolean(error)} aria-label="Summary" aria-describedby={formDescriptionId} {...props} />;
}
