/*
 * Puts together the home page and decides what comes up over it. The boxes are read from the
 * settings once, and a computed signal then hides the one for trainings where it would be empty on
 * a phone. As a page of its own, it shows splash pages first and a dialog for open feedback after
 * them; within the portal it leads to the feedback list instead. Rows of feedback and trainings
 * are handed to the common service, while signals hold what this page itself shows.
 */
import { Component, computed, DestroyRef, inject, signal, ViewEncapsulation } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { ask } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { RemainingFeedbackService } from '#data/surveys/remaining-feedback.service';
import type { SplashRow } from '#protocol/home/home-boxes';
import { closeSearch } from '#ui/close-search';
import { exitOnBack } from '#ui/exit-on-back';
import { FeedbackDialog } from '#ui/pending-feedback/feedback-dialog';
import { TeamAchievementsWidgetComponent } from '../achievements/team-achievements.component';
import { BannerSliderComponent } from '../banners/banner-slider.component';
import { CalendarWidgetComponent } from '../calendar/calendar-widget.component';
import { CoursesWidgetComponent } from '../courses/courses-widget.component';
import { PerformanceGraphWidgetComponent } from '../performance/performance-graph.component';
import { RankWidgetComponent } from '../rankers/rank.component';
import { SplashWidgetComponent } from '../splash/splash.component';
import { SplashService } from '../splash/splash.service';
import { UpcomingTrainingService } from '../trainings/upcoming-training.service';
import { UpcomingTrainingWidgetComponent } from '../trainings/upcoming-training.component';
import { readBoxes } from './boxes';
import { isEmbedded } from './embedded';
import { injectOpenFeedback } from './open-feedback';

/** The learner's home page with the boxes that the tenant has chosen. */
@Component({
  selector: 'app-widgets-home',
  templateUrl: './home.component.html',
  styleUrl: './home.component.css',
  encapsulation: ViewEncapsulation.None, // the boxes are components of their own
  imports: [
    BannerSliderComponent,
    CalendarWidgetComponent,
    CoursesWidgetComponent,
    FeedbackDialog,
    PerformanceGraphWidgetComponent,
    RankWidgetComponent,
    SplashWidgetComponent,
    TeamAchievementsWidgetComponent,
    TranslatePipe,
    UpcomingTrainingWidgetComponent,
  ],
})
export class HomeComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly end = inject(DestroyRef);
  private readonly errors = this._base._globalErrorHandler;
  private readonly events = inject(EventBus);
  /**
   * Has to be called while the component is created, because it injects services. The function it
   * returns can be called at any later time.
   */
  private readonly loadOpenFeedback = injectOpenFeedback();
  private readonly feedback = inject(RemainingFeedbackService);
  private readonly splashService = inject(SplashService);
  private readonly trainingService = inject(UpcomingTrainingService);

  protected readonly page = openPage('home');
  private readonly session = this._base._appSessionObject;

  /** Loaded here, since phones hide the box if the list is empty. */
  protected readonly trainings = load(
    ['Home', 'home.component', 'getUpcomingtraining()'],
    () =>
      this.trainingService
        .getUpcomingTraining(this.page.visitor.domainID, 0, 0)
        .pipe(tap((list) => this._base._commonService.setUpcomingTraining(list))),
    [],
    { retries: 2 },
  );
  private readonly all = readBoxes(this.session);
  protected readonly boxes = computed(() =>
    this.all.filter(({ key }) => {
      // On a phone the box stays while the list is loading or isn't ready, and goes when a loaded
      // list turns out to have no rows. On other devices it always stays.
      if (key !== 'upcomingtraining' || !this.device.isPhone) return true;
      const { trainings } = this;
      return trainings.isLoading() || !trainings.isReady() || trainings.value().length > 0;
    }),
  );

  protected readonly splash = signal<readonly SplashRow[]>([]);
  protected readonly asksForFeedback = signal(false);

  constructor() {
    super();
    void this._base._commonService.switchEnvoirement();
    // The embedded form ends here, so it shows no splash pages and doesn't register for the back
    // button.
    if (isEmbedded()) {
      void this.checkFeedback();
      return;
    }
    exitOnBack(999, () => closeSearch(this.events));
    void this.showSplashPopUp();
  }

  /** After a sign-in, shows the tenant's splash pages first, then requests for feedback. */
  private async showSplashPopUp(): Promise<void> {
    // The presence of the key counts, not its value. With it, the splash pages are skipped and the
    // feedback follows at once.
    if (localStorage.getItem('SplashShowed') !== null) return this.getRemainingRatings();
    try {
      const pages = await ask(this.splashService.getSplash(this.page.visitor.domainID));
      this.splash.set(pages ?? []);
    } catch (error) {
      this.errors.logError(error, 'theme', 'splash.component', 'showSplashPopUp()');
      return; // both show at the next visit
    }
    // With pages to show, the feedback has to wait, or both dialogs would compete. With none,
    // nothing would trigger it later, so it is asked for here.
    return this.splash().length ? undefined : this.getRemainingRatings();
  }

  protected async getRemainingRatings(): Promise<void> {
    // The user may have left the page while the splash pages were loading.
    if (this.end.destroyed) return;
    // Takes away the splash pages before loading, so that they are gone when the feedback dialog
    // appears.
    this.splash.set([]);
    const isWaiting = await this.loadOpenFeedback();
    // The feedback is loaded even if the dialog was shown before, because loading also fills the
    // common service. The stored key just keeps the dialog from opening again.
    this.asksForFeedback.set(isWaiting && localStorage.getItem('isFeedbackShown') === null);
  }

  /** Asks for feedback. The portal opens the list itself, unless the user comes from there. */
  private async checkFeedback(): Promise<void> {
    const kinds = this.session.tickedValues('chkFeedBack');
    // Other ticked kinds are ignored: with `ELEARN` and a third kind ticked, `ELEARN` alone
    // remains. If nothing remains, no request is sent.
    const asked = kinds.filter((kind) => ['ELEARN', 'TRAINING'].includes(kind));
    // Without this check, someone returning from the list with feedback still open would be sent
    // straight back to it.
    const cameFrom = this._base._navigation.previousUrl;
    if (!asked.length || cameFrom.includes('feedback/feedbacklist')) return;
    const { domainID } = this.page.visitor;
    try {
      const rows = (await ask(this.feedback.getFeedbackData(domainID, 'ALL', 'REMAINING'))) ?? [];
      const isAsked = rows.some(({ moduleType }) => asked.includes(moduleType));
      // Checked again after the request, since navigating now would pull a user away from the page
      // he has gone to meanwhile.
      if (!isAsked || this.end.destroyed) return;
      // Stored before navigating, and with all rows, not just those of the kinds asked for.
      this._base._commonService.setFeedbackData(rows);
      await this._base._navigation.navigate(['feedback', 'feedbacklist']);
    } catch (error) {
      this.errors.logError(error, 'theme', 'theme.component', 'loadPendingFeedBack');
    }
  }
}
