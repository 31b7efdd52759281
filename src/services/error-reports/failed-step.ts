const steps = new WeakMap<object, string>();

/** The innermost step of a run counts: those around it fail with the same error, or with one that names it as its cause. */
export function noteFailedStep(error: unknown, step: string): void {
  if (isObject(error) && !getFailedStep(error)) steps.set(error, step);
}

export const getFailedStep = (error: unknown): string | undefined =>
  isObject(error) ? (steps.get(error) ?? getFailedStep(error.cause)) : undefined;

const isObject = (value: unknown): value is { cause?: unknown } => typeof value === 'object' && value !== null;
