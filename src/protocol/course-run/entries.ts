import { copy, type Copy, dropCopy, isNewer, readCopies } from '#protocol/course-run/lasting-copy';
import { places } from '#protocol/course-run/progress-places';

/*
 * What a device keeps until the server has it: entries of local storage, each with a second copy in a
 * database. All open windows know what local storage has no room for.
 */

export interface Entry extends Copy {
  /** Grows with every note on the same text. */
  readonly noted?: number;
}

/** Emptied entries tell for so long that nobody needs them; then disks know it too. */
const day = 86_400_000;
const withoutRoom = new Map<string, Entry>();
/** When each entry has changed last, as far as this window knows. */
const latest = new Map<string, number>();
const windows = new BroadcastChannel('waitingProgress');
windows.onmessage = ({ data }: MessageEvent<Entry>) => {
  if (holdsOver(data, storedEntry(data.name))) withoutRoom.set(data.name, data);
};

/** The entry as it stands; its text is "" once nobody needs it any more. */
export function storedEntry(name: string): Entry | undefined {
  const stored = (parse(localStorage.getItem(name)) as Entry | null) ?? undefined;
  const other = withoutRoom.get(name);
  return other && holdsOver(other, stored) ? other : stored;
}

function holdsOver(one: Entry, other: Entry | undefined): boolean {
  if (!other || isNewer(one, other)) return true;
  return !isNewer(other, one) && (one.noted ?? 0) > (other.noted ?? 0);
}

/** For a change that comes now: it grows whatever the clock says, and if the storage was emptied. */
export function nextAt(name: string): number {
  return Math.max(Date.now(), (latest.get(name) ?? 0) + 1, (storedEntry(name)?.at ?? 0) + 1);
}

/** Whether the device could keep it at all. */
export function writeEntry(entry: Entry): Promise<boolean> {
  const { at, name } = entry;
  latest.set(name, Math.max(at, latest.get(name) ?? 0));
  store(entry);
  const copied = copy(entry);
  return hasRoom(name) ? Promise.resolve(true) : copied;
}

/** Whether local storage holds it. */
export function hasRoom(name: string): boolean {
  return !withoutRoom.has(name);
}

function store(entry: Entry): void {
  const write = () => localStorage.setItem(entry.name, JSON.stringify(entry));
  withoutRoom.delete(entry.name);
  try {
    write();
  } catch {
    localStorage.removeItem(places.record); // an entry says more
    try {
      write();
    } catch {
      withoutRoom.set(entry.name, entry);
      windows.postMessage(entry);
    }
  }
}

/** The names that begin so. */
export function entryNames(start: string): string[] {
  const names = [...Object.keys(localStorage), ...withoutRoom.keys()];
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
  const copies = new Map((await readCopies<Kept>(start, late)).map((one) => [one.name, one]));
  for (const [name, after] of copies) {
    latest.set(name, Math.max(after.at, latest.get(name) ?? 0));
    const before = storedEntry(name) as Kept | undefined;
    if (!isNewer(after, before)) continue;
    if (before) changes?.(before, after);
    store(after);
  }
  for (const name of entryNames(start)) {
    const entry = storedEntry(name);
    if (!entry) continue;
    if (!entry.text && Date.now() - entry.at > day) {
      withoutRoom.delete(name);
      localStorage.removeItem(name);
      dropCopy(name);
    } else if (isNewer(entry, copies.get(name))) void copy(entry);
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
