import { type Breadcrumb, type ErrorEvent, type SeverityLevel, type Span } from '@sentry/react-native';
import { isRunningInExpoGo } from 'expo';

import { reportingClient, type ReportingLibrary, type WaitingRecord } from '@/platform/reporting-client';
import { appVersion } from '@/services/app-version';
import { envConfig } from '@/services/env-config';

import { getFailedStep } from './failed-step';
import { isBusinessError } from './filtered-errors';
import { PrivateError } from './private-error';
import { safely } from './safely';
import { withoutSecrets } from './without-secrets';

/** What is told about the signed-in user. */
export interface ReportingUser {
  userID: string;
  organizationID: string;
  role: string;
  language: string;
}

type Details = Record<string, unknown>;

interface SpanStart {
  op: string;
  description: string;
  data?: unknown;
}

/** Nothing when the reporting client isn't loaded yet: such a run goes untimed. */
export type TracedSpan = Span | undefined;

/** Names and texts of what was pressed or logged stand in these. */
const PRIVATE_TRAILS = ['console', 'touch', 'ui.click', 'ui.input'];

const SPAN_OK = 1;
const SPAN_FAILED = 2;

/** The one way to the error-reporting service. Data are ids and figures: no names, addresses or answers. */
export class ObservabilitySentry {
  /**
   * Starts reporting. `registerNavigationContainer` of the result takes the ref of the screens' container, once that
   * exists; from then on screen changes are traced.
   */
  initSentry() {
    const service = { dsn: envConfig.sentryURL, environment: envConfig.environment };
    safely(() => reportingClient.watchNativeCode(service));
    let registerNavigationContainer: (container: unknown) => void;
    whenLoaded((sentry) => {
      const routing = sentry.reactNavigationIntegration();
      registerNavigationContainer = routing.registerNavigationContainer;
      sentry.init({
        ...service,
        // It is done already.
        autoInitializeNativeSdk: false,
        // The client comes when the start is over, and would take all until its first trace for the start.
        enableAppStartTracking: false,
        debug: false,
        tracesSampleRate: 0.5,
        integrations: (own) => [
          // The first would wrap every listener and timer of a page, and what they throw reaches the page's `error` event as
          // well. The second would send something with each change of the address.
          ...own.filter(({ name }) => !['BrowserApiErrors', 'BrowserSession'].includes(name)),
          routing,
          // Browsers would describe each press for a trail that is thrown away below.
          sentry.breadcrumbsIntegration({ dom: false }),
        ],
        enableNativeFramesTracking: !isRunningInExpoGo(),
        beforeBreadcrumb: (breadcrumb) =>
          PRIVATE_TRAILS.includes(breadcrumb.category ?? '') ? null : withoutSecrets(breadcrumb),
        beforeSend: (event, hint) => this.filterEvent(event, hint.originalException),
        beforeSendTransaction: withoutSecrets,
      });
      sentry.setTag('appVersion', appVersion);
    });
    return {
      registerNavigationContainer: (container: unknown) => whenLoaded(() => registerNavigationContainer(container)),
    };
  }

  trackUserInfo({ userID, organizationID, role, language }: ReportingUser) {
    whenLoaded((sentry) => {
      sentry.setUser({ userID, organizationID, role, language, appVersion });
      sentry.setTags({ userID, organizationID });
    });
  }

  removeUserInfo() {
    whenLoaded((sentry) => {
      sentry.setUser(null);
      sentry.setTags({ userID: undefined, organizationID: undefined, appVersion: undefined });
    });
  }

  /** The error's type, when the details name one, stays a tag of later events too. */
  logError(error: unknown, given: Details & { error_type?: string } = {}) {
    const step = safely(() => getFailedStep(error));
    const details = step ? { step, ...given } : given;
    whenLoaded((sentry) => {
      if (details.error_type) sentry.setTag('error.type', details.error_type);
      sentry.captureException(error, { level: 'error', contexts: { error_details: details } });
    }, 'error');
  }

  /** Without data it leaves nothing. */
  logEvent(message: string, data?: unknown, level: SeverityLevel = 'info') {
    if (!data) return;
    const isRecord = typeof data === 'object';
    this.leave({ category: 'log', message, level, data: (isRecord ? { data: toText(data) } : data) as Details });
  }

