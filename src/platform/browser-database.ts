/** The browser's database under the key-value store and the secure store. */

const NAME = 'tavelo';
const TABLES = ['values', 'secrets', 'keys'] as const;

export type Table = (typeof TABLES)[number];

let database: IDBDatabase | undefined;
let opening: Promise<void> | undefined;

/** Callers that meet here go on in the order in which they came. */
function openDatabase(): Promise<void> {
  opening ??= new Promise<void>((resolve, reject) => {
    const request = indexedDB.open(NAME, 1);
    request.onupgradeneeded = () => TABLES.forEach((table) => request.result.createObjectStore(table));
    request.onerror = () => reject(request.error);
    request.onblocked = () => reject(new Error('Another tab holds an older version of the database'));
    request.onsuccess = () => {
      const opened = request.result;
      const forget = () => (database = undefined);
      opened.onclose = forget;
      opened.onversionchange = () => {
        opened.close();
        forget();
      };
      database = opened;
      resolve();
    };
  }).finally(() => (opening = undefined));
  return opening;
}

/** Every entry of a table. */
export async function readTable<Value>(table: Table): Promise<Map<string, Value>> {
  if (!database) {
    await openDatabase();
  }
  const store = database!.transaction(table).objectStore(table);
  const [keys, values] = await Promise.all([result(store.getAllKeys()), result<Value[]>(store.getAll())]);
  return new Map(keys.map((key, index) => [String(key), values[index]!]));
}

/** Changes a table; resolves when the change is stored. What is under way when the page goes is dropped. */
export function changeTable(table: Table, change: (store: IDBObjectStore) => void): Promise<void> {
  if (!database) {
    return openDatabase().then(() => changeTable(table, change));
  }
  const transaction = database.transaction(table, 'readwrite');
  change(transaction.objectStore(table));
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => reject(transaction.error ?? new Error('The change was not stored'));
  });
}

function result<Value>(request: IDBRequest<Value>): Promise<Value> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}
