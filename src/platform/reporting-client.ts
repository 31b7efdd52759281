import * as Sentry from '@sentry/react-native';

/** The client of the error-reporting service. */
export interface ReportingClient {
  /** Nothing until it is loaded. */
  loaded(): typeof Sentry | undefined;
  /** Runs the action at once, or, in the order of the calls, as soon as the client is loaded. */
  use(action: (client: typeof Sentry) => void): void;
}

/** A phone has it from the start, so that no fault of the start goes unseen. */
export const reportingClient: ReportingClient = {
  loaded: () => Sentry,
  use: (action) => action(Sentry),
};
