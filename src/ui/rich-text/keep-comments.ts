/** A comment's element, and how much of the page's words stands before it. */
interface Place {
  readonly at: number;
  readonly parent: Node;
}

/** The words and pictures of a page, and where its comments stand among them. */
export interface Content {
  readonly comments: ReadonlyMap<Comment, Place>;
  /** The nodes that hold the words, in order. */
  readonly parts: readonly { readonly node: ChildNode; readonly start: number }[];
  readonly words: string;
}

export function contentOf({ body }: Document): Content {
  const comments = new Map<Comment, Place>();
  const parts: { node: ChildNode; start: number }[] = [];
  let words = '';
  const nodes = body.ownerDocument.createTreeWalker(body);
  while (nodes.nextNode()) {
    const node = nodes.currentNode as ChildNode;
    const { nodeName, nodeType, nodeValue, parentNode } = node;
    const at = words.length;
    if (nodeType === Node.COMMENT_NODE) {
      comments.set(node as Comment, { at, parent: parentNode ?? body });
    } else words += nodeName === 'IMG' ? '\uFFFC' : (nodeValue ?? '').replace(/\s+/g, '');
    if (words.length > at) parts.push({ node, start: at });
  }
  return { comments, parts, words };
}

/**
 * Puts comments that browsers drop or move beside an edit back between the same words: some mail
 * programs rely on them. Only with the words on both sides of it, a comment goes as well.
 */
export function keepComments({ comments, words }: Content, now: Content): Content {
  const kept = new Map<Comment, Place>();
  const added = new Map([...now.comments].filter(([comment]) => !comments.has(comment)));
  for (const [comment, { at, parent }] of comments) {
    const there = now.comments.get(comment);
    // Browsers also write paragraphs anew, with copies of their comments.
    const copy = there ? undefined : [...added].find(([{ data }]) => data === comment.data);
    if (copy) {
      kept.set(...copy);
      added.delete(copy[0]);
      continue;
    }
    const isBehind = now.words.startsWith(words.slice(0, at));
    const isBefore = now.words.endsWith(words.slice(at));
    const places = [
      ...(isBehind ? [at] : []),
      ...(isBefore ? [at + now.words.length - words.length] : []),
    ];
    const [place] = places;
    const hasWords = (isBehind && at > 0) || (isBefore && at < words.length);
    if (there && (place === undefined || places.includes(there.at))) kept.set(comment, there);
    else if (place !== undefined && (there || hasWords)) {
      put(comment, { at: place, parent }, now, kept);
      kept.set(comment, { at: place, parent: comment.parentNode ?? parent });
    }
  }
  const inOrder = [...kept, ...added].sort(([, one], [, other]) => one.at - other.at);
  return { ...now, comments: new Map(inOrder) };
}

/** Puts a comment into its element, behind the words before it and behind `earlier` comments there. */
function put(
  comment: Comment,
  { at, parent }: Place,
  { parts }: Content,
  earlier: ReadonlyMap<Node, Place>,
): void {
  const before = parts.findLast(({ start }) => start < at)?.node;
  const behind = parts.find(({ start }) => start >= at)?.node;
  const childWith = (part: Node | undefined) =>
    part && [...parent.childNodes].find((child) => child.contains(part));
  const following = childWith(behind);
  // Where the element has gone, the comment comes right beside the words.
  const last = childWith(before) ?? (following ? undefined : before);
  let next = last ? last.nextSibling : (following ?? behind);
  while (next && earlier.has(next)) next = next.nextSibling;
  if (next !== comment) (last ?? next)?.parentNode?.insertBefore(comment, next ?? null);
}
