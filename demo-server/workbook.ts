import { archive } from '#demo-server/archives';
import { escaped } from '#demo-server/page-replies';

const office = 'http://schemas.openxmlformats.org';
const relations = `${office}/package/2006/relationships`;
const documents = `${office}/officeDocument/2006/relationships`;
const sheets = `${office}/spreadsheetml/2006/main`;
const contents = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

export const workbookType = `${contents}.sheet`;

/** A workbook of one sheet of texts. */
export function workbook(name: string, rows: readonly (readonly string[])[]): Uint8Array {
  const cell = (text: string) => `<c t="inlineStr"><is><t>${escaped(text)}</t></is></c>`;
  const table = rows.map((row) => `<row>${row.map(cell).join('')}</row>`).join('');
  const relation = (type: string, target: string) =>
    `<Relationships xmlns="${relations}"><Relationship Id="r1" Type="${documents}/${type}" Target="${target}"/></Relationships>`;
  const files = {
    '[Content_Types].xml': `<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/book.xml" ContentType="${contents}.sheet.main+xml"/><Override PartName="/sheet.xml" ContentType="${contents}.worksheet+xml"/></Types>`,
    '_rels/.rels': relation('officeDocument', 'book.xml'),
    'book.xml': `<workbook xmlns="${sheets}" xmlns:r="${documents}"><sheets><sheet name="${escaped(name)}" sheetId="1" r:id="r1"/></sheets></workbook>`,
    '_rels/book.xml.rels': relation('worksheet', 'sheet.xml'),
    'sheet.xml': `<worksheet xmlns="${sheets}"><sheetData>${table}</sheetData></worksheet>`,
  };
  const encoder = new TextEncoder();
  return archive(
    Object.entries(files).map(([path, xml]) => ({
      name: path,
      bytes: encoder.encode(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>${xml}`),
    })),
  );
}
