import { createContext, useContext } from 'react';
import { Input as KitInput, styled } from 'tamagui';

interface PasswordVisibility {
  isPasswordVisible: boolean;
  togglePasswordVisibility: () => void;
  setIsPasswordVisible: (isVisible: boolean) => void;
}

/** Empty outside an `Input.Container`. */
export const PasswordVisibilityContext = createContext<PasswordVisibility | null>(null);

/** What a field of one line and one of several have in common. */
export const fieldLook = {
  size: '$true',
  height: 'auto',
  backgroundColor: '$shade0',
  placeholderTextColor: '$neutralGray500',
  color: '$neutralGray800',
  borderRadius: '$tw1',
  borderWidth: '$tw0.25',
  borderColor: '$neutralGray300',
  fontFamily: '$body',
  fontSize: '$body',
  paddingVertical: '$tw2',
  paddingHorizontal: '$tw3',
  // The border shows the focus.
  outlineStyle: 'none',
  focusStyle: { borderColor: '$primary' },
  focusVisibleStyle: { outlineStyle: 'none' },
} as const;

const Field = styled(KitInput, {
  name: 'Input',
  ...fieldLook,

  variants: {
    error: { true: { borderColor: '$indicatorred', focusStyle: { borderColor: '$indicatorred' } } },
    hasError: { true: { borderColor: '$indicatorred' } },
  } as const,
});

/** Inside an `Input.Container` the text is masked until its visibility button is pressed. */
export const InputField = Field.styleable(function Input({ secureTextEntry, ...props }, ref) {
  const visibility = useContext(PasswordVisibilityContext);
  const isMasked = secureTextEntry ?? (visibility ? !visibility.isPasswordVisible : false);
  return (
    <Field ref={ref} aria-invalid={props.error ?? props.hasError} {...props} {...(isMasked && { type: 'password' })} />
  );
});
