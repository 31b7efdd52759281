import { device } from './device';

/** Copies a value into a kind that this world knows: the phone has an `Array` and an `Object` of its own. */
export const own = <Value>(value: Value): Value => (value === undefined ? value : JSON.parse(JSON.stringify(value)));

/** As native code fails: an error of this world, with a code. */
export function toError(error: unknown, code = 'ERR_NATIVE') {
  const { message = String(error), stack } = error as Partial<Error>;
  return Object.assign(new Error(message), { code, stack });
}

export function attempt<Result>(work: () => Result): Result {
  try {
    return work();
  } catch (error) {
    throw toError(error);
  }
}

/** A function of native code that answers later. */
export const later =
  <Values extends unknown[], Result>(work: (...values: Values) => Result) =>
  (...values: Values) =>
    new Promise<Result>((resolve, reject) => {
      device.tasks.soon(() => {
        try {
          resolve(work(...values));
        } catch (error) {
          reject(toError(error));
        }
      });
    });

export const nothing = () => undefined;
/** Functions whose work shows nowhere in a journey. */
export const ignored = (...names: string[]) => Object.fromEntries(names.map((name) => [name, nothing]));

/** What JavaScript itself asks of any object. */
const isAboutObjects = (member: string) => /^(then|toJSON|default|__esModule|\$\$typeof|_.*)$/.test(member);

/** A native module. A call of what isn't in `members` fails the journey: nothing is passed over in silence. */
export const standIn = <Members extends object>(name: string, members: Members, hasFunction = (_: string) => true) =>
  new Proxy(members, {
    get(target, member) {
      const isKnown = member in target || typeof member !== 'string' || isAboutObjects(member);
      if (isKnown || !hasFunction(member)) return target[member as keyof Members];
      return () => {
        device.fail(`No stand-in knows ${name}.${member}`);
      };
    },
  });
