import CheckIcon from 'lucide-react-native/icons/check';
import { type ComponentProps, type ReactNode } from 'react';
import {
  Accordion as KitAccordion,
  Checkbox as KitCheckbox,
  isWeb,
  RadioGroup as KitRadioGroup,
  Slider as KitSlider,
  styled,
  Switch as KitSwitch,
  TextArea as KitTextArea,
  withStaticProperties,
} from 'tamagui';

import { fieldLook } from './input-field';
import { pressArea } from './pressable';
import { color } from './tokens';

// The kit's controls in the app's colours. Everything a caller sets wins. What `activeStyle` replaces has its long name.

/** They are drawn about 22 high. */
const area = { ...pressArea, hitSlop: 11 };

const chosen = { backgroundColor: '$primary', borderColor: '$primary' } as const;

function CheckboxFrame(props: ComponentProps<typeof KitCheckbox>) {
  return (
    <KitCheckbox
      {...area}
      p={0}
      backgroundColor="white"
      borderColor="$neutralGray400"
      activeStyle={chosen}
      {...props}
    />
  );
}

/** The check mark, whatever icon it is given. */
function CheckboxIndicator(props: ComponentProps<typeof KitCheckbox.Indicator> & { children?: ReactNode }) {
  return (
    <KitCheckbox.Indicator disablePassStyles {...props}>
      <CheckIcon size={14} strokeWidth={3} color={color.shade0} />
    </KitCheckbox.Indicator>
  );
}

export const Checkbox = withStaticProperties(CheckboxFrame, { Indicator: CheckboxIndicator });

function SwitchFrame(props: ComponentProps<typeof KitSwitch>) {
  return (
    <KitSwitch
      {...area}
      // The kit tells it only browsers.
      {...(!isWeb && { role: 'switch', 'aria-checked': props.checked })}
      size="$3"
      p={2}
      borderWidth={0}
      boxSizing="content-box"
      backgroundColor="$neutralGray300"
      activeStyle={{ backgroundColor: '$primary' }}
      {...props}
    />
  );
}

function SwitchThumb(props: ComponentProps<typeof KitSwitch.Thumb>) {
  return <KitSwitch.Thumb bg="white" transition="quick" {...props} />;
}

export const Switch = withStaticProperties(SwitchFrame, { Thumb: SwitchThumb });

function RadioGroupItem(props: ComponentProps<typeof KitRadioGroup.Item>) {
  return <KitRadioGroup.Item {...area} bg="white" boc="$neutralGray400" {...props} />;
}

function RadioGroupIndicator(props: ComponentProps<typeof KitRadioGroup.Indicator>) {
  return <KitRadioGroup.Indicator w="60%" h="60%" bg="$primary" {...props} />;
}

export const RadioGroup = withStaticProperties(
  (props: ComponentProps<typeof KitRadioGroup>) => <KitRadioGroup {...props} />,
  { Item: RadioGroupItem, Indicator: RadioGroupIndicator },
);

function SliderTrack(props: ComponentProps<typeof KitSlider.Track>) {
  return <KitSlider.Track bg="$neutralGray200" {...props} />;
}

function SliderTrackActive(props: ComponentProps<typeof KitSlider.TrackActive>) {
  return <KitSlider.TrackActive bg="$primary" {...props} />;
}

function SliderThumb(props: ComponentProps<typeof KitSlider.Thumb>) {
  return <KitSlider.Thumb circular bg="white" boc="$primary" {...props} />;
}

export const Slider = withStaticProperties((props: ComponentProps<typeof KitSlider>) => <KitSlider {...props} />, {
  Track: SliderTrack,
  TrackActive: SliderTrackActive,
  Thumb: SliderThumb,
});

function AccordionTrigger(props: ComponentProps<typeof KitAccordion.Trigger>) {
  return (
    <KitAccordion.Trigger
      fd="row"
      ai="center"
      jc="space-between"
      p="$tw4"
      borderWidth={0}
      bg="transparent"
      {...props}
    />
  );
}

function AccordionContent(props: ComponentProps<typeof KitAccordion.Content>) {
  return <KitAccordion.Content px="$tw4" pb="$tw4" pt={0} bg="transparent" {...props} />;
}

export const Accordion = withStaticProperties(
  (props: ComponentProps<typeof KitAccordion>) => <KitAccordion {...props} />,
  {
    Item: KitAccordion.Item,
    Header: KitAccordion.Header,
    HeightAnimator: KitAccordion.HeightAnimator,
    Trigger: AccordionTrigger,
    Content: AccordionContent,
  },
);

export const TextArea = styled(KitTextArea, {
  ...fieldLook,
  minHeight: 80,
  '$platform-web': { resize: 'none' },
  // On phones rows are a height, and what surrounds the field goes by it even where `minHeight` is more.
  ...(!isWeb && { rows: undefined }),
});
