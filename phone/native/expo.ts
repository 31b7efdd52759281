import { device } from './device';
import { run, world } from './engine';
import { standIn } from './native-code';

/** Expo's way to native code (expo-modules-core, common/cpp). */
type Listener = (...values: unknown[]) => void;
const listeners = new WeakMap<object, Map<string, Set<Listener>>>();
function listenersOf(emitter: object, event: string) {
  const events = listeners.get(emitter) ?? new Map<string, Set<Listener>>();
  const known = events.get(event) ?? new Set();
  listeners.set(emitter, events.set(event, known));
  return known;
}

class EventEmitter {
  addListener(event: string, listener: Listener) {
    listenersOf(this, event).add(listener);
    return { remove: () => this.removeListener(event, listener) };
  }
  removeListener(event: string, listener: Listener) {
    listenersOf(this, event).delete(listener);
  }
  removeAllListeners(event: string) {
    listenersOf(this, event).clear();
  }
  emit(event: string, ...values: unknown[]) {
    for (const listener of [...listenersOf(this, event)]) run(() => listener(...values));
  }
}
class NativeModule extends EventEmitter {}
export class SharedObject extends EventEmitter {
  release() {}
}
export class SharedRef extends SharedObject {}

const modules: Record<string, object> = {};
/** Only what the build links is there, whatever this folder knows. */
export function provideExpo(known: Record<string, object>) {
  for (const [name, members] of Object.entries(known)) {
    const linked = device.linkedModules[name];
    const hasFunction = (member: string) => !!linked?.functions.includes(member);
    if (linked) modules[name] = standIn(name, Object.assign(new NativeModule(), members), hasFunction);
  }
}
for (const name of Object.keys(device.linkedModules)) provideExpo({ [name]: {} });

export const tellFrom = (module: string, event: string, payload: object) =>
  (modules[module] as EventEmitter | undefined)?.emit(event, payload);

/** The props and events of a module's view, as its Kotlin or Swift source names them. */
function getViewConfig(module: string) {
  const { props = [], events = [] } = device.linkedModules[module] ?? {};
  const eventOf = (event: string) => [event.replace(/^on/, 'top'), { registrationName: event }];
  return {
    validAttributes: Object.fromEntries(props.map((prop) => [prop, true])),
    directEventTypes: Object.fromEntries(events.map(eventOf)),
  };
}

world.expo = { EventEmitter, NativeModule, SharedObject, SharedRef, getViewConfig, modules };
