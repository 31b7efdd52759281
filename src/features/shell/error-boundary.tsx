import { ErrorBoundary as RouterErrorBoundary, type ErrorBoundaryProps } from 'expo-router';
import { useEffect } from 'react';

import { observabilitySentry } from '@/services/error-reports/observability-sentry';

/** The router's error screen. What a screen throws while it is drawn ends here, and is reported by nobody else. */
export function ErrorBoundary(props: ErrorBoundaryProps) {
  const { error } = props;
  useEffect(() => observabilitySentry.logError(error), [error]);
  return <RouterErrorBoundary {...props} />;
}
