import { printPage } from '#ui/print/print-page';

/** The company's name and logo at the top of printed certificates. */
export interface CompanyHead {
  readonly logo: string;
  readonly lines: readonly string[];
}

const styles = `
  body { margin: 0; font: 14px sans-serif; }
  header { display: flex; align-items: center; gap: 16px; padding: 16px; }
  header img { max-height: 48px; }
  figure { margin: 0; padding: 16px; break-inside: avoid; }
  figure + figure { break-before: page; }
  figure img { max-width: 100%; max-height: 80vh; }
`;

/**
 * Prints the pictures within an element, each on a page. Call it directly in a click, or browsers
 * may block it.
 */
export function printPictures(from: Element, title: string, head: CompanyHead): Promise<void> {
  return printPage(title, (page) => {
    const style = page.createElement('style');
    style.textContent = styles;
    page.head.append(style);
    const picture = (address: string) =>
      Object.assign(page.createElement('img'), { src: address, alt: '' });
    const header = page.createElement('header');
    const company = page.createElement('div');
    for (const line of head.lines) {
      company.append(Object.assign(page.createElement('div'), { textContent: line }));
    }
    header.append(...(head.logo ? [picture(head.logo)] : []), company);
    page.body.append(header);
    for (const { alt, src } of from.querySelectorAll('img')) {
      const figure = page.createElement('figure');
      const caption = Object.assign(page.createElement('figcaption'), { textContent: alt });
      figure.append(picture(src), caption);
      page.body.append(figure);
    }
  });
}
