import { XStack } from 'tamagui';

import { useSpokenNames } from './spoken-names';
import { TimeWheel } from './time-wheel';

interface Props {
  selectedHours?: number;
  selectedMinutes?: number;
  handleSelectedHours: (hours: number) => void;
  handleSelectedMinutes: (minutes: number) => void;
}

/** Two wheels for a time of day. They read the chosen time only when they appear. */
export function TimePicker({
  selectedHours = 0,
  selectedMinutes = 0,
  handleSelectedHours,
  handleSelectedMinutes,
}: Props) {
  const names = useSpokenNames();
  return (
    <XStack pt="$tw4">
      <TimeWheel name={names.hours} count={24} initialValue={selectedHours} onChange={handleSelectedHours} />
      <TimeWheel name={names.minutes} count={60} initialValue={selectedMinutes} onChange={handleSelectedMinutes} />
    </XStack>
  );
}
