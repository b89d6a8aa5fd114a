/*
 * Offers a guided tour of the frame's header and menu as soon as the profile has one and somebody
 * is signed in. The offer comes from an effect in the constructor, so it begins once the service
 * is first injected. A restart resets the same tour, goes to the index page and reloads the app.
 * Failures of both ways end in one log entry format.
 */
import { computed, effect, inject, Service } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { EventLog } from '#core/event-log';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { NavigationService } from '#core/navigation.service';
import { PageExit } from '#core/page-address';
import { enAppSession } from '#protocol/session-keys';
import { GuidedTour, type TourStep } from '#ui/guided-tour/guided-tour';
import { FrameState } from '../frames/frame-state';
import { PageTurns } from '../frames/page-turns';

/**
 * Names the tour for both offer() and reset(), which must agree or a restart would miss it.
 */
const stage = 'HomepageHeaderTutorialUser';
/**
 * Where a selector lists two elements, the step can point at whichever of them the page has.
 */
const steps: readonly TourStep[] = [
  { element: '.m-header .search, .search-button', title: 'TOUR_SEARCH', text: 'TOUR_SEARCH_TEXT' },
  { element: 'app-notifications button', title: 'OWN_NOTIFICATIONS', text: 'TOUR_NEWS_TEXT' },
  { element: 'app-account-menu button', title: 'ACCOUNT', text: 'TOUR_ACCOUNT_TEXT' },
  { element: '#divMenuList, #menuIconNavBar', title: 'MENU', text: 'TOUR_MENU_TEXT' },
];

/** Shows newcomers around the portal's frame, and again when they ask for it. */
@Service()
export class WelcomeTour {
  private readonly alertService = inject(AlertService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly eventLog = inject(EventLog);
  private readonly exit = inject(PageExit);
  private readonly frame = inject(FrameState);
  private readonly guidedTour = inject(GuidedTour);
  private readonly navigation = inject(NavigationService);
  private readonly pageTurns = inject(PageTurns);
  private readonly session = inject(AppSessionObject);

  /** On phones somebody else may sign in while the app runs. */
  private readonly user = computed(() => {
    // Looks at the session again with each page. An unchanged id doesn't wake the effect below, so
    // turning pages alone offers nothing anew, while another user's id does.
    this.pageTurns.address();
    return this.session.isSignedIn() ? this.session.text(enAppSession.id) : '';
  });

  constructor() {
    effect(() => {
      const isMeant = this.frame.profile().hasGuidedTour && Boolean(this.user());
      if (!isMeant) return;
      // Not awaited: failures arrive through the callback, which turns the tour's operation into
      // the name used in the log.
      void this.guidedTour.offer(stage, steps, (error, operation) =>
        this.log(
          error,
          operation === 'walkthrough' ? 'walkthroughStatus' : 'updateWalkthroughStatus',
        ),
      );
    });
  }

  async welcomeTourReset(): Promise<void> {
    this.eventLog.write({
      module: 'WELCOMETOUR',
      section: 'WELCOMETOUR',
      action: 'WALKTHROUGH',
      message: 'WALKTHROUGHRESTART',
      result: 'WALKTHROUGH',
      status: 'WALKTHROUGHRESTART',
    });
    // A failure gives undefined, so it leads to the message just as a falsy result does.
    if (await this.try(() => this.guidedTour.reset(stage))) {
      // The navigation has to finish first, or the reload would bring back the page the user was
      // on.
      await this.navigation.navigate(['/index']);
      this.exit.reload();
    } else this.alertService.error('SOMETHING_WENT_WRONG');
  }

  /**
   * Logs a rejection and turns it into undefined, so callers need no catch but must check the
   * result.
   */
  private async try<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
    try {
      return await work();
    } catch (error) {
      this.log(error, 'walkthroughStatus');
      return undefined;
    }
  }

  private log(error: unknown, operation: string): void {
    this.errors.logError(error, 'header_nav', 'walkthrough', operation);
  }
}
