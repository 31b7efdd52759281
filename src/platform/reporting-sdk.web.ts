import {
  type breadcrumbsIntegration,
  browserTracingIntegration,
  getClient,
  init as startClient,
  startBrowserTracingNavigationSpan,
} from '@sentry/browser';
import { type ReactNativeOptions } from '@sentry/react-native';

export {
  addBreadcrumb,
  breadcrumbsIntegration,
  captureException,
  getCurrentScope,
  setContext,
  setTag,
  setTags,
  setUser,
  startInactiveSpan,
} from '@sentry/browser';

/** Takes the phones' settings, too, and leaves out what is only for them. */
export function init(settings: ReactNativeOptions): void {
  startClient(settings);
}

type Integration = ReturnType<typeof breadcrumbsIntegration>;

/** What is asked here of the container that holds all screens. */
interface Container {
  addListener(event: '__unsafe_action__' | 'state', listener: () => void): void;
  getCurrentRoute(): { key: string; name: string } | undefined;
}

/** Traces each change of the screen, from the press to the last request that it leads to, as the phones' client does. */
export function reactNavigationIntegration(): Integration & { registerNavigationContainer(given: unknown): void } {
  const tracing = browserTracingIntegration({
    // These would go by the address, which changes with each filter.
    instrumentPageLoad: false,
    instrumentNavigation: false,
    // It listens to each key, and only helps to trace changes of the address.
    detectRedirects: false,
    // These would tell of the page's elements and pictures, whose names may be people's.
    enableInp: false,
    enableElementTiming: false,
    enableLongTask: false,
    enableLongAnimationFrame: false,
    ignoreResourceSpans: ['resource.img', 'resource.video', 'resource.other'],
  });
  return {
    ...tracing,
    registerNavigationContainer(given) {
      const container = given as Container;
      let route = container.getCurrentRoute();
      let startTime: number;
      container.addListener('__unsafe_action__', () => {
        startTime = Date.now() / 1000;
      });
      container.addListener('state', () => {
        const before = route;
        route = container.getCurrentRoute();
        const client = getClient();
        if (!client || !route || route.key === before?.key) return;
        const attributes = { 'sentry.source': 'component', 'previous_route.name': before?.name } as const;
        startBrowserTracingNavigationSpan(client, { name: route.name, startTime, attributes });
      });
    },
  };
}
