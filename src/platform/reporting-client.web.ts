import type { ReportingClient, ReportingLibrary, WaitingRecord } from './reporting-client';

/** The client would make the first page a quarter larger. So it comes after that, or with the first error. */
const LOAD_AFTER = 5_000;
const TRY_AGAIN_AFTER = 60_000;
/** Errors, and as many steps: an error takes no more of them along. */
const MOST_WAITING = 100;

let client: ReportingLibrary | undefined;
let loading: Promise<void> | undefined;
const waiting: { action: (client: ReportingLibrary) => void; record?: WaitingRecord }[] = [];

async function load() {
  try {
    const loaded = await import('./reporting-sdk.web');
    window.removeEventListener('error', onEarlyError);
    window.removeEventListener('unhandledrejection', onEarlyError);
    client = loaded;
    waiting.splice(0).forEach(({ action }) => action(loaded));
  } catch {
    // No network, most likely. What is waiting stays.
    loading = undefined;
    setTimeout(startLoading, TRY_AGAIN_AFTER);
  }
}

function startLoading() {
  loading ??= load();
}

/** Stands in for the client's own listeners until they are there. */
function onEarlyError(event: ErrorEvent | PromiseRejectionEvent) {
  const error: unknown = 'reason' in event ? event.reason : (event.error ?? event.message);
  const mechanism = { type: event.type, handled: false };
  reportingClient.use((loaded) => loaded.captureException(error, { mechanism }), 'error');
}

window.addEventListener('error', onEarlyError);
window.addEventListener('unhandledrejection', onEarlyError);
setTimeout(startLoading, LOAD_AFTER);

export const reportingClient: ReportingClient = {
  watchNativeCode: () => undefined,
  loaded: () => client,
  use(action, record) {
    if (client) {
      action(client);
    } else {
      waiting.push({ action, record });
      const alike = waiting.filter((one) => record && one.record === record);
      if (alike.length > MOST_WAITING) waiting.splice(waiting.indexOf(alike[0]!), 1);
      if (record === 'error') startLoading();
    }
  },
};
