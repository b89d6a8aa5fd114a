/*
 * Shows a heading, a text and a link to the accomplishments, and adds the breadcrumb when the page
 * is created. The popup stands in the template without inputs, so nothing here tells it to open.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { BadgePopupAnimationComponent } from '#ui/badge-popup/badge-popup-animation.component';
import { PageLink } from '#ui/page-link';

/** The page with a link to the learner's badges. Its congratulation is there, but never shown. */
@Component({
  selector: 'app-badges-page',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'BADGES' | translate }}</h1>
        <p>{{ 'BADGES_TEXT' | translate }}</p>
      </div>
    </div>
    <a class="ant-btn ant-btn-primary" [appLink]="accomplishments">{{
      'ACCOMPLISHMENTS' | translate
    }}</a>
    <app-badgePopupAnimation />
  `,
  imports: [BadgePopupAnimationComponent, PageLink, TranslatePipe],
})
export class BadgesPage extends BaseComponent {
  protected readonly page = openPage('badgesmodule', { component: 'index' });
  /**
   * `_base` comes from the parent class, whose constructor has finished before this field is set.
   */
  protected readonly accomplishments = this._base._navigation.addressOf(['accomplishments']);

  constructor() {
    super();
    // Translated once, then passed both as the first argument and as the title.
    const title = injectSay()('BADGES');
    const trail = this._base._breadCrumbService;
    trail.add(title, '/badges', title, 'badges', 'breadCrumb_badges', true, true);
  }
}
