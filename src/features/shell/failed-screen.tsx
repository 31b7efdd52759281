import { type ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';

import { currentLL } from '@/i18n/i18n-context';
import { appUpdate } from '@/platform/app-update';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useRouter } from '@/services/navigation/use-router';
import { Button, Text, UiKitProvider, XStack, YStack } from '@/ui';

interface NoScreenProps {
  reason?: string;
  onRetry: () => void;
  onBack?: () => void;
}

/** Stands where a screen should be that can't be shown. It needs no context around it: those may have failed. */
export function NoScreen({ reason, onRetry, onBack }: NoScreenProps) {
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

/** What fails while it is drawn is reported by nobody else. */
function useReport({ error }: ErrorBoundaryProps) {
  useEffect(() => observabilitySentry.logError(error), [error]);
}

/** A screen whose scripts couldn't be had once stays away until the app starts anew. */
const restart = () => void appUpdate.restart();

/** Takes the place of a screen that fails, as for an address that makes no sense. */
export function FailedScreen(props: ErrorBoundaryProps) {
  useReport(props);
  const { back } = useRouter();
  return <NoScreen onRetry={restart} onBack={back} />;
}

/** Takes the place of the whole app when what stands around its screens fails. */
export function FailedApp(props: ErrorBoundaryProps) {
  useReport(props);
  return (
    <UiKitProvider>
      <NoScreen onRetry={restart} />
    </UiKitProvider>
  );
}
