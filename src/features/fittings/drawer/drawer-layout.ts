import { type Drawer, type DrawerArticle } from './drawer-articles';
import { type Box, nearestPlace, nextPlace, type Place, type Size } from './free-place';

/** An article that lies in the drawer or in one of its frames. */
export interface Item extends Box {
  readonly id: number;
  readonly articleNo: string;
}

export interface Frame extends Item {
  readonly inner: readonly Item[];
}

/** The part of a layout that is stored. Everything else follows from it. */
export interface LayoutState {
  readonly frames: readonly Frame[];
  /** The numbers of galleries and lateral dividers, which aren't drawn. */
  readonly clicks: Readonly<Record<string, number>>;
}

/** The result of a step: the new layout with a message, or the reason why it isn't possible. */
export type Step =
  | { readonly layout: DrawerLayout; readonly notice?: string; readonly refusal?: undefined }
  | { readonly refusal: string };

/** Why an article can't be chosen yet, and the articles that it needs. */
export interface Need {
  readonly text: string;
  readonly articles: string;
}

const start: Place = { x: 0, y: 0 };
const noSpace = 'DRAWER_NO_SPACE';

/** A drawer with its content. It never changes: each step returns a new layout. */
export class DrawerLayout {
  readonly frames: readonly Frame[];
  readonly clicks: Readonly<Record<string, number>>;
  private readonly counts: ReadonlyMap<string, number>;
  private readonly byNumber: ReadonlyMap<string, DrawerArticle>;

  constructor(
    readonly drawer: Drawer,
    { frames, clicks }: LayoutState = { frames: [], clicks: {} },
  ) {
    this.byNumber = new Map(drawer.articles.map((article) => [article.articleNo, article]));
    this.frames = frames;
    const counts = countPlaced({ frames, clicks });
    // Lateral dividers go with the last article that needs them.
    const isNeeded = (articleNo: string) => {
      const { articleType } = this.byNumber.get(articleNo) ?? {};
      return articleType !== 'LD' || this.owners(articleNo).some((one) => counts.get(one));
    };
    this.clicks = Object.fromEntries(
      Object.entries(clicks).filter(([articleNo, count]) => count > 0 && isNeeded(articleNo)),
    );
    this.counts = this.withAccessories(countPlaced(this));
  }

  article(articleNo: string): DrawerArticle | undefined {
    return this.byNumber.get(articleNo);
  }

  quantity(articleNo: string): number {
    return this.counts.get(articleNo) ?? 0;
  }

  get freeWidth(): number {
    return this.frames.reduce((left, { width }) => left - width, this.drawer.size.width);
  }

  /** Why an article can't be chosen yet; undefined if it can. */
  needOf(article: DrawerArticle): Need | undefined {
    const { articleNo, articleType, size } = article;
    if (articleType === 'CB') return { text: 'DRAWER_COMES_WITH_FRAME', articles: '' };
    if (articleType === 'CGC') return { text: 'DRAWER_COMES_WITH_GALLERY', articles: '' };
    if (articleType === 'CD' || articleType === 'LD') {
      const owners = this.owners(articleNo);
      if (owners.some((one) => this.quantity(one) > 0)) return undefined;
      return { text: 'DRAWER_NEEDS_ARTICLE', articles: owners.join(', ') };
    }
    if (articleType !== 'DA' && articleType !== 'FA') return undefined;
    if (!size) return { text: 'DRAWER_SIZE_UNKNOWN', articles: '' };
    if (articleType === 'DA') return undefined;
    // Width and length are checked alone, so the article may still fit no frame.
    const width = Math.max(0, ...this.frames.map((frame) => frame.width));
    const length = Math.max(0, ...this.frames.map((frame) => frame.length));
    if (size.width <= width && size.length <= length) return undefined;
    return {
      text: this.frames.length > 0 ? 'DRAWER_NEEDS_LARGER_FRAME' : 'DRAWER_NEEDS_FRAME',
      articles: '',
    };
  }

