/*
 * Runs the editing session for one drawer: the input data becomes a `Drawer`, and an earlier
 * layout is restored into a `DrawerLayout` held in the `layout` signal. That object is never
 * altered; an edit asks it for a new one, and `change` puts the result in the signal. What the
 * user can pick, where it may go, the hint and the product list are computed from `layout` and
 * `chosen`. An article is chosen or dragged first and then put, because `put` does nothing without
 * a choice. The session ends with `submit`, which emits the stored form, or with `leave`, which
 * asks before changes are lost.
 */
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { Device } from '#core/device/device';
import { Leaving } from '#core/leaving';
import { searched } from '#core/searched';
import { OpenDialog } from '#ui/dialog-frame/open-dialog';
import { inLines } from '../articles/article-columns';
import type { FlatDataRow } from '../data/bom-cal-helper';
import { CellGrid } from './cell-grid';
import {
  articleGroups,
  borderWidth,
  type DrawerArticle,
  drawerOf,
  innerCell,
} from './drawer-articles';
import { DrawerLayout, type Frame, type Step } from './drawer-layout';
import type { Place } from './free-place';
import { dividerPicture, type DrawerOutput, outputOf, stateOf } from './kept-layout';

/** The data of a drawer, with an earlier layout to continue. */
export interface DrawerInput extends Pick<DrawerOutput, 'containerData' | 'helperData'> {
  readonly modalData: {
    /** The rows for the chosen height, finish and length. */
    readonly data: readonly FlatDataRow[];
    /** In millimetres. */
    readonly InternalDrawerWidth: string;
  };
  readonly gridData: DrawerOutput['quantityData'];
  /** All rows of the calculator. */
  readonly completeData: readonly FlatDataRow[];
}

interface Message {
  readonly text: string;
  readonly articles?: string;
  /**
   * Separates a refusal or loss from a mere notice, such as an accessory that was added along with
   * a frame.
   */
  readonly isRefusal?: boolean;
}

/** Reasons why an article fits nowhere, the most helpful first. */
const obstacles = [
  ...['DRAWER_REARRANGE', 'DRAWER_DIVIDER_ON_ARTICLES', 'DRAWER_NO_SPACE'],
  ...['DRAWER_FRAME_TAKES_NONE', 'DRAWER_WRONG_DIVIDER'],
];
const discarding = { button: 'DRAWER_DISCARD_IT', isDanger: true };

/** The editor in which users place articles in a drawer, drawn to scale. */
@Component({
  selector: 'app-drawer-configurator',
  templateUrl: './drawer-configurator.component.html',
  styleUrl: './drawer-configurator.component.css',
  imports: [CellGrid, OpenDialog, TranslatePipe],
  host: {
    '(window:beforeunload)': '!isChanged() || $event.preventDefault()',
    '(window:resize)': 'fit()',
  },
})
export class DrawerConfiguratorComponent implements OnInit {
  private readonly destroyed = inject(DestroyRef);
  private readonly device = inject(Device);
  private readonly questions = inject(ConfirmDialogService);

  readonly inputData = input.required<DrawerInput>();
  readonly submitDataOutput = output<DrawerOutput>();
  readonly closed = output();

  private readonly outer = viewChild.required<ElementRef<HTMLElement>>('outer');
  /**
   * `read` asks for the DOM element, which holds even if `floor` marks a component in the
   * template.
   */
  private readonly floor = viewChild.required('floor', { read: ElementRef<HTMLElement> });
  private readonly deletion = viewChild<ElementRef<HTMLElement>>('deletion');

