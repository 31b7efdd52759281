import { XStack } from 'tamagui';

import { Sheet } from './sheet';

interface Props {
  title?: string;
  subtitle?: string;
}

/** The top of a sheet in which something is chosen. */
export function SheetHeader({ title, subtitle }: Props) {
  return (
    <Sheet.Header fd="column">
      <XStack w="100%">
        <Sheet.Title>{title}</Sheet.Title>
        <Sheet.CloseButton />
      </XStack>
      {!!subtitle && <Sheet.Subtitle>{subtitle}</Sheet.Subtitle>}
    </Sheet.Header>
  );
}
