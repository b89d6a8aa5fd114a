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
 * programs rely on them. A comment goes only with the words on both sides of it, or with the whole
 * text.
 */
export function keepComments({ comments, words }: Content, now: Content): Content {
  // How many letters at the start and at the end stayed. Counted only once, for texts can be long.
  let start = 0;
  while (start < words.length && words[start] === now.words[start]) start++;
  let end = 0;
  while (end < words.length && words.at(-1 - end) === now.words.at(-1 - end)) end++;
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
    const places: number[] = []; // behind the same words as before, or in front of them
    if (at <= start) places.push(at);
    if (words.length - at <= end) places.push(at + now.words.length - words.length);
    const [place] = places;
    if (there && (place === undefined || places.includes(there.at))) kept.set(comment, there);
    else if (place !== undefined && (there || start + end > 0)) {
      put(comment, { at: place, parent }, now, kept);
      kept.set(comment, { at: place, parent: comment.parentNode ?? parent });
    }
  }
  const inOrder = [...kept, ...added].sort(([, one], [, other]) => one.at - other.at);
  return { ...now, comments: new Map(inOrder) };
}

/** Puts a comment into its element, behind the words and the `earlier` comments before it. */
function put(
  comment: Comment,
  { at, parent }: Place,
  { parts }: Content,
  earlier: ReadonlyMap<Node, Place>,
): void {
  const before = parts.findLast(({ start }) => start < at)?.node ?? null;
  // Where its element has gone, the comment comes right beside the words.
  const home = parent.isConnected ? parent : (before ?? parts[0]?.node)?.parentNode;
  if (!home) return;
  const isBefore = (child: Node) => earlier.has(child) || child.contains(before);
  const last = [...home.childNodes].findLast(isBefore);
  home.insertBefore(comment, last ? last.nextSibling : home.firstChild);
}