  private readonly drawer = computed(() => {
    const { completeData, modalData } = this.inputData();
    return drawerOf(modalData.data, completeData, modalData.InternalDrawerWidth);
  });
  /**
   * Writable, yet tied to its sources: new input data restores the layout afresh and replaces the
   * edits made so far. `restore` keeps only what the drawer knows and has room for, so the result
   * can hold less than the earlier layout.
   */
  protected readonly layout = linkedSignal(() =>
    new DrawerLayout(this.drawer()).restore(stateOf(this.earlier())),
  );
  private readonly earlier = computed((): DrawerOutput => {
    const { containerData, gridData, helperData } = this.inputData();
    return { containerData, quantityData: gridData, helperData };
  });
  /**
   * The layout as restored in `ngOnInit`, kept as the reference for `isChanged`.
   */
  private begun?: DrawerLayout;
  protected readonly chosen = signal<DrawerArticle | undefined>(undefined);
  protected readonly message = signal<Message | undefined>(undefined);
  /** The item whose menu is open, and the menu's place in the window. */
  protected readonly menu = signal<{ readonly id: number; readonly at: Place } | undefined>(
    undefined,
  );
  /**
   * For each frame, the reason why it can't take the chosen article, by its id; 0 is the drawer's
   * floor.
   */
  private readonly refusals = computed(() => {
    // A trial run of `place` for the floor and each frame, which costs nothing because a layout
    // never changes. New ids start at 1, so 0 matches no frame and `place` falls through to the
    // floor. Without a chosen article the map is empty, and so is `targets`.
    const [article, layout] = [this.chosen(), this.layout()];
    const ids = article ? [0, ...layout.frames.map(({ id }) => id)] : [];
    return new Map(
      ids.map((id) => [id, article && layout.place(article, undefined, id).refusal] as const),
    );
  });
  /** The frames that can take the chosen article. */
  protected readonly targets = computed(() =>
    [...this.refusals()].filter(([, refusal]) => refusal === undefined).map(([id]) => id),
  );
  /** The next step, or the reason why the chosen article can't be placed. */
  protected readonly hint = computed(() => {
    if (!this.chosen()) return 'DRAWER_CHOOSE_ARTICLE';
    if (this.targets().length > 0) return 'DRAWER_CHOOSE_PLACE';
    const reasons = [...this.refusals().values()];
    // Several places can refuse for different reasons, and the order of `obstacles` decides which
    // one is shown. If one frame answers DRAWER_FRAME_TAKES_NONE and another DRAWER_NO_SPACE, the
    // hint is DRAWER_NO_SPACE. Reasons outside the list, such as the floor's
    // DRAWER_ARTICLES_IN_FRAMES, aren't shown here.
    return obstacles.find((one) => reasons.includes(one)) ?? 'DRAWER_NO_SPACE';
  });
  protected readonly scale = signal(1);
  protected readonly wanted = signal('');

  /** The grid's columns: the floor between the drawer's sides. */
  protected readonly columns = computed(() => {
    // Half the border on each side makes the columns add up to width plus border, the same sum
    // that `proportion` uses. Both must change together, or the drawing is no longer to scale. The
    // `minmax(0, …)` keeps wide content from stretching the floor.
    const side = `${borderWidth / 2}fr`;
    return `${side} minmax(0, ${this.drawer().size.width}fr) ${side}`;
  });
  protected readonly proportion = computed(() => {
    const { length, width } = this.drawer().size;
    return (width + borderWidth) / length;
  });
  /**
   * Filters by number and description, then adds to each article what the current layout says
   * about it. The entries are copies, so they must be compared by `articleNo`, not by identity.
   * Groups without a match are dropped.
   */
  protected readonly groups = computed(() => {
    const isFound = searched(this.wanted());
    const found = this.drawer().articles.filter(({ articleNo, description }) =>
      isFound(`${articleNo} ${description}`),
    );
    return articleGroups
      .map(({ caption, types }) => ({
        caption,
        articles: found
          .filter(({ articleType }) => types.includes(articleType))
          .map((article) => ({
            ...article,
            lines: inLines(article.description),
            quantity: this.layout().quantity(article.articleNo),
            need: this.layout().needOf(article),
            isChosen: article.articleNo === this.chosen()?.articleNo,
            isCounted: ['CGR', 'CGS', 'LD'].includes(article.articleType),
            isInner: ['FA', 'CD'].includes(article.articleType),
          })),
      }))
      .filter(({ articles }) => articles.length > 0);
  });
  /**
   * Uses the same `outputOf` as `submit`, so the list shows the quantities that will be sent,
   * including adapters and connectors that were added automatically.
   */
  protected readonly products = computed(() =>
    outputOf(this.layout()).quantityData.map(({ articleNo, description, quantity }) => ({
      articleNo,
      quantity,
      lines: inLines(description),
    })),
  );

