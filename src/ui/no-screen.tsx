import { XStack, YStack } from 'tamagui';

import { currentLL } from '@/i18n/i18n-context';

import { Button } from './button';
import { Text } from './text';

interface Props {
  reason?: string;
  onRetry: () => void;
  onBack?: () => void;
}

/** Stands where a screen should be that can't be shown. It needs no context around it: those may have failed. */
export function NoScreen({ reason, onRetry, onBack }: Props) {
  const { common, questionnaire } = currentLL();
  return (
    <YStack f={1} ai="center" jc="center" gap="$tw4" p="$tw4" bg="$shade0" role="alert">
      <Text title bold ta="center">
        {questionnaire.error.noReference()}
      </Text>
      {!!reason && (
        <Text gray ta="center">
          {reason}
        </Text>
      )}
      <XStack gap="$tw3">
        {onBack && (
          <Button variant="outlined" onPress={onBack}>
            {common.back()}
          </Button>
        )}
        <Button onPress={onRetry}>{common.retry()}</Button>
      </XStack>
    </YStack>
  );
}
