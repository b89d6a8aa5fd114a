import { effect, inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { GlobalErrorHandler } from '#core/global-error-handler';
import { LoggingService } from '#core/logging.service';
import { NavigationService } from '#core/navigation.service';
import { pageAddress, PageExit } from '#core/page-address';
import { GuidedTour, type TourStep } from '#ui/guided-tour/guided-tour';
import { FrameState } from '../frames/frame-state';

const stage = 'HomepageHeaderTutorialUser';
const steps: readonly TourStep[] = [
  { element: '.m-header .search, .search-button', title: 'TOUR_SEARCH', text: 'TOUR_SEARCH_TEXT' },
  { element: 'app-notifications button', title: 'NOTIFICATIONS', text: 'TOUR_NEWS_TEXT' },
  { element: 'app-account-menu button', title: 'ACCOUNT', text: 'TOUR_ACCOUNT_TEXT' },
  { element: '#divMenuList, #menuIconNavBar', title: 'MENU', text: 'TOUR_MENU_TEXT' },
];

/** Shows newcomers around the portal's frame, and again when they ask for it. */
@Service()
export class WelcomeTour {
  private readonly alertService = inject(AlertService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly exit = inject(PageExit);
  private readonly frame = inject(FrameState);
  private readonly guidedTour = inject(GuidedTour);
  private readonly loggingService = inject(LoggingService);
  private readonly navigation = inject(NavigationService);
  private readonly session = inject(AppSessionObject);
  private readonly translate = inject(TranslateService);

  constructor() {
    effect(() => {
      const isMeant = this.frame.profile().hasGuidedTour && this.session.isSignedIn();
      if (isMeant) void this.try('walkthroughStatus', () => this.guidedTour.offer(stage, steps));
    });
  }

  async welcomeTourReset(): Promise<void> {
    const keys = ['WELCOMETOUR', 'WELCOMETOUR', 'WALKTHROUGH', 'WALKTHROUGHRESTART'];
    const [tour = '', , walk = '', restart = ''] = keys.map(
      (key) => this.translate.instant(key) as string,
    );
    this.loggingService.setEventlog(tour, tour, walk, restart, walk, restart);
    let isReset = false;
    await this.try('walkthroughStatus', async () => {
      isReset = await this.guidedTour.reset(stage);
    });
    if (isReset) {
      await this.navigation.navigate(['/index']);
      this.exit.reload();
    } else this.alertService.error('SOMETHING_WENT_WRONG');
  }

  private async try(operation: string, work: () => Promise<void>): Promise<void> {
    try {
      await work();
    } catch (error) {
      this.errors.logError(error, 'header_nav', 'walkthrough', operation, pageAddress());
    }
  }
}
