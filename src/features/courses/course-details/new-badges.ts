/*
 * Asks the service for badges and starts the popup's animation if the reply has a first entry. The
 * popup comes as a signal, because the page may not have rendered it yet when this object is made.
 */
import { DestroyRef, inject, type Signal } from '@angular/core';
import { ask } from '#core/asked-for';
import type { PageVisit } from '#core/open-page';
import { BadgeAnimationService } from '#data/community/badge-animation.service';
import type { BadgePopupAnimationComponent } from '#ui/badge-popup/badge-popup-animation.component';

/** Congratulates the learner on a badge that he hasn't seen yet. */
export class NewBadges {
  private readonly end = inject(DestroyRef);
  private readonly service = inject(BadgeAnimationService);

  constructor(
    private readonly page: PageVisit,
    private readonly popup: Signal<BadgePopupAnimationComponent | undefined>,
  ) {}

  async congratulate(): Promise<void> {
    try {
      const { domainID } = this.page.visitor;
      const [badge] = (await ask(this.service.getBadges(domainID))) ?? [];
      const popup = this.popup();
      // This is checked after the wait, in which the page may have gone: the body outlives it and
      // would get the class all the same.
      if (!badge || !popup || this.end.destroyed) return; // it shows at the next opportunity
      document.body.classList.add('remove_scroll');
      await popup.showBadgeAnimation();
    } catch (error) {
      // The error is reported and not thrown on, so a caller that awaits this goes on as usual.
      this.page.report(error, 'getBadges');
    }
  }
}