  /** Why a frame can't take an article, apart from a lack of room. */
  private refusalOf(article: DrawerArticle, frame: Frame): string | undefined {
    const owner = this.article(frame.articleNo);
    if (article.articleType === 'FA') {
      if (!owner?.standAloneArticleMapping) return 'DRAWER_FRAME_TAKES_NONE';
      const { width = Infinity, length = Infinity } = article.size ?? {};
      return width <= frame.width && length <= frame.length ? undefined : noSpace;
    }
    if (article.articleType === 'CD') {
      if (owner?.dividerMaped !== article.articleNo) return 'DRAWER_WRONG_DIVIDER';
      const isDivided = frame.inner.every((item) => item.articleNo === article.articleNo);
      return isDivided ? undefined : 'DRAWER_DIVIDER_ON_ARTICLES';
    }
    return article.articleType === 'DA' ? 'DRAWER_ARTICLES_IN_FRAMES' : 'DRAWER_WRONG_ARTICLE';
  }

  /** Places an article in a frame or on the floor: at the wanted place, or the nearest free one. */
  place(article: DrawerArticle, wanted = start, frameID?: number): Step {
    const frame = this.frames.find(({ id }) => id === frameID);
    if (frame) return this.placeInside(frame, article, wanted);
    const { articleNo, articleType, size } = article;
    if (articleType === 'FA') return { refusal: 'DRAWER_ARTICLES_IN_FRAMES' };
    if (articleType === 'CD') return { refusal: 'DRAWER_DIVIDERS_IN_FRAMES' };
    if (articleType !== 'DA') return this.count(article, 1);
    const place = size && nearestPlace(wanted, size, this.drawer.size, this.frames);
    if (!place) {
      const wouldFit = size && size.width <= this.freeWidth;
      return { refusal: wouldFit ? 'DRAWER_REARRANGE' : noSpace };
    }
    const placed: Frame = { id: this.lastID + 1, articleNo, ...place, ...size, inner: [] };
    return this.taken({ frames: [...this.frames, placed] }, article);
  }

  /** Adds or removes one of an article that isn't drawn. */
  count(article: DrawerArticle, by: 1 | -1): Step {
    const clicks = { ...this.clicks, [article.articleNo]: this.quantity(article.articleNo) + by };
    return this.taken({ clicks }, by > 0 ? article : undefined);
  }

  /** Moves an item. If another one lies there, it goes to the nearest free place. */
  move(id: number, wanted: Place): DrawerLayout {
    return this.moved(id, (item, within, others) => nearestPlace(wanted, item, within, others));
  }

  /** Moves an item to the next free place in a direction. */
  step(id: number, direction: Place): DrawerLayout {
    return this.moved(id, (item, within, others) => nextPlace(item, direction, within, others));
  }

  /** Removes an article, or a frame with its content. */
  remove(id: number): DrawerLayout {
    const frames = this.frames
      .filter((frame) => frame.id !== id)
      .map((frame) => ({ ...frame, inner: frame.inner.filter((item) => item.id !== id) }));
    return this.with({ frames });
  }

  /** Removes the one that was placed last of an article. */
  removeLatest(articleNo: string): DrawerLayout {
    const ids = this.frames
      .flatMap(({ inner }) => inner)
      .filter((item) => item.articleNo === articleNo)
      .map(({ id }) => id);
    return this.remove(Math.max(...ids));
  }

  reset(): DrawerLayout {
    return new DrawerLayout(this.drawer);
  }

  /** The stored layout in this drawer, as far as it has the articles and enough room. */
  restore({ frames, clicks }: LayoutState): DrawerLayout {
    const known = Object.entries(clicks).filter(([articleNo]) => this.byNumber.has(articleNo));
    let layout = this.reset();
    // From left to right, so that in a narrower drawer those on the right look for new places.
    for (const frame of [...frames].sort((a, b) => a.x - b.x)) {
      const { size } = this.article(frame.articleNo) ?? {};
      const place = size && nearestPlace(frame, size, this.drawer.size, layout.frames);
      if (!place) continue;
      const empty: Frame = { ...frame, ...place, ...size, inner: [] };
      layout = layout.with({ frames: [...layout.frames, empty] });
      for (const item of frame.inner) layout = layout.restoreInside(empty.id, item);
    }
    return layout.with({ clicks: Object.fromEntries(known) });
  }

  get lastID(): number {
    return Math.max(0, ...this.frames.flatMap(({ id, inner }) => [id, ...inner.map((i) => i.id)]));
  }

