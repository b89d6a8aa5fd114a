import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { Directionality } from '@angular/cdk/bidi';
import { TranslatePipe } from '@ngx-translate/core';
import { chartColours } from './chart-colours';
import type { ChartFigures, ChartKind } from './chart-figures';
import type { ChartLook } from './draw-chart';

/** Figures as a picture, and as a table for whoever wants to read them. */
@Component({
  selector: 'app-chart',
  template: `
    <div class="drawing"><canvas #canvas role="img" [attr.aria-label]="title()"></canvas></div>
    @if (hasTable()) {
      <details>
        <summary>{{ 'CHART_FIGURES' | translate }}</summary>
        <table>
          <thead>
            <tr>
              <td></td>
              @for (one of figures().series; track $index) {
                <th scope="col">{{ one.name }}</th>
              }
            </tr>
          </thead>
          <tbody>
            @for (label of figures().labels; track $index; let at = $index) {
              <tr>
                <th scope="row">{{ label }}</th>
                @for (one of figures().series; track $index) {
                  <td>{{ one.values[at] }}</td>
                }
              </tr>
            }
          </tbody>
        </table>
      </details>
    }
  `,
  styleUrl: './app-chart.css',
  encapsulation: ViewEncapsulation.None,
  imports: [TranslatePipe],
})
export class AppChart {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly direction = inject(Directionality).valueSignal;

  /** Names the chart to those who can't see it, and stands above its saved picture. */
  readonly title = input.required<string>();
  readonly figures = input.required<ChartFigures>();
  readonly kind = input<ChartKind>('bar');
  /** For countries with a figure, and for those without; a map has the tenant's unless given. */
  readonly mapColours = input<readonly [string, string]>();
  /** Off where the page shows the same figures in a table of its own. */
  readonly hasTable = input(true);

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private readonly look = computed(() => ({
    kind: this.kind(),
    mapColours: this.mapColours(),
    isRightToLeft: this.direction() === 'rtl',
  }));

  constructor() {
    /** A canvas takes the next chart only when the last one has gone. */
    let free: Promise<unknown> = Promise.resolve();
    afterRenderEffect((end) => {
      const canvas = this.canvas().nativeElement;
      const [figures, look] = [this.figures(), this.look()];
      let isOver = false;
      const drawn = free
        .then(() => (isOver ? undefined : this.draw(canvas, figures, look)))
        .catch(() => undefined); // without its code, as offline, the figures remain as a table
      end(() => {
        isOver = true;
        free = drawn.then((chart) => chart?.destroy());
      });
    });
  }

  /** The chart in a size of its own, whatever screen shows it. */
  async picture(width: number, height: number): Promise<HTMLCanvasElement> {
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const look = { ...this.look(), title: this.title() };
    const chart = await this.draw(canvas, this.figures(), look);
    const { width: wide, height: high } = canvas;
    const picture = Object.assign(document.createElement('canvas'), { width: wide, height: high });
    picture.getContext('2d')?.drawImage(canvas, 0, 0);
    chart?.destroy(); // empties its canvas
    return picture;
  }

  private async draw(
    canvas: HTMLCanvasElement,
    figures: ChartFigures,
    look: Omit<ChartLook, 'colours'>,
  ) {
    const { drawChart } = await import('./draw-chart');
    if (!canvas.getContext('2d')) return undefined;
    return drawChart(canvas, figures, { ...look, colours: chartColours(this.host) });
  }
}
