/*
 * Shows a puzzle as a table of letters with a canvas for the lines of found words. Clicks and keys
 * are turned into a position, which goes out through `picked`; the parent passes it to the puzzle,
 * whose signals then bring new marks and lines back. Focus follows one active cell, taken from
 * `rows()`, and the template finds it by identity, so positions from elsewhere must first be
 * looked up there. Lines are drawn after rendering, each of them once.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Position } from './direction';
import { LineAnimation } from './line-animation';
import type { FoundLine, Puzzle } from './puzzle';

/** The size of a cell in the drawing, which is stretched over the board. */
const unit = 24;
/**
 * Column and row steps for each key. The infinite ones rely on `show`, which limits the result to
 * the board: Home in column 3 gives -Infinity and so column 0.
 */
const steps: Readonly<Record<string, readonly [x: number, y: number]>> = {
  ArrowLeft: [-1, 0],
  ArrowRight: [1, 0],
  ArrowUp: [0, -1],
  ArrowDown: [0, 1],
  Home: [-Infinity, 0],
  End: [Infinity, 0],
};

/**
 * The board with a puzzle's letters. Tab stops at only one of them, since there may be thousands.
 */
@Component({
  selector: 'app-letter-board',
  template: `
    <canvas #canvas aria-hidden="true" [height]="height() * unit" [width]="width() * unit"></canvas>
    <table #table role="grid" [attr.aria-label]="'WORDS_GRID' | translate">
      <tbody>
        @for (row of rows(); track $index) {
          <tr>
            @for (cell of row; track $index) {
              <td
                [attr.aria-selected]="marks().get(cell.position) === 'picked'"
                [class]="marks().get(cell.position)"
                [tabIndex]="cell.position === active() ? 0 : -1"
              >
                {{ cell.letter }}
              </td>
            }
          </tr>
        }
      </tbody>
    </table>
  `,
  styleUrl: './letter-board.css',
  imports: [TranslatePipe],
  host: { dir: 'ltr', '(click)': 'point($event)', '(keydown)': 'press($event)' },
})
export class LetterBoard {
  readonly puzzle = input.required<Puzzle>();
  readonly picked = output<Position>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly table = viewChild.required<ElementRef<HTMLTableElement>>('table');
  protected readonly unit = unit;
  protected readonly width = computed(() => this.puzzle().search.width);
  protected readonly height = computed(() => this.puzzle().search.height);
  protected readonly marks = computed(() => this.puzzle().marks());
  /**
   * A computed gives out the same Position objects until something it reads changes. The Tab stop
   * needs this, since the template compares the objects and not their coordinates.
   */
  protected readonly rows = computed(() => {
    const { search } = this.puzzle();
    return Array.from({ length: search.height }, (_, y) =>
      Array.from({ length: search.width }, (_, x) => ({
        letter: search.letter(x, y),
        position: new Position(x, y),
      })),
    );
  });
  /**
   * Holds an object out of `rows()`, not merely an equal one. While it is undefined, the first
   * cell is active.
   */
  private readonly chosen = signal<Position | undefined>(undefined);
  /** The cell at which Tab stops. */
  protected readonly active = computed(() => this.chosen() ?? this.rows()[0]?.[0]?.position);
  /**
   * How many of the puzzle's lines are already on the canvas, so that a new line doesn't start the
   * animations of older ones again.
   */
  private drawn = 0;

  constructor() {
    // Waits for rendering because a canvas loses its drawing when its width or height is set. It
    // runs again whenever a line is added.
    afterRenderEffect(() => {
      const lines = this.puzzle().lines();
      for (const line of lines.slice(this.drawn)) this.draw(line);
      this.drawn = lines.length;
    });
  }

  /** Scrolls to a cell, and makes Tab stop there. */
  lead(position: Position): void {
    // The given position may be an equal object from the solver, so it is exchanged for the
    // board's own. The focus stays where it is, unlike in `show`.
    this.chosen.set(this.rows()[position.y]?.[position.x]?.position);
    this.cellAt(position.x, position.y)?.scrollIntoView({ block: 'nearest', inline: 'nearest' });
  }

  protected point({ target }: Event): void {
    const position = this.positionOf(target as Element);
    if (!position) return;
    this.show(position.x, position.y);
    this.picked.emit(position);
  }

  protected press(event: KeyboardEvent): void {
    const position = this.positionOf(event.target as Element);
    const step = steps[event.key];
    // Keys held with Ctrl, Meta or Alt are left to the browser.
    if (!position || event.ctrlKey || event.metaKey || event.altKey) return;
    if (step) this.show(position.x + step[0], position.y + step[1]);
    else if (event.key === 'Enter' || event.key === ' ') this.picked.emit(position);
    else return;
    // Keeps arrows, Home, End and Space from also scrolling the page. Other keys have returned by
    // now, so Tab still works.
    event.preventDefault();
  }

  /** Moves the focus to a cell, or to the nearest one on the board. */
  private show(x: number, y: number): void {
    // With 14 columns, End gives Infinity and so column 13, while ArrowLeft in column 0 gives -1
    // and so column 0 again.
    const column = Math.min(Math.max(x, 0), this.width() - 1);
    const row = Math.min(Math.max(y, 0), this.height() - 1);
    this.chosen.set(this.rows()[row]?.[column]?.position);
    // Focus works before the next rendering, because a cell with a tabIndex of -1 can still be
    // focused by script.
    this.cellAt(column, row)?.focus();
  }

  private cellAt(column: number, row: number): HTMLElement | undefined {
    return this.table().nativeElement.rows[row]?.cells[column];
  }

  private positionOf(element: Element): Position | undefined {
    // Row and cell indexes are grid coordinates only as long as the table has no header row or
    // header column. A target outside the cells gives undefined, and the callers then do nothing.
    const cell = element.closest('td');
    const row = cell?.closest('tr');
    return cell && row ? this.rows()[row.rowIndex]?.[cell.cellIndex]?.position : undefined;
  }

  /** Draws a broad line behind the letters of a found word. */
  private draw({ from, to }: FoundLine): void {
    const canvas = this.canvas().nativeElement;
    const context = canvas.getContext('2d');
    if (!context) return;
    // The centre of a cell in canvas units: column 2, row 0 gives 60 and 12.
    const middle = ({ x, y }: Position) => ({ x: (x + 0.5) * unit, y: (y + 0.5) * unit });
    const { color } = getComputedStyle(canvas);
    Object.assign(context, { lineCap: 'round', lineWidth: unit * 0.8, strokeStyle: color });
    // A duration of 0 draws the whole line in one frame; undefined selects the default of
    // LineAnimation.
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    new LineAnimation(context, middle(from), middle(to), isCalm ? 0 : undefined).begin();
  }
}
