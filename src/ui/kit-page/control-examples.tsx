/*
 * Shows the controls that need no look of the kit's own: check box, switch, radio buttons, slider,
 * text area, accordion, headings, avatar and dialog. Only the radio group is controlled from here.
 * The others begin with a default value or closed and then keep their state themselves, so nothing
 * here hears of their changes. Each is put together from its parts, such as an indicator in a
 * check box or a thumb in a switch, which have to stand inside their own control.
 */
import Check from 'lucide-react-native/icons/check';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';

import {
  Accordion,
  Avatar,
  Button,
  Checkbox,
  Dialog,
  H2,
  H4,
  Label,
  Paragraph,
  RadioGroup,
  Separator,
  Slider,
  Switch,
  Text,
  TextArea,
  XStack,
  YStack,
} from '@/ui';

import { Example, Group } from './examples';

/** What the app takes from tamagui as it is. */
export function ControlExamples() {
  // Holds the `value` of the chosen radio button, so it must be one of the names mapped below. The
  // group shows what is stored here: without `onValueChange` a press would change nothing.
  const [size, setSize] = useState('small');

  // A `Label` finds its control by `id`, which has to be unique on the whole page, hence the
  // prefix: the radio button "small" gets `kit-small`. The slider has no such label and is named
  // by `aria-label`. The accordion is of type `multiple`, so both of its items can be open at
  // once. In the dialog, `asChild` makes the given button itself the trigger or the closer, where
  // otherwise a second pressable would be wrapped around it.
  return (
    <Group name="Plain controls">
      <Example about="Check box, switch, radio buttons">
        <XStack ai="center" gap="$tw2">
          <Checkbox id="kit-check" defaultChecked size="$5">
            <Checkbox.Indicator>
              <Check />
            </Checkbox.Indicator>
          </Checkbox>
          <Label htmlFor="kit-check">Photos</Label>
        </XStack>
        <XStack ai="center" gap="$tw2">
          <Switch id="kit-switch" defaultChecked size="$3">
            <Switch.Thumb />
          </Switch>
          <Label htmlFor="kit-switch">Offline</Label>
        </XStack>
        <RadioGroup value={size} onValueChange={setSize} aria-label="Size">
          <XStack gap="$tw4">
            {['small', 'large'].map((name) => (
              <XStack key={name} ai="center" gap="$tw2">
                <RadioGroup.Item id={`kit-${name}`} value={name} size="$4">
                  <RadioGroup.Indicator />
                </RadioGroup.Item>
                <Label htmlFor={`kit-${name}`}>{name}</Label>
              </XStack>
            ))}
          </XStack>
        </RadioGroup>
      </Example>
      <Example about="Slider, text of several lines, separator">
        <YStack w="100%" gap="$tw5" pt="$tw2">
          <Slider defaultValue={[40]} max={100} size="$2" aria-label="Quality">
            <Slider.Track>
              <Slider.TrackActive />
            </Slider.Track>
            <Slider.Thumb index={0} circular aria-label="Quality" />
          </Slider>
          <TextArea placeholder="What did you see?" aria-label="Remark" />
          <Separator />
        </YStack>
      </Example>
      <Example about="Accordion">
        <Accordion type="multiple" w="100%">
          {['Entrance', 'Storage'].map((name) => (
            <Accordion.Item key={name} value={name}>
              <Accordion.Trigger flexDirection="row" jc="space-between">
                <Text bold>{name}</Text>
                <ChevronDown size={16} />
              </Accordion.Trigger>
              <Accordion.Content>
                <Text>Four questions</Text>
              </Accordion.Content>
            </Accordion.Item>
          ))}
        </Accordion>
      </Example>
      <Example about="Headings of the second and fourth level, a paragraph, an avatar, a dialog">
        <H2>H2</H2>
        <H4>H4</H4>
        <Paragraph>Paragraph</Paragraph>
        <Avatar circular size="$4">
          <Avatar.Fallback bg="$primary100" ai="center" jc="center">
            <Text bold>RD</Text>
          </Avatar.Fallback>
        </Avatar>
        <Dialog modal>
          <Dialog.Trigger asChild>
            <Button variant="outlined">Dialog</Button>
          </Dialog.Trigger>
          <Dialog.Portal>
            <Dialog.Overlay />
            <Dialog.Content gap="$tw4" p="$tw4" m="$tw5">
              <Dialog.Title fontSize="$title">Plain dialog</Dialog.Title>
              <Dialog.Description>It closes with a press beside it.</Dialog.Description>
              <Dialog.Close asChild>
                <Button>Done</Button>
              </Dialog.Close>
            </Dialog.Content>
          </Dialog.Portal>
        </Dialog>
      </Example>
    </Group>
  );
}
