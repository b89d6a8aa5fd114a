import { booleanAttribute, Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Five stars to give, each a button: arrow keys would give one star on the way to four. */
@Component({
  selector: 'app-rating-stars',
  template: `
    @for (star of [1, 2, 3, 4, 5]; track star) {
      <button
        type="button"
        [attr.aria-disabled]="isFixed()"
        [attr.aria-label]="star + ' ' + ((star === 1 ? 'STAR' : 'STARS') | translate)"
        [attr.aria-pressed]="star === given()"
        [class.given]="star <= given()"
        (click)="isFixed() || gave.emit(star)"
      >
        <svg viewBox="0 0 16 16" aria-hidden="true">
          <path d="m8 1 2.1 4.5 4.9.6-3.6 3.4.9 4.9L8 12l-4.3 2.4.9-4.9L1 6.1l4.9-.6z" />
        </svg>
      </button>
    }
  `,
  imports: [TranslatePipe],
  host: { role: 'group' },
})
export class RatingStars {
  /** How many stars were given; 0 for none. */
  readonly given = input.required<number>();
  /** Whether somebody who has given stars can change them. */
  readonly changeable = input(false, { transform: booleanAttribute });
  readonly gave = output<number>();

  protected readonly isFixed = computed(() => this.given() > 0 && !this.changeable());
}
