/** Brings back the comments that browsers drop beside an edit: some mail programs rely on them. */
export function keepComments(changes: readonly MutationRecord[]): void {
  /** What is still there behind each removed node. */
  const followers = new Map<Node | null, Node | null>();
  for (const { nextSibling, removedNodes, target } of changes.toReversed()) {
    const isThere = nextSibling?.parentNode === target;
    const next = isThere ? nextSibling : (followers.get(nextSibling) ?? null);
    for (const node of removedNodes) {
      const isLost = node.nodeType === Node.COMMENT_NODE && !node.isConnected;
      if (isLost) target.insertBefore(node, next);
      followers.set(node, isLost ? node : next);
    }
  }
}
