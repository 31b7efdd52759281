import { type ReactElement } from 'react';

import { ListItem } from '@/ui';
import { chosenState } from '@/ui/pressable';

interface Props {
  choices: { value: string; label: string; icon?: ReactElement<{ size?: number; color?: string }> }[];
  value: string;
  onChange: (value: string) => void;
}

/** Rows of which one is chosen: what a list is sorted by, or in which direction. */
export function SortChoices({ choices, value: chosen, onChange }: Props) {
  return choices.map(({ value, label, icon }) => (
    <ListItem key={value} py="$tw4" px="$tw6" onPress={() => onChange(value)} {...chosenState(value === chosen)}>
      {icon && <ListItem.Icon>{icon}</ListItem.Icon>}
      <ListItem.Text f={1}>{label}</ListItem.Text>
      {value === chosen && <ListItem.SelectIndicator />}
    </ListItem>
  ));
}
