/*
 * Shows one of several pages of videos, whose title, empty text and button come from the route's
 * data, so one component serves them all. The button navigates to the next page, which renders in
 * the nested outlet while this one stays alive and hides its own content. The breadcrumb is
 * therefore written twice over: at construction, and again whenever this page is back on top.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { followTop, onReturn } from '#core/on-top';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { EmptyState } from '#ui/empty-state/empty-state';

/** The differences between the pages of videos. */
export interface VideoPage {
  readonly title: string;
  readonly empty: string;
  /** The text on the button that opens the next page. */
  readonly button?: string;
  readonly next?: readonly string[];
}

/** A page with topics, courses or details of videos. It stays alive behind the next one. */
@Component({
  selector: 'app-videos',
  template: `
    @if (isOnTop()) {
      <div class="page-head">
        <h1>{{ video.title | translate }}</h1>
      </div>
      <app-empty-state
        text="VIDEOS_LATER"
        [title]="video.empty"
        [button]="video.button ?? ''"
        (act)="goOn()"
      />
    }
    <router-outlet />
  `,
  imports: [EmptyState, RouterOutlet, TranslatePipe],
})
export class VideosComponent extends BaseComponent {
  private readonly route = inject(ActivatedRoute);
  private readonly say = injectSay();

  protected readonly page = openPage('videos');
  protected readonly isOnTop = followTop();
  protected readonly video = this.route.snapshot.data['video'] as VideoPage;

  constructor() {
    super();
    this.leaveTrail();
    // The constructor doesn't run again when the user comes back, since the component was never
    // destroyed. Without this, the trail would stay as the next page left it.
    onReturn(this.isOnTop, () => this.leaveTrail());
  }

  protected goOn(): void {
    // A page without a next one ignores the button.
    if (this.video.next) void this._base._navigation.navigate(this.video.next);
  }

  private leaveTrail(): void {
    const title = this.say('VIDEOS');
    // Only the route whose own path is 'videos' passes true for both flags.
    const isFirst = this.route.snapshot.routeConfig?.path === 'videos';
    const trail = this._base._breadCrumbService;
    trail.add(title, '/videos', title, 'videos', 'breadCrumb_videos', isFirst, isFirst);
  }
}
