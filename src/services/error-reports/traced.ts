import { noteFailedStep } from './failed-step';
import { observabilitySentry, type TracedSpan } from './observability-sentry';
import { safely } from './safely';

type Details = Record<string, unknown>;

interface Step<Result> {
  op: string;
  description: string;
  data?: Details;
  /** The error in a result that tells of a failure without throwing it. */
  failureOf?(result: Result): unknown;
  /** Goes with the record of a failure. */
  failureData?: Details;
}

interface Run<Result> extends Step<Result> {
  name: string;
  tags?: Record<string, string>;
}

type Work<Result> = (trace: Trace) => Result | Promise<Result>;

/** What the work of a run, or of one of its steps, can tell of itself. */
export interface Trace {
  step<Result>(step: Step<NoInfer<Result>>, work: Work<Result>): Promise<Result>;
  note(name: string, details: Details): void;
}

/**
 * Lets the error reports tell how long the work and its steps took, and which of them failed. The outcome is that of the
 * work, whatever becomes of the records.
 */
export function traced<Result>(run: Run<NoInfer<Result>>, work: Work<Result>): Promise<Result> {
  return follow(observabilitySentry.startTransaction(run), run, work);
}

async function follow<Result>(
  span: TracedSpan,
  { op, failureOf, failureData }: Step<Result>,
  work: Work<Result>,
): Promise<Result> {
  const fail = (error: unknown) => {
    safely(() => noteFailedStep(error, op));
    observabilitySentry.setSpanError(span, error, failureData);
  };
  const trace: Trace = {
    step: (step, stepWork) => follow(observabilitySentry.startChildSpan(span, step), step, stepWork),
    note: (name, details) => observabilitySentry.setSpanData(span, name, details),
  };
  let result: Result;
  try {
    result = await work(trace);
  } catch (error) {
    fail(error);
    throw error;
  }
  const failure = safely(() => failureOf?.(result));
  if (failure) fail(failure);
  else observabilitySentry.setSpanSuccess(span);
  return result;
}
