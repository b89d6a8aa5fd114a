/*
 * Browsers write local storage to disk up to a minute late, and one that is killed forgets that
 * minute. So everything that waits also lies in a database, which writes at once.
 */
const store = 'entries';

/** An entry of local storage as the database keeps it. */
export interface Copy {
  /** Its key there. */
  readonly name: string;
  /** Grows with every change. */
  readonly at: number;
  /** "" once nobody needs it any more. */
  readonly text: string;
}

/** Milliseconds to wait for a database that doesn't open. */
const patience = 3000;

let opened: Promise<IDBDatabase | undefined> | undefined;

/** Undefined in browsers that have none, or refuse it. */
function open(): Promise<IDBDatabase | undefined> {
  opened ??= new Promise((resolve) => {
    try {
      const request = indexedDB.open('waitingProgress', 1);
      request.onupgradeneeded = () => request.result.createObjectStore(store, { keyPath: 'name' });
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => resolve(undefined);
    } catch {
      resolve(undefined);
    }
  });
  return opened;
}

async function transact(work: (entries: IDBObjectStore) => void): Promise<boolean> {
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, patience));
  const database = await Promise.race([open(), late]);
  if (!database) return false;
  return new Promise((resolve) => {
    try {
      const run = database.transaction(store, 'readwrite', { durability: 'strict' });
      run.oncomplete = () => resolve(true);
      run.onabort = () => resolve(false);
      work(run.objectStore(store));
    } catch {
      resolve(false); // the browser has closed it, or is about to
    }
  });
}

/** Whether the first copy is the newer one; accepted beats waiting. */
export function isNewer(one: Copy, other: Copy | undefined): boolean {
  if (!other) return true;
  return one.at > other.at || (one.at === other.at && !one.text && other.text !== '');
}

const unsaved = new Map<string, Copy>();
let saving: Promise<boolean> | undefined;

/** Only the newest of an entry is written, however fast they follow. False when it can't be. */
export function copy(entry: Copy): Promise<boolean> {
  unsaved.set(entry.name, entry);
  saving ??= saveAll().finally(() => (saving = undefined));
  return saving;
}

async function saveAll(): Promise<boolean> {
  let isSaved = true;
  while (isSaved && unsaved.size) {
    const newest = [...unsaved.values()];
    unsaved.clear();
    isSaved = await transact((entries) => {
      for (const entry of newest) {
        const there = entries.get(entry.name) as IDBRequest<Copy | undefined>;
        there.onsuccess = () => {
          if (!there.result || !isNewer(there.result, entry)) entries.put(entry);
        };
      }
    });
  }
  return isSaved;
}

/** Those whose names begin so. */
export async function readCopies<Kept extends Copy>(start: string): Promise<Kept[]> {
  let all: IDBRequest<Kept[]> | undefined;
  const isRead = await transact((entries) => (all = entries.getAll()));
  return isRead && all ? all.result.filter(({ name }) => name.startsWith(start)) : [];
}

export function dropCopy(name: string): void {
  void transact((entries) => void entries.delete(name));
}
