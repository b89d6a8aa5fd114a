/** The words and pictures of a page. Who only joins its paragraphs deletes none of them. */
export function contentOf({ body, images }: Document): string {
  return `${images.length} ${body.textContent.replace(/\s+/g, '')}`;
}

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
