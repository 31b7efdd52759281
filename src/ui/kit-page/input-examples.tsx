/*
 * Shows the input in its states and combinations, from a plain labelled field to the search bar.
 * Most fields keep their own text. Only the debounced field and the search bar report to state
 * held here.
 */
import Mail from 'lucide-react-native/icons/mail';
import { useState } from 'react';

import { Input, Label, SearchBar, Text, YStack } from '@/ui';

import { Example, Group } from './examples';

export function InputExamples() {
  // Changes only when the debounced field reports, so the caption beside it lags behind the
  // typing.
  const [reported, setReported] = useState('');
  const [search, setSearch] = useState('');

  // The e-mail field sets `secureTextEntry` to false because any field in an `Input.Container` is
  // masked by default. The password field leaves it out, so the button decides. Both have padding
  // of `$tw10` on the side of their icon, which lies over the field and would otherwise cover the
  // text.
  return (
    <Group name="Fields">
      <Example about="A label and its field">
        <YStack w="100%">
          <Label htmlFor="kit-site">Site</Label>
          <Input id="kit-site" placeholder="Where are you?" />
        </YStack>
      </Example>
      <Example about="With an error, and with one that gives way to the focus">
        <Input f={1} error defaultValue="error" aria-label="Field with error" />
        <Input f={1} hasError defaultValue="hasError" aria-label="Field with hasError" />
      </Example>
      <Example about="With an icon, and a password that can be shown">
        <Input.Container f={1}>
          <Input.LeftItems pl="$tw3">
            <Input.Icon>
              <Mail />
            </Input.Icon>
          </Input.LeftItems>
          <Input secureTextEntry={false} pl="$tw10" placeholder="E-mail" />
        </Input.Container>
        <Input.Container f={1}>
          <Input pr="$tw10" defaultValue="secret" aria-label="Password" />
          <Input.RightItems>
            <Input.PasswordVisibilityButton />
          </Input.RightItems>
        </Input.Container>
      </Example>
      <Example about="Debounced: its owner hears of the text when typing pauses">
        <Input.Debounced f={1} value={reported} onChange={setReported} placeholder="Type" />
        <Text caption f={1}>
          Reported: {reported}
        </Text>
      </Example>
      <Example about="The search bar of lists">
        <YStack w="100%">
          <SearchBar search={search} onSearch={setSearch} placeholder="Search" />
        </YStack>
      </Example>
    </Group>
  );
}
