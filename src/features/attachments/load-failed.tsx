import { ListFailedItem, YStack } from '@/ui';

/** Lies over the place of a picture or video that didn't come. */
export const LoadFailed = ({ onRetry }: { onRetry: () => void }) => (
  <YStack pos="absolute" b="$tw4" l="$tw4" r="$tw4" maw={360} mx="auto" br="$tw4" bg="$shade0">
    <ListFailedItem onRetry={onRetry} />
  </YStack>
);
