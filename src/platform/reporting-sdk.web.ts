/** A file of its own gives the client's script a name, by which scripts/web-build.ts knows it. */
export * from '@sentry/react-native';
