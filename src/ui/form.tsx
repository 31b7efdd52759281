import { createContext, type PropsWithChildren, useContext, useId, useMemo } from 'react';
import {
  Controller,
  type ControllerProps,
  type FieldPath,
  type FieldValues,
  useFormContext,
  useFormState,
} from 'react-hook-form';
import { type GetProps, Paragraph, Text as KitText, YStack } from 'tamagui';

/**
 * The form: takes everything that `useForm` returned. Passed on as it is: of a constant, the bundler would make a second
 * copy of the library, whose fields don't find their form.
 */
export { FormProvider as Form } from 'react-hook-form';

const FieldContext = createContext<{ name: string } | undefined>(undefined);
const ItemContext = createContext<{ id: string } | undefined>(undefined);

/** A controlled field. Its `render` returns a `FormItem` with the label, the input and the messages. */
export function FormField<Values extends FieldValues, Name extends FieldPath<Values>, Output = Values>(
  props: ControllerProps<Values, Name, Output>,
) {
  const { name } = props;
  const field = useMemo(() => ({ name }), [name]);
  return (
    <FieldContext.Provider value={field}>
      <Controller {...props} />
    </FieldContext.Provider>
  );
}

export const FormItem = YStack.styleable(function FormItem(props: PropsWithChildren<GetProps<typeof YStack>>, ref) {
  const id = useId();
  const item = useMemo(() => ({ id }), [id]);
  return (
    <ItemContext.Provider value={item}>
      <YStack ref={ref} gap="$2" {...props} />
    </ItemContext.Provider>
  );
});
FormItem.displayName = 'FormItem';

/** The state of the field around it, and the ids that tie its texts to its input. */
export function useFormField() {
  const field = useContext(FieldContext);
  const item = useContext(ItemContext);
  if (!field) {
    throw new Error('useFormField should be used within <FormField>');
  }
  if (!item) {
    throw new Error('useFormField should be used within <FormItem>');
  }
  const { control, getFieldState } = useFormContext();
  const formState = useFormState({ control, name: field.name });
  const { id } = item;
  return {
    id,
    name: field.name,
    formItemId: `${id}-form-item`,
    formDescriptionId: `${id}-form-item-description`,
    formMessageId: `${id}-form-item-message`,
    ...getFieldState(field.name, formState),
  };
}

export const FormLabel = KitText.styleable(function FormLabel({ color = '$color', ...props }, ref) {
  const { error } = useFormField();
  return (
    <KitText ref={ref} fontFamily="$body" fontSize={16} fontWeight="500" color={error ? '$red10' : color} {...props} />
  );
});
FormLabel.displayName = 'FormLabel';

export const FormDescription = Paragraph.styleable(function FormDescription({ color = '$colorMuted', ...props }, ref) {
  const { formDescriptionId } = useFormField();
  return <Paragraph ref={ref} id={formDescriptionId} fontSize={14} color={color} {...props} />;
});
FormDescription.displayName = 'FormDescription';

/** The error of the field, else its own content, else nothing. */
export const FormMessage = Paragraph.styleable(function FormMessage({ color = '$color', children, ...props }, ref) {
  const { error, formMessageId } = useFormField();
  const content = error ? error.message : children;
  return content ? (
    <Paragraph ref={ref} id={formMessageId} fontSize={14} fontWeight="500" color={error ? '$red10' : color} {...props}>
      {content}
    </Paragraph>
  ) : null;
});
FormMessage.displayName = 'FormMessage';
