/*
 * Loads the rows of the path whose id stands in the address, and derives from them the progress,
 * the expiry, the classes of the boxes and the steps with their links. Opening a step goes through
 * checks in a fixed order: a phone first looks for the course, then the visit is reported, and
 * only then does the step's page open. The tenant's edition decides whether the way to the path is
 * noted and which page name goes along to the feedback form.
 */
import { Component, computed, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { pageAddress } from '#core/page-address';
import { injectSay } from '#core/say';
import { DeviceCourses } from '#data/courses/on-phone/device-courses';
import { readStatus } from '#data/courses/status';
import { TenantEdition } from '#data/edition';
import { LearningLink } from '#data/learning-link';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { type PathStep, readSteps } from '#data/learning-paths/path-steps';
import { WayHere } from '#data/way-here';
import { availabilityOf } from '#data/learning-paths/path-expiry';
import { readableDay } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { PathHead } from '../path-head';
import { stepClasses } from './step-classes';

/**
 * Text keys for the kinds of step. Step 2 of kind TMS is named "2. " and the text for TRAINING; a
 * step with an empty kind is just called STEP.
 */
const kinds = { ELEARNING: 'ELEARN', ASSESSMENT: 'ASSESSMENT', TMS: 'TRAINING', '': 'STEP' };

/** A learning path as a line of steps, each of which opens on its own page. */
@Component({
  selector: 'app-learningpathdetails',
  templateUrl: './learning-path-details-golf.component.html',
  imports: [LoadFailed, PageLink, PathHead, TranslatePipe],
})
export class LearningPathDetailsGolfComponent extends BaseComponent {
  private readonly device = inject(Device);
  private readonly deviceCourses = inject(DeviceCourses);
  private readonly isB2c = inject(TenantEdition).isB2c();
  private readonly learningLink = inject(LearningLink);
  private readonly paths = inject(LearningPathService);
  private readonly route = inject(ActivatedRoute);
  private readonly say = injectSay();
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage('CourseDeatilsModule', {
    component: 'CourseDeatilsComponent',
  });
  /**
   * The route's paramMap emits as soon as it is subscribed to, which requireSync depends on; it
   * would throw if the first value came later. A missing parameter is read as an empty text.
   */
  private readonly pathID = toSignal(
    this.route.paramMap.pipe(
      map((parameters) =>
        String(this._base._encryptedStorage.idIn(parameters.get('learningPathId') ?? '')),
      ),
    ),
    { requireSync: true },
  );
  protected readonly rows = load(
    ['Learning Path', 'Learning Path Details', 'getLearrningPathDetails'],
    () => {
      const id = this.pathID();
      if (!this.isB2c) this.wayHere.onPath(id);
      return this.paths.getLearningPathDetails(this.page.visitor.domainID, id);
    },
    [],
  );
  /** What is said of the path itself stands in each row. */
  protected readonly path = computed(() => this.rows.value()[0]);
  /**
   * Progress counts only for a learner who is enrolled or approved by a manager. With a Percentage
   * of 40 and "No" for both words the result is 0, as it is while there are no rows. Upper and
   * lower case make no difference.
   */
  protected readonly percent = computed(() => {
    const { IsEnrolled = '', IsManagerApprove = '', Percentage } = this.path() ?? {};
    const isMember = [IsEnrolled, IsManagerApprove].some((word) => word.toUpperCase() === 'YES');
    return isMember ? numberOf(Percentage) : 0;
  });
  private readonly expiryFlag = computed(
    () => availabilityOf(this.path()?.ExpiryDate) === 'expired',
  );
  private readonly classes = computed(() =>
    stepClasses(this.rows.value(), {
      percent: this.percent(),
      hasExpired: this.expiryFlag(),
      isNarrowed: !this.isB2c && !this.device.isPhone,
    }),
  );
  protected readonly steps = computed(() =>
    readSteps(this.rows.value()).flatMap((step) => {
      const css = this.classes().get(step.number);
      // A step number without classes isn't shown: flatMap turns the empty array into no step.
      if (css === undefined) return [];
      // A grey box keeps a step shut unless the learner has already done it. A shut step has no
      // place, so there is nothing to link to.
      const isOpen = !css.includes('grey_box') || step.isDone;
      const place = isOpen ? this.learningLink.step(step, this.pathID()) : undefined;
      return { ...step, css, name: `${step.number}. ${this.say(kinds[step.kind])}`, place };
    }),
  );
  /**
   * Needs both the tick for LEARNINGPATH and a form number other than 0; otherwise there is no
   * link to feedback.
   */
  protected readonly feedback = computed(() => {
    const formID = numberOf(this.path()?.Ref_FF_ID);
    const asks = this._base._appSessionObject.tickedValues('chkFeedBack').includes('LEARNINGPATH');
    const page = this.isB2c ? 'masterdetails' : 'withcoursedetails';
    const pathID = this.pathID();
    return asks && formID
      ? this.learningLink.openFeedback(pathID, formID, { pathID, page })
      : undefined;
  });

  constructor() {
    super();
    effect(() => {
      const name = this.path()?.LearningPath_Name;
      // Untracked, so that only a change in the path's data adds the breadcrumb, not the signals
      // read while it is built.
      if (name) untracked(() => this.loadBreadCrumb(name));
    });
  }

  /**
   * A step that is done counts as completed whatever its status says, since its condition may be
   * met earlier. A status that readStatus finds no progress in is shown as not started.
   */
  protected statusOf({ isDone, status }: PathStep): string {
    if (isDone) return 'COMPLETED';
    const { progress, text } = readStatus(status);
    return progress ? text : 'NOT_STARTED';
  }

  protected dayOf(day: string): string {
    return readableDay(day, this._base._appSessionObject.text(enAppSession.DateFormatID));
  }

  /** The path hears that the step was opened; a phone must have a course before its page shows. */
  protected async open(step: PathStep): Promise<void> {
    const { batchID, id, kind } = step;
    // This check stands before the report and the navigation, so a course that the phone can't get
    // is neither reported as opened nor shown.
    if (kind === 'ELEARNING' && this.device.isPhone) {
      const answer = await this.deviceCourses.find(Number(id));
      if (answer !== 'found') {
        const text = answer === 'failed' ? 'SOMETHING_WENT_WRONG' : 'NO_COURSE_ACCESS';
        this._base._alertService.error(text);
        return;
      }
    }
    if (kind) {
      const { domainID } = this.page.visitor;
      // A training is reported by its batch, the other kinds by their own id.
      const moduleID = kind === 'TMS' ? batchID : id;
      // Not awaited: the step opens while the report is under way, and a failure is only passed on
      // to the page's error report.
      this.paths
        .updateStatus(domainID, this.pathID(), 'LastAccessedDate', kind, moduleID)
        .subscribe({ error: (error: unknown) => this.page.report(error, 'loadNextLPItem') });
    }
    if (!this.isB2c) this.wayHere.fromPath(this.pathID(), 'withcoursedetails');
    // Without a link for the step, nothing opens.
    await this.learningLink.step(step, this.pathID())?.open();
  }

  private loadBreadCrumb(name: string): void {
    const isCatalogue = pageAddress().includes('catalogue/learningpath');
    const word = this.isB2c ? 'details' : 'withcoursedetails';
    const [title, module, icon] = isCatalogue
      ? ['CATALOGUE', 'catalogue/learningpath', 'learningpath']
      : ['LEARNINGPATH', 'learningpath', ''];
    // Takes the parameter as it stands in the address, not the id read from it, so the breadcrumb
    // leads back to the same address.
    const address = `${word}/${this.route.snapshot.params['learningPathId']}`;
    this._base._breadCrumbService.add(name, address, this.say(title), module, icon, isCatalogue);
  }
}
