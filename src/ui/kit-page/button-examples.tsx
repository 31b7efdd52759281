/*
 * Shows the buttons in their variants, states and sizes, and the chips as a choice and in their
 * colours. The buttons share one counter, whose value stands beside the first four, so that a
 * press on any of them can be seen to arrive. The choice chips share one chosen name, while the
 * coloured ones have no handler and keep no state.
 */
import Plus from 'lucide-react-native/icons/plus';
import { useState } from 'react';

import { Button, Chip, color, Text } from '@/ui';

import { Example, Group } from './examples';

/**
 * The names serve as React keys and as the chosen value, so they must differ from each other. The
 * first is chosen at the start.
 */
const chips = ['By site', 'By date', 'By status'];

export function ButtonExamples() {
  const [presses, setPresses] = useState(0);
  const [chosen, setChosen] = useState(chips[0]);
  // The disabled buttons get this handler too, so a press that came through would raise the count.
  const press = () => setPresses(presses + 1);

  return (
    <Group name="Buttons and chips">
      <Example about="Solid for what the screen is about, outlined beside it, ghost and link for the rest">
        <Button onPress={press}>Solid</Button>
        <Button variant="outlined" onPress={press}>
          Outlined
        </Button>
        <Button variant="ghost" onPress={press}>
          Ghost
        </Button>
        <Button variant="link" onPress={press}>
          Link
        </Button>
        <Text caption>Pressed {presses} times</Text>
      </Example>
      <Example about="Disabled">
        <Button disabled onPress={press}>
          Solid
        </Button>
        <Button disabled variant="outlined" onPress={press}>
          Outlined
        </Button>
      </Example>
      <Example about="With an icon, in a size of the scale, and with a label that is too long">
        <Button icon={<Plus size={16} color={color.shade0} />} onPress={press}>
          Create
        </Button>
        <Button size="$tw11" variant="outlined" onPress={press}>
          44 high
        </Button>
        <Button w={160} onPress={press}>
          A label too long for its button
        </Button>
      </Example>
      <Example about="Chips: one of a few choices">
        {chips.map((name) => (
          <Chip key={name} active={name === chosen} onPress={() => setChosen(name)}>
            {name}
          </Chip>
        ))}
      </Example>
      <Example about="Chips in their colours">
        <Chip green>Green</Chip>
        <Chip yellow>Yellow</Chip>
        <Chip violet>Violet</Chip>
      </Example>
    </Group>
  );
}
