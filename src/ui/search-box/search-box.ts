import { booleanAttribute, Component, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/** Narrows the list below it, and says to those who don't see that how much it has left. */
@Component({
  selector: 'app-search-box',
  template: `
    <input
      class="ant-input search_input"
      type="search"
      #words
      [attr.aria-label]="label()"
      [class.ant-input-filled]="variant() === 'filled'"
      [placeholder]="'SEARCHHERE' | translate"
      [value]="text()"
      (input)="text.set(words.value)"
      (keydown.enter)="$event.preventDefault()"
      (keydown.escape)="clear($event)"
    />
    @if (hasButton()) {
      <button
        type="button"
        class="icon-button"
        [attr.aria-label]="'SEARCH' | translate"
        (click)="text.set(words.value); words.focus()"
      >
        <nz-icon aria-hidden="true" nzType="search" />
      </button>
    }
    <span class="unseen" role="status">
      @if (text().trim()) {
        {{ 'FOUND_COUNT' | translate: { count: count() } }}
      }
    </span>
  `,
  styles: `
    @layer page {
      :host:has(.icon-button) {
        position: relative;
        input {
          padding-inline-end: 40px;
        }
        .icon-button {
          position: absolute;
          inset-block: 0;
          inset-inline-end: 0;
          height: 100%;
        }
      }
    }
  `,
  imports: [NzIconModule, TranslatePipe],
})
export class SearchBox {
  readonly label = input.required<string>();
  readonly count = input.required<number>();
  readonly variant = input<'outlined' | 'filled'>('outlined');
  /** Whether an icon at its end searches too, and leads back into the field. */
  readonly hasButton = input(false, { transform: booleanAttribute });
  readonly text = model('');

  /**
   * Escape empties the search first; pressed again it closes the list of choices around it, or the
   * dialog. Safari's search fields would keep the key to themselves.
   */
  protected clear(event: Event): void {
    const list = (event.target as Element).closest<HTMLElement>('[popover]');
    if (this.text() || list) event.preventDefault();
    if (this.text()) this.text.set('');
    else list?.hidePopover();
  }
}
