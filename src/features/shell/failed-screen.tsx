import { type ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';

import { appUpdate } from '@/platform/app-update';
import { observabilitySentry } from '@/services/error-reports/observability-sentry';
import { useRouter } from '@/services/navigation/use-router';
import { UiKitProvider } from '@/ui';
import { NoScreen } from '@/ui/no-screen';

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
