/*
 * Turns the editor's live layout into a plain result that can be kept, and such a result back into
 * a state for the editor. On the way out, each place is written in cells and in millimetres, and
 * the items of a frame are split by their article type. On the way back, only the millimetres and
 * some of the quantities are read, since cells depend on the drawer's grid.
 */
import { type ArticleType, type DrawerArticle, innerCell, pictures } from './drawer-articles';
import type { DrawerLayout, Frame, Item, LayoutState } from './drawer-layout';
import type { Size } from './free-place';

/** A place in cells of the grid, and in millimetres, which also fit another drawer. */
interface KeptPlace {
  readonly x: number;
  readonly y: number;
  readonly cols: number;
  readonly rows: number;
  readonly articleNo: string;
  readonly imagePath: string;
  /**
   * `stateOf` reads the place, the id and the article number from here alone.
   */
  readonly millimetres: Item;
}

export interface KeptItem extends KeptPlace {
  readonly uniqueFrameId: number;
}

export interface KeptFrame extends KeptPlace {
  readonly uniqueContainerId: number;
  /** Whether the frame has no cross divider. */
  readonly isShowFA: boolean;
  readonly innerGrid: {
    readonly data: { readonly CD: readonly KeptItem[]; readonly FA: readonly KeptItem[] };
    /** Whether articles can be placed in it. */
    readonly isContainerMode: boolean;
  };
}

/** An article in a frame, with the frame's id. */
export interface ArticleReference {
  readonly containerID: number;
  readonly frameID: number;
  readonly articleNo: string;
}

export interface CountedArticle extends DrawerArticle {
  readonly quantity: number;
}

/** The result of the drawer's editor, from which it can also continue. */
export interface DrawerOutput {
  /** The articles for the drawer, with their numbers. */
  readonly quantityData: readonly CountedArticle[];
  readonly containerData: readonly KeptFrame[];
  readonly helperData: {
    readonly uniqueContainerId: number | null;
    /** The articles in frames, in the order in which they were placed. */
    readonly referencePushArray: {
      readonly CD: readonly ArticleReference[];
      readonly FA: readonly ArticleReference[];
    };
  };
}

/**
 * The empty layout is shared as the first value of `LastLayout` and as the start of a new drawer,
 * so it must not be changed in place.
 */
export const noLayout: DrawerOutput = {
  quantityData: [],
  containerData: [],
  helperData: { uniqueContainerId: null, referencePushArray: { CD: [], FA: [] } },
};

export const dividerPicture = `${pictures}DIVIDER_LINE.png`;

export function outputOf(layout: DrawerLayout): DrawerOutput {
  const { drawer, frames } = layout;
  // An article that the layout doesn't know has no type, so its item gets into neither `CD` nor
  // `FA`.
  const typeOf = ({ articleNo }: Item) => layout.article(articleNo)?.articleType;
  // The items are gathered frame by frame. Sorting them by id restores the order of placement
  // across frames, which relies on later items having higher ids.
  const references = (type: ArticleType) =>
    frames
      .flatMap(({ id, inner }) =>
        inner
          .filter((item) => typeOf(item) === type)
          .map((item) => ({ containerID: id, frameID: item.id, articleNo: item.articleNo })),
      )
      .sort((a, b) => a.frameID - b.frameID);
  const keepFrame = (frame: Frame): KeptFrame => {
    const article = layout.article(frame.articleNo);
    // Items in a frame are counted in the cells of that frame's inside, not in those of the
    // drawer. The drawer's cell is used only if the frame's article is unknown.
    const cell = article ? innerCell(drawer, article) : drawer.cell;
    const keep = (type: ArticleType) =>
      frame.inner
        .filter((item) => typeOf(item) === type)
        .map((item) => {
          const picture = layout.article(item.articleNo)?.imagePath ?? '';
          // All items of type `CD` share one picture, whatever their article's own picture is.
          const imagePath = type === 'CD' ? dividerPicture : picture;
          return { ...placeIn(cell, item), imagePath, uniqueFrameId: item.id };
        });
    const data = { CD: keep('CD'), FA: keep('FA') };
    const isContainerMode =
      !!article && (article.standAloneArticleMapping || !!article.dividerMaped);
    return {
      ...placeIn(drawer.cell, frame),
      imagePath: article?.imagePath ?? '',
      uniqueContainerId: frame.id,
      isShowFA: data.CD.length === 0,
      innerGrid: { data, isContainerMode },
    };
  };
  // Articles with a quantity of 0 are dropped, so an empty `quantityData` means that nothing was
  // laid out. The calculator relies on this to tell whether there is a layout to go on with.
  return {
    quantityData: drawer.articles
      .map((article) => ({ ...article, quantity: layout.quantity(article.articleNo) }))
      .filter(({ quantity }) => quantity > 0),
    containerData: frames.map(keepFrame),
    helperData: {
      uniqueContainerId: layout.lastID,
      referencePushArray: { CD: references('CD'), FA: references('FA') },
    },
  };
}

/** The layout in an earlier result, which may be for another drawer. */
export function stateOf({ containerData, quantityData }: DrawerOutput): LayoutState {
  // The dividers come before the other articles here, so the order between the two groups isn't
  // kept.
  const frames = containerData.map(({ innerGrid, millimetres }) => {
    const { CD, FA } = innerGrid.data;
    return { ...millimetres, inner: [...CD, ...FA].map((item) => item.millimetres) };
  });
  // Only the quantities of these types are handed back as clicks, as in { '402.00001': 2 }. Other
  // articles come back only as items in `frames`.
  const counted = quantityData.filter(({ articleType }) =>
    ['CGR', 'CGS', 'LD'].includes(articleType),
  );
  const clicks = counted.map(({ articleNo, quantity }) => [articleNo, quantity] as const);
  return { frames, clicks: Object.fromEntries(clicks) };
}

/**
 * Cells may be fractions, as nothing is rounded: x = 125 with a cell width of 50 gives 2.5. The id
 * is only in `millimetres`, and the callers add it under their own name.
 */
function placeIn(cell: Size, item: Item): Omit<KeptPlace, 'imagePath'> {
  const { articleNo, id, length, width, x, y } = item;
  return {
    x: x / cell.width,
    y: y / cell.length,
    cols: width / cell.width,
    rows: length / cell.length,
    articleNo,
    millimetres: { id, articleNo, x, y, width, length },
  };
}
