/** Comments that somebody has selected along with a text, and deleted with it. */
const deleted = new WeakSet<Node>();

/** Call it before an edit: what is selected then goes on purpose. What was brought back stays. */
export function noteDeletion(page: Document, inputType: string): void {
  if (/undo|redo/i.test(inputType)) return; // "Redo" deletes the same again
  const selection = page.getSelection();
  const deletes = !selection?.isCollapsed && /^(delete|insert(?!.*List$))/.test(inputType);
  const comments = page.createTreeWalker(page.body, NodeFilter.SHOW_COMMENT);
  while (comments.nextNode()) {
    const comment = comments.currentNode;
    if (deletes && selection?.containsNode(comment)) deleted.add(comment);
    else deleted.delete(comment);
  }
}

/** Brings back the comments that browsers drop beside an edit: some mail programs rely on them. */
export function keepComments(changes: readonly MutationRecord[]): void {
  /** What is still there behind each removed node. */
  const followers = new Map<Node | null, Node | null>();
  for (const { nextSibling, removedNodes, target } of changes.toReversed()) {
    const isThere = nextSibling?.parentNode === target;
    const next = isThere ? nextSibling : (followers.get(nextSibling) ?? null);
    for (const node of removedNodes) {
      const isComment = node.nodeType === Node.COMMENT_NODE;
      const isLost = isComment && !node.isConnected && !deleted.has(node);
      if (isLost) target.insertBefore(node, next);
      followers.set(node, isLost ? node : next);
    }
  }
}
