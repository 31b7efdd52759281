/*
 * Runs the real reporting class against a client of mock functions and looks at what reaches it.
 * `initSentry` runs once, while the file loads, and the hooks it hands to `init` are then called
 * by hand, as the client would call them. All tests share this client, so its recorded calls are
 * wiped before each. They check which errors are held back, what private text is removed, which
 * calls leave a trail, and that failures inside reporting don't reach the caller.
 */
import { reportingClient } from '@/platform/reporting-client';

import { filteredErrors } from './filtered-errors';
import { observabilitySentry } from './observability-sentry';
import { PrivateError } from './private-error';

// Jest lifts this call above the imports, so the factory builds all it needs inside itself.
jest.mock('@/platform/reporting-client', () => {
  // `startInactiveSpan` isn't among them, so starting a transaction on this client throws, which
  // the last test makes use of.
  const names = ['init', 'setTag', 'setTags', 'setUser', 'captureException', 'addBreadcrumb'];
  const client = {
    ...Object.fromEntries(names.map((name) => [name, jest.fn()])),
    reactNavigationIntegration: () => ({ registerNavigationContainer: jest.fn() }),
    breadcrumbsIntegration: jest.fn(),
  };
  // The action runs at once, as if the client were loaded, so a test can look at the calls right
  // after it.
  const use = (action: (sentry: unknown) => void) => action(client);
  return { reportingClient: { watchNativeCode: jest.fn(), loaded: () => client, use } };
});

const client = jest.mocked(reportingClient.loaded()!);

observabilitySentry.initSentry();
/**
 * Taken here because the clearing before each test also empties the record of the `init` call.
 */
const { beforeSend, beforeBreadcrumb, beforeSendTransaction } = client.init.mock.calls[0]![0];

beforeEach(() => jest.clearAllMocks());

/**
 * An undefined type marks an error event; transactions carry "transaction".
 */
const error = { type: undefined, exception: { values: [{ value: 'x' }] } };

test.each([
  ['in other letters and inside a longer text', 'USER OUTSIDE THE CHECK-IN RADIUS: 20 m', true],
  ['at the end of a renewal', `Token renewal failed: ${filteredErrors.ERROR_SESSION_EXPIRED}`, true],
  ['in a fault', "Cannot read properties of undefined (reading 'id')", false],
])('business failures stay here: %s', (_, message, isKeptHere) => {
  // `expect.anything()` accepts all but null and undefined, so it stands for an event that is
  // sent.
  expect(beforeSend!(error, { originalException: new Error(message) })).toEqual(isKeptHere ? null : expect.anything());
  expect(client.addBreadcrumb).toHaveBeenCalledTimes(isKeptHere ? 1 : 0);
});

test('words for one person that name another one stay here', () => {
  // The text matches none of the business messages, so only its class can hold it back.
  const originalException = new PrivateError('SECRET is working on this section');
  const setAttribute = jest.fn();
  observabilitySentry.setSpanError({ setAttribute, setStatus: jest.fn(), end: jest.fn() } as never, originalException);
  expect(beforeSend!(error, { originalException })).toBeNull();
  const records = [setAttribute.mock.calls, client.addBreadcrumb.mock.calls];
  // Exactly one call each. Without this the search for the secret would also pass if nothing had
  // been recorded.
  expect(records).toEqual([[expect.anything()], [expect.anything()]]);
  expect(JSON.stringify(records)).not.toContain('SECRET');
});

// A thrown text has no `message` property, so the filter doesn't compare it, even when its words
// are in the table.
test('a failure that is only a text is always sent', () => {
  const originalException = filteredErrors.ERROR_NETWORK_FAILED;
  expect(beforeSend!(error, { originalException })).not.toBeNull();
});

