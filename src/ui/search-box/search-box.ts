import { Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzInputModule } from 'ng-zorro-antd/input';

/** Narrows the list below it, and says to those who don't see that how much it has left. */
@Component({
  selector: 'app-search-box',
  template: `
    <input
      nz-input
      class="search_input"
      type="search"
      #words
      [attr.aria-label]="label()"
      [nzVariant]="variant()"
      [placeholder]="'SEARCHHERE' | translate"
      [value]="text()"
      (input)="text.set(words.value)"
      (keydown.enter)="$event.preventDefault()"
      (keydown.escape)="clear($event)"
    />
    <span class="unseen" role="status">
      @if (text().trim()) {
        {{ 'FOUND_COUNT' | translate: { count: count() } }}
      }
    </span>
  `,
  imports: [NzInputModule, TranslatePipe],
})
export class SearchBox {
  readonly label = input.required<string>();
  readonly count = input.required<number>();
  readonly variant = input<'outlined' | 'filled'>('outlined');
  readonly text = model('');

  /** Only with nothing left to clear does the key close what the list stands in. */
  protected clear(event: Event): void {
    if (this.text()) event.preventDefault();
    this.text.set('');
  }
}
