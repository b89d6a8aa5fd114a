import { Component, input } from '@angular/core';

const eye = 'M1 8q7-9 14 0-7 9-14 0zM10.5 8a2.5 2.5 0 1 1-5 0 2.5 2.5 0 1 1 5 0z';

/** Lines in a square of 16; those of the circles lie on a disc. */
const lines = {
  close: 'M3 3l10 10M13 3 3 13',
  eye,
  'eye-invisible': `${eye}M3 14 13 2`,
  'check-circle': 'm5 8.3 2.2 2.2L11 6',
  'close-circle': 'm5.5 5.5 5 5m0-5-5 5',
  'exclamation-circle': 'M8 4v5m0 2v1',
};
export type IconName = keyof typeof lines;

/** The few icons of the first page, which would load a tenth longer with `nz-icon`. */
@Component({
  selector: 'app-icon',
  template: `
    <svg viewBox="0 0 16 16">
      @if (name().endsWith('-circle')) {
        <circle cx="8" cy="8" r="7" />
      }
      <path [attr.d]="lines[name()]" />
    </svg>
  `,
  host: { class: 'anticon', 'aria-hidden': 'true' },
})
export class Icon {
  readonly name = input.required<IconName>();

  protected readonly lines = lines;
}