  private restoreInside(frameID: number, { id, articleNo, ...wanted }: Item): DrawerLayout {
    const article = this.article(articleNo);
    const frame = this.frames.find((one) => one.id === frameID);
    if (!article || !frame) return this;
    const item = this.fitInside(frame, article, wanted, id);
    return typeof item === 'string' ? this : this.withInner(frame, [...frame.inner, item]);
  }

  private placeInside(frame: Frame, article: DrawerArticle, wanted: Place): Step {
    const item = this.fitInside(frame, article, wanted, this.lastID + 1);
    if (typeof item === 'string') return { refusal: item };
    return { layout: this.withInner(frame, [...frame.inner, item]) };
  }

  /** The article in a frame at this place, or the reason why it doesn't fit. */
  private fitInside(
    frame: Frame,
    article: DrawerArticle,
    wanted: Place,
    id: number,
  ): Item | string {
    const refusal = this.refusalOf(article, frame);
    if (refusal) return refusal;
    const isDivider = article.articleType === 'CD';
    const size = isDivider ? { width: frame.width, length: frame.length / 50 } : article.size;
    const place = size && nearestPlace(wanted, size, frame, frame.inner);
    return place ? { id, articleNo: article.articleNo, ...place, ...size } : noSpace;
  }

  private moved(
    id: number,
    find: (item: Item, within: Size, others: readonly Item[]) => Place | undefined,
  ): DrawerLayout {
    const move = <Moved extends Item>(items: readonly Moved[], within: Size) =>
      items.map((item) => {
        if (item.id !== id) return item;
        const others = items.filter((other) => other !== item);
        return { ...item, ...find(item, within, others) };
      });
    const frames = move(this.frames, this.drawer.size);
    return this.with({
      frames: frames.map((frame) => ({ ...frame, inner: move(frame.inner, frame) })),
    });
  }

  private withInner(frame: Frame, inner: readonly Item[]): DrawerLayout {
    const frames = this.frames.map((one) => (one === frame ? { ...frame, inner } : one));
    return this.with({ frames });
  }

  private with(changes: Partial<LayoutState>): DrawerLayout {
    return new DrawerLayout(this.drawer, { frames: this.frames, clicks: this.clicks, ...changes });
  }

  /** The result of a step, with a message about articles that were added automatically. */
  private taken(changes: Partial<LayoutState>, added?: DrawerArticle): Step {
    const layout = this.with(changes);
    if (added?.articleType === 'LD') return { layout, notice: 'DRAWER_DIVIDER_ADDED' };
    if (added?.CBMapping) return { layout, notice: 'DRAWER_FRAME_ADDED' };
    if (added?.ConnectorMapping) return { layout, notice: 'DRAWER_GALLERY_ADDED' };
    return { layout };
  }

  /** The articles that a divider belongs to. Those that are added automatically aren't asked. */
  private owners(articleNo: string): readonly string[] {
    return this.drawer.articles
      .filter(
        ({ articleType, dividerMaped, LateralDividerMapping }) =>
          !['LD', 'CB', 'CGC'].includes(articleType) &&
          [dividerMaped, LateralDividerMapping].includes(articleNo),
      )
      .map((owner) => owner.articleNo);
  }

  /** The articles with adapters for the frames, and connectors for the galleries. */
  private withAccessories(placed: ReadonlyMap<string, number>): ReadonlyMap<string, number> {
    const counts = new Map(placed);
    const add = (articleNo: string, count: number) =>
      articleNo && count > 0 && counts.set(articleNo, (counts.get(articleNo) ?? 0) + count);
    for (const article of this.drawer.articles) {
      const count = placed.get(article.articleNo) ?? 0;
      add(article.CBMapping, count);
      add(article.ConnectorMapping, count * article.ConnectorMultipler);
    }
    return counts;
  }
}

function countPlaced({ frames, clicks }: LayoutState): ReadonlyMap<string, number> {
  const counts = new Map(Object.entries(clicks));
  for (const { articleNo } of frames.flatMap((frame) => [frame, ...frame.inner])) {
    counts.set(articleNo, (counts.get(articleNo) ?? 0) + 1);
  }
  return counts;
}
