import { booleanAttribute, Component, computed, input, numberAttribute } from '@angular/core';
import type { Loaded } from '#core/load';
import { LoadFailed } from './load-failed';

/** Stands where something from the server will stand: while it loads, and when it can't be had. */
@Component({
  selector: 'app-waiting',
  template: `
    @if (of()?.error()) {
      <app-load-failed [text]="box() ? '' : undefined" [of]="of()" />
    } @else {
      <div class="bones" aria-busy="true">
        @for (line of bones(); track line) {
          <span class="bone" [class.short]="titled() && !line"></span>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  imports: [LoadFailed],
})
export class Waiting {
  /** What it waits for, which can be asked for again here; whoever shows failures elsewhere leaves it out. */
  readonly of = input<Pick<Loaded<unknown>, 'error' | 'reload'>>();
  /** How many lines will stand there. */
  readonly lines = input(2, { transform: numberAttribute });
  /** Whether the first line is a title. */
  readonly titled = input(false, { transform: booleanAttribute });
  /** Whether it is only a part of its page, where few words are enough. */
  readonly box = input(false, { transform: booleanAttribute });

  protected readonly bones = computed(() => [...Array(this.lines()).keys()]);
}
