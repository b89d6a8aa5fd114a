import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { firstValueFrom, map, tap } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { kept } from '#core/kept';
import { load } from '#core/load';
import { openPage } from '#core/open-page';
import { renewShown, whenBack } from '#core/when-back';
import { LearningLink } from '#data/learning-link';
import { type AgendaType, type TrainingRole } from '#protocol/classroom/trainings';
import { enAppSession } from '#protocol/session-keys';
import { lastingRows } from '#ui/admin-grid/grid-rows';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Waiting } from '#ui/load-failed/waiting';
import { PageLink } from '#ui/page-link';
import { type TabLook, Tabs } from '#ui/tabs/tabs';
import { OwnAnswers } from '../own-answer';
import { type TrainingAction, TrainingActions } from '../training-actions/training-actions';
import { TrainingCalenderService } from '../training-calender.service';
import { CalendarBasic, type CalendarMode } from './calendar-basic';
import { PrevNextClickRange, shownCalendar } from './calendar-ranges';
import { type CalendarStep, CalendarView } from './calendar-view';
import { type CalendarItem, itemsIn } from './day-groups';
import type { ItemAction } from './training-item';
import { TrainingList } from './training-list';

const roles = [
  { key: 'USER', text: 'PERSONALVIEW' },
  { key: 'MANAGER', text: 'MANAGERVIEW' },
  { key: 'TRAINER', text: 'TRAINERVIEW' },
] as const satisfies readonly (TabLook & { readonly key: TrainingRole })[];

const modes = [
  { id: 'listWeekbtn', mode: undefined, text: 'AS_LIST' },
  { id: 'monthbtn', mode: 'month', text: 'MONTH' },
  { id: 'agendaWeekbtn', mode: 'agendaWeek', text: 'WEEK' },
  { id: 'agendaDaybtn', mode: 'agendaDay', text: 'DAY' },
] as const satisfies readonly { id: string; mode: CalendarMode | undefined; text: string }[];

/**
 * The page with trainings and courses by day, as a list or calendar, for learners, managers and
 * trainers.
 */
@Component({
  selector: 'app-training-calender',
  templateUrl: './training-calender.component.html',
  styleUrl: './training-calender.component.css',
  imports: [
    CalendarView,
    EmptyState,
    LoadFailed,
    NzIconModule,
    PageLink,
    Tabs,
    TrainingActions,
    TrainingList,
    TranslatePipe,
    Waiting,
  ],
})
export class TrainingCalenderComponent extends BaseComponent {
  private readonly learningLink = inject(LearningLink);
  private readonly questions = inject(ConfirmDialogService);
  private readonly service = inject(TrainingCalenderService);

  protected readonly page = openPage('classroomtrainingmodule', { component: 'trainingcalender' });
  private readonly answers = new OwnAnswers(this.page);
  private readonly domainID = this.page.visitor.domainID;
  protected readonly requestPage = this._base._navigation.addressOf([
    'classroomtraining',
    'RequestNewTraining',
  ]);

  /** The roles for the tabs. Everybody is a learner. */
  protected readonly roles = roles.filter(({ key }) => key === 'USER' || this.hasRole(key));
  protected readonly tab = kept<TrainingRole>('role', 'USER');
  private readonly wantsAll = this.readDataType() === 'ALL';
  protected readonly classTraining = kept('trainings', true);
  protected readonly elearnCourses = kept('courses', this.wantsAll);
  /** The kind of entries to load; undefined if neither trainings nor courses are ticked. */
  protected readonly agendaType = computed((): AgendaType | undefined => {
    if (this.tab() !== 'USER') return 'CLASSTRAINING';
    if (this.classTraining()) return this.elearnCourses() ? 'ALL' : 'CLASSTRAINING';
    return this.elearnCourses() ? 'ELEARN' : undefined;
  });

  private readonly list = viewChild(TrainingList);
  /** Counts how often everything was loaded again. */
  protected readonly visit = signal(0);
  /** The day that the calendar showed when an entry was opened. */
  protected readonly day = kept<Date | undefined>('day', undefined);
  protected readonly range = signal(this.firstRange());
  private isMoving = false;
  /** Whether the event log notes the next answer. It notes none for a mere return to the window. */
  private isNoted = true;
  /** Whether somebody has come back since the calendar was loaded, while the list showed. */
  private isOld = false;
  private readonly loaded = load(
    () => [
      'classroomtrainingmodule',
      'trainingcalender',
      this.isMoving ? 'onPrevNextClickEvent' : 'getFullCalenderEventDetails in ngOnInitRef',
    ],
    () => {
      const [type, [, from, to]] = [this.agendaType(), this.range()];
      this.visit();
      this.isOld = false;
      return (
        type &&
        this.service.getFullCalenderEventDetails(this.domainID, this.tab(), type, from, to).pipe(
          map((rows) => rows ?? []),
          tap(() => this.isMoving || this.noteLoaded()),
        )
      );
    },
    [],
  );
  protected readonly events = lastingRows(this.loaded);

  protected readonly items = computed(() => itemsIn(this.events.value(), this.tab()));

  protected readonly modes = modes;
  /** The kind of calendar; undefined while the list shows. */
  protected readonly mode = kept<CalendarMode | undefined>('mode', undefined);
  protected readonly step = signal<CalendarStep | undefined>(undefined);

