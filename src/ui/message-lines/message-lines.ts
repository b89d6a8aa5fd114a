import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  input,
  output,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '../icon/icon';
import { rowsInView } from '../lists/rows-in-view';

/** What became of one thing of many. */
export interface MessageLine {
  readonly text: string;
  readonly isRefusal?: boolean;
  /** A part of the text that stands out. */
  readonly strong?: string | undefined;
}

/** Ten thousand users bring ten thousand lines: only those that people see are drawn. */
@Component({
  selector: 'app-lines',
  template: `
    <ul #list>
      @for (one of view.drawn(); track one.at) {
        @let line = one.row.line;
        <li
          [attr.data-at]="one.at"
          [style.margin-top.px]="one.room"
          [style.margin-bottom.px]="$last ? view.roomBelow() : null"
        >
          @for (part of partsOf(line.text | translate, line.strong); track $index) {
            @if (part === line.strong) {
              <strong>{{ part }}</strong>
            } @else {
              <span>{{ part }}</span>
            }
          }
        </li>
      }
    </ul>
  `,
  imports: [TranslatePipe],
})
class Lines {
  readonly of = input.required<readonly MessageLine[]>();

  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  /** Several lines may say the same. */
  private readonly rows = computed(() => this.of().map((line, at) => ({ line, at })));
  protected readonly view = rowsInView(this.rows, ({ at }) => at, this.list);

  protected partsOf(text: string, strong = ''): string[] {
    const at = strong ? text.indexOf(strong) : -1;
    if (at < 0) return [text];
    return [text.slice(0, at), strong, text.slice(at + strong.length)].filter(Boolean);
  }
}

let all = 0;

/** What became of many things at once: refusals first, then successes. The focus goes there once. */
@Component({
  selector: 'app-message-lines',
  template: `
    @if (lines().length) {
      <section
        #news
        tabindex="-1"
        [attr.aria-describedby]="id + '-0 ' + id + '-1'"
        [attr.aria-label]="'RESULTS' | translate"
      >
        @for (list of lists(); track list.style) {
          <div class="ant-alert" [class]="list.style">
            <app-icon class="ant-alert-icon" [name]="list.icon" />
            <div class="ant-alert-content" tabindex="0">
              @if (hasCounts() && list.lines.length > 1) {
                <strong [id]="id + '-' + $index">
                  {{ list.title | translate: { count: list.lines.length } }}
                </strong>
                <app-lines [of]="list.lines" />
              } @else {
                <app-lines [id]="id + '-' + $index" [of]="list.lines" />
              }
            </div>
            <button
              type="button"
              class="ant-alert-close-icon"
              [attr.aria-label]="'CLOSE' | translate"
              (click)="closed.emit(list.others)"
            >
              <app-icon name="close" />
            </button>
          </div>
        }
      </section>
    }
  `,
  styleUrl: './message-lines.css',
  imports: [Icon, Lines, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class MessageLines {
  readonly lines = input.required<readonly MessageLine[]>();
  /** Whether many lines are counted; what a form still lacks isn't. */
  readonly hasCounts = input(true);
  /** The lines that stay when one of the lists was closed. */
  readonly closed = output<readonly MessageLine[]>();

  /** What the focus has read out: how many there are, or the lines themselves. */
  protected readonly id = `results-${all++}`;
  private readonly news = viewChild<ElementRef<HTMLElement>>('news');
  protected readonly lists = computed(() => {
    const refusals = this.lines().filter(({ isRefusal }) => isRefusal);
    const successes = this.lines().filter(({ isRefusal }) => !isRefusal);
    const bad = { style: 'ant-alert-error', icon: 'close-circle', title: 'REFUSED_COUNT' } as const;
    const good = { style: 'ant-alert-success', icon: 'check-circle', title: 'DONE_COUNT' } as const;
    return [
      { ...bad, lines: refusals, others: successes },
      { ...good, lines: successes, others: refusals },
    ].filter(({ lines }) => lines.length);
  });

  constructor() {
    afterRenderEffect(() => this.news()?.nativeElement.focus());
  }
}
