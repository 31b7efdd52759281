/*
 * Draws a row of tab buttons and works out their colours from a scheme and from whether the tab is
 * the active one. The two exported getters give the button's part and the text's part of one look,
 * so ask both with the same arguments. No choice is stored here: a press calls the tab's own
 * `onPress`, and the row changes only when the owner passes another `activeTab`.
 */
import { XStack } from 'tamagui';

import { Button } from './button';

export interface TabItem<Value extends string = string> {
  value: Value;
  label: string;
  onPress: (value: Value) => void;
}

/**
 * Shared by both schemes. The border takes the background's colour, at rest and when pressed, so
 * no outline shows.
 */
const inactive = {
  button: {
    backgroundColor: '$backgroundTransparent',
    borderColor: '$backgroundTransparent',
    pressStyle: { backgroundColor: '$neutralGray300', borderColor: '$neutralGray300' },
  },
  text: { fontWeight: '$regular', color: '$neutralGray500' },
} as const;

const schemes = {
  primary: {
    button: {
      backgroundColor: '$primary',
      borderColor: '$primary',
      pressStyle: { backgroundColor: '$primary800', borderColor: '$primary800' },
    },
    text: { fontWeight: '$semiBold', color: '$shade0' },
  },
  'primary-invert': {
    button: {
      backgroundColor: '$shade0',
      borderColor: '$shade0',
      pressStyle: { backgroundColor: '$neutralGray300', borderColor: '$neutralGray300' },
    },
    text: { fontWeight: '$semiBold', color: '$primary' },
  },
} as const;

type Scheme = keyof typeof schemes;

/** Nothing for a scheme that isn't in the table: the tab then looks like any button. */
function stylesOf(scheme: Scheme, isActive: boolean) {
  const active: (typeof schemes)[Scheme] | undefined = schemes[scheme];
  // The scheme is checked before `isActive`, so an unknown one gives nothing for inactive tabs
  // too, and the getters pass that on.
  return active && (isActive ? active : inactive);
}

export function getButtonStyles(scheme: Scheme = 'primary', isActive = false) {
  return stylesOf(scheme, isActive)?.button;
}

export function getTextStyles(scheme: Scheme = 'primary', isActive = false) {
  return stylesOf(scheme, isActive)?.text;
}

type Look = NonNullable<ReturnType<typeof getButtonStyles>>;

/**
 * Leaves out `pressStyle`: under hover and focus the tab keeps its two resting colours, and only a
 * press changes them.
 */
const resting = ({ backgroundColor, borderColor }: Look) => ({ backgroundColor, borderColor });

interface Props<Value extends string> {
  tabs: TabItem<Value>[];
  activeTab?: Value;
  color?: Scheme;
}

/** A row of tabs of equal width. The owner holds the choice. */
export function Tabs<Value extends string>({ tabs, activeTab, color }: Props<Value>) {
  return (
    <XStack ai="center">
      <XStack f={1} br="$tw6" bg="$neutralGray100" p="$tw1" gap="$tw2" role="tablist">
        {tabs.map(({ value, label, onPress }, place) => {
          const isActive = value === activeTab;
          // Without a `color` this is the primary scheme, as undefined takes the parameter's
          // default.
          const look = getButtonStyles(color, isActive);
          return (
            <Button
              key={place}
              role="tab"
              aria-selected={isActive}
              f={1}
              p={0}
              h="$tw9"
              br="$tw11"
              {...(look && { focusVisibleStyle: resting(look), hoverStyle: resting(look) })}
              {...look}
              onPress={() => onPress(value)}
            >
              <Button.Text p={0} {...getTextStyles(color, isActive)}>
                {label}
              </Button.Text>
            </Button>
          );
        })}
      </XStack>
    </XStack>
  );
}
