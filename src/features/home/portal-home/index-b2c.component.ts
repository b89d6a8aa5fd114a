/*
 * Builds the portal's home page from the lists in offerLists, which load one after the other, and
 * turns their rows into offers for the template. An offer leads either to a learning path or to a
 * course, which is logged and then opened through OfferedCourses. Apart from that, the constructor
 * starts a check for open feedback, whose dialog waits for its turn with the guided tour and holds
 * that turn until it is closed or the page goes.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { EventBus } from '#core/event-bus';
import { load, type Loaded } from '#core/load';
import { openPage } from '#core/open-page';
import { LearningLink, type LearningPlace } from '#data/learning-link';
import { availabilityOf, lastDay } from '#data/learning-paths/path-expiry';
import { readableDay } from '#protocol/dates';
import type { OfferRow } from '#protocol/home/home-boxes';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { closeSearch } from '#ui/close-search';
import { EmptyState } from '#ui/empty-state/empty-state';
import { exitOnBack } from '#ui/exit-on-back';
import { GuidedTour } from '#ui/guided-tour/guided-tour';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { FeedbackDialog } from '#ui/pending-feedback/feedback-dialog';
import { averageStars } from '#ui/rating/average-stars';
import { SlideRow } from '../slider/slide-row';
import { BannerSliderComponent } from '../banners/banner-slider.component';
import { injectOpenFeedback } from '../index/open-feedback';
import { IndexDataService } from './index-data.service';
import { offerLists } from './offer-lists';
import { OfferedCourses } from './offered-courses';
import { ScrollDown } from './scroll-down';

/** The event in the log for a course that was opened here. */
const click = 'Navigational Click';

/** The portal's home page, with banners and lists of courses. */
@Component({
  selector: 'app-index',
  templateUrl: './index-b2c.component.html',
  styleUrl: './index-b2c.component.css',
  imports: [
    BannerSliderComponent,
    EmptyState,
    FeedbackDialog,
    LoadFailed,
    PageLink,
    ScrollDown,
    SlideRow,
    TranslatePipe,
  ],
})
export class Indexb2cComponent extends BaseComponent {
  private readonly end = inject(DestroyRef);
  private readonly learningLink = inject(LearningLink);
  private readonly loadOpenFeedback = injectOpenFeedback();
  private readonly service = inject(IndexDataService);

  protected readonly page = openPage('index');
  private readonly tour = inject(GuidedTour);
  private readonly courses = new OfferedCourses(this.page);
  private readonly dateFormat = this._base._appSessionObject.text(enAppSession.DateFormatID);

  /**
   * Has to stay below `page` and `service`, which loadInTurn reads while the fields are being set.
   */
  protected readonly lists = this.loadInTurn();
  /** Whether a list has failed. Those after it wait until it was loaded again. */
  protected readonly isHeldUp = computed(() => this.lists.some(({ loaded }) => loaded.error()));
  /**
   * Stays false while a list is still loading, so the page does not call itself empty too early.
   */
  protected readonly hasNothing = computed(() =>
    this.lists.every(({ loaded, offers }) => loaded.isReady() && !offers().length),
  );
  protected readonly isFeedbackVisible = signal(false);
  /**
   * A placeholder until the promise below replaces it. That happens at once, as a promise runs its
   * function immediately; declared after the promise, this line would overwrite the real one.
   */
  protected closeFeedback = (): void => undefined;
  private readonly feedbackClosed = new Promise<void>((resolve) => {
    this.closeFeedback = () => {
      this.isFeedbackVisible.set(false);
      resolve();
    };
  });

  constructor() {
    super();
    this._base._breadCrumbService.clearAll();
    const { classList } = document.body;
    classList.add('home_footer'); // for tenants' stylesheets
    // The body outlives the page, so the class must be taken off again. Closing the feedback
    // settles its promise, or the tour would go on waiting for a dialog that is gone.
    this.end.onDestroy(() => {
      classList.remove('home_footer');
      this.closeFeedback();
    });
    const events = inject(EventBus);
    exitOnBack(999, () => closeSearch(events));
    void this.checkFeedback();
  }

