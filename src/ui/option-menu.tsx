/*
 * Lists options in a popover that adapts to the screen, marks the present one and reports the one
 * that is pressed. The open state belongs to the owner if one is passed and to the menu otherwise;
 * trigger and placement go to the popover untouched. The choice itself is never kept here, so the
 * mark moves only when the owner passes a new value.
 */
import { type ComponentProps, type ReactElement } from 'react';
import { ScrollView, useControllableState, useWindowDimensions, XStack, YStack } from 'tamagui';

import { Title } from './headings';
import { ListItem } from './list-item';
import { Popover } from './popover';
import { chosenState } from './pressable';

interface MenuOption<Value extends string> {
  /**
   * Also the React key, so it must be unique among the options.
   */
  value: Value;
  label: string;
  description?: string;
  icon?: ReactElement;
  disabled?: boolean;
}

interface Props<Value extends string> extends Pick<
  ComponentProps<typeof Popover>,
  'trigger' | 'placement' | 'open' | 'onOpenChange'
> {
  /** Stands above the options where they open as a sheet. */
  title: string;
  options: readonly MenuOption<Value>[];
  /** The present choice, which is marked. */
  value?: Value;
  onSelect: (value: Value) => void;
}

/** A choice among a few options: a sheet on small touch screens, a list beside its trigger on others. */
export function OptionMenu<Value extends string>({
  title,
  options,
  value: chosen,
  onSelect,
  open,
  onOpenChange,
  ...props
}: Props<Value>) {
  // The options may take 60 percent of the window's height, 480 of 800 for example, and scroll
  // beyond that. The title stays outside the scrolled part.
  const { height } = useWindowDimensions();
  // Without an open prop the menu starts closed and opens by itself.
  const [isOpen, setIsOpen] = useControllableState({ prop: open, defaultProp: false, onChange: onOpenChange });

  return (
    <Popover
      shouldAdapt
      open={isOpen}
      onOpenChange={setIsOpen}
      {...props}
      content={
        <YStack miw={200}>
          <XStack ai="center" jc="space-between" py="$tw3" $gtSm={{ display: 'none' }}>
            <Title>{title}</Title>
            <Popover.CloseButton />
          </XStack>
          <ScrollView mah={height * 0.6}>
            {options.map(({ value, label, description, icon, disabled }) => (
              <ListItem
                key={value}
                px="$tw2"
                py="$tw3"
                disabled={disabled}
                {...chosenState(chosen === undefined ? undefined : value === chosen)}
                onPress={() => {
                  // Closing is asked for before the owner hears of the choice. Pressing the
                  // present option does the same as any other: it closes the menu and is reported
                  // again.
                  setIsOpen(false);
                  onSelect(value);
                }}
              >
                {icon}
                <YStack f={1} pr={value === chosen ? '$tw8' : 0}>
                  <ListItem.Text>{label}</ListItem.Text>
                  {!!description && <ListItem.Description>{description}</ListItem.Description>}
                </YStack>
                {value === chosen && <ListItem.SelectIndicator mx={0} />}
              </ListItem>
            ))}
          </ScrollView>
        </YStack>
      }
    />
  );
}
