/**
 * Prints a page of its own, once its stylesheets and pictures have arrived. Must be called within
 * the click, or browsers block the window.
 */
export async function printPage(title: string, fill: (page: Document) => void): Promise<void> {
  const opened = window.open('', '_blank', 'top=0,left=0,width=auto');
  if (!opened) throw new Error('No window opened');
  const page = opened.document;
  page.title = title;
  page.documentElement.dir = document.documentElement.dir;
  page.documentElement.lang = document.documentElement.lang;
  const base = Object.assign(page.createElement('base'), { href: document.baseURI });
  page.head.prepend(base); // short addresses mean the same there
  fill(page);
  const styles = [...page.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]')];
  // What is missing doesn't keep the rest from the printer.
  await Promise.allSettled([
    ...[...page.images].map((image) => image.decode()),
    ...styles.map((link) => new Promise((done) => (link.onload = link.onerror = done))),
  ]);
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

/** Prints one element as the tenant's stylesheet at that address wants it. */
export function printElement(title: string, element: Element, stylesheet: string): Promise<void> {
  return printPage(title, (page) => {
    const ours = document.querySelectorAll('link[rel="stylesheet"], style');
    page.head.append(...[...ours].map((sheet) => page.importNode(sheet, true)));
    const tenants = Object.assign(page.createElement('link'), { rel: 'stylesheet' });
    tenants.href = stylesheet;
    page.head.append(tenants);
    page.body.className = 'printed';
    page.body.append(copyFor(page, element));
  });
}
