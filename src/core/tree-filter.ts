import { Service } from '@angular/core';

/** An entry of the list, and what lies below it. */
export interface FilterNode<Entry> {
  readonly value: Entry;
  readonly children?: readonly FilterNode<Entry>[];
}

interface Visited<Entry> {
  readonly node: FilterNode<Entry>;
  readonly isFound: boolean;
  /** The list that takes this node if it is kept: its parent's kept children. */
  readonly siblings: FilterNode<Entry>[];
  /** The node's children that are kept. */
  readonly kept: FilterNode<Entry>[];
}

/** Narrows a flat list that describes a tree to what a search text finds. */
@Service()
export class TreeFilter {
  /** The last result. */
  flatData: readonly object[] = [];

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
    const found = this.search(this.treeify(entries, idField, parentField), text, field);
    const flatData = this.recurNode(found);
    this.flatData = flatData;
    return flatData;
  }

  /**
   * Builds the tree. Entries that no root leads to are left out, also those that are their own
   * parent.
   */
  treeify<Entry extends object>(
    entries: readonly Entry[],
    idField: keyof Entry,
    parentField: keyof Entry,
  ): FilterNode<Entry>[] {
    const groups = Map.groupBy(entries, (entry) => textOf(entry[parentField]) || '0');
    const take = (id: string) => {
      const nodes = (groups.get(id) ?? []).map((value) => ({ value }));
      groups.delete(id); // an id that comes twice has its children once
      return nodes;
    };
    const roots: { value: Entry; children?: FilterNode<Entry>[] }[] = take('0');
    const open = [...roots].reverse();
    for (let node = open.pop(); node; node = open.pop()) {
      const children = take(textOf(node.value[idField]));
      if (children.length) node.children = children;
      open.push(...children.toReversed());
    }
    return roots;
  }

  /** Nodes that contain the text stay whole, the way to them keeps only what leads there. */
  search<Entry extends object>(
    nodes: readonly FilterNode<Entry>[],
    text: string,
    field: keyof Entry,
  ): FilterNode<Entry>[] {
    const result: FilterNode<Entry>[] = [];
    const visited: Visited<Entry>[] = [];
    const visit = (level: readonly FilterNode<Entry>[], siblings: FilterNode<Entry>[]) =>
      level.map((node) => {
        const isFound = this.contains(textOf(node.value[field]), text);
        return { node, isFound, siblings, kept: [] };
      });
    const open = visit(nodes, result);
    for (let one = open.pop(); one; one = open.pop()) {
      visited.push(one);
      if (!one.isFound) open.push(...visit(one.node.children ?? [], one.kept));
    }
    // The last ones first: what lies below a node is known before the node itself.
    for (const { node, isFound, siblings, kept } of visited.toReversed()) {
      if (isFound) siblings.push(node);
      else if (kept.length) siblings.push({ value: node.value, children: kept });
    }
    return result;
  }

  /** All entries of the nodes, parents before their children. */
  recurNode<Entry>(nodes: readonly FilterNode<Entry>[]): Entry[] {
    const flat = new Set<Entry>();
    const open = nodes.toReversed();
    for (let node = open.pop(); node; node = open.pop()) {
      flat.add(node.value);
      open.push(...(node.children?.toReversed() ?? []));
    }
    return [...flat];
  }

  contains(value: string, text: string): boolean {
    return value.toLowerCase().includes(text.toLowerCase());
  }
}

/** Ids come as numbers or as texts, and a root's parent as 0, "0", an empty text or not at all. */
function textOf(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
}
