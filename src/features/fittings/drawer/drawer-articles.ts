import type { FlatDataRow } from '../data/bom-cal-helper';
import type { Size } from './free-place';

/** The types of articles, which decide their group in the list. */
export type ArticleType = 'DA' | 'CB' | 'FA' | 'CD' | 'CGR' | 'CGS' | 'CGC' | 'LD';

export const articleGroups: readonly {
  readonly caption: string;
  readonly types: readonly ArticleType[];
}[] = [
  { caption: 'DRAWER_FRAMES', types: ['DA', 'CB'] },
  { caption: 'DRAWER_STAND_ALONE', types: ['FA'] },
  { caption: 'DRAWER_CROSS_DIVIDERS', types: ['CD'] },
  { caption: 'DRAWER_CROSS_GALLERIES', types: ['CGR', 'CGS', 'CGC'] },
  { caption: 'DRAWER_LATERAL_DIVIDERS', types: ['LD'] },
];

/** An article for the drawer. Fields that name other articles are "" for none. */
export interface DrawerArticle {
  readonly articleNo: string;
  readonly articleType: ArticleType;
  readonly description: string;
  readonly finish: string;
  readonly frameWidth: string;
  readonly imagePath: string;
  /** The size. Some data lack it; then the article can't be placed. */
  readonly size: Size | undefined;
  /** The number of the cross divider for this frame. */
  readonly dividerMaped: string;
  /** The number of the chipboard back adapter that comes with this frame. */
  readonly CBMapping: string;
  readonly LateralDividerMapping: string;
  readonly ConnectorMapping: string;
  readonly ConnectorMultipler: number;
  /** Whether articles can stand in this frame without a divider. */
  readonly standAloneArticleMapping: boolean;
}

/** An empty drawer, with the articles that fit it. */
export interface Drawer {
  readonly size: Size;
  /** The size of the cells in which frames are placed. */
  readonly cell: Size;
  readonly articles: readonly DrawerArticle[];
}

/** The width of both sides together. */
export const borderWidth = 44;
export const pictures = './assets/20207/media/img/articals/';

export function drawerOf(
  rows: readonly FlatDataRow[],
  allRows: readonly FlatDataRow[],
  internalDrawerWidth: string,
): Drawer {
  const [first] = rows;
  const size = {
    width: Math.max(0, wholeOf(internalDrawerWidth) - borderWidth),
    length: wholeOf(first?.['NominalLength']),
  };
  const known = [...rows, ...referencedRows(rows, allRows)];
  const numbers = new Set(known.map((row) => row['ArticleNo'] ?? ''));
  const named = (article = '') => (article !== '-' && numbers.has(article) ? article : '');
  const articles = new Map<string, DrawerArticle>();
  for (const articleType of articleGroups.flatMap(({ types }) => types)) {
    for (const row of known) {
      const articleNo = row['ArticleNo'] ?? '';
      if (row['MappingKey'] !== articleType || !articleNo || articles.has(articleNo)) continue;
      const multiplier = Number.parseInt(row['ConnectorMultiplierValue'] ?? '', 10);
      articles.set(articleNo, {
        articleNo,
        articleType,
        description: row['ChildArticleDescription'] ?? '',
        finish: first?.['Finish'] ?? '',
        frameWidth: `${row['WidthToBeTakenIntoCalculation'] ?? ''} mm`,
        imagePath: pictures + (row['ImageName'] ?? '').replace(/\s/g, '%20'),
        size: sizeOf(row),
        dividerMaped: articleType === 'DA' ? named(row['CrossDividerArticle']) : '',
        CBMapping: articleType === 'DA' ? adapterOf(row, known) : '',
        LateralDividerMapping: named(row['LateralDividerMapping']),
        ConnectorMapping:
          row['LateralDividerMapping'] === 'N' ? '' : named(row['ConnectorMapping']),
        ConnectorMultipler: Number.isNaN(multiplier) ? 1 : multiplier,
        standAloneArticleMapping: row['StandAloneArticleMapping'] === 'Yes',
      });
    }
  }
  const all = [...articles.values()];
  const frames = all.filter(({ articleType }) => articleType === 'DA');
  return { size, cell: cellOf([size, ...frames.map((frame) => frame.size)]), articles: all };
}

/** The size of the cells in which articles are placed within this frame. */
export function innerCell({ articles }: Drawer, { dividerMaped, size }: DrawerArticle): Size {
  const inner = articles.filter(({ articleType }) => articleType === 'FA').map((one) => one.size);
  const divider = size && { width: size.width, length: Math.floor(0.02 * size.length) };
  return cellOf([size, ...inner, ...(dividerMaped ? [divider] : [])]);
}

/**
 * Rows of articles that others need. The user's answers may have excluded connectors and lateral
 * dividers.
 */
function referencedRows(
  rows: readonly FlatDataRow[],
  allRows: readonly FlatDataRow[],
): FlatDataRow[] {
  const known = new Set(rows.map((row) => row['ArticleNo']));
  const isGallery = ({ MappingKey = '' }: FlatDataRow) => ['CGR', 'CGS'].includes(MappingKey);
  const names = rows
    .filter(isGallery)
    .flatMap((row) => [row['ConnectorMapping'], row['LateralDividerMapping']]);
  const fits = (row: FlatDataRow) =>
    ['Finish', 'NominalLength'].every((column) => row[column] === rows[0]?.[column]);
  return [...new Set(names)].flatMap((name) => {
    if (!name || name === '-' || known.has(name)) return [];
    const found = allRows.filter((row) => row['ArticleNo'] === name);
    const row = found.find(fits) ?? found[0];
    return row ? [row] : [];
  });
}

/** The adapter for a frame, which is found only by its width. */
function adapterOf(frame: FlatDataRow, rows: readonly FlatDataRow[]): string {
  const column = 'WidthToBeTakenIntoCalculation';
  const adapter = rows.find((row) => row['MappingKey'] === 'CB' && row[column] === frame[column]);
  return adapter?.['ArticleNo'] ?? '';
}

function sizeOf(row: FlatDataRow): Size | undefined {
  const isInner = row['MappingKey'] === 'FA';
  const width = wholeOf(row[isInner ? 'ProductWidth' : 'WidthToBeTakenIntoCalculation']);
  const length = wholeOf(row['NominalLength']);
  return width > 0 && length > 0 ? { width, length } : undefined;
}

/** The whole number in a text; 0 if there is none. */
const wholeOf = (text = '') => Number.parseInt(text, 10) || 0;

/** The largest cell of which all sizes are multiples. */
function cellOf(sizes: readonly (Size | undefined)[]): Size {
  const known = sizes.filter((size) => size !== undefined);
  const divisor = (a: number, b: number): number => (b === 0 ? a : divisor(b, a % b));
  const common = (all: readonly number[]) => all.reduce(divisor, 0) || 1;
  return {
    width: common(known.map(({ width }) => width)),
    length: common(known.map(({ length }) => length)),
  };
}
