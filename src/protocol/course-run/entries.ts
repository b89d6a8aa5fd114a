import { copy, type Copy, dropCopy, isNewer, readCopies } from '#protocol/course-run/lasting-copy';
import { places } from '#protocol/course-run/progress-places';

/*
 * What a device keeps until the server has it: entries of local storage, each with a second copy in a
 * database. All open windows also know of each other's, in case somebody empties the storage or it is
 * full. The newest holds.
 */

export interface Entry extends Copy {
  /** Grows with every note on the same text. */
  readonly noted?: number;
  /** Whether only the second copy was left, which may be older than what somebody has emptied. */
  readonly isRescued?: boolean;
}

/** Emptied entries tell for so long that nobody needs them; then disks know it too. */
const day = 86_400_000;
/** The newest that this window has written, read or heard of. */
const known = new Map<string, Entry>();
const withoutRoom = new Set<string>();
const windows = new BroadcastChannel('waitingProgress');
windows.onmessage = ({ data }: MessageEvent<Entry>) => remember(data);

function remember(entry: Entry): void {
  if (holdsOver(entry, known.get(entry.name))) known.set(entry.name, entry);
}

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

/** For a change that comes now: it grows, whatever the clock says. */
export function nextAt(name: string): number {
  const { at = 0, isRescued } = readEntry(name) ?? {};
  // What was emptied comes back when the browser is killed, and must not look newer than this.
  return Math.max(Date.now(), at + (isRescued ? day : 1));
}

/** Whether the device could keep it at all. */
export function writeEntry(entry: Entry): Promise<boolean> {
  store(entry);
  const copied = copy(entry);
  return hasRoom(entry.name) ? Promise.resolve(true) : copied;
}

/** Whether local storage holds it. */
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
    localStorage.removeItem(places.record); // an entry says more
    try {
      write();
    } catch {
      withoutRoom.add(name);
    }
  }
}

/** Somebody may have emptied the storage: what this window knows comes back. */
export function putBack(): void {
  for (const entry of known.values()) {
    if (entry.text && !localStorage.getItem(entry.name)) void writeEntry(entry);
  }
}

/** A test begins in a new browser. */
export function forgetEntries(): void {
  known.clear();
  withoutRoom.clear();
}

/** The names that begin so. */
export function entryNames(start: string): string[] {
  const names = new Set([...Object.keys(localStorage), ...known.keys()]);
  return [...names].filter((name) => name.startsWith(start));
}

interface Listeners<Kept> {
  /** Hears what a killed browser had forgotten, before it is back. */
  readonly changes?: (before: Kept, after: Kept) => void;
  /** Hears when the second copies can be read after all: then this is worth another try. */
  readonly late?: () => void;
}

/** After a start the newer of the two copies holds: a killed browser has forgotten its last minute. */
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
