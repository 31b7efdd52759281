/*
 * Shows three ways to offer a few choices: tabs, toggle groups and the floating button group. The
 * rows of tabs share one active value and the two toggle groups share another, so a press in one
 * shows in its siblings wherever they have the same value. The buttons of the floating group do
 * nothing when pressed.
 */
import Download from 'lucide-react-native/icons/download';
import LayoutGrid from 'lucide-react-native/icons/layout-grid';
import List from 'lucide-react-native/icons/list';
import Share from 'lucide-react-native/icons/share-2';
import { useState } from 'react';

import { HorizontalButtonGroup, Tabs, ToggleGroup, YStack } from '@/ui';

import { Example, Group } from './examples';

export function ChoiceExamples() {
  // Each row has a tab "Daily", so each starts with an active one. After a press on "Weekly" the
  // other two rows have no tab with that value.
  const [tab, setTab] = useState('daily');
  // Must equal the `value` of an option. It is handed over as a list of one, since `ToggleGroup`
  // takes `values`.
  const [view, setView] = useState('list');
  // Derives the value from the label, so "Active period" becomes "active period". Labels in one
  // row must differ by more than their case, or two tabs would share a value.
  const tabs = (names: string[]) =>
    names.map((label) => ({ label, value: label.toLowerCase(), onPress: (value: string) => setTab(value) }));

  // Options and items that show only an icon carry an `aria-label`, since they have no text that a
  // screen reader could say. The last group has a single item, which is first and last at once.
  return (
    <Group name="One of a few">
      <Example about="Tabs: parts of a screen, in both colours, and with labels that are too long">
        <YStack w="100%" gap="$tw3">
          <Tabs activeTab={tab} tabs={tabs(['Daily', 'Active period'])} />
          <Tabs activeTab={tab} color="primary-invert" tabs={tabs(['Daily', 'Weekly', 'Monthly'])} />
          <Tabs
            activeTab={tab}
            tabs={tabs(['Daily', 'Answers that wait for approval', 'Everything else that is here'])}
          />
        </YStack>
      </Example>
      <Example about="Toggle group: ways to show the same thing">
        <ToggleGroup
          type="single"
          values={[view]}
          options={[
            { value: 'list', icon: <List size={16} />, 'aria-label': 'List', onPress: () => setView('list') },
            { value: 'grid', icon: <LayoutGrid size={16} />, 'aria-label': 'Grid', onPress: () => setView('grid') },
          ]}
        />
        <ToggleGroup
          values={[view]}
          options={[
            { value: 'list', icon: <List size={16} />, label: 'List', onPress: () => setView('list') },
            { value: 'grid', label: 'Grid', onPress: () => setView('grid') },
          ]}
        />
      </Example>
      <Example about="Horizontal button group: floats above what it acts on">
        <YStack w="100%" p="$tw4" gap="$tw4" bg="$neutralGray100">
          <HorizontalButtonGroup
            hasSeparator
            items={[
              { label: 'Download', icon: <Download />, onPress: () => undefined },
              { label: 'Share', icon: <Share />, onPress: () => undefined },
              { icon: <List />, 'aria-label': 'Details', isDisabled: true, onPress: () => undefined },
            ]}
          />
          <HorizontalButtonGroup items={[{ label: 'Alone', onPress: () => undefined }]} />
        </YStack>
      </Example>
    </Group>
  );
}
