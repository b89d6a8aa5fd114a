const blocks =
  '(?:address|article|aside|blockquote|body|center|d[dlt]|div|fieldset|figure|footer|form|h[1-6]|head|header|hr|html|li|main|nav|ol|p|section|t(?:able|body|d|foot|h|head|r)|ul)\\b[^>]*>';
/** Where a block ends without a text; the break that holds it open after an edit takes this place. */
const openEnds = new RegExp(`(<${blocks}) ?(?=</${blocks})|(</${blocks}) (?=</${blocks})`, 'gi');
/** A space behind the last break tells that somebody wants an empty line there. */
const besideEdges = new RegExp(`(?:(?<!<br>) )?(</?${blocks}|<br>(?! </)) ?`, 'gi');
/** What browsers write there, and for a space at the end of a text. */
const fillers = new RegExp(`(?<=</?${blocks})<br>(?=</)|&nbsp;(?=<)|(?<=>)&nbsp;`, 'gi');
/** Where each space counts. */
const keepsSpaces = /<(pre|textarea)\b|white-space[-a-z]*\s*:\s*(pre|break)/i;

/** HTML without the spaces and comments that nobody sees: browsers drop them where somebody types. */
export function seenPart(html: string): string {
  if (keepsSpaces.test(html)) return html;
  return `<body>${html}</body>`
    .replace(/<!--.*?-->/gs, '')
    .replace(/[ \t\n\f\r]+/g, ' ')
    .replace(openEnds, '$1$2\n')
    .replace(besideEdges, '$1');
}

/** Whether `now` is what browsers leave when somebody types into `start` and deletes that again. */
export function isTakenBack(start: string, now: string): boolean {
  if (keepsSpaces.test(start)) return now === start;
  let added = 0;
  const restored = now.replace(fillers, (filler: string, at: number) => {
    const before = filler === '&nbsp;' ? ' ' : '\n';
    if (start[at - added] !== before) return filler;
    added += filler.length - 1;
    return before;
  });
  return restored === start;
}
