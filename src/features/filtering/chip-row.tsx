import { useConnectivity } from '@/services/connectivity/use-connectivity';
import { Chip, ScrollView } from '@/ui';

interface Props<Value extends string> {
  choices: readonly { value: Value; label: string }[];
  /** The marked one, if any. */
  value: Value | undefined;
  onPress: (value: Value) => void;
}

/** Choices above a list that change what it shows, in a row that scrolls. */
export function ChipRow<Value extends string>({ choices, value: chosen, onPress }: Props<Value>) {
  const { runWithConnectivityCheck } = useConnectivity();
  return (
    <ScrollView
      f={1}
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      // Room for the finger around the chips, which the strip would cut off.
      contentContainerStyle={{ gap: 8, paddingLeft: 4, paddingRight: 16, paddingVertical: 4 }}
    >
      {choices.map(({ value, label }) => (
        <Chip
          key={value}
          px="$tw2.5"
          py="$tw1.5"
          active={value === chosen}
          onPress={runWithConnectivityCheck(() => onPress(value))}
        >
          {label}
        </Chip>
      ))}
    </ScrollView>
  );
}
