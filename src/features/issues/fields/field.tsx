import { Children, type ComponentProps, type PropsWithChildren } from 'react';

import { styled, Text, XStack, YStack } from '@/ui';
import { Pressable } from '@/ui/pressable';

interface Props {
  label: string;
  /** Whether the form can't be sent without it. */
  isRequired?: boolean;
}

/** A field of an issue: its name above its value. */
export function Field({ label, isRequired, children }: PropsWithChildren<Props>) {
  return (
    <YStack gap="$tw1">
      <Text bold>
        {label}
        {isRequired && <Text red> *</Text>}
      </Text>
      {children}
    </YStack>
  );
}

/** Two fields beside each other, or one that takes their room. */
export const FieldPair = ({ children }: PropsWithChildren) => (
  // A long name takes two lines on a small phone; the values stay beside each other.
  <XStack gap="$tw3" ai="flex-end">
    {Children.map(
      children,
      (child) =>
        child && (
          <YStack f={1} miw={0}>
            {child}
          </YStack>
        ),
    )}
  </XStack>
);

/** A value that can only be read. */
export const TextField = ({ label, children }: PropsWithChildren<{ label: string }>) => (
  <Field label={label}>
    <Text>{children}</Text>
  </Field>
);

const Frame = styled(Pressable, {
  justifyContent: 'space-between',
  gap: '$tw2',
  minHeight: 44,
  paddingHorizontal: '$tw2',
  paddingVertical: '$tw2',
  backgroundColor: '$shade0',
  borderWidth: 1,
  borderColor: '$neutralGray200',
  borderRadius: '$tw2',
  hoverStyle: { backgroundColor: '$neutralGray50' },
  pressStyle: { backgroundColor: '$neutralGray100' },

  variants: {
    disabled: { true: { opacity: 0.5, pointerEvents: 'none', 'aria-disabled': true } },
  } as const,
});

/** Holds the value of a field, and opens what changes it. */
export const SelectorButton = (props: ComponentProps<typeof Frame>) => <Frame {...props} />;
