import { searched } from '#core/searched';
export type NodeID = number | string;

export interface TreeNode<Value = unknown> {
  readonly id: NodeID;
  readonly text: string;
  readonly children: readonly TreeNode<Value>[];
  /** What the node stands for. */
  readonly value: Value;
}

/** A node as it stands in the list of those that show. */
export interface TreeRow<Value> {
  readonly node: TreeNode<Value>;
  readonly parent: TreeNode<Value> | undefined;
  /** The node's level; 1 at the top. */
  readonly level: number;
  /** The node's place among its siblings, from 1. */
  readonly place: number;
  readonly siblings: readonly TreeNode<Value>[];
  readonly isOpen: boolean;
}

/** Records of any shape as a tree. */
export function treeOf<Value>(
  values: readonly Value[],
  read: (value: Value) => {
    readonly id: NodeID;
    readonly text: string;
    readonly children: readonly Value[];
  },
): TreeNode<Value>[] {
  return values.map((value) => {
    const { id, text, children } = read(value);
    return { id, text, value, children: treeOf(children, read) };
  });
}

/** What a search finds: nodes with the text, with all below them and the way to them. */
export function narrowTree<Value>(
  nodes: readonly TreeNode<Value>[],
  text: string,
): readonly TreeNode<Value>[] {
  if (!text.trim()) return nodes;
  const isFound = searched(text);
  return nodes.flatMap((node) => {
    if (isFound(node.text)) return [node];
    const children = narrowTree(node.children, text);
    return children.length ? [{ ...node, children }] : [];
  });
}

/** The nodes that show: all but those below a closed one. */
export function treeRows<Value>(
  nodes: readonly TreeNode<Value>[],
  closed: ReadonlySet<NodeID>,
  parent?: TreeRow<Value>,
): TreeRow<Value>[] {
  return nodes.flatMap((node, i) => {
    const isOpen = node.children.length > 0 && !closed.has(node.id);
    const row: TreeRow<Value> = {
      node,
      parent: parent?.node,
      level: (parent?.level ?? 0) + 1,
      place: i + 1,
      siblings: nodes,
      isOpen,
    };
    return isOpen ? [row, ...treeRows(node.children, closed, row)] : [row];
  });
}

/** All nodes, each before those below it. */
export function allNodes<Value>(nodes: readonly TreeNode<Value>[]): TreeNode<Value>[] {
  return nodes.flatMap((node) => [node, ...allNodes(node.children)]);
}
