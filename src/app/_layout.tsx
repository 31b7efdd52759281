export { ErrorBoundary } from '@/features/shell/error-boundary';
export { RootLayout as default } from '@/features/shell/root-layout';
