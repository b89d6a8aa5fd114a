import { readArchive } from '#demo-server/archives';

type Rows = string[][];

const signs: Readonly<Record<string, string>> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
};

function plain(xml: string): string {
  return xml.replace(
    /&(?:#(x?)([\da-f]+)|(\w+));/gi,
    (_, hex: string, code: string, name: string) =>
      name ? (signs[name] ?? '') : String.fromCodePoint(parseInt(code, hex ? 16 : 10)),
  );
}

/** The attributes of each such element. */
function elements(xml: string, name: string): Record<string, string>[] {
  return [...xml.matchAll(new RegExp(`<${name}\\s([^>]*)>`, 'g'))].map(([, attributes = '']) =>
    Object.fromEntries(
      [...attributes.matchAll(/([\w:]+)="([^"]*)"/g)].map(([, key = '', value = '']) => [
        key,
        plain(value),
      ]),
    ),
  );
}

/** A text may stand in several runs. */
const textIn = (xml: string) =>
  [...xml.matchAll(/<t(?:\s[^>]*)?>([^<]*)<\/t>/g)].map(([, text = '']) => plain(text)).join('');

/** "C7" stands in the third place. */
function placeOf(address = ''): number {
  const letters = /^[A-Z]+/.exec(address)?.[0] ?? '';
  return Array.from(letters).reduce((sum, letter) => sum * 26 + letter.charCodeAt(0) - 64, 0) - 1;
}

function rowsOf(xml: string, shared: readonly string[]): Rows {
  return [...xml.matchAll(/<row(?:\s[^>]*)?>(.*?)<\/row>/gs)].map(([, row = '']) => {
    const cells: (string | undefined)[] = [];
    for (const [, about = '', content = ''] of row.matchAll(/<c(\s[^>]*?)?(?:\/>|>(.*?)<\/c>)/gs)) {
      const place = placeOf(/\sr="(\w+)"/.exec(about)?.[1]);
      const value = plain(/<v>([^<]*)<\/v>/.exec(content)?.[1] ?? '');
      const text = about.includes('t="s"') ? (shared[Number(value)] ?? '') : value;
      cells[place < 0 ? cells.length : place] = text || textIn(content);
    }
    return Array.from(cells, (cell) => cell ?? '');
  });
}

/** The sheets of a workbook, by their names; undefined for what is none. */
export function readWorkbook(bytes: Uint8Array): ReadonlyMap<string, Rows> | undefined {
  const files = readArchive(bytes);
  const read = (path: string) => {
    const content = files?.get(path.replace(/^\//, ''))?.();
    return content ? new TextDecoder().decode(content) : '';
  };
  const links = (path: string) => elements(read(path), 'Relationship');
  const main = links('_rels/.rels').find(({ Type }) => Type?.endsWith('/officeDocument'))?.Target;
  if (!main) return undefined;
  const folder = main.slice(0, main.lastIndexOf('/') + 1);
  const parts = links(`${folder}_rels/${main.slice(folder.length)}.rels`);
  const part = (Target = '') => read(Target.startsWith('/') ? Target : folder + Target);
  const texts = part(parts.find(({ Type }) => Type?.endsWith('/sharedStrings'))?.Target);
  const shared = [...texts.matchAll(/<si>(.*?)<\/si>/gs)].map(([, text = '']) => textIn(text));
  return new Map(
    elements(read(main), 'sheet').map((sheet) => {
      const target = parts.find(({ Id }) => Id === sheet['r:id'])?.Target;
      return [sheet['name'] ?? '', rowsOf(part(target), shared)];
    }),
  );
}
