/** An element, and which of the page's words it holds. */
interface Holder {
  readonly node: Node;
  readonly from: number;
  to: number;
}

/** A comment's element, and how much of the page's words stands before it. */
interface Place {
  readonly at: number;
  readonly parent: Holder;
}

/** The words and pictures of a page, and where its comments stand among them. */
export interface Content {
  readonly comments: ReadonlyMap<Node, Place>;
  /** The nodes that hold the words, in order. */
  readonly parts: readonly { readonly node: Node; readonly start: number }[];
  readonly words: string;
}

export function contentOf({ body }: Document): Content {
  const comments = new Map<Node, Place>();
  const parts: { node: Node; start: number }[] = [];
  let words = '';
  const read = (element: Node) => {
    const parent = { node: element, from: words.length, to: 0 };
    for (const node of element.childNodes) {
      const { nodeName, nodeType, nodeValue } = node;
      const at = words.length;
      if (nodeType === Node.COMMENT_NODE) comments.set(node, { at, parent });
      else words += nodeName === 'IMG' ? '\uFFFC' : (nodeValue ?? '').replace(/\s+/g, '');
      if (words.length > at) parts.push({ node, start: at });
      read(node);
    }
    parent.to = words.length;
  };
  read(body);
  return { comments, parts, words };
}

/**
 * Puts comments that browsers drop or move beside an edit back between the same words: some mail
 * programs rely on them. A comment goes only with the words on both sides of it, with all words of
 * its element, or with the whole text.
 */
export function keepComments({ comments, words }: Content, now: Content): Content {
  // What stayed at the start and at the end. Compared only once, for texts can be long.
  let start = 0;
  while (start < words.length && words[start] === now.words[start]) start++;
  let end = 0;
  while (end < words.length && words.at(-1 - end) === now.words.at(-1 - end)) end++;
  // A passage was dragged elsewhere, or back: browsers leave the comments around it in their places.
  const isDragged = words !== now.words && words.length === now.words.length;
  const kept = new Map<Node, Place>();
  const added = new Map([...now.comments].filter(([comment]) => !comments.has(comment)));
  for (const [comment, { at, parent }] of comments) {
    const there = now.comments.get(comment);
    // Browsers also write paragraphs anew, with copies of their comments.
    const isCopy = ([{ nodeValue }]: [Node, Place]) => nodeValue === comment.nodeValue;
    const copy = there ? undefined : [...added].find(isCopy);
    if (copy) {
      kept.set(...copy);
      added.delete(copy[0]);
      continue;
    }
    const places: number[] = []; // behind the same words as before, or in front of them
    if (at <= start) places.push(at);
    if (words.length - at <= end) places.push(at + now.words.length - words.length);
    const [place] = places;
    const isEmptied = start <= parent.from && words.length - end >= parent.to;
    const isDeleted = start + end === 0 || (isEmptied && !parent.node.isConnected);
    if (there && (isDragged || place === undefined || places.includes(there.at))) {
      kept.set(comment, there);
    } else if (place !== undefined && (there || !isDeleted)) {
      put(comment, place, parent.node, now, kept);
      kept.set(comment, {
        at: place,
        parent: { ...parent, node: comment.parentNode ?? parent.node },
      });
    }
  }
  const inOrder = [...kept, ...added].sort(([, one], [, other]) => one.at - other.at);
  return { ...now, comments: new Map(inOrder) };
}

/** Puts a comment into its element, behind the words and the `earlier` comments before it. */
function put(
  comment: Node,
  at: number,
  parent: Node,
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

/**
 * Spells "<![if !mso]>" as "<!--[if !mso]><!-->", which says the same. Browsers make a comment of the
 * first that hides nothing from any mail program.
 */
export function asComments(html: string): string {
  return html.replace(
    /(<!--.*?-->)|<!(\[if\b[^>]*>)|<!\[endif\]>/gis,
    (_, comment?: string, condition?: string) =>
      comment ?? (condition ? `<!--${condition}<!-->` : '<!--<![endif]-->'),
  );
}

/** What conditions for mail programs begin and end: themselves, and tags. */
const ends = /<(\/?)([a-z][\w:-]*)[^>]*>|\[(end)?if\b/g;

/**
 * The conditions that begin what no other one ends, or end what none begins, as "[if mso]><table>"
 * without "[if mso]></table>". "[if !mso]><!" hides all that follows until "<![endif]".
 */
export function halvesIn(page: Node): Comment[] {
  const begun: { name: string; comment: Comment }[] = [];
  const halves: Comment[] = [];
  const comments = document.createTreeWalker(page, NodeFilter.SHOW_COMMENT);
  while (comments.nextNode()) {
    const comment = comments.currentNode as Comment;
    const text = comment.data.toLowerCase();
    if (!/^\[if\b[^\]]*\]>|<!\[endif\]$/.test(text)) continue;
    for (const [tag, slash, name = 'if', end] of text.matchAll(ends)) {
      if (/^<(br|hr|img)\b|\/>$/.test(tag)) continue; // needs no end
      if (!slash && !end) {
        begun.push({ name, comment });
        continue;
      }
      const first = begun.findLastIndex((one) => one.name === name);
      if (first < 0) halves.push(comment);
      else begun.splice(first, 1);
    }
  }
  return [...halves, ...begun.map(({ comment }) => comment)];
}

/** Removes the halves that browsers leave where somebody writes a text anew, but none of its `own`. */
export function dropHalves(page: Node, own: ReadonlySet<string>): void {
  const halves = halvesIn(page).filter(({ data }) => !own.has(data));
  for (const half of halves) half.remove();
  if (halves.length > 0) dropHalves(page, own); // what stood between two of them lacks both now
}
