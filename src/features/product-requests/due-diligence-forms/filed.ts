/*
 * Stands in for a submitted form, announcing the result as a status and linking to the initiator's
 * list.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NavigationService } from '#core/navigation.service';
import { PageLink } from '#ui/page-link';

/** The message after a form was submitted, with a link to the list. */
@Component({
  selector: 'app-filed',
  template: `
    <div class="instead" role="status">
      <strong>{{ title() | translate }}</strong>
      <p>{{ text() | translate }}</p>
      <a class="ant-btn ant-btn-primary" [appLink]="list">{{ 'DILIGENCE_REQUESTS' | translate }}</a>
    </div>
  `,
  styles: '@layer page { a { margin-top: 12px; } }',
  imports: [PageLink, TranslatePipe],
  host: { '[attr.title]': 'null' },
})
export class Filed {
  /**
   * Written as a plain attribute, `title` also lands on the host element, where the bare text key
   * would show as a tooltip; the host binding to null takes it off.
   */
  readonly title = input.required<string>();
  readonly text = input.required<string>();

  protected readonly list = inject(NavigationService).addressOf(['initiator']);
}
