/*
 * Shows the feedback form for a course, learning path or training and leads the user back
 * afterwards. What the feedback is on is settled once, while the page is built, from the address
 * or else from the page before; it decides the title, the module type and the way back. The page's
 * button, the device's back button and the breadcrumb trail all end in goBack(). Sending the form
 * also updates the status of the learning path.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { LearningLink } from '#data/learning-link';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { type PathPage, WayHere } from '#data/way-here';
import { EmptyState } from '#ui/empty-state/empty-state';
import { FeedbackFormComponent } from '#ui/feedback-form/feedback-form.component';

/**
 * The keys are also the values that the query parameter 'on' can have, so renaming one changes
 * which addresses are understood.
 */
const origins = {
  course: { title: 'COURSEFEEDBACK', moduleType: 'ELEARN' },
  path: { title: 'LPFEEDBACK', moduleType: 'LEARNINGPATH' },
  training: { title: 'TRAININGFEEDBACK', moduleType: 'TRAINING' },
} as const;
type Origin = keyof typeof origins;

/** The page with the feedback form for a course, learning path or training. */
@Component({
  selector: 'app-feedback-page',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ about.title | translate }}</h1>
      </div>
    </div>
    @if (moduleID) {
      <app-feedbackform
        [feedbackFromID]="id('ffId')"
        [id]="moduleID"
        [managerFeedBackID]="id('mffId')"
        [moduleType]="about.moduleType"
        (sent)="countPath()"
      >
        <button class="ant-btn ant-btn-primary" type="button" (click)="goBack()">
          {{ 'BACK' | translate }}
        </button>
      </app-feedbackform>
    } @else {
      <app-empty-state title="NO_FEEDBACK_FORM" />
    }
  `,
  imports: [EmptyState, FeedbackFormComponent, TranslatePipe],
})
export class FeedbackPage extends BaseComponent {
  private readonly learningLink = inject(LearningLink);
  private readonly paths = inject(LearningPathService);
  private readonly route = inject(ActivatedRoute);
  private readonly wayHere = inject(WayHere);

  protected readonly page = openPage('feedbackform');
  /**
   * Field initializers run in order, and id() reads the route, so this must stay below it. In the
   * same way, about needs origin.
   */
  protected readonly moduleID = this.id('formID');
  private readonly origin = originOf(
    this.route.snapshot.queryParams['on'],
    this._base._navigation.previousUrl,
  );
  protected readonly about = origins[this.origin];

  constructor() {
    super();
    const trail = this._base._breadCrumbService;
    const title = injectSay()('FEEDBACK');
    trail.add(title, '/feedbackform', title, 'feedback', 'breadCrumb_elearn', true, true);
    const leave = () => this.goBack();
    // Goes before the breadcrumb trail, which uses this button, too.
    const release = inject(Device).onBack(1000, leave);
    trail.inside.set(leave);
    // The device and the trail outlast this page, so both hooks are undone with it. Otherwise a
    // later press of the back button would call goBack() on a page that is gone.
    inject(DestroyRef).onDestroy(() => {
      release();
      trail.inside.set(undefined);
    });
    // Without an ID there is no form to log. The hooks for going back are already set by now, so
    // leaving works on the empty page, too.
    if (!this.moduleID) return;
    this.page.log({
      module: 'FEEDBACKFORM',
      section: 'FEEDBACK',
      action: 'GETDATA',
      message: 'FEEDBACKFORMDATA',
    });
  }

  protected id(parameter: string): number {
    return this._base._encryptedStorage.idIn(this.route.snapshot.params[parameter] as string);
  }

  /**
   * Lets the path that led here count the feedback, which may close its step. The path's page lets it
   * count, too, but until that opens, lists would show the old progress.
   */
  protected countPath(): void {
    const { domainID } = this.page.visitor;
    // A failure is only reported: the feedback itself has been sent by then, and the form needn't
    // hear of it.
    this.paths
      .updateStatus(domainID, this.wayHere.path, 'Percentage', 'ELEARNING', 0)
      .subscribe({ error: (error: unknown) => this.page.report(error, 'countPath') });
  }

  protected goBack(): void {
    this.page.log({
      module: 'BACK',
      section: 'FEEDBACK',
      action: 'BACK',
      message: 'SUCCESS',
      result: 'SUCCESS',
    });
    const { id, page } = this.pathBefore();
    // Only a path with an ID can be opened again. Feedback on a path without one goes on to
    // 'learningpath' below.
    if (this.origin === 'path' && id) void this.learningLink.learningPath(id, page).open();
    else {
      const module = { course: 'elearn', path: 'learningpath', training: 'classroomtraining' };
      void this._base._navigation.navigate([module[this.origin]]);
    }
  }

  /** The path's page that led here. The address names it; with older ones, the last path counts. */
  private pathBefore(): { readonly id: number | string; readonly page: PathPage } {
    const { page, path } = this.route.snapshot.queryParams as { page?: PathPage; path?: string };
    // The address counts only if it has both the page and the path; with just one of them, the
    // last path is taken whole instead of mixing the two.
    if (!page || !path) return this.wayHere.lastPath;
    return { id: this._base._encryptedStorage.idIn(path), page };
  }
}

/** What the feedback is on. The address names it; with older ones, the page before decides. */
function originOf(on: unknown, previous: string): Origin {
  // Compares with the known keys, so an unknown value, or the list that a repeated parameter
  // gives, falls through to the page before.
  const named = (Object.keys(origins) as Origin[]).find((one) => one === on);
  if (named) return named;
  // The order matters: an address that contains both words counts as a course.
  // '/b2b/learningpath/5' gives 'path', one with neither word, such as '/b2b/home', gives
  // 'training', and no page before gives 'course'.
  if (!previous || previous.includes('elearn')) return 'course';
  return previous.includes('learningpath') ? 'path' : 'training';
}
