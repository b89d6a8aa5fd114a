import type { Waiting } from '#protocol/course-run/waiting-progress';

/*
 * Browsers write local storage to disk up to a minute late, and one that is killed forgets that
 * minute. So everything that waits also lies in a database, which writes at once.
 */
const store = 'entries';
/** Milliseconds; some databases never open. */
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
  const database = await open();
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

/** Undefined when the database takes too long; its work goes on all the same. */
export function soon<T>(work: Promise<T>): Promise<T | undefined> {
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, patience));
  return Promise.race([work, late]);
}

/** Whether the first copy is the newer one; accepted beats waiting. */
export function isNewer(one: Waiting, other: Waiting | undefined): boolean {
  if (!other) return true;
  return one.at > other.at || (one.at === other.at && !one.text && other.text !== '');
}

const unsaved = new Map<string, Waiting>();
let saving: Promise<boolean> | undefined;

/** Writes only the newest of an entry, however fast they follow. False when it can't, or not soon. */
export async function copy(waiting: Waiting): Promise<boolean> {
  unsaved.set(waiting.name, waiting);
  saving ??= saveAll().finally(() => (saving = undefined));
  return (await soon(saving)) ?? false;
}

async function saveAll(): Promise<boolean> {
  let isSaved = true;
  while (isSaved && unsaved.size) {
    const newest = [...unsaved.values()];
    unsaved.clear();
    isSaved = await transact((entries) => {
      for (const waiting of newest) {
        const there = entries.get(waiting.name) as IDBRequest<Waiting | undefined>;
        there.onsuccess = () => {
          if (!there.result || !isNewer(there.result, waiting)) entries.put(waiting);
        };
      }
    });
  }
  return isSaved;
}

export async function readCopies(): Promise<Waiting[]> {
  let all: IDBRequest<Waiting[]> | undefined;
  const isRead = await transact((entries) => (all = entries.getAll()));
  return isRead && all ? all.result : [];
}

export function dropCopy(name: string): void {
  void transact((entries) => void entries.delete(name));
}
