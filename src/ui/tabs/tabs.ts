import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** Chooses one of several lists that share a place. */
@Component({
  selector: 'app-tabs',
  host: { class: 'tabs' },
  template: `
    @for (tab of tabs(); track tab.key) {
      <button
        type="button"
        [class.active]="tab.key === shown()"
        [attr.aria-pressed]="tab.key === shown()"
        (click)="chosen.emit(tab)"
      >
        {{ tab.text | translate }}
      </button>
    }
  `,
  imports: [TranslatePipe],
})
export class Tabs<Tab extends { readonly key: string; readonly text: string }> {
  readonly tabs = input.required<readonly Tab[]>();
  /** The key of the one that shows. */
  readonly shown = input<string>();
  readonly chosen = output<Tab>();
}
