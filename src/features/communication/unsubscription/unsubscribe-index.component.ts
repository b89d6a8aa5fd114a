/*
 * Shows a heading and an empty state, and adds a trail entry that leads to the profile page when
 * it is constructed.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { EmptyState } from '#ui/empty-state/empty-state';

/** The page on which learners will be able to choose their mails. It says that they can't yet. */
@Component({
  selector: 'app-unsubscribe-index',
  template: `
    <div class="page-head">
      <h1>{{ 'UNSUBSCRIBE' | translate }}</h1>
    </div>
    <app-empty-state title="UNSUBSCRIBE_NOT_YET" text="UNSUBSCRIBE_NOT_YET_TEXT" />
  `,
  imports: [EmptyState, TranslatePipe],
})
export class UnsubscribeIndexComponent extends BaseComponent {
  protected readonly page = openPage('unsubscribe');

  constructor() {
    // Has to come first, because `this` can't be used in a derived class before super() has
    // returned.
    super();
    const profile = injectSay()('MYPROFILE');
    const trail = this._base._breadCrumbService;
    // The translated profile label is passed twice, once with each of the two paths.
    trail.add(profile, '/unsubscribe', profile, '/user/profile', 'breadCrumb_profile');
  }
}
