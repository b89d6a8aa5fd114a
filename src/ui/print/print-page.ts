import { WindowBlocked } from '#core/refusal';

/**
 * Prints a page of its own, once its stylesheets and pictures have arrived. Must be called within
 * the click, or browsers block the window.
 */
export async function printPage(title: string, fill: (page: Document) => void): Promise<void> {
  const opened = window.open('', '_blank', 'top=0,left=0,width=auto');
  if (!opened) throw new WindowBlocked();
  const page = opened.document;
  page.title = title;
  page.documentElement.dir = document.documentElement.dir;
  page.documentElement.lang = document.documentElement.lang;
  const base = Object.assign(page.createElement('base'), { href: document.baseURI });
  page.head.prepend(base); // short addresses mean the same there
  fill(page);
  const styles = [...page.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]')];
  // What is missing doesn't keep the rest from the printer.
  const arrived = Promise.allSettled([
    ...[...page.images].map((image) => image.decode()),
    ...styles.map((link) => new Promise((done) => (link.onload = link.onerror = done))),
  ]).then(() => (page.fonts as FontFaceSet | undefined)?.ready);
  // Nothing arrives any more in a window that the user has closed.
  const closed = new Promise((done) => opened.addEventListener('pagehide', done));
  await Promise.race([arrived, closed]);
  opened.addEventListener('afterprint', () => opened.close());
  opened.print();
}

/** A copy of an element that shows elsewhere what it shows here. */
function copyFor(page: Document, element: Element): Element {
  const copy = page.importNode(element, true);
  const drawn = element.querySelectorAll('canvas');
  copy.querySelectorAll('canvas').forEach((canvas, index) => {
    // A canvas is copied blank.
    const picture = page.createElement('img');
    picture.alt = canvas.getAttribute('aria-label') ?? '';
    picture.src = drawn[index]?.toDataURL() ?? '';
    canvas.replaceWith(picture);
  });
  return copy;
}

/** Writes all rows of a grid in place of those on view, and as these look. */
function fillGrid(grid: Element, rows: readonly (readonly string[])[]): void {
  const pattern = grid.querySelector('tr[data-at]');
  if (!pattern) return;
  const all = rows.map((texts) => {
    const row = pattern.cloneNode(true) as HTMLTableRowElement;
    texts.forEach((text, at) => row.cells[at]?.replaceChildren(text));
    return row;
  });
  // Browsers repeat the head on each sheet only if it holds no buttons.
  const heads = pattern.closest('table')?.querySelectorAll('th') ?? [];
  for (const head of heads) head.replaceChildren(head.textContent.trim());
  pattern.parentElement?.replaceChildren(...all);
}

/** Prints one element as the tenant's stylesheet at that address wants it. */
export function printElement(
  title: string,
  element: Element,
  stylesheet: string,
  rows?: readonly (readonly string[])[],
): Promise<void> {
  return printPage(title, (page) => {
    const ours = document.querySelectorAll('link[rel="stylesheet"], style');
    page.head.append(...[...ours].map((sheet) => page.importNode(sheet, true)));
    const tenants = Object.assign(page.createElement('link'), { rel: 'stylesheet' });
    tenants.href = stylesheet;
    page.head.append(tenants);
    page.body.className = 'printed';
    const copy = copyFor(page, element);
    if (rows) fillGrid(copy, rows);
    page.body.append(copy);
  });
}
