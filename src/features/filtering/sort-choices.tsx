import { type ReactElement } from 'react';

import { useI18nContext } from '@/i18n/i18n-context';
import { ListItem } from '@/ui';
import { chosenState } from '@/ui/pressable';

interface Props {
  choices: { value: string; label: string; icon?: ReactElement<{ size?: number; color?: string }> }[];
  value: string;
  onChange: (value: string) => void;
}

/** Rows of which one is chosen: what a list is sorted by, or in which direction. */
export function SortChoices({ choices, value: chosen, onChange }: Props) {
  const { LL } = useI18nContext();
  return choices.map(({ value, label, icon }) => (
    <ListItem
      key={value}
      py="$tw4"
      px="$tw6"
      // The list can be filtered by the same things.
      aria-label={`${LL.common.sortBy()} ${label}`}
      onPress={() => onChange(value)}
      {...chosenState(value === chosen)}
    >
      {icon && <ListItem.Icon>{icon}</ListItem.Icon>}
      <ListItem.Text f={1}>{label}</ListItem.Text>
      {value === chosen && <ListItem.SelectIndicator />}
    </ListItem>
  ));
}
