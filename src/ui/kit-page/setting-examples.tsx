/*
 * Draws the settings rows of the kit page in their three uses: as a link, as a button and around a
 * switch. The only state is a counter that makes presses visible.
 */
import CloudOff from 'lucide-react-native/icons/cloud-off';
import Mail from 'lucide-react-native/icons/mail';
import { useState } from 'react';

import { SettingItem, Switch, YStack } from '@/ui';

import { Example, Group } from './examples';

export function SettingExamples() {
  // Begins at 0 and is shown in the second row's sub-label, so each press that gets through can be
  // read off there. It is lost when the page is left.
  const [presses, setPresses] = useState(0);

  // The first row has an `href` and leaves this page. The last one is disabled as a whole, while
  // its switch gets no `disabled` of its own.
  return (
    <Group name="Settings">
      <Example about="A row that leads to another page, one that does something, and one that holds a switch">
        <YStack w="100%">
          <SettingItem href="/">
            <SettingItem.Label>Start page</SettingItem.Label>
            <SettingItem.Chevron />
          </SettingItem>
          <SettingItem onPress={() => setPresses(presses + 1)}>
            <SettingItem.LabelContainer>
              <SettingItem.Icon>
                <Mail />
              </SettingItem.Icon>
              <YStack ai="flex-start">
                <SettingItem.Label>E-mail support</SettingItem.Label>
                <SettingItem.SubLabel>Pressed {presses} times</SettingItem.SubLabel>
              </YStack>
            </SettingItem.LabelContainer>
            <SettingItem.Chevron />
          </SettingItem>
          <SettingItem disabled>
            <SettingItem.LabelContainer>
              <SettingItem.Icon color="$primary">
                <CloudOff />
              </SettingItem.Icon>
              <SettingItem.Label>Offline mode</SettingItem.Label>
            </SettingItem.LabelContainer>
            <Switch aria-label="Offline mode">
              <Switch.Thumb />
            </Switch>
          </SettingItem>
        </YStack>
      </Example>
    </Group>
  );
}
