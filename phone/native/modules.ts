import { world } from './engine';

type Factory = (...values: unknown[]) => void;
type Define = (factory: Factory, ...others: unknown[]) => void;

const hasRun = new Set<Factory>();
let define: Define;

// The bundle first puts there what defines its modules, and calls it for each. A module runs when it is first required.
Object.defineProperty(world, '__d', {
  get: () => define,
  set(own: Define) {
    define = (factory, ...others) =>
      own(
        (...values) => {
          hasRun.add(factory);
          factory(...values);
        },
        ...others,
      );
  },
});

/** How much of the bundle has run until now. */
export function countModules() {
  const characters = [...hasRun].reduce((sum, factory) => sum + factory.toString().length, 0);
  return { modules: hasRun.size, characters };
}
