type Step = (value: never) => unknown;

/** Applies the functions from the first to the last, each to the result of the one before. */
export const pipe =
  (...steps: Step[]) =>
  (value: unknown): unknown =>
    steps.reduce((result, step) => step(result as never), value);

/** `pipe` from the last to the first. */
export const compose = (...steps: Step[]) => pipe(...steps.reverse());

/** Calls the function for its side effect and hands its value on. */
export const pipeWrapper =
  <Value>(act: (value: Value) => unknown) =>
  (value: Value): Value => {
    act(value);
    return value;
  };

export const trace = (label: string) =>
  pipeWrapper((value: unknown) => {
    console.log(`${label}: ${value}`);
  });

export function safeSet<Value>(value: Value | null | undefined, set: (value: Value) => void): void {
  if (value !== null && value !== undefined) set(value);
}

/**
 * Collects arguments until the function has as many as it declares, then calls it.
 * All users of one collector share its arguments: every further call adds to them and runs the function again.
 */
export function curry(call: (...values: never[]) => unknown, ...collected: unknown[]) {
  return function collect(this: unknown, ...more: unknown[]): unknown {
    collected.push(...more);
    return collected.length >= call.length ? call.apply(this, collected as never[]) : collect;
  };
}