  constructor() {
    // `fit` measures an element, so it has to wait until the first render has put it in the DOM.
    afterNextRender(() => {
      this.fit();
    });
    // Runs again when the `deletion` element appears, so that the keyboard focus moves to it.
    // `closeMenu` hands the focus back to the floor.
    afterRenderEffect(() => this.deletion()?.nativeElement.focus());
    const reason = () => (this.isChanged() ? 'DRAWER_DISCARD' : '');
    this.destroyed.onDestroy(inject(Leaving).askWith(reason));
  }

  ngOnInit(): void {
    // Inputs are set by now, while reading a required input in the constructor would throw.
    this.begun = this.layout();
    if (this.device.isPhone) this.lockOrientation();
    // Compares the earlier quantities with the restored ones: if two of an article were stored and
    // one found room, its number is reported. CB and CGC are left out because their quantities
    // follow from the frames and galleries.
    const articles = this.earlier()
      .quantityData.filter(({ articleType }) => !['CB', 'CGC'].includes(articleType))
      .filter(({ articleNo, quantity }) => this.layout().quantity(articleNo) < quantity)
      .map(({ articleNo }) => articleNo);
    if (articles.length > 0) {
      this.message.set({ text: 'DRAWER_LEFT_OUT', articles: articles.join(', '), isRefusal: true });
    }
  }

  /** Chooses an article. A second click undoes that. */
  protected choose(article: DrawerArticle): void {
    const isChosen = this.chosen()?.articleNo === article.articleNo;
    this.chosen.set(isChosen ? undefined : article);
    this.message.set(undefined);
  }

  /** Places the chosen article on the floor or in a frame. */
  protected put(place?: Place, frame?: Frame): void {
    const article = this.chosen();
    if (article) this.take(this.layout().place(article, place, frame?.id));
  }

  /**
   * FA and CD articles lie in frames as items with ids, so taking one away means removing the item
   * with the highest id. The other types go through the layout's `count`, which only changes a
   * number.
   */
  protected count(article: DrawerArticle, by: 1 | -1): void {
    if (by < 0 && ['FA', 'CD'].includes(article.articleType)) {
      this.change(this.layout().removeLatest(article.articleNo));
    } else {
      this.take(this.layout().count(article, by));
    }
  }

  protected change(layout: DrawerLayout): void {
    this.layout.set(layout);
    this.message.set(undefined);
    const chosen = this.chosen();
    // An edit can take away what the chosen article depends on. If a divider is chosen and the
    // last frame it belongs to is deleted, `needOf` returns a need and the choice is dropped.
    if (chosen && layout.needOf(chosen)) this.chosen.set(undefined);
  }

  protected delete(id: number): void {
    this.closeMenu();
    this.change(this.layout().remove(id));
  }

  protected closeMenu(): void {
    this.menu.set(undefined);
    (this.floor().nativeElement as HTMLElement).focus();
  }

  protected async reset(): Promise<void> {
    if (!(await this.mayDiscard())) return;
    this.chosen.set(undefined);
    this.change(this.layout().reset());
  }

  /** Closes the editor without changes, after a question. */
  protected async leave(): Promise<void> {
    if (await this.mayDiscard()) this.closed.emit();
  }

  protected isChanged(): boolean {
    // Compares by identity. Each successful step makes a new object, so placing an article and
    // removing it again still counts as a change, while a refused step doesn't. The host's
    // `beforeunload` listener uses `||` because Angular treats a listener's `false` as a call to
    // `preventDefault`; an unchanged layout must therefore yield `true`.
    return this.layout() !== this.begun;
  }

