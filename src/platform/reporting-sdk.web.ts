/** Named one by one, so that a browser loads only what these need. */
export {
  addBreadcrumb,
  breadcrumbsIntegration,
  captureException,
  getCurrentScope,
  init,
  reactNavigationIntegration,
  setContext,
  setTag,
  setTags,
  setUser,
  startInactiveSpan,
} from '@sentry/react-native';
