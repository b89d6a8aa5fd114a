/*
 * Draws a flag as a toggle button that keeps no state of its own: the parent passes the state in
 * and is told of each press.
 */
import { Component, input, output } from '@angular/core';
import { NzIconModule } from 'ng-zorro-antd/icon';

/** A button that flags a row, or removes the flag. */
@Component({
  selector: 'app-flag-button',
  template: `
    <button
      type="button"
      class="icon-button flag"
      [attr.aria-label]="label()"
      [attr.aria-pressed]="isFlagged()"
      (click)="pressed.emit()"
    >
      <nz-icon aria-hidden="true" nzType="flag" [nzTheme]="isFlagged() ? 'fill' : 'outline'" />
    </button>
  `,
  styles: `
    @layer page {
      .flag {
        height: 24px;
        font-size: 16px;
      }
      @media (max-width: 767px) {
        :host {
          display: grid;
          justify-content: end;
          margin-inline-start: auto;
        }
        .flag {
          display: grid;
          place-content: center end;
        }
      }
    }
  `,
  imports: [NzIconModule],
})
export class FlagButton {
  readonly label = input.required<string>();
  /**
   * A press doesn't change this. The icon and `aria-pressed` follow only when the parent passes a
   * new value.
   */
  readonly isFlagged = input.required<boolean>();
  readonly pressed = output();
}
