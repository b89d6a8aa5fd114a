/*
 * Shows one learning path and derives all that the page needs from a single list of rows. The
 * address gives the path's ID, the ID triggers the load, and computed signals read the steps, the
 * share, the expiry, the rating and the next step from the rows. Certificates load separately and
 * are matched by the same ID. Joining loads the rows again, which also reports the visit again,
 * while opening a step only reports it to the server.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { defer, firstValueFrom, map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openExternal } from '#core/open-external';
import { openPage } from '#core/open-page';
import { pageAddress } from '#core/page-address';
import { injectSay } from '#core/say';
import { enrolReplies, EnrollCourseService } from '#data/courses/enroll-course.service';
import { LearningLink } from '#data/learning-link';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { availabilityOf, lastDay } from '#data/learning-paths/path-expiry';
import { type PathStep, readSteps, timelineClasses } from '#data/learning-paths/path-steps';
import { WayHere } from '#data/way-here';
import { readableDay } from '#protocol/dates';
import type { RatingCounts } from '#protocol/courses/paths';
import type { LearningPathDetailsRow } from '#protocol/learning-paths/paths';
import { enAppSession } from '#protocol/session-keys';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { PathSteps } from '#ui/path-steps/path-steps';
import { Tally } from '#ui/progress/progress';
import { GiveRating } from '#ui/rating/give-rating';

/** A learning path as a timeline of its steps, which open on their own pages. */
@Component({
  selector: 'app-learningpathdetails',
  templateUrl: './learning-path-details.component.html',
  imports: [
    EmptyState,
    GiveRating,
    LoadFailed,
    NzButtonModule,
    PageLink,
    PathSteps,
    Tally,
    TranslatePipe,
  ],
})
export class LearningPathDetailsComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly enrolment = inject(EnrollCourseService);
  private readonly learningLink = inject(LearningLink);
  private readonly paths = inject(LearningPathService);
  private readonly route = inject(ActivatedRoute);
  private readonly say = injectSay();
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage('Learning Path', { component: 'Learning Path Details' });
  /**
   * Read once when the page is created; it decides which trail the breadcrumb gets.
   */
  private readonly isCatalogue = pageAddress().includes('catalogue/learningpath');

  /**
   * A signal rather than a single reading, because the router keeps the component when only the
   * parameter changes. The parameter goes through idIn, so the rest of the class works with the
   * result and not with the text in the address. requireSync holds because paramMap emits as soon
   * as it is subscribed to.
   */
  protected readonly pathID = toSignal(
    this.route.paramMap.pipe(
      map((parameters) => {
        const id = parameters.get('learningPathId') ?? '';
        return String(this._base._encryptedStorage.idIn(id));
      }),
    ),
    { requireSync: true },
  );
  protected readonly loaded = this.page.load<readonly LearningPathDetailsRow[]>(
    'getLearrningPathDetails',
    () => {
      // Read outside defer, so that the load depends on the ID and runs anew for another path.
      // What defer wraps starts afresh with each subscription, so a reload reports the visit again
      // before it asks for the rows.
      const pathID = this.pathID();
      return defer(() => this.loadRows(pathID));
    },
    [],
  );
  private readonly certificates = this.page.load(
    'getLearningPathCertificate',
    () => {
      const userID = this._base._appSessionObject.text(enAppSession.UserAccountID);
      this.pathID(); // another path on the same page may have its own
      return this.paths.getLearningPathCertificate(this.page.visitor.domainID, userID);
    },
    [],
  );

  /** Each row repeats what belongs to the path. */
  protected readonly path = computed(() => this.loaded.value()[0]);
  protected readonly steps = computed(() => readSteps(this.loaded.value()));
  /**
   * An approval by the manager counts as joined even if IsEnrolled isn't "YES". Before the rows
   * arrive both are undefined, which gives false.
   */
  protected readonly isJoined = computed(() => {
    const { IsEnrolled, IsManagerApprove } = this.path() ?? {};
    return IsEnrolled === 'YES' || IsManagerApprove === 'YES';
  });
  /**
   * Somebody who hasn't joined gets 0 whatever share the server sends. A missing or unreadable
   * share becomes NaN and then 0 as well.
   */
  protected readonly percent = computed(() =>
    this.isJoined() ? Number(this.path()?.Percentage) || 0 : 0,
  );
  protected readonly classes = computed(() =>
    timelineClasses(
      this.steps().map(({ number }) => number),
      this.percent(),
    ),
  );
  protected readonly expiryFlag = computed(
    () => availabilityOf(this.path()?.ExpiryDate) === 'expired',
  );
  /**
   * Only a real date is written out, in the order that the session asks for. Any other answer of
   * lastDay, as for a path without an end, gives an empty text.
   */
  protected readonly expiryDay = computed(() => {
    const day = lastDay(this.path()?.ExpiryDate);
    const order = this._base._appSessionObject.text(enAppSession.DateFormatID);
    return day instanceof Date ? readableDay(day, order) : '';
  });
  /** What to do now. */
  protected readonly next = computed(() => {
    // Undefined if no step is marked as next, or if there is no place to open for it.
    const step = this.steps().find(({ isNext }) => isNext);
    const place = step && this.learningLink.step(step, this.pathID());
    return place && { step, address: place.address };
  });
  /**
   * Turns the list of options into members named by their stars: an option with Rating 5 and
   * Counts 12 becomes rating_5: 12. The average comes from the first option, and from the path's
   * own Rating only if there is none.
   */
  protected readonly rated = computed(() => {
    const { Rating: average, RatingOption } = this.path() ?? {};
    const counts = RatingOption?.map(({ Counts, Rating }) => [`rating_${Rating}`, Counts]) ?? [];
    return {
      id: this.pathID(),
      avgRating: RatingOption?.[0]?.AVGRating ?? average,
      allRatings: Object.fromEntries(counts) as Partial<RatingCounts>,
    };
  });
  /**
   * If the list has several certificates for the path, the last one wins. IDs are compared as text
   * because pathID is a string.
   */
  protected readonly certificateUrl = computed(
    () =>
      this.certificates.value().findLast((row) => String(row.ref_Course_id) === this.pathID())
        ?.CertificateUrl,
  );
  /**
   * Feedback is offered only if the path has a form with an ID other than 0 and the session's
   * settings tick LEARNINGPATH.
   */
  protected readonly feedbackForm = computed(() => {
    const form = Number(this.path()?.Ref_FF_ID) || 0;
    const asked = this._base._appSessionObject.tickedValues('chkFeedBack');
    if (!form || !asked.includes('LEARNINGPATH')) return undefined;
    const from = { pathID: this.pathID(), page: 'details' } as const;
    return this.learningLink.openFeedback(this.pathID(), form, from);
  });

  constructor() {
    super();
    // Waits for the name, which is missing until the first load is done. The crumb is added
    // untracked, so signals that are read meanwhile don't run this effect again.
    effect(() => {
      const name = this.path()?.LearningPath_Name;
      if (name) untracked(() => this.loadBreadCrumb(name));
    });
  }

  protected enrolllearningpath(): Promise<void> {
    return this.page.run('enrollLP', async () => {
      const { domainID } = this.page.visitor;
      const reply = this.enrolment.enrollLearningPath(domainID, this.pathID());
      // If the request fails, the await throws, so neither the message nor the reload follows.
      this.page.tell(await firstValueFrom(reply), enrolReplies);
      this.loaded.reload();
    });
  }

  protected async openStep(step: PathStep): Promise<void> {
    const pathID = this.pathID();
    const hasOpened = await this.learningLink.step(step, pathID)?.open();
    // A step that didn't open, or that has no kind, isn't reported as visited.
    if (!hasOpened || !step.kind) return;
    // Steps of the kind TMS are reported by their batch, the others by their own ID.
    const id = step.kind === 'TMS' ? step.batchID : step.id;
    const { domainID } = this.page.visitor;
    // Nobody waits for this report: the step is already open, so a failure is only logged.
    this.paths.updateStatus(domainID, pathID, 'LastAccessedDate', step.kind, id).subscribe({
      error: (error: unknown) => this.page.report(error, 'loadNextLPItem'),
    });
  }

  protected downloadCertificate(path: string): void {
    // The slash keeps the last part of the domain's address. With one that ends in "/portal",
    // "files/a.pdf" leads to "/portal/files/a.pdf"; without the slash "portal" would be replaced.
    openExternal(this.device, new URL(path, `${this.page.visitor.domainUrl}/`).href);
  }

  /** The server counts the share anew when it hears of the visit, so that comes first. */
  private async loadRows(pathID: string): Promise<readonly LearningPathDetailsRow[]> {
    const { domainID } = this.page.visitor;
    this.wayHere.onPath(pathID);
    const report = this.paths.updateStatus(domainID, pathID, 'UpdateLearningPath', 'ALL', 0);
    // A failed report is logged and swallowed here, so that the path still loads.
    await firstValueFrom(report).catch((error: unknown) =>
      this.page.report(error, 'ionViewDidEnter'),
    );
    return firstValueFrom(this.paths.getLearningPathDetails(domainID, pathID));
  }

  private loadBreadCrumb(name: string): void {
    // Takes the parameter as it stands in the address, not the ID read from it, so that the crumb
    // leads back to the same address.
    const address = `details/${this.route.snapshot.params['learningPathId']}`;
    const [title, module, icon] = this.isCatalogue
      ? ['CATALOGUE', 'catalogue/learningpath', 'learningpath']
      : ['LEARNINGPATH', 'learningpath', ''];
    const trail = this._base._breadCrumbService;
    trail.add(name, address, this.say(title), module, icon, this.isCatalogue);
  }
}
