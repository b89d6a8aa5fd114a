import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A part of the rule's editor, which has one open at a time. */
@Component({
  selector: 'app-editor-section',
  template: `
    <details [open]="open()">
      <summary (click)="$event.preventDefault(); toggled.emit()">{{ title() | translate }}</summary>
      <ng-content />
    </details>
  `,
  styles: `
    @layer page {
      details {
        padding-block: var(--s3);
        border-top: 1px solid var(--line);
      }
      summary {
        font: var(--type-heading);
      }
    }
  `,
  imports: [TranslatePipe],
  host: { '[attr.title]': 'null' }, // no tooltip
})
export class EditorSection {
  readonly title = input.required<string>();
  readonly open = input.required<boolean>();
  readonly toggled = output();
}
