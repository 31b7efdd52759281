/*
 * Trims the global world down to what Hermes offers and then adds what React Native's native side
 * provides: timers, text encoding and the scheduler that React hands its work to. The order
 * matters, since the sweep would also delete additions whose names are not on the list. Timers and
 * scheduled work run on the device's tasks, and they pass through run, so an error in any of them
 * ends up in one place.
 */
import { device } from './device';
import hermes from './hermes.json';

/** Makes V8 look like Hermes, and gives the app its timers, as React Native does. */
const { tasks } = device;
export const world = globalThis as unknown as Record<string, unknown> & {
  ErrorUtils?: { reportFatalError: (error: unknown) => void };
};

// The names of all that Hermes has. The others are put together by macros in its source.
const names = new Set(hermes.names.split(' '));
const isMacroMade = (name: string) =>
  /Error$|\d(Clamped)?Array$|^(Promise|DataView|ArrayBuffer|globalThis)$/.test(name);
function removeForeign(owner: object) {
  for (const name of Object.getOwnPropertyNames(owner)) {
    // Reflect.deleteProperty returns false for a property that cannot be deleted, where a plain
    // delete in a module would throw.
    if (!names.has(name) && !isMacroMade(name)) Reflect.deleteProperty(owner, name);
  }
}
removeForeign(world);
for (const name of Object.getOwnPropertyNames(world)) {
  const value = world[name] as { prototype?: object } | undefined;
  // What isMacroMade recognises keeps all its members, as the list does not speak of them.
  if (isMacroMade(name) || !value || !['object', 'function'].includes(typeof value)) continue;
  removeForeign(value);
  if (value.prototype) removeForeign(value.prototype);
}

const { Buffer } = device;
/**
 * The result is a fresh Uint8Array with a buffer of its own. Buffer may place small contents in a
 * shared pool, and then its .buffer would hold foreign bytes as well.
 */
export const toBytes = (content: string | Uint8Array) => new Uint8Array(Buffer.from(content as string));
export const toText = (bytes: Uint8Array) => Buffer.from(bytes).toString('utf8');
export const toBase64 = (bytes: Uint8Array) => Buffer.from(bytes).toString('base64');

/** An error that nothing catches ends the app. React Native reports it through its module ExceptionsManager. */
export function run<Result>(work: () => Result): Result | undefined {
  try {
    return work();
  } catch (error) {
    if (world.ErrorUtils) world.ErrorUtils.reportFatalError(error);
    else device.crash(String((error as Error).stack));
  }
}

type Work = (...values: unknown[]) => unknown;
const after = (milliseconds: unknown, work: Work, ...values: unknown[]) =>
  tasks.after(Number(milliseconds) || 0, () => run(() => work(...values)));
const cancel = (id: number) => tasks.cancel(id);

Object.assign(world, {
  // Without these, React Native and Sentry put a promise of their own in the place of the engine's.
  HermesInternal: {
    hasPromise: () => true,
    useEngineQueue: () => true,
    enablePromiseRejectionTracker: () => undefined,
    getRuntimeProperties: () => ({}),
  },
  btoa: (text: string) => Buffer.from(text, 'latin1').toString('base64'),
  atob: (text: string) => Buffer.from(text, 'base64').toString('latin1'),
  TextEncoder: class TextEncoder {
    encode = (text = '') => toBytes(String(text));
  },

  // TimerManager.cpp
  setTimeout: (work: Work, milliseconds: unknown, ...values: unknown[]) => after(milliseconds, work, ...values),
  setInterval: (work: Work, milliseconds: unknown, ...values: unknown[]) =>
    tasks.every(Number(milliseconds) || 1, () => run(() => work(...values))),
  clearTimeout: cancel,
  clearInterval: cancel,
  requestAnimationFrame: (work: Work) => after(16, () => work(tasks.now())),
  cancelAnimationFrame: cancel,
  nativePerformanceNow: tasks.now,
  nativeLoggingHook: () => undefined,
});

interface Task {
  priority: number;
  callback?: (isOverdue: boolean) => unknown;
  dueAt: number;
}

// React's own tasks, the most urgent first (RuntimeScheduler_Modern.cpp).
const patience = [0, -1, 250, 5000, 10_000, 300_000];
const queue: Task[] = [];
let currentPriority = 3;
function runNext() {
  // The earliest due time wins, not the priority itself. At time 1000 a task of priority 3 is due
  // at 6000 and one of priority 2 at 1250, so the latter goes first; but a task that has waited
  // long enough gets ahead of newer, more urgent ones.
  queue.sort((one, other) => one.dueAt - other.dueAt);
  const task = queue.shift();
  const callback = task?.callback;
  // A cancelled task stays in the queue without its callback and merely uses up its turn.
  if (!callback) return;
  const before = currentPriority;
  currentPriority = task.priority;
  const rest = run(() => callback(task.dueAt <= tasks.now()));
  currentPriority = before;
  // A function in return is the rest of the work. It keeps its due time and so its rank in the
  // queue.
  if (typeof rest === 'function') enqueue({ ...task, callback: rest as Task['callback'] });
}
function enqueue(task: Task) {
  queue.push(task);
  // One turn is asked for per queued task, so there are as many turns as tasks. Which task a turn
  // takes is decided only when it runs.
  tasks.soon(runNext);
  return task;
}
world.nativeRuntimeScheduler = {
  unstable_scheduleCallback: (priority: number, callback: Task['callback']) =>
    enqueue({ priority, callback, dueAt: tasks.now() + (patience[priority] ?? 0) }),
  unstable_cancelCallback: (task: Task) => void (task.callback = undefined),
  unstable_getCurrentPriorityLevel: () => currentPriority,
  // React is never asked to pause, so it works on until it is done with a task.
  unstable_shouldYield: () => false,
  unstable_requestPaint: () => undefined,
  unstable_now: tasks.now,
  unstable_ImmediatePriority: 1,
  unstable_UserBlockingPriority: 2,
  unstable_NormalPriority: 3,
  unstable_LowPriority: 4,
  unstable_IdlePriority: 5,
};
