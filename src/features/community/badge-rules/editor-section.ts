import { Component, input, output, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** A section of the rule's form. Only one is open at a time. */
@Component({
  selector: 'app-editor-section',
  template: `
    <details [open]="open()">
      <summary (click)="$event.preventDefault(); toggled.emit()">{{ title() | translate }}</summary>
      <div class="inside"><ng-content /></div>
    </details>
  `,
  styles: `
    @layer page {
      app-editor-section {
        > details {
          padding-block: var(--s3);
          border-top: 1px solid var(--line);
          > summary {
            font: var(--type-heading);
          }
        }
        .inside,
        .inside > form,
        .inside > app-rule-badge,
        .inside > app-target-users,
        .inside section {
          display: grid;
          grid-template-columns: minmax(0, 1fr);
          gap: var(--s2);
        }
        .inside section {
          margin-top: var(--s2);
        }
        .ant-btn:not(table *) {
          justify-self: start;
        }
        .choices {
          align-items: center;
        }
        .late:empty {
          display: none;
        }
      }
    }
  `,
  imports: [TranslatePipe],
  encapsulation: ViewEncapsulation.None, // the content inside gets its distances here
  host: { '[attr.title]': 'null' }, // the title is shown within, not as a tooltip
})
export class EditorSection {
  readonly title = input.required<string>();
  readonly open = input.required<boolean>();
  readonly toggled = output();
}
