import { Service } from '@angular/core';

/** Narrows a flat list that describes a tree to what a search text finds. */
@Service()
export class TreeFilter {
  /**
   * The entries whose field contains the text, with all below them and the way to them. Parents
   * come before their children, each entry once.
   */
  searchData<Entry extends object>(
    entries: readonly Entry[],
    text: string,
    field: keyof Entry,
    idField: keyof Entry,
    parentField: keyof Entry,
  ): Entry[] {
    const ordered = inTreeOrder(entries, idField, parentField);
    const wanted = text.toLowerCase();
    const found = ordered.map(({ entry }) => textOf(entry[field]).toLowerCase().includes(wanted));
    for (const [at, { parent }] of ordered.entries()) found[at] ||= found[parent] ?? false;
    const kept = [...found];
    for (let at = ordered.length - 1; at >= 0; at--) {
      const parent = ordered[at]?.parent ?? -1;
      if (kept[at] && parent >= 0) kept[parent] = true;
    }
    return ordered.filter((_, at) => kept[at]).map(({ entry }) => entry);
  }
}

interface Placed<Entry> {
  readonly entry: Entry;
  /** The parent's place in the same list; -1 for none. */
  readonly parent: number;
}

/** Depth first. What no root leads to is left out, so an entry below itself does no harm. */
function inTreeOrder<Entry extends object>(
  entries: readonly Entry[],
  idField: keyof Entry,
  parentField: keyof Entry,
): Placed<Entry>[] {
  const children = new Map<string, Entry[]>();
  for (const entry of entries) {
    const parent = textOf(entry[parentField]) || '0';
    const siblings = children.get(parent) ?? [];
    siblings.push(entry);
    children.set(parent, siblings);
  }
  const placed: Placed<Entry>[] = [];
  const seen = new Set<Entry>();
  const next = below('0', -1);
  for (let one = next.pop(); one; one = next.pop()) {
    if (seen.has(one.entry)) continue;
    seen.add(one.entry);
    next.push(...below(textOf(one.entry[idField]), placed.push(one) - 1));
  }
  return placed;

  function below(id: string, parent: number): Placed<Entry>[] {
    return (children.get(id) ?? []).map((entry) => ({ entry, parent })).reverse();
  }
}

/** Ids come as numbers or as texts, and a root's parent as 0, "0", an empty text or not at all. */
function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}
