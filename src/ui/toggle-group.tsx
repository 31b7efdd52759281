import { type ComponentProps, type ReactElement } from 'react';
import { styled, withStaticProperties, XStack } from 'tamagui';

import { chosenState, Pressable } from './pressable';
import { Text } from './text';

const Group = styled(XStack, {
  name: 'ToggleGroup',
  role: 'group',
  backgroundColor: '$neutralGray100',
  padding: '$tw1',
  borderRadius: '$tw1',
});

const Item = styled(Pressable, {
  name: 'ToggleGroupItem',
  borderRadius: '$tw1',
  padding: '$tw2.5',
  minWidth: '$tw11',

  variants: {
    active: { true: { backgroundColor: 'white' } },
  } as const,
});

export const ToggleGroupComponent = withStaticProperties(Group, { Item });

export interface ToggleGroupOption {
  value: string;
  label?: string;
  icon?: ReactElement;
  /** What a screen reader says for an option that shows only an icon. */
  'aria-label'?: string;
  testID?: string;
  onPress: () => void;
}

export type ToggleGroupProps = ComponentProps<typeof Group> & {
  /** The values that are shown as chosen. */
  values: string[];
  options: ToggleGroupOption[];
  type?: 'single';
};

/** A small switch between a few views. The owner holds the choice. */
export function ToggleGroup({ values, options, type: _type, ...props }: ToggleGroupProps) {
  return (
    <ToggleGroupComponent {...props}>
      {options.map(({ value, label, icon, testID, onPress, 'aria-label': name }, place) => {
        const isActive = values.includes(value);
        return (
          <ToggleGroupComponent.Item
            key={place}
            testID={testID}
            active={isActive}
            {...chosenState(isActive)}
            aria-label={name ?? label ?? value}
            onPress={onPress}
          >
            <XStack ai="center" gap="$tw1">
              {icon}
              {label && <Text>{label}</Text>}
            </XStack>
          </ToggleGroupComponent.Item>
        );
      })}
    </ToggleGroupComponent>
  );
}
