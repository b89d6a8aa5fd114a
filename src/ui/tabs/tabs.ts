import { booleanAttribute, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Progress } from '#data/courses/status';
import { Mark } from '../progress/progress';

export interface TabLook {
  readonly key: string;
  readonly text: string;
  /** Whether anything lies behind the tab yet. */
  readonly progress?: Progress;
  /** How many things lie behind the tab. */
  readonly count?: number;
}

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
        @if (tab.progress; as progress) {
          <app-mark [of]="progress" />
        }
        {{ asWritten() ? tab.text : (tab.text | translate) }}
        @if (tab.count !== undefined) {
          <span class="count">{{ tab.count }}</span>
        }
      </button>
    }
  `,
  imports: [Mark, TranslatePipe],
})
export class Tabs<Tab extends TabLook> {
  readonly tabs = input.required<readonly Tab[]>();
  /** Whether the tabs' texts show as they are, since they aren't text keys. */
  readonly asWritten = input(false, { transform: booleanAttribute });
  /** The key of the tab whose list shows. */
  readonly shown = input<string>();
  readonly chosen = output<Tab>();
}
