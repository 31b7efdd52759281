/** What a phone does later: timers, answers of native code. Once the app has ended, nothing of it happens any more. */
export function createTasks() {
  const started = performance.now();
  const timers = new Map<number, ReturnType<typeof setTimeout>>();
  let hasEnded = false;
  let count = 0;

  return {
    /** Milliseconds since the app was started. */
    now: () => performance.now() - started,
    unlessEnded:
      <Values extends unknown[]>(work: (...values: Values) => void) =>
      (...values: Values) => {
        if (!hasEnded) work(...values);
      },
    soon: (work: () => void) => void setImmediate(() => !hasEnded && work()),
    after(milliseconds: number, work: () => void) {
      const id = ++count;
      const run = () => {
        timers.delete(id);
        work();
      };
      timers.set(id, setTimeout(run, Math.min(milliseconds, 2 ** 31 - 1)));
      return id;
    },
    every(milliseconds: number, work: () => void) {
      const id = ++count;
      timers.set(id, setInterval(work, milliseconds));
      return id;
    },
    cancel(id: number) {
      clearTimeout(timers.get(id));
      timers.delete(id);
    },
    end() {
      hasEnded = true;
      for (const timer of timers.values()) clearTimeout(timer);
    },
  };
}

export type Tasks = ReturnType<typeof createTasks>;
