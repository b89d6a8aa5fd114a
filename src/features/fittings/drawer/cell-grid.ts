import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  ElementRef,
  inject,
  input,
  output,
  signal,
  TemplateRef,
} from '@angular/core';
import type { Item } from './drawer-layout';
import type { Place, Size } from './free-place';
import { LongPressDirective } from './long-press.directive';

const arrows: Readonly<Record<string, Place>> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
};
/** Pixels by which the pointer may move in a click, since hands aren't steady. */
const slack = 4;

interface Drag {
  readonly id: number;
  readonly from: Place;
  /** How far it was moved, in pixels of the screen, however the grid is scaled. */
  readonly by: Place;
}

/** A box from above, drawn to scale, with items in its cells. */
@Component({
  selector: 'app-cell-grid',
  template: `
    @for (item of items(); track item.id) {
      @let isDragged = drag()?.id === item.id;
      <div
        class="item"
        role="group"
        tabindex="0"
        long-press
        [class.dragged]="isDragged"
        [attr.aria-label]="item.articleNo"
        [style.left.%]="(item.x / size().width) * 100"
        [style.top.%]="(item.y / size().length) * 100"
        [style.width.%]="(item.width / size().width) * 100"
        [style.height.%]="(item.length / size().length) * 100"
        [style.translate]="isDragged ? shift() : null"
        (contextmenu)="ask($event, item.id)"
        (onLongPress)="askByTouch($event, item.id)"
        (keydown)="act($event, item.id)"
      >
        <ng-container
          [ngTemplateOutlet]="content()"
          [ngTemplateOutletContext]="{ $implicit: item }"
        />
        <span
          class="grip"
          [class.whole]="isWholeGrip()"
          (pointerdown)="take($event, item.id)"
          (pointermove)="pull($event)"
          (pointerup)="letGo($event, item)"
          (pointercancel)="drag.set(undefined)"
        ></span>
      </div>
    }
  `,
  styleUrl: './cell-grid.css',
  imports: [LongPressDirective, NgTemplateOutlet],
  host: {
    dir: 'ltr',
    '(click)': 'point($event)',
    '(dragover)': '!takesDrops() || $event.preventDefault()',
    '(drop)': '!takesDrops() || drop($event)',
  },
})
export class CellGrid {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly size = input.required<Size>();
  readonly cell = input.required<Size>();
  readonly items = input.required<readonly Item[]>();
  /** Whether an item can be dragged anywhere, or only by its handle. */
  readonly isWholeGrip = input(false);
  readonly takesDrops = input(true);
  /**
   * The size of an item that is dragged here from outside. The pointer holds the middle of its left
   * side.
   */
  readonly held = input<Size>();

  /** Called when a place was clicked, or an outside item was dropped there. */
  readonly pointed = output<Place>();
  readonly moved = output<{ readonly id: number; readonly to: Place }>();
  readonly stepped = output<{ readonly id: number; readonly direction: Place }>();
  /** Called when Enter was pressed on an item. */
  readonly entered = output<number>();
  /** Called when the menu of an item should open, at this place of the window. */
  readonly asked = output<{ readonly id: number; readonly at: Place }>();

  protected readonly content = contentChild.required(TemplateRef);
  protected readonly drag = signal<Drag | undefined>(undefined);
  protected readonly shift = computed(() => {
    const { x, y } = this.inMillimetres(this.drag()?.by ?? { x: 0, y: 0 });
    const scale = this.host.offsetWidth / this.size().width;
    return `${x * scale}px ${y * scale}px`;
  });

  protected point(event: MouseEvent): void {
    event.stopPropagation();
    const isDragEnd = (event.target as Element).matches('.grip');
    if (!isDragEnd) this.pointed.emit(this.cellAt(this.placeOf(event), Math.floor));
  }

  protected drop(event: DragEvent): void {
    event.preventDefault();
    event.stopPropagation();
    const { x, y } = this.placeOf(event);
    const corner = { x, y: y - (this.held()?.length ?? 0) / 2 };
    this.pointed.emit(this.cellAt(corner, Math.round));
  }

  protected take(event: PointerEvent, id: number): void {
    if (event.button !== 0) return;
    event.stopPropagation();
    (event.target as Element).setPointerCapture(event.pointerId);
    const from = { x: event.clientX, y: event.clientY };
    this.drag.set({ id, from, by: { x: 0, y: 0 } });
  }

  protected pull({ clientX, clientY }: PointerEvent): void {
    this.drag.update(
      (drag) => drag && { ...drag, by: { x: clientX - drag.from.x, y: clientY - drag.from.y } },
    );
  }

  protected letGo(event: PointerEvent, item: Item): void {
    this.pull(event);
    const isMove = this.isMoving();
    const by = this.inMillimetres(this.drag()?.by ?? { x: 0, y: 0 });
    this.drag.set(undefined);
    const to = this.cellAt({ x: item.x + by.x, y: item.y + by.y }, Math.round);
    if (isMove) this.moved.emit({ id: item.id, to });
  }

  protected ask(event: MouseEvent, id: number): void {
    event.preventDefault();
    event.stopPropagation();
    this.drag.set(undefined);
    this.asked.emit({ id, at: { x: event.clientX, y: event.clientY } });
  }

  /** Opens the menu of an item that is held by a finger. An item within it opens its own. */
  protected askByTouch({ target }: Event, id: number): void {
    const own = (target as Element).closest('.item');
    if (own?.parentElement !== this.host || this.isMoving()) return;
    this.askBeside(own, id);
  }

  protected act(event: KeyboardEvent, id: number): void {
    const direction = arrows[event.key];
    if (direction) this.stepped.emit({ id, direction });
    else if (event.key === 'Delete') this.askBeside(event.currentTarget as Element, id);
    else if (event.key === 'Enter') this.entered.emit(id);
    else return;
    event.preventDefault();
    event.stopPropagation();
  }

  private askBeside(item: Element, id: number): void {
    const { left, top } = item.getBoundingClientRect();
    this.drag.set(undefined);
    this.asked.emit({ id, at: { x: left, y: top } });
  }

  private isMoving(): boolean {
    const { x, y } = this.drag()?.by ?? { x: 0, y: 0 };
    return Math.hypot(x, y) > slack;
  }

  private placeOf({ clientX, clientY }: MouseEvent): Place {
    const { left, top } = this.host.getBoundingClientRect();
    return this.inMillimetres({ x: clientX - left, y: clientY - top });
  }

  /** A place in millimetres. It depends on the scale in which the box is drawn. */
  private inMillimetres({ x, y }: Place): Place {
    const { height, width } = this.host.getBoundingClientRect();
    const size = this.size();
    return { x: (x / (width || 1)) * size.width, y: (y / (height || 1)) * size.length };
  }

  private cellAt({ x, y }: Place, round: (value: number) => number): Place {
    const { length, width } = this.cell();
    return { x: round(x / width) * width, y: round(y / length) * length };
  }
}