  /** The action of a manager or trainer whose dialog is open. */
  protected readonly acting = signal<
    { readonly action: TrainingAction; readonly item: CalendarItem } | undefined
  >(undefined);

  constructor() {
    super();
    whenBack(() => {
      if (this.mode()) renewShown(this.loaded);
      else this.isOld = true;
    });
  }

  /**
   * Changes the role, and shows the list. Managers and trainers see only trainings, and the
   * learner's filter is reset.
   */
  protected getCalenderData(role: TrainingRole): void {
    if (role !== 'USER') {
      this.classTraining.set(true);
      this.elearnCourses.set(false);
    }
    this.tab.set(role);
    this.switchToList();
  }

  protected setFilterTraining(isTicked: boolean): void {
    this.classTraining.set(isTicked);
    this.getCalenderData('USER');
  }

  protected setFilterCourses(isTicked: boolean): void {
    this.elearnCourses.set(isTicked);
    this.getCalenderData('USER');
  }

  protected switchToList(): void {
    this.mode.set(undefined);
    this.day.set(undefined);
    shownCalendar.firstDay = undefined; // the list begins today, and so does the request
    this.isMoving = false;
    this.isNoted = true;
    this.range.set(PrevNextClickRange.init('PrevNextTodayClick'));
    this.reload();
  }

  protected onOtherClicked(mode: CalendarMode): void {
    this.step.set(undefined);
    this.mode.set(mode);
    if (this.isOld) renewShown(this.loaded);
  }

  /** Goes to earlier or later days. From the list, this opens the calendar. */
  protected onPrevNextClickEvent(to: CalendarStep['to']): void {
    this.mode.update((mode) => mode ?? 'month');
    this.step.set({ to });
  }

  /** Called when the calendar shows other days. */
  protected measure(): void {
    this.isMoving = true;
    this.range.set(PrevNextClickRange.init('PrevNextTodayClick'));
  }

  protected redirectToRequestNewTraining(): void {
    this.note('REDIRECTTOREQ', 'REDIRECTTOREQ');
    void this._base._navigation.follow(this.requestPage);
  }

  protected act(action: ItemAction, item: CalendarItem): Promise<unknown> {
    if (action === 'open') return this.open(item);
    if (action === 'feedback') return this.initiateFeedback(item);
    if (action === 'ACCEPT' || action === 'CANCEL' || action === 'REJECT') {
      const { name, row } = item;
      const invitation = { batchID: row.BatchID ?? 0, name, role: this.tab() };
      return this.answers.give(action, invitation).then((isGiven) => isGiven && this.refresh());
    }
    this.acting.set({ action, item });
    return Promise.resolve();
  }

  protected open({ isCourse, row }: CalendarItem): Promise<boolean> {
    this.day.set(CalendarBasic.day());
    if (isCourse) {
      this.note('REDIRECTTOELEARN', 'REDIRECTTOELEARN');
      return this.learningLink.course(row.CourseID ?? 0, row.TopicID ?? 0).open();
    }
    this.note('REDIRECTTOAGENDA', 'REDIRECTTOAGENDA');
    return this.learningLink.agenda(row.BatchID ?? 0, this.tab()).open();
  }

  private reload(): void {
    this.visit.update((visit) => visit + 1);
  }

  /** Loads everything again after a change. The calendar stays at its days. */
  protected refresh(): void {
    this.isNoted = true;
    this.events.reload();
    this.list()?.reload();
  }

  private firstRange() {
    shownCalendar.firstDay = this.day();
    return PrevNextClickRange.init('PrevNextTodayClick');
  }

  private async initiateFeedback({ name, row }: CalendarItem): Promise<void> {
    const options = { params: { name }, button: 'INITIATE_FEEDBACK' };
    if (!(await this.questions.confirm('FEEDBACK_SURE', options))) return;
    const reply = await this.page.run('initiateFeedback', () =>
      firstValueFrom(this.service.initiateFeedback(row.BatchID ?? 0, this.domainID)),
    );
    if (reply === undefined) {
      this.refresh(); // the training may be gone
      return;
    }
    const message = reply?.[0]?.message ?? '';
    this.page.log({
      module: 'INITIATE_FEEDBACK',
      section: 'CLASSROOMTRAINING',
      action: 'INITIATE_FEEDBACK',
      message: 'TRAINER',
      said: message,
    });
    if (message) await this.page.tellInDialog(message, { '*': { type: 'success' } });
  }

  private noteLoaded(): void {
    if (!this.isNoted) return;
    this.isNoted = false;
    this.note('GETCALENDERDATA', 'GETCLASSROOMDATA', 'GETCLASSROOMDATA');
  }

  private note(action: string, message: string, module = 'CLASSROOMTRAINING'): void {
    this.page.log({ module, section: 'CLASSROOMTRAINING', action, message });
  }

  private hasRole(role: TrainingRole): boolean {
    const [own] = this._base._appSessionObject.list(enAppSession.trainingUserRole);
    return (own?.[role] ?? '-') !== '-';
  }

  /**
   * The kind of entries in the address. The home page has links to trainings and courses together.
   */
  private readDataType(): string {
    const { DataType = '' } = inject(ActivatedRoute).snapshot.params as { DataType?: string };
    try {
      return DataType && this._base._encryptedStorage.decrypt(DataType);
    } catch {
      return '';
    }
  }
}