test('no token, password or e-mail address leaves the app', () => {
  const address = 'https://files.test/a.png?alt=media&token=SECRET';
  observabilitySentry.logEvent('call', { url: address, accessToken: 'SECRET' });
  // The spread brings in two fields past the type check, like a caller that passes a wider object.
  // Only the named fields may go on.
  observabilitySentry.trackUserInfo({
    userID: 'u1',
    organizationID: 'o1',
    role: 'auditor',
    language: 'en',
    ...{ email: 'SECRET@demo.test', displayName: 'SECRET' },
  });
  // Gathers the recorded calls and the results of the hooks. The thrown object that isn't an error
  // stands for a reply, whose content the client would add under `__serialized__`.
  const sent = [
    client.addBreadcrumb.mock.calls,
    client.setUser.mock.calls,
    client.setTags.mock.calls,
    beforeBreadcrumb!({ category: 'fetch', data: { url: address, method: 'GET' } }),
    beforeBreadcrumb!({ category: 'navigation', data: { from: '/login', to: '/account-activation?code=SECRET' } }),
    beforeBreadcrumb!({ category: 'console', message: 'Answer: SECRET' }),
    beforeSend!(
      {
        ...error,
        request: { url: address, query_string: 'token=SECRET' },
        extra: { __serialized__: { data: { name: 'SECRET' } } },
        contexts: { error_details: { headers: { Authorization: 'SECRET' }, password: 'SECRET' } },
      },
      { originalException: { ok: false } },
    ),
    beforeSendTransaction!(
      {
        type: 'transaction',
        spans: [
          {
            description: `GET ${address}`,
            data: { 'http.query': '?token=SECRET' },
            span_id: '1',
            trace_id: '1',
            start_timestamp: 0,
          },
        ],
      },
      {},
    ),
  ];
  expect(JSON.stringify(sent)).not.toContain('SECRET');
  // The address without its query must survive, or a filter that throws everything away would pass
  // as well.
  expect(JSON.stringify(sent)).toContain('https://files.test/a.png');
});

// The last column is what the trail entry must hold, and undefined means no entry. The limit for
// runs is exact: 1000 ms leaves nothing and 1001 ms a warning, while a failure counts even at 5
// ms.
test.each([
  ['an event without data', () => observabilitySentry.logEvent('m'), undefined],
  ['a record', () => observabilitySentry.logEvent('m', { a: 1 }), { level: 'info', data: { data: '{"a":1}' } }],
  ['a text', () => observabilitySentry.logEvent('m', 'why', 'error'), { level: 'error', data: 'why' }],
  ['a run of a second', () => observabilitySentry.trackPerformance('m', { duration: 1000, success: true }), undefined],
  [
    'a long run',
    () => observabilitySentry.trackPerformance('m', { duration: 1001, success: true }),
    { level: 'warning' },
  ],
  [
    'a failed run',
    () => observabilitySentry.trackPerformance('m', { duration: 5, success: false }),
    { level: 'error' },
  ],
  [
    'a refusal',
    () => observabilitySentry.trackOperation('m', 'refused', { n: 1 }),
    { level: 'warning', data: { n: 1 } },
  ],
])('the trail of %s', (_, leave, trail) => {
  leave();
  expect(client.addBreadcrumb.mock.calls).toEqual(trail ? [[expect.objectContaining({ message: 'm' })]] : []);
  if (trail) expect(client.addBreadcrumb.mock.calls[0]![0]).toMatchObject(trail);
});

test('nothing that is told, and no fault of the client, makes a caller fail', () => {
  // `JSON.stringify` throws on a BigInt as well as on a circle, and this record holds both.
  const odd: Record<string, unknown> = { id: 'r1', large: BigInt(1) };
  odd.self = [odd];
  const circular: Record<string, unknown> = { id: 'r1' };
  circular.self = [circular];
  observabilitySentry.logEvent('m', circular);
  // The circle is cut where the record meets itself again, and the rest stays readable.
  expect(client.addBreadcrumb.mock.calls[0]![0].data).toEqual({ data: '{"id":"r1","self":["[circular]"]}' });

  // Reading any property throws, so it can play both a broken client and a broken span.
  const broken = new Proxy({} as never, {
    get() {
      throw new Error('The client is broken');
    },
  });
  const tellAll = () => {
    observabilitySentry.logEvent('m', odd);
    observabilitySentry.logError(Object.create(null), odd);
    const span = observabilitySentry.startTransaction({ name: 'n', op: 'o', description: 'd', data: odd });
    observabilitySentry.startChildSpan(broken, { op: 'o', description: 'd', data: odd });
    for (const one of [span, broken]) {
      observabilitySentry.setSpanData(one, 'info', odd);
      observabilitySentry.setSpanSuccess(one);
      // An object without a prototype has neither a message nor `toString`, so even turning it
      // into text throws.
      observabilitySentry.setSpanError(one, Object.create(null), odd);
    }
  };
  // This round has a working client and bad data; the next one repeats it with a client that fails
  // at the first touch.
  expect(tellAll).not.toThrow();
  // Clearing the mocks doesn't undo plain assignments, so the two functions are kept here and put
  // back by hand.
  const { use, loaded } = reportingClient;
  reportingClient.use = (action) => action(broken);
  reportingClient.loaded = () => broken;
  expect(tellAll).not.toThrow();
  Object.assign(reportingClient, { use, loaded });
});
