/** What a phone does later: timers, answers of native code. Once the app has ended, nothing of it happens any more. */
export function createTasks() {
  const started = performance.now();
  const timers = new Map<number, { handle: ReturnType<typeof setTimeout>; dueAt: number; end: () => void }>();
  let hasEnded = false;
  let count = 0;
  /** What has become due while the system lets the app rest. */
  let waiting: (() => void)[] | undefined;
  let rested = 0;

  const now = () => performance.now() - started + rested;
  function run(work: () => void) {
    if (waiting) waiting.push(work);
    else if (!hasEnded) work();
  }

  return {
    /** Milliseconds since the app was started. */
    now,
    /** How far the phone's clock is ahead of this machine's. */
    rested: () => rested,
    unlessEnded:
      <Values extends unknown[]>(work: (...values: Values) => void) =>
      (...values: Values) =>
        run(() => work(...values)),
    soon: (work: () => void) => void setImmediate(run, work),
    after(milliseconds: number, work: () => void) {
      const id = ++count;
      const end = () => {
        if (timers.delete(id)) work();
      };
      const handle = setTimeout(run, Math.min(milliseconds, 2 ** 31 - 1), end);
      timers.set(id, { handle, dueAt: now() + milliseconds, end });
      return id;
    },
    every(milliseconds: number, work: () => void) {
      const id = ++count;
      timers.set(id, { handle: setInterval(run, milliseconds, work), dueAt: Infinity, end: work });
      return id;
    },
    cancel(id: number) {
      clearTimeout(timers.get(id)?.handle);
      timers.delete(id);
    },
    rest: () => void (waiting = []),
    /** Runs what has become due in the meantime, the timers of this time, too. */
    wake(milliseconds: number) {
      const due = waiting ?? [];
      waiting = undefined;
      rested += milliseconds;
      due.forEach(run);
      for (const { dueAt, end } of [...timers.values()]) if (dueAt <= now()) run(end);
    },
    end() {
      hasEnded = true;
      for (const { handle } of timers.values()) clearTimeout(handle);
    },
  };
}

export type Tasks = ReturnType<typeof createTasks>;
