import { type ConditionEvent, typesWithoutObjects } from '#protocol/audiences/conditions';
import { knownAgain, overLatest, rowsOverLatest } from '#ui/edit-form/over-latest';

/** An event in the list, with those that the server has in its place. */
export interface ConditionRow extends ConditionEvent {
  readonly saved?: readonly ConditionEvent[];
}

const idsOf = ({ objectIDs }: ConditionEvent) => (objectIDs === '0' ? [] : objectIDs.split(','));
const hasNoObjects = ({ type }: ConditionEvent) => typesWithoutObjects.includes(type);

/**
 * Whether the event, or a part of it, is in the list already. A changed event may have objects that
 * other events of its module have, too. `others` are the rows without it.
 */
export function isDuplicate(
  event: ConditionEvent,
  others: readonly ConditionEvent[],
  isChanged: boolean,
): boolean {
  const ids = new Set(idsOf(event));
  for (const row of others) {
    if (row.moduleCode !== event.moduleCode) continue;
    const isSameEvent = row.eventCode === event.eventCode;
    if (hasNoObjects(row)) {
      if (isSameEvent) return true;
    } else if (row.isAll) {
      return !isChanged;
    } else {
      const isShared = event.isAll || idsOf(row).some((id) => ids.has(id));
      // When it is added, "all objects" replaces an earlier choice for the same event.
      const isReplaced = event.isAll && isSameEvent && !isChanged;
      if (isShared && !isReplaced && (isSameEvent || !isChanged)) return true;
    }
  }
  return false;
}

/** Adds an event to the list. Its objects are put to those that wait for the same event. */
export function addEvent(
  rows: readonly ConditionRow[],
  event: ConditionEvent,
): readonly ConditionRow[] {
  const isJoined = (row: ConditionRow) =>
    row.moduleCode === event.moduleCode && row.eventCode === event.eventCode && !hasNoObjects(row);
  if (event.isAll) {
    const saved = rows.filter(isJoined).flatMap((row) => row.saved ?? []);
    return [...rows.filter((row) => !isJoined(row)), { ...event, saved }];
  }
  if (!rows.some(isJoined)) return [...rows, event];
  return rows.map((row) =>
    isJoined(row)
      ? {
          ...row,
          objectIDs: `${row.objectIDs},${event.objectIDs}`,
          objectNames: `${row.objectNames},${event.objectNames}`,
        }
      : row,
  );
}

/** The objects that two people have chosen for an event, or his alone if theirs don't fit them. */
function eventOver(entered: ConditionRow, opened: ConditionRow, latest: ConditionRow) {
  const merged = overLatest(entered, opened, latest, ['isAll', 'objectIDs', 'objectNames']);
  const [own, before, now] = [entered, opened, latest].map((row) => ({ ids: new Set(idsOf(row)) }));
  if (!own?.ids.size || !before?.ids.size || !now?.ids.size) return merged;
  const { ids } = overLatest(own, before, now);
  return ids.size < Number(merged.count) ? merged : { ...merged, objectIDs: [...ids].join() };
}

/**
 * What a save sends of events that colleagues may have changed since. Theirs are known again by
 * what has to happen, since they may have other objects now.
 */
export function eventsOverLatest(
  entered: readonly ConditionRow[],
  opened: readonly ConditionRow[],
  latest: readonly ConditionRow[],
): readonly ConditionRow[] {
  const present = knownAgain(
    latest.map(({ saved: _, ...event }): ConditionRow => event),
    opened,
    (row, one) => row.moduleCode === one.moduleCode && row.eventCode === one.eventCode,
    (row, { saved }) => ({ ...row, saved }),
  );
  const idOf = ({ eventCode, moduleCode, objectIDs, saved: [first] = [] }: ConditionRow) =>
    first ? JSON.stringify(first) : [moduleCode, eventCode, objectIDs].join(' ');
  return rowsOverLatest(entered, opened, present, idOf, eventOver);
}
