/*
 * Builds a spreadsheet in the Office Open XML format from rows of texts. The place of a sheet in
 * the arguments gives it a number, which ties together its part's name, its entry in the workbook
 * and its relationship. The XML parts are gathered by path, encoded as UTF-8 and packed by
 * archive.
 */
import { archive } from '#demo-server/archives';
import { escaped } from '#demo-server/page-replies';

const office = 'http://schemas.openxmlformats.org';
const relations = `${office}/package/2006/relationships`;
const documents = `${office}/officeDocument/2006/relationships`;
const sheets = `${office}/spreadsheetml/2006/main`;
const contents = 'application/vnd.openxmlformats-officedocument.spreadsheetml';

export const workbookType = `${contents}.sheet`;

type Rows = readonly (readonly string[])[];

/**
 * An inline string carries its text in the cell itself, so the workbook needs no part for shared
 * strings.
 */
const cell = (text: string) => `<c t="inlineStr"><is><t>${escaped(text)}</t></is></c>`;
const plain = 'fontId="0" fillId="0" borderId="0"';
/** The second style keeps a typed text as it is, since "1,3" could become a number. */
const styles = `<styleSheet xmlns="${sheets}"><fonts count="1"><font><sz val="11"/></font></fonts><fills count="1"><fill><patternFill patternType="none"/></fill></fills><borders count="1"><border><left/><right/><top/><bottom/><diagonal/></border></borders><cellStyleXfs count="1"><xf numFmtId="0" ${plain}/></cellStyleXfs><cellXfs count="2"><xf numFmtId="0" ${plain} xfId="0"/><xf numFmtId="49" ${plain} xfId="0" applyNumberFormat="1"/></cellXfs></styleSheet>`;
const sheetOf = (rows: Rows) => {
  const table = rows.map((row) => `<row>${row.map(cell).join('')}</row>`).join('');
  // One col element covers the columns of the first row, so a longer later row would reach beyond
  // it. The style 1 counts from zero and means the second xf of cellXfs. Without rows, or with an
  // empty first one, max becomes 1, because 0 would lie below min.
  const columns = `<cols><col min="1" max="${rows[0]?.length || 1}" width="20" style="1"/></cols>`;
  return `<worksheet xmlns="${sheets}">${columns}<sheetData>${table}</sheetData></worksheet>`;
};
/** The file that links a part of the workbook to others, which get the ids r1, r2 and so on. */
const relation = (type: string, targets: readonly string[]) => {
  const links = targets.map((target, i) => {
    const kind = target === 'styles.xml' ? 'styles' : type;
    return `<Relationship Id="r${i + 1}" Type="${documents}/${kind}" Target="${target}"/>`;
  });
  return `<Relationships xmlns="${relations}">${links.join('')}</Relationships>`;
};

/** A workbook with these sheets, whose cells are texts. */
export function workbook(
  name: string,
  rows: Rows,
  ...others: readonly (readonly [name: string, rows: Rows])[]
): Uint8Array {
  const all = [[name, rows] as const, ...others];
  // The names must follow the order of all, since files below builds the same paths from the index
  // again.
  const names = all.map((_, i) => `sheet${i + 1}.xml`);
  const types = names.map(
    (file) => `<Override PartName="/xl/${file}" ContentType="${contents}.worksheet+xml"/>`,
  );
  // The r:id has to match the id that relation gives to the same place. With two sheets these are
  // r1 and r2, and styles.xml, which is listed last, gets r3 without shifting them.
  const entries = all.map(
    ([title], i) => `<sheet name="${escaped(title)}" sheetId="${i + 1}" r:id="r${i + 1}"/>`,
  );
  const files = {
    '[Content_Types].xml': `<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${contents}.sheet.main+xml"/>${types.join('')}<Override PartName="/xl/styles.xml" ContentType="${contents}.styles+xml"/></Types>`,
    '_rels/.rels': relation('officeDocument', ['xl/workbook.xml']),
    'xl/workbook.xml': `<workbook xmlns="${sheets}" xmlns:r="${documents}"><sheets>${entries.join('')}</sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relation('worksheet', [...names, 'styles.xml']),
    'xl/styles.xml': styles,
    ...Object.fromEntries(all.map(([, table], i) => [`xl/sheet${i + 1}.xml`, sheetOf(table)])),
  };
  const encoder = new TextEncoder();
  return archive(
    Object.entries(files).map(([path, xml]) => ({
      name: path,
      bytes: encoder.encode(`<?xml version="1.0" encoding="UTF-8" standalone="yes"?>${xml}`),
    })),
  );
}