  private async mayDiscard(): Promise<boolean> {
    return !this.isChanged() || this.questions.confirm('DRAWER_DISCARD', discarding);
  }

  protected submit(): void {
    this.submitDataOutput.emit(outputOf(this.layout()));
  }

  /**
   * Looks at frames only; the id of an article inside a frame gives undefined.
   */
  protected frameOf(id: number): Frame | undefined {
    return this.layout().frames.find((frame) => frame.id === id);
  }

  protected cellOf({ articleNo }: Frame) {
    const article = this.layout().article(articleNo);
    return article ? innerCell(this.drawer(), article) : this.drawer().cell;
  }

  protected pictureOf(articleNo: string): string {
    const { articleType, imagePath = '' } = this.layout().article(articleNo) ?? {};
    return articleType === 'CD' ? dividerPicture : imagePath;
  }

  /** Starts to drag an article, with a picture as large as it will be in the drawer. */
  protected startDrag(event: DragEvent, article: DrawerArticle): void {
    this.chosen.set(article);
    this.message.set(undefined);
    const { dataTransfer, target } = event;
    const picture = (target as Element).querySelector('.sample')?.cloneNode(true);
    // Set before the early return, so the drag carries the article number even when no picture can
    // be made, for example for an article without a size.
    dataTransfer?.setData('text/plain', article.articleNo);
    if (!dataTransfer || !(picture instanceof HTMLElement) || !article.size) return;
    const { height, width } = (this.floor().nativeElement as HTMLElement).getBoundingClientRect();
    const { size } = this.drawer();
    // Converts millimetres to pixels by the floor's measured size, which already includes any
    // scaling. On a floor 400 pixels wide for 500 mm, an article of 250 mm gets a picture 200
    // pixels wide.
    const held = (height * article.size.length) / size.length;
    picture.classList.add('held');
    picture.style.width = `${(width * article.size.width) / size.width}px`;
    picture.style.height = `${held}px`;
    // The dialog itself is never scaled.
    this.outer().nativeElement.closest('dialog')?.append(picture);
    // The pointer holds the picture at the middle of its left edge.
    dataTransfer.setDragImage(picture, 0, held / 2);
    setTimeout(() => {
      picture.remove(); // the browser has copied the picture by then
    });
  }

  /** Scales the drawer down so that it fits the window. */
  protected fit(): void {
    const { offsetHeight, offsetWidth } = this.outer().nativeElement;
    // The tighter direction decides: content of 1200 by 900 in a window of 900 by 900 gives 0.75.
    // Larger windows give 1, so nothing is enlarged. The offset sizes ignore transforms, so an
    // earlier scale doesn't distort the next measurement.
    const share = Math.min(innerWidth / offsetWidth, innerHeight / offsetHeight);
    this.scale.set(share < 1 ? share : 1);
  }

  private take(step: Step): void {
    if (step.refusal === undefined) {
      // `change` clears the message, so the notice has to be set after it.
      this.change(step.layout);
      this.chosen.set(undefined);
      if (step.notice) this.message.set({ text: step.notice });
      return;
    }
    this.message.set({ text: step.refusal, isRefusal: true });
    // Lack of room ends the choice. After other refusals the article stays chosen, so the user can
    // try another frame.
    const hadNoSpace = ['DRAWER_NO_SPACE', 'DRAWER_REARRANGE'].includes(step.refusal);
    if (hadNoSpace) this.chosen.set(undefined);
  }

  private lockOrientation(): void {
    // A failed lock is ignored, as many browsers don't allow it, and the editor works without it.
    const turn = (to: 'landscape' | null) => this.device.lockOrientation(to).catch(() => undefined);
    const locked = turn('landscape');
    // Waits for the first call to settle, so that a late landscape lock can't take hold after the
    // release.
    this.destroyed.onDestroy(() => void locked.then(() => turn(null)));
  }
}
