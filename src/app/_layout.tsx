import { FailedScreen } from '@/features/shell/failed-screen';

export { FailedApp as ErrorBoundary } from '@/features/shell/failed-screen';
export { RootLayout as default } from '@/features/shell/root-layout';

export const unstable_settings = { screenErrorBoundary: FailedScreen };
