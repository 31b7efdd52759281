import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';

/**
 * The key-value store and the key chain. Both native sides have a value safe when the call returns, also when the app is
 * killed right after it, so here it is enough to write them down at the end.
 */
export function createStorage(folder: string) {
  const stores = new Map<string, Map<string, unknown>>();
  const fileOf = (name: string) => path.join(folder, `${name}.json`);

  return {
    open(name: string) {
      const kept = () => (existsSync(fileOf(name)) ? JSON.parse(readFileSync(fileOf(name), 'utf8')) : []);
      const values = stores.get(name) ?? new Map<string, unknown>(kept());
      stores.set(name, values);
      return values;
    },
    save() {
      for (const [name, values] of stores) writeFileSync(fileOf(name), JSON.stringify([...values]));
    },
  };
}

export type Storage = ReturnType<typeof createStorage>;
