import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { renewShown, whenBack } from '#core/when-back';
import type { AgendaType, TrainingRole } from '#protocol/classroom/trainings';
import { dayText } from '#protocol/dates';
import { enAppSession } from '#protocol/session-keys';
import { lastingRows } from '#ui/admin-grid/grid-rows';
import { EmptyState } from '#ui/empty-state/empty-state';
import { FailedLine } from '#ui/load-failed/failed-line';
import { Waiting } from '#ui/load-failed/waiting';
import { TrainingCalenderService } from '../training-calender.service';
import { type CalendarItem, dayTitle, groupDays, isOver, itemsOf } from './day-groups';
import { TrainingItem, type ItemAction } from './training-item';

const pageSize = 10;

/**
 * The list of trainings and courses from today on, ten on a page. Earlier ones are on pages before.
 */
@Component({
  selector: 'app-training-list',
  templateUrl: './training-list.html',
  styleUrl: './training-list.css',
  imports: [EmptyState, FailedLine, TrainingItem, TranslatePipe, Waiting],
  host: { class: 'list_view_data' },
})
export class TrainingList extends BaseComponent {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly service = inject(TrainingCalenderService);

  readonly role = input.required<TrainingRole>();
  readonly agendaType = input.required<AgendaType>();
  /** Loads the list again when it grows. */
  readonly visit = input.required<number>();
  readonly acted = output<{ readonly action: ItemAction; readonly item: CalendarItem }>();

  /** The page that was open when the user opened an entry. */
  private readonly place = kept('list-place', 0);
  /**
   * The number of the page: 0 begins today, 1 follows, -1 lies before. A reload leads back to 0.
   */
  protected readonly listViewPageIndex = linkedSignal(() =>
    this.visit() ? 0 : untracked(this.place),
  );
  private lastStep: 'Next' | 'Previous' = 'Next';
  private readonly loaded = load(
    () => ['classroomtrainingmodule', 'trainingcalender', `getListDataOn${this.lastStep}Click`],
    () => {
      const at = this.listViewPageIndex();
      this.visit();
      return this.service
        .getListViewCalenderEventDetails(
          this._base._appSessionObject.text(enAppSession.domainID),
          this.role(),
          this.agendaType(),
          at < 0 ? -1 : 1,
          (at < 0 ? -1 - at : at) * pageSize,
          pageSize,
        )
        .pipe(map((reply) => [reply ?? {}]));
    },
    [],
  );
  /** The last answer for this page. It stays if a reload fails. */
  protected readonly page = lastingRows(this.loaded);
  protected readonly isReady = computed(() => this.page.status() === 'ready');
  private readonly items = computed(() => itemsOf(this.page.value()[0] ?? {}, this.role()));
  protected readonly days = computed(() => groupDays(this.items()));
  private readonly isLast = computed(() => this.isReady() && this.items().length < pageSize);
  protected readonly hasEarlier = computed(() => this.listViewPageIndex() >= 0 || !this.isLast());
  protected readonly hasLater = computed(() => this.listViewPageIndex() < 0 || !this.isLast());
  /** The day on which the rows came. */
  protected readonly today = computed(() => {
    this.page.value();
    return dayText(new Date());
  });
  protected readonly isOver = isOver;

  private isStepping = false;

  constructor() {
    super();
    effect(() => this.place.set(this.listViewPageIndex()));
    effect(() => {
      if (!this.isReady() || !this.isStepping) return;
      this.isStepping = false;
      this.host.scrollIntoView({ block: 'start' });
    });
    whenBack(() => renewShown(this.loaded)); // since yesterday, maybe
  }

  /** Loads the same page again. The present rows stay until then. */
  reload(): void {
    this.page.reload();
  }

  protected titleOf(day: string): string {
    return dayTitle(day);
  }

  protected getListDataOnPreviousClick(): void {
    this.step(-1, 'Previous');
  }

  protected getListDataOnNextClick(): void {
    this.step(1, 'Next');
  }

  private step(by: 1 | -1, name: 'Next' | 'Previous'): void {
    const hasFailed = this.page.status() === 'failed' && this.lastStep === name;
    this.lastStep = name;
    if (hasFailed) {
      this.page.reload(); // a page that has failed is loaded again, or it would be skipped
      return;
    }
    this.isStepping = true;
    this.listViewPageIndex.update((at) => at + by);
  }
}
