/**
 * A second copy of what waits for the server. Browsers write local storage to disk up to a minute
 * late, and a killed one would lose that minute; this copy lies on disk within the moment.
 */

/** A row for each thing that waits, and for a day after the server has taken it. */
interface Row {
  readonly key: string;
  /** Grows with each change of anything that waits. */
  readonly at: number;
  /** Nothing once the server has it. */
  readonly text?: string | undefined;
}

const storeName = 'waiting';
const longestMemory = 86_400_000;
/** Milliseconds; where the copy can't be read by then, all goes on without it. */
const patience = 2000;

let latest = 0;
let opened: Promise<IDBDatabase | undefined> | undefined;
/** The newest row for each key that isn't on disk yet; the older ones needn't get there. */
const next = new Map<string, Row>();
let isWriting = false;

/** A number above all before, whatever the clock says. */
export function nextMoment(): number {
  latest = Math.max(Date.now(), latest + 1);
  return latest;
}

/** Nobody waits for it. */
export function copy(row: Row): void {
  next.set(row.key, row);
  if (!isWriting) void write();
}

async function write(): Promise<void> {
  isWriting = true;
  try {
    const database = await openCopy();
    while (database && next.size) {
      const rows = [...next.values()];
      next.clear();
      const transaction = database.transaction(storeName, 'readwrite', { durability: 'strict' });
      const store = transaction.objectStore(storeName);
      for (const row of rows) store.put(row);
      await new Promise((resolve, reject) => {
        transaction.oncomplete = resolve;
        transaction.onabort = () => reject(transaction.error ?? new Error('The copy was refused'));
      });
    }
  } catch (error) {
    console.error(error);
  }
  isWriting = false;
}

function openCopy(): Promise<IDBDatabase | undefined> {
  opened ??= new Promise((resolve) => {
    const factory = globalThis.indexedDB as IDBFactory | undefined;
    if (!factory) {
      resolve(undefined);
      return;
    }
    const request = factory.open('learning-progress', 1);
    request.onupgradeneeded = () => request.result.createObjectStore(storeName, { keyPath: 'key' });
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => resolve(undefined); // private windows of some browsers have none
  });
  return opened;
}

/**
 * Brings back what a killed browser has lost of local storage, and takes out what came back there
 * although the server has it. `momentOf` tells how new an entry of local storage is.
 */
export async function restore(storage: Storage, momentOf: (text: string) => number): Promise<void> {
  const late = new Promise<readonly Row[]>((resolve) => setTimeout(() => resolve([]), patience));
  const rows = await Promise.race([readAll().catch(() => []), late]);
  for (const { at, key, text } of rows) {
    latest = Math.max(latest, at);
    const present = storage.getItem(key);
    if (present !== null && momentOf(present) > at) continue;
    if (text === undefined) storage.removeItem(key);
    else if (present !== text) storage.setItem(key, text);
  }
}

async function readAll(): Promise<readonly Row[]> {
  const database = await openCopy();
  if (!database) return [];
  const store = database.transaction(storeName, 'readwrite').objectStore(storeName);
  const rows = await new Promise<Row[]>((resolve, reject) => {
    const request = store.getAll() as IDBRequest<Row[]>;
    request.onsuccess = () => {
      for (const { at, key, text } of request.result) {
        if (text === undefined && Date.now() - at > longestMemory) store.delete(key);
      }
      resolve(request.result);
    };
    request.onerror = () => reject(request.error ?? new Error('The copy cannot be read'));
  });
  return rows;
}
