/*
 * Shows a heading, a text and a link whose address the navigation builds from the word rankers
 * when the page is created. The constructor then puts the page on the breadcrumb trail.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { PageLink } from '#ui/page-link';

/** The leaderboard's page, which has only a link to the rankings. */
@Component({
  selector: 'app-leaderboard-index',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'leaderboard' | translate }}</h1>
        <p>{{ 'LEADERBOARD_TEXT' | translate }}</p>
      </div>
    </div>
    <a class="ant-btn ant-btn-primary" [appLink]="rankers">{{ 'SHOW_RANKERS' | translate }}</a>
  `,
  imports: [PageLink, TranslatePipe],
})
export class LeaderboardComponent extends BaseComponent {
  protected readonly page = openPage('leaderboard');
  protected readonly rankers = this._base._navigation.addressOf(['rankers']);

  constructor() {
    // The fields above and the trail below use what the base class provides as _base, so it has to
    // be constructed first.
    super();
    const title = injectSay()('leaderboard');
    const trail = this._base._breadCrumbService;
    const icon = 'breadCrumb_leaderboards';
    trail.add(title, '/leaderboard', title, 'leaderboard', icon, true, true);
  }
}
