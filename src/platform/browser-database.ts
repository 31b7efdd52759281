/** The browser's database under the key-value store and the secure store. */

const NAME = 'tavelo';
const TABLES = ['values', 'secrets', 'keys'] as const;

export type Table = (typeof TABLES)[number];

/** Which page works with the tables. It stands in the table `keys`, which no page empties. */
const OWNER = 'owner';

let thisPage = '';
let database: IDBDatabase | undefined;
let opening: Promise<void> | undefined;

/**
 * WebKit keeps a page that somebody leaves as it is, and with it what the database was doing there: every other page would
 * wait for that without end. So all of it is given up then, and the stores note what it held. Nobody here hears of that: if
 * the page comes back, it begins anew.
 */
const running = new Set<IDBTransaction>();
let isPutAway = false;

addEventListener('pagehide', ({ persisted }) => {
  if (!persisted) return;
  isPutAway = true;
  for (const transaction of running) {
    try {
      transaction.abort();
    } catch {
      // It is ending by itself.
    }
  }
});

function watch(transaction: IDBTransaction): IDBTransaction {
  const end = () => running.delete(transaction);
  running.add(transaction);
  transaction.addEventListener('complete', end);
  transaction.addEventListener('abort', end);
  return transaction;
}

// Firebase has a database of its own, and without it no request would end.
const { transaction: begin } = IDBDatabase.prototype;
IDBDatabase.prototype.transaction = function beginWatched(this: IDBDatabase, ...settings) {
  return watch(begin.apply(this, settings));
};

/**
 * Milliseconds. Until the stores are read, a page loads only what its first screen needs. On a slow line that takes long, and
 * an app that is drawn before its end is one that can't hear how it is left.
 */
const LONGEST_LOAD = 30_000;

/** WebKit also keeps a page that is left before all of it has loaded, and doesn't tell it. */
const canHearLeaving =
  navigator.vendor.startsWith('Apple') && document.readyState !== 'complete'
    ? new Promise<unknown>((resolve) => {
        addEventListener('load', resolve);
        setTimeout(resolve, LONGEST_LOAD);
      })
    : undefined;

/** Callers that meet here go on in the order in which they came. */
export function openDatabase(): Promise<void> {
  opening ??= requestDatabase().finally(() => (opening = undefined));
  return opening;
}

async function requestDatabase(): Promise<void> {
  await canHearLeaving;
  await new Promise<void>((resolve, reject) => {
    const request = indexedDB.open(NAME, 1);
    request.onupgradeneeded = () => {
      watch(request.transaction!);
      TABLES.forEach((table) => request.result.createObjectStore(table));
    };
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
  });
}

/** Never, for a page that is put away. */
async function ready(): Promise<void> {
  if (isPutAway) await new Promise(() => {});
  if (!database) await openDatabase();
}

/**
 * From now on this page alone changes the tables. To be called before it reads them. `onClaim` is given its name and that of
 * the page before it; whatever ends this page earlier leaves the tables to that one.
 */
export async function claimTables(onClaim: (name: string, previous: string | undefined) => void): Promise<void> {
  await ready();
  thisPage = crypto.randomUUID();
  const transaction = database!.transaction('keys', 'readwrite');
  const keys = transaction.objectStore('keys');
  const owner: IDBRequest<string | undefined> = keys.get(OWNER);
  owner.onsuccess = () => {
    onClaim(thisPage, owner.result);
    keys.put(thisPage, OWNER);
  };
  await stored(transaction);
}

/** False once another page has claimed the tables. */
export async function isOwner(): Promise<boolean> {
  await ready();
  return isThisPage(await result(database!.transaction('keys').objectStore('keys').get(OWNER)));
}

/** A browser may lose a database, and this page then fills the new one. */
const isThisPage = (owner = thisPage) => owner === thisPage;

/** Every entry of a table. */
export async function readTable<Value>(table: Table): Promise<Map<string, Value>> {
  await ready();
  const store = database!.transaction(table).objectStore(table);
  const [keys, values] = await Promise.all([result(store.getAllKeys()), result<Value[]>(store.getAll())]);
  return new Map(keys.map((key, index) => [String(key), values[index]!]));
}

/**
 * Changes a table; resolves when the change is stored. What is under way when the page goes is dropped. So is what a page
 * changes that was frozen while another one took its place: it begins anew.
 */
export function changeTable(table: Table, change: (store: IDBObjectStore) => void): Promise<void> {
  if (isPutAway) return new Promise(() => {});
  if (!database) {
    return openDatabase().then(() => changeTable(table, change));
  }
  const transaction = database.transaction(['keys', table], 'readwrite');
  const owner: IDBRequest<string | undefined> = transaction.objectStore('keys').get(OWNER);
  owner.onsuccess = () => {
    if (isThisPage(owner.result)) return;
    transaction.onabort = () => location.reload();
    transaction.abort();
  };
  change(transaction.objectStore(table));
  return stored(transaction);
}

function stored(transaction: IDBTransaction): Promise<void> {
  return new Promise((resolve, reject) => {
    transaction.oncomplete = () => resolve();
    transaction.onabort = () => isPutAway || reject(transaction.error ?? new Error('The change was not stored'));
  });
}

function result<Value>(request: IDBRequest<Value>): Promise<Value> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => isPutAway || reject(request.error);
  });
}