  protected redirectToPaths(): void {
    void this._base._navigation.navigate(['learningpath']);
  }

  /** Loads the lists one after the other. */
  private loadInTurn() {
    const { domainID } = this.page.visitor;
    let last: Loaded<readonly OfferRow[]> | undefined;
    // `last` links each list to the one before it. The copy in `before` is needed because the
    // request function runs later, when `last` already points to another list.
    return offerLists.map((list) => {
      const before = last;
      // The first list has no predecessor, so the comparison is undefined === false and it loads
      // at once. The others give undefined, and thus no request, until their predecessor is ready.
      // A null reply becomes an empty list.
      const loaded = load<readonly OfferRow[]>(
        ['IndexModule', 'IndexComponent', list.operation],
        () =>
          before?.isReady() === false
            ? undefined
            : this.service[list.request](domainID, 0).pipe(map((rows) => rows ?? [])),
        [],
      );
      last = loaded;
      const offers = computed(() => loaded.value().map((row) => this.offerOf(row, list)));
      return { ...list, loaded, offers };
    });
  }

  /**
   * The date stays empty when lastDay finds no Date for the expiry.
   */
  private offerOf(row: OfferRow, list: (typeof offerLists)[number]) {
    const { avgRating, ExpiryDate, LearningPath_Name: name } = row;
    const day = lastDay(ExpiryDate);
    return {
      name,
      stars: averageStars(avgRating),
      isOver: availabilityOf(ExpiryDate) === 'expired',
      date: day instanceof Date ? readableDay(day, this.dateFormat) : '',
      place: this.placeOf(row, list),
    };
  }

  private placeOf(row: OfferRow, list: (typeof offerLists)[number]): LearningPlace {
    const [courseID, topicID] = [numberOf(row.LP_COURSEID), numberOf(row.LP_CATEGORYID)];
    // Zero counts as missing: a row with course 12 but topic 0 leads to the page of its learning
    // path.
    if (!courseID || !topicID) {
      return this.learningLink.learningPath(numberOf(row.REF_LP_ID), 'masterdetails');
    }
    const { address } = this.learningLink.course(courseID, topicID);
    // Keeps the address of the course but replaces its way of opening, so that a click is logged
    // and access is checked first.
    return { address, open: () => this.launchCourse(topicID, courseID, list) };
  }

  private launchCourse(
    topicID: number,
    courseID: number,
    { event, logged }: (typeof offerLists)[number],
  ): Promise<boolean> {
    // Written before the course opens, so the log also has clicks on courses that the learner may
    // not enter.
    this.page.log({
      module: 'Home',
      section: logged,
      action: event,
      message: click,
      result: `User clicked on course id :${courseID}`,
      status: '',
      isPlain: true,
    });
    return this.courses.open(courseID, topicID);
  }

  /** Asks for feedback once after the sign-in, unless the user comes from that page. */
  private async checkFeedback(): Promise<void> {
    // Read before the first await, as the user may have moved on by the time the answer is there.
    const { previousUrl } = this._base._navigation;
    const isWaiting = await this.loadOpenFeedback();
    const isShown = localStorage.getItem('isFeedbackShown') !== null;
    if (!isWaiting || isShown || previousUrl.includes('feedback/feedbacklist')) return;
    await this.tour.showBetween(async () => {
      // The turn may come long after the check, when the page has already gone.
      if (this.end.destroyed) return; // it shows at the next visit
      // The flag is set only if the user came from another page; without one the dialog shows but
      // may come again.
      if (previousUrl) localStorage.setItem('isFeedbackShown', 'true');
      this.isFeedbackVisible.set(true);
      // Keeps the turn until closeFeedback resolves the promise, so nothing else of the tour
      // covers the dialog.
      await this.feedbackClosed;
    });
  }
}
