import { copy, type Copy, dropCopy, isNewer, readCopies } from '#protocol/course-run/lasting-copy';
import { places } from '#protocol/course-run/progress-places';

/*
 * What a device keeps until the server has it: entries of local storage, each with a second copy in a
 * database. All open windows know of each other's, in case somebody empties the storage or it is full.
 */

export interface Entry extends Copy {
  /** Grows with every note on the same text. */
  readonly noted?: number;
}

/** Emptied entries tell for so long that nobody needs them; then disks know it too. */
const day = 86_400_000;
/** What other windows have written, and what local storage has no room for. */
const known = new Map<string, Entry>();
const withoutRoom = new Set<string>();
/** The newest that this window has written or heard of, to tell what is outdated. */
const latest = new Map<string, Entry>();
const windows = new BroadcastChannel('waitingProgress');
windows.onmessage = ({ data }: MessageEvent<Entry>) => {
  if (holdsOver(data, known.get(data.name))) known.set(data.name, data);
  remember(data);
};

function remember(entry: Entry): void {
  if (holdsOver(entry, latest.get(entry.name))) latest.set(entry.name, entry);
}

/** Whether there is something newer, or was before somebody emptied the storage. */
export function isOutdated(entry: Entry): boolean {
  const { name } = entry;
  return [storedEntry(name), latest.get(name)].some((one) => one && isNewer(one, entry));
}

/** The entry as it stands; its text is "" once nobody needs it any more. */
export function storedEntry(name: string): Entry | undefined {
  const stored = (parse(localStorage.getItem(name)) as Entry | null) ?? undefined;
  const other = known.get(name);
  return other && holdsOver(other, stored) ? other : stored;
}

function holdsOver(one: Entry, other: Entry | undefined): boolean {
  if (!other || isNewer(one, other)) return true;
  return !isNewer(other, one) && (one.noted ?? 0) > (other.noted ?? 0);
}

/** For a change that comes now: it grows whatever the clock says, and if the storage was emptied. */
export function nextAt(name: string): number {
  return Math.max(Date.now(), (latest.get(name)?.at ?? 0) + 1, (storedEntry(name)?.at ?? 0) + 1);
}

/** Whether the device could keep it at all. */
export function writeEntry(entry: Entry): Promise<boolean> {
  remember(entry);
  store(entry);
  const copied = copy(entry);
  return hasRoom(entry.name) ? Promise.resolve(true) : copied;
}

/** Whether local storage holds it. */
export function hasRoom(name: string): boolean {
  return !withoutRoom.has(name);
}

function store(entry: Entry): void {
  const write = () => localStorage.setItem(entry.name, JSON.stringify(entry));
  known.delete(entry.name);
  withoutRoom.delete(entry.name);
  windows.postMessage(entry);
  try {
    write();
  } catch {
    localStorage.removeItem(places.record); // an entry says more
    try {
      write();
    } catch {
      known.set(entry.name, entry);
      withoutRoom.add(entry.name);
    }
  }
}

/** Somebody may have emptied the storage: what this window has heard of comes back. */
export function putBack(): void {
  for (const entry of [...known.values()]) {
    const isLost = entry.text && !localStorage.getItem(entry.name);
    if (isLost && !isOutdated(entry)) void writeEntry(entry);
  }
}

/** The names that begin so. */
export function entryNames(start: string): string[] {
  const names = [...Object.keys(localStorage), ...known.keys()];
  return [...new Set(names)].filter((name) => name.startsWith(start));
}

/**
 * After a start the newer of the two copies holds: a killed browser has forgotten its last minute.
 * `changes` hears of that before it is so, `late` when the second one can be read after all: then this
 * is worth another try.
 */
export async function recoverEntries<Kept extends Entry>(
  start: string,
  {
    changes,
    late,
  }: {
    readonly changes?: (before: Kept, after: Kept) => void;
    readonly late?: () => void;
  } = {},
): Promise<void> {
  putBack();
  const copies = new Map((await readCopies<Kept>(start, late)).map((one) => [one.name, one]));
  for (const [name, after] of copies) {
    remember(after);
    const before = storedEntry(name) as Kept | undefined;
    if (!holdsOver(after, before)) continue;
    if (before) changes?.(before, after);
    store(after);
  }
  for (const name of entryNames(start)) {
    const entry = storedEntry(name);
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
