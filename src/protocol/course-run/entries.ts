import { copy, type Copy, dropCopy, isNewer, readCopies } from '#protocol/course-run/lasting-copy';
import { places } from '#protocol/course-run/progress-places';

/*
 * What a device keeps until the server has it: entries of local storage, each with a second copy in a
 * database. Open windows also tell each other their entries, in case somebody empties the storage or
 * it is full. Of several versions the newest counts.
 */

export interface Entry extends Copy {
  /** Counts the changes to an entry whose text has stayed. */
  readonly noted?: number;
  /** Whether only the database had the entry, which may be older than the lost one. */
  readonly isRescued?: boolean;
}

/**
 * Milliseconds for which an emptied entry stays, so that no older copy brings its text back. By
 * then browsers have written the change to disk.
 */
const day = 86_400_000;
/** The newest version of each entry that this window has written, read, or heard of from others. */
const known = new Map<string, Entry>();
const withoutRoom = new Set<string>();
const windows = new BroadcastChannel('waitingProgress');
windows.onmessage = ({ data }: MessageEvent<Entry>) => remember(data);

function remember(entry: Entry): void {
  if (holdsOver(entry, known.get(entry.name))) known.set(entry.name, entry);
}

/** Whether the first version of an entry replaces the other one. */
function holdsOver(one: Entry, other: Entry | undefined): boolean {
  if (!other || isNewer(one, other)) return true;
  return !isNewer(other, one) && (one.noted ?? 0) > (other.noted ?? 0);
}

function stored(name: string): Entry | undefined {
  return (parse(localStorage.getItem(name)) as Entry | null) ?? undefined;
}

/** The entry as it stands; its text is "" once nobody needs it any more. */
export function readEntry(name: string): Entry | undefined {
  const [here, there] = [known.get(name), stored(name)];
  if (!there || (here && holdsOver(here, there))) return here;
  known.set(name, there);
  return there;
}

/**
 * The `at` for a change of an entry now: always more than before, even if the clock was set back.
 */
export function nextAt(name: string): number {
  const { at = 0, isRescued } = readEntry(name) ?? {};
  // The entry that local storage has lost may come back when the browser is killed, and must not
  // look newer than this one. Two windows that go on from the same rescued entry still differ.
  return isRescued ? Math.max(Date.now(), at) + day : Math.max(Date.now(), at + 1);
}

/** Stores an entry in local storage and in the database; false if neither has worked. */
export function writeEntry(entry: Entry): Promise<boolean> {
  store(entry);
  const copied = copy(entry);
  return hasRoom(entry.name) ? Promise.resolve(true) : copied;
}

/** Whether the entry has found room in local storage. */
export function hasRoom(name: string): boolean {
  return !withoutRoom.has(name);
}

function store(entry: Entry): void {
  const { name } = entry;
  const write = () => localStorage.setItem(name, JSON.stringify(entry));
  remember(entry);
  withoutRoom.delete(name);
  windows.postMessage(entry);
  try {
    write();
  } catch {
    localStorage.removeItem(places.record); // makes room: the entry holds the same
    try {
      write();
    } catch {
      withoutRoom.add(name);
    }
  }
}

/** Writes entries that this window knows to local storage again, in case it was emptied. */
export function putBack(): void {
  for (const entry of known.values()) {
    if (entry.text && !localStorage.getItem(entry.name)) void writeEntry(entry);
  }
}

/** For tests: forgets all entries, as a new browser would. */
export function forgetEntries(): void {
  known.clear();
  withoutRoom.clear();
}

/** The names of all entries that begin with `start`. */
export function entryNames(start: string): string[] {
  const names = new Set([...Object.keys(localStorage), ...known.keys()]);
  return [...names].filter((name) => name.startsWith(start));
}

interface Listeners<Kept> {
  /** Called for each entry whose newer version only the database had, before that is restored. */
  readonly changes?: (before: Kept, after: Kept) => void;
  /** Called when the database can be read only later: then this is worth another try. */
  readonly late?: () => void;
}

/**
 * Called after a start: restores each entry from the newer of its two copies, since a browser that
 * is killed loses the last minute of local storage.
 */
export async function recoverEntries<Kept extends Entry>(
  start: string,
  { changes, late }: Listeners<Kept> = {},
): Promise<void> {
  putBack();
  const copies = new Map((await readCopies<Kept>(start, late)).map((one) => [one.name, one]));
  for (const [name, after] of copies) {
    const before = readEntry(name) as Kept | undefined;
    if (!before) store({ ...after, isRescued: true });
    else if (holdsOver(after, before)) {
      changes?.(before, after);
      store(after);
    } else remember(before);
  }
  for (const name of entryNames(start)) {
    const entry = readEntry(name);
    if (!entry) continue;
    if (!entry.text && Date.now() - entry.at > day) {
      known.delete(name);
      localStorage.removeItem(name);
      dropCopy(name);
    } else if (holdsOver(entry, copies.get(name))) void copy(entry);
  }
}

/** Null for nothing, and for a text that is no JSON. */
export function parse(text: string | null): unknown {
  try {
    return text ? JSON.parse(text) : null;
  } catch {
    return null;
  }
}
