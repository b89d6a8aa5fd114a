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

/** Milliseconds to wait for the database, which in some browsers never opens. */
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
function soon<T>(work: Promise<T>): Promise<T | undefined> {
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, patience));
  return Promise.race([work, late]);
}

/** Whether the first copy is the newer one; accepted beats waiting. */
export function isNewer(one: Copy, other: Copy | undefined): boolean {
  if (!other) return true;
  return one.at > other.at || (one.at === other.at && !one.text && other.text !== '');
}

const unsaved = new Map<string, Copy>();
let saving: Promise<boolean> | undefined;

/**
 * Copies an entry to the database; when several versions follow fast, only the newest. False if
 * that fails or takes too long.
 */
export async function copy(entry: Copy): Promise<boolean> {
  unsaved.set(entry.name, entry);
  saving ??= saveAll().finally(() => (saving = undefined));
  return (await soon(saving)) ?? false;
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

/**
 * The copies whose names begin with `start`. If the database is slow there are none, and `late` is
 * called once it can be read.
 */
export async function readCopies<Kept extends Copy>(
  start: string,
  late?: () => void,
): Promise<Kept[]> {
  let all: IDBRequest<Kept[]> | undefined;
  const reading = transact((entries) => (all = entries.getAll()));
  const isRead = await soon(reading);
  if (isRead === undefined) void reading.then(late);
  return isRead && all ? all.result.filter(({ name }) => name.startsWith(start)) : [];
}

export function dropCopy(name: string): void {
  void transact((entries) => void entries.delete(name));
}
