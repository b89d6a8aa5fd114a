import { Component } from '@angular/core';
import { openPage } from '#core/open-page';
import { EmptyState } from '#ui/empty-state/empty-state';

/** Where learners will choose their mails one day. Until then it says that they can't. */
@Component({
  selector: 'app-unsubscribe-index',
  template: `<app-empty-state title="UNSUBSCRIBE_NOT_YET" text="UNSUBSCRIBE_NOT_YET_TEXT" />`,
  imports: [EmptyState],
})
export class UnsubscribeIndexComponent {
  protected readonly page = openPage('unsubscribe');
}
