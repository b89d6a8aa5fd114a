/*
 * Shows a learner's assigned forms, split into open and completed ones, with two charts that count
 * his progress. Three requests load side by side for the domain and user read at the start, and
 * computed values derive the charts and lists from them, so a reload updates the page by itself.
 * When the learner returns from a form, which opens as a child route, the trail is begun anew, the
 * three requests are repeated and the visit is logged again.
 */
import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { followTop, onReturn } from '#core/on-top';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { readStatus } from '#data/courses/status';
import type { CountRow } from '#protocol/competencies/on-the-job';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { AppChart } from '#ui/chart/app-chart';
import type { ChartFigures } from '#ui/chart/chart-figures';
import { EmptyState } from '#ui/empty-state/empty-state';
import { HomeBox } from '#ui/home-box/home-box';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { Mark } from '#ui/progress/progress';
import { OjtTaskService } from './ojt-task.service';

const opening = {
  module: 'OJTMODULE',
  section: 'OJTMODULE',
  action: 'OJTMODULECLICK',
  message: 'OJTMODULECLICK',
};

/** The page with the learner's forms for learning at work, and his progress in each. */
@Component({
  selector: 'app-ojt-index',
  templateUrl: './ojt-index.component.html',
  styleUrl: './ojt-index.component.css',
  imports: [AppChart, EmptyState, HomeBox, LoadFailed, Mark, PageLink, RouterOutlet, TranslatePipe],
})
export class OjtIndexComponent extends BaseComponent {
  private readonly isOnTop = followTop();
  private readonly route = inject(ActivatedRoute);
  private readonly say = injectSay();
  private readonly service = inject(OjtTaskService);

  protected readonly page = openPage(opening);
  private readonly domainID = this.page.visitor.domainID;
  private readonly userID = this._base._appSessionObject.text(enAppSession.UserAccountID);

  protected readonly pending = this.page.load(
    'getPendingTaskGraphData',
    () => this.service.getPendingTask(this.domainID, this.userID),
    [],
  );
  protected readonly completed = this.page.load(
    'getCompletedForm',
    () => this.service.getCompletedForm(this.domainID, this.userID),
    [],
  );
  protected readonly forms = this.page.load(
    'getAssignedForm',
    () => this.service.getAssignedForm(this.domainID, this.userID),
    [],
  );

  /**
   * The total is left out, as it would stand beside the very counts that it sums up.
   */
  protected readonly pendingChartData = computed(() =>
    this.figures('JOB_TASKS', this.pending.value(), ['TOTAL']),
  );
  protected readonly completedChartData = computed(() =>
    this.figures('JOB_FORMS_CHART', this.completed.value()),
  );
  /**
   * Rows are built once for both lists. The status is compared without regard to case, and a form
   * without a status counts as open.
   */
  private readonly rows = computed(() =>
    this.forms.value().map(({ FormName, Status, UFA_Code }) => ({
      code: UFA_Code,
      name: FormName,
      status: readStatus(Status),
      isCompleted: Status?.toUpperCase() === 'COMPLETED',
      address: this.addressOf(UFA_Code, FormName),
    })),
  );
  protected readonly lists = computed(() => [
    { title: 'JOB_FORMS_OPEN', rows: this.rows().filter(({ isCompleted }) => !isCompleted) },
    { title: 'JOB_FORMS_DONE', rows: this.rows().filter(({ isCompleted }) => isCompleted) },
  ]);

  /**
   * The trail needs the translated title and the base services, so it is begun after super() and
   * the field initializers. onReturn covers later visits, for which no new component is built.
   */
  constructor() {
    super();
    this.beginTrail();
    onReturn(this.isOnTop, () => this.comeBack());
  }

  /** Called when the learner comes back from a form: loads the progress again. */
  private comeBack(): void {
    this.beginTrail();
    for (const loaded of [this.pending, this.completed, this.forms]) loaded.reload();
    this.page.log(opening);
  }

  private beginTrail(): void {
    const title = this.say('OJTMODULE');
    const icon = 'breadCrumb_OJTModule';
    this._base._breadCrumbService.add(title, '/OJTModule', title, 'OJTModule', icon, true, true);
  }

  /**
   * Builds the link to a form from its encrypted code and name, in the order in which the form's
   * page expects them. That page decrypts both, so the two must change together. A missing code or
   * name is encrypted as an empty text.
   */
  private addressOf(code = '', name = ''): string {
    const { _encryptedStorage: storage, _navigation } = this._base;
    const words = ['form', storage.encrypt(code), storage.encrypt(name)];
    return _navigation.router.createUrlTree(words, { relativeTo: this.route }).toString();
  }

  /**
   * Turns the first row of counts into chart figures; further rows are ignored, and without a row
   * the chart has no points. With the row { Total: 5, Open: 4 } and "TOTAL" hidden, one point with
   * the value 4 is left.
   */
  private figures(
    name: string,
    [row = {}]: readonly CountRow[],
    hidden: readonly string[] = [],
  ): ChartFigures {
    // Names are put in upper case before the comparison, so the entries of `hidden` must be in
    // upper case. Labels and values both come from this array, which keeps them in step.
    const points = Object.entries(row).filter(([kind]) => !hidden.includes(kind.toUpperCase()));
    return {
      labels: points.map(([kind]) => this.say(readStatus(kind).text)),
      series: [{ name: this.say(name), values: points.map(([, count]) => numberOf(count)) }],
    };
  }
}
