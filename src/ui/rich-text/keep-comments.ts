/** The words and pictures of a page, and how much of them stands before each comment. */
export interface Content {
  readonly comments: ReadonlyMap<Node, number>;
  readonly words: string;
}

export function contentOf({ body }: Document): Content {
  const comments = new Map<Node, number>();
  let words = '';
  const nodes = body.ownerDocument.createTreeWalker(body);
  while (nodes.nextNode()) {
    const { nodeName, nodeType, nodeValue } = nodes.currentNode;
    if (nodeType === Node.COMMENT_NODE) comments.set(nodes.currentNode, words.length);
    else words += nodeName === 'IMG' ? '\uFFFC' : (nodeValue ?? '').replace(/\s+/g, '');
  }
  return { comments, words };
}

/**
 * Brings back the comments that browsers drop beside an edit: some mail programs rely on them. Only
 * with the words on both sides of it, a comment goes as well.
 */
export function keepComments(
  changes: readonly MutationRecord[],
  { comments, words }: Content,
  now: Content,
): void {
  const isBeside = (place: number) =>
    (place > 0 && now.words.startsWith(words.slice(0, place))) ||
    (place < words.length && now.words.endsWith(words.slice(place)));
  /** What is there behind each node that has gone. */
  const followers = new Map<Node | null, Node | null>();
  for (const { nextSibling, previousSibling, removedNodes, target } of changes.toReversed()) {
    const isThere = nextSibling?.parentNode === target;
    let next = isThere ? nextSibling : (followers.get(nextSibling) ?? null);
    for (const node of [...removedNodes].toReversed()) {
      const place = node.isConnected ? undefined : comments.get(node);
      if (place !== undefined && isBeside(place)) next = target.insertBefore(node, next);
      followers.set(node, next);
    }
    if (previousSibling) followers.set(previousSibling, next);
  }
}
