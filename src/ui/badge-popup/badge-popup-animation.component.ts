/*
 * Asks the server for the learner's badges, lays a congratulation over the page with confetti on
 * its canvas, and after five seconds hides it and tells the server that it was seen. A click or
 * Escape hides the overlay earlier without stopping that report. If the badges can't be had,
 * nothing shows and nothing is reported as seen, but the page can scroll again.
 */
import { Component, inject, signal, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { Helpers } from '#core/helpers';
import { BadgeAnimationService } from '#data/community/badge-animation.service';
import type { BadgeRow } from '#protocol/home/accomplishments';
import { enAppSession } from '#protocol/session-keys';
import { prepareConfetti } from './confetti-surface';

/** Congratulates the learner on a badge, over the whole page. */
@Component({
  selector: 'app-badgePopupAnimation',
  template: `
    <div role="status">
      <div class="badges_body" [hidden]="!isShown()">
        <div class="BadgeBounceIn">
          <p>{{ 'CONGRATULATIONS' | translate }}</p>
          <span>
            <img
              class="rays"
              alt=""
              loading="lazy"
              src="assets/app/media/img/light_animation.gif"
            />
            <img alt="" loading="lazy" src="assets/app/media/img/badge.svg" />
          </span>
          <strong>{{ 'EXPLORER' | translate }}</strong>
        </div>
        <canvas id="drawing_canvas" aria-hidden="true"></canvas>
      </div>
    </div>
  `,
  styleUrl: './badge-popup-animation.component.css',
  encapsulation: ViewEncapsulation.None,
  imports: [TranslatePipe],
  host: { '(click)': 'hide()', '(document:keydown.escape)': 'hide()' },
})
export class BadgePopupAnimationComponent extends BaseComponent {
  private readonly service = inject(BadgeAnimationService);
  protected readonly isShown = signal(false);
  /**
   * The first badge of the latest answer, undefined if it held none. The overlay shows in either
   * case.
   */
  badgeData?: BadgeRow | undefined;

  async showBadgeAnimation(): Promise<void> {
    try {
      [this.badgeData] = (await ask(this.service.getBadges(this.domainID()))) ?? [];
    } catch (error) {
      // The class sits on the body, outside this template, so it would outlast the popup if it
      // stayed here.
      document.body.classList.remove('remove_scroll');
      this.report(error, 'showBadgeAnimation');
      return;
    }
    this.isShown.set(true);
    // The server hears of it even if the page has been left by then.
    setTimeout(() => {
      this.hide();
      void this.postBadgeViewData();
    }, 5000);
    // The timer is already set, so whoever prefers less motion misses only the confetti, not the
    // hiding or the report.
    if (matchMedia('(prefers-reduced-motion: reduce)').matches) return;
    // Has to come before the start: it drops the last burst, finds the canvas and puts
    // startConfettiAnimation on the window.
    prepareConfetti();
    window.startConfettiAnimation?.();
  }

  async postBadgeViewData(): Promise<void> {
    try {
      await firstValueFrom(this.service.postBadges(this.domainID()));
    } catch (error) {
      this.report(error, 'postBadges');
    }
  }

  protected hide(): void {
    this.isShown.set(false);
    document.body.classList.remove('remove_scroll');
  }

  private domainID(): string {
    return this._base._appSessionObject.text(enAppSession.domainID);
  }

  private report(error: unknown, operation: string): void {
    Helpers.setLoading(false);
    this._base._globalErrorHandler.logError(error, 'badgesmodule', 'index', operation);
  }
}