  trackFeature({ feature, action, metadata = {} }: { feature: string; action: string; metadata?: Details }) {
    this.leave({ category: 'feature', message: `${feature}.${action}`, level: 'info', data: metadata, type: 'user' });
  }

  trackOperation(message: string, result: string, data?: Details) {
    const level = result === 'success' ? 'info' : 'warning';
    this.leave({ category: 'operation', message, level, data: { result, ...data }, type: 'default' });
  }

  /** Leaves a trail only of failures and of runs over a second. The duration is in milliseconds. */
  trackPerformance(message: string, data: Details & { duration: number; success: boolean }) {
    if (data.success && data.duration <= 1000) return;
    const level = data.success ? 'warning' : 'error';
    this.leave({ category: 'performance', message, level, data, type: 'default' });
  }

  /** Errors that are reported from now on are tied to the transaction. */
  startTransaction({ name, tags, ...start }: SpanStart & { name: string; tags?: Record<string, string> }): TracedSpan {
    return safely(() => {
      const sentry = reportingClient.loaded();
      const span = sentry?.startInactiveSpan({
        name,
        op: start.op,
        forceTransaction: true,
        attributes: { ...tags, description: start.description, ...initialData(start.data) },
      });
      if (span) {
        const { traceId, spanId } = span.spanContext();
        sentry
          ?.getCurrentScope()
          .setPropagationContext({ traceId, propagationSpanId: spanId, sampleRand: Math.random() });
      }
      return span;
    });
  }

  startChildSpan(parent: TracedSpan, { op, description, data }: SpanStart): TracedSpan {
    if (!parent) return undefined;
    const start = { name: description, op, parentSpan: parent, attributes: initialData(data) };
    return safely(() => reportingClient.loaded()?.startInactiveSpan(start));
  }

  setSpanData(span: TracedSpan, name: string, data: Details) {
    if (span) safely(() => span.setAttribute(name, toText(data)));
  }

  setSpanSuccess(span: TracedSpan) {
    safely(() => {
      span?.setStatus({ code: SPAN_OK });
      span?.end();
    });
  }

  setSpanError(span: TracedSpan, error: unknown, extra?: Details) {
    if (!span) return;
    safely(() => {
      // A stack begins with the message.
      const stack = error instanceof Error && !(error instanceof PrivateError) ? error.stack : undefined;
      span.setStatus({ code: SPAN_FAILED, message: 'error' });
      span.setAttribute('error_details', toText({ error_message: messageOf(error), error_stack: stack, ...extra }));
      span.end();
    });
  }

  setContext(name: string, context: Details) {
    whenLoaded((sentry) => sentry.setContext(name, context));
  }

  addTags(tags: Record<string, string | number | boolean | undefined>) {
    whenLoaded((sentry) => sentry.setTags(tags));
  }

  private leave(breadcrumb: Breadcrumb) {
    const timestamp = Date.now() / 1000;
    whenLoaded((sentry) => sentry.addBreadcrumb({ timestamp, ...breadcrumb }), 'trail');
  }

  private filterEvent(event: ErrorEvent, exception: unknown): ErrorEvent | null {
    const message = (exception as { message?: unknown } | null | undefined)?.message;
    const isBusiness = typeof message === 'string' && isBusinessError(message);
    if (isBusiness || exception instanceof PrivateError) {
      this.leave({
        category: 'business_logic_error',
        message: 'Filtered business logic error',
        level: 'warning',
        data: {
          error_message: messageOf(exception),
          filtered: true,
          timestamp: new Date().toISOString(),
          step: getFailedStep(exception),
        },
      });
      return null;
    }
    // When something else than an error was thrown, the client adds all that it holds: a reply with its token, say.
    const { __serialized__, ...extra } = event.extra ?? {};
    return withoutSecrets({ ...event, extra });
  }
}

function whenLoaded(action: (sentry: ReportingLibrary) => void, record?: WaitingRecord) {
  safely(() => reportingClient.use((sentry) => safely(() => action(sentry)), record));
}

function messageOf(error: unknown): string {
  if (error instanceof PrivateError) return error.name;
  return (error as Error | null)?.message ?? String(error);
}

/** The service takes only plain values in some places. */
const toText = (data: unknown) => safely(() => JSON.stringify(withoutSecrets(data))) ?? '[unreadable]';

const initialData = (data: unknown) => (data ? { initial_data: toText(data) } : undefined);

export const observabilitySentry = new ObservabilitySentry();
