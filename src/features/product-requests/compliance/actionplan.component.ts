/*
 * Shows the action plan of the tactic in the address and saves changes to its tasks. Data runs
 * from `tree` through `arrived` and `filterdata` to `plan`, `tasks` and `comments`, and raising
 * `wanted` asks for a new tree. A changed field goes into `changes`, which is laid over the loaded
 * tasks while `saves` sends the value. Adding or editing a whole task waits for those saves first,
 * because its record carries all fields.
 */
import {
  afterNextRender,
  Component,
  computed,
  inject,
  Injector,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { askFor } from '#core/asked-for';
import { BaseComponent } from '#core/base.component';
import { injectDayText } from '#core/day-text';
import { openPage } from '#core/open-page';
import { whenDone } from '#core/when-done';
import { dayFirst } from '#protocol/dates';
import { isOn } from '#protocol/is-on';
import {
  type ActionPlan,
  asList,
  type StrategyTree,
  type Tactic,
  type Task,
} from '#protocol/product-requests/strategy-tree';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { OrderedSaves } from '../saving/ordered-saves';
import { SaveMark } from '../saving/save-mark';
import { stayUntilSaved } from '../saving/stay-until-saved';
import { BrenholtCmsService } from './brenholt-cms.service';
import { readComplianceContext } from './compliance-context';
import { enterComplianceTrail } from './compliance-trail';
import { LackingMasters } from './lacking-masters';
import { NoteList } from './note-list';
import { PercentSlider } from './percent-slider';
import { headingOf } from './tactic-texts';
import { TaskDialog } from './task-dialog';
import {
  entryOver,
  percentAt,
  positionOf,
  type TaskEntry,
  taskQuery,
  taskRecord,
} from './task-record';

/** The fields of a task that can be changed in the list. */
const changeable = ['Status', 'Schedular', 'IsActive'] as const;
/**
 * Follows the list above, so a field added there is accepted by `change` and `keyOf` as well.
 */
type Changeable = (typeof changeable)[number];

/** The action plan of a tactic: its tasks with their progress, and people's comments. */
@Component({
  selector: 'app-actionplan',
  templateUrl: './actionplan.component.html',
  styleUrl: './actionplan.component.css',
  imports: [
    LackingMasters,
    LoadFailed,
    NoteList,
    PageLink,
    PercentSlider,
    SaveMark,
    TaskDialog,
    TranslatePipe,
  ],
})
export class ActionplanComponent extends BaseComponent {
  private readonly cms = inject(BrenholtCmsService);
  private readonly injector = inject(Injector);
  private readonly ids = inject(ActivatedRoute).snapshot.params;
  private readonly dayText = injectDayText();

  protected readonly page = openPage('ActionplanModule', { component: 'ActionplanComponent' });
  protected readonly context = readComplianceContext(this._base._appSessionObject);
  /** Counts the requests for the tree, so that only the reply to the last one shows. */
  private readonly wanted = signal(0);
  protected readonly tree = this.page.load(
    'filterdetails',
    () => {
      // Read for the dependency alone: a new count makes the loader run again although nothing
      // else has changed.
      this.wanted();
      // Requests need a value in each of the user masters, so none is sent while one is lacking.
      return this.context.lacks.length ? undefined : this.askForTree();
    },
    {},
  );
  /**
   * Undefined means that no tree is ready. The linked signals below take it as nothing new, not as
   * an empty tree.
   */
  private readonly arrived = computed(() => (this.tree.isReady() ? this.tree.value() : undefined));
  /** The tactic in the address. It stays if it can't be loaded anew. */
  protected readonly filterdata = linkedSignal<StrategyTree | undefined, Tactic | undefined>({
    source: this.arrived,
    // While no tree is ready the former tactic stays, so the plan remains visible during a reload.
    // A tree that has arrived without this tactic does clear it.
    computation: (tree, before) => (tree ? this.find(tree) : before?.value),
  });
  /**
   * Any falsy value counts as no plan, so the code that uses it needs to test for undefined alone.
   */
  protected readonly plan = computed(() => this.filterdata()?.ActionPlan || undefined);
  protected readonly comments = computed(() =>
    asList((this.plan()?.Comments || undefined)?.Comment),
  );

  /**
   * The report names the field, which is the part of the key before the space: "Status 17" gives
   * "Status". This holds as long as no field name contains a space.
   */
  protected readonly saves = new OrderedSaves<string>((error, key) => {
    this.page.report(error, key.split(' ')[0] ?? key);
  });
  /** Values that the user has changed, until a tree that contains them has arrived. */
  private readonly changes = linkedSignal<StrategyTree | undefined, ReadonlyMap<string, string>>({
    source: this.arrived,
    // An arrived tree replaces the changes that are settled, but it may be older than a value
    // still being sent. If "Status 4" is stored and "IsActive 4" is on its way, only "IsActive 4"
    // is kept. Without a tree all entries stay.
    computation: (tree, before) => {
      const all = [...(before?.value ?? [])];
      // Must be untracked. Otherwise the end of a save would run this again with the old tree,
      // drop the entry, and show the old value until the next tree arrives.
      const isOnItsWay = (key: string) => untracked(() => this.saves.stateOf(key)) === 'saving';
      return new Map(tree ? all.filter(([key]) => isOnItsWay(key)) : all);
    },
  });
  /** The tasks with all changes, also those that aren't saved yet. */
  protected readonly tasks = computed(() =>
    asList((this.plan()?.Tasks || undefined)?.Task).map((task): Task => {
      // Fields without an entry in `changes` keep their loaded value. If task 4 has the status
      // "30" and "Status 4" maps to "50", the copy shows "50" while the loaded task still holds
      // "30".
      const changed = changeable.flatMap((field) => {
        const value = this.changes().get(keyOf(task, field));
        return value === undefined ? [] : [[field, value] as const];
      });
      return { ...task, ...Object.fromEntries(changed) };
    }),
  );

  /** The task in the dialog; "new" for one that is added. */
  protected readonly selectedtask = signal<Task | 'new' | undefined>(undefined);
  private readonly dialog = viewChild(TaskDialog);
  /**
   * A template sees only members of its class, so imported functions are made available to it
   * here.
   */
  protected readonly headingOf = headingOf;
  protected readonly isOn = isOn;
  protected readonly positionOf = positionOf;
  protected readonly way = this._base._navigation.addressOf(['implementationcontrol']);

  constructor() {
    super();
    stayUntilSaved(this.saves);
    // The ids form the address in this order, so the trail leads back to this same plan.
    const own = ['areaID', 'strategyID', 'TacticID', 'planId'].map((id) => String(this.ids[id]));
    enterComplianceTrail(
      ['IMPLEMENTATION_CONTROL', '/implementationcontrol'],
      ['ACTION_PLAN', `/actionplan/${own.join('/')}`],
    );
  }

  protected taskStatusUpdate(plan: ActionPlan, task: Task, position: number): void {
    void this.show(this.sendStatus(plan, task, position));
  }

  protected updateScheduleRemainder(plan: ActionPlan, task: Task): void {
    // The new state is the opposite of the one in the given task, so the caller must pass the task
    // as it is shown, unsaved changes included. The request calls the value `IsActive`, though the
    // field that changes is `Schedular`.
    const IsActive = isOn(task.Schedular) ? '0' : '1';
    const query = taskQuery({ TaskID: task.Unique_ID, IsActive }, this.context, plan);
    const request = () => this.cms.ICScheduleRemainder(query);
    void this.show(this.change(task, 'Schedular', IsActive, request));
  }

  protected updateActive_Deactivate_Task(plan: ActionPlan, task: Task): void {
    const IsActive = isOn(task.IsActive) ? '0' : '1';
    const query = taskQuery({ TaskID: task.Unique_ID, IsActive }, this.context, plan);
    const request = () => this.cms.ICActive_Deactivate_Task(query);
    void this.show(this.change(task, 'IsActive', IsActive, request));
  }

  protected filterdetails(): void {
    // The count itself means nothing; that it differs is what makes the loader of `tree` run
    // again.
    this.wanted.update((times) => times + 1);
  }

  protected async closetaskDetailspopup(): Promise<void> {
    // Closes the dialog before the pending saves are awaited, so the user needn't wait.
    // `taskStatusUpdateonEdit` also sees from this that the dialog is gone.
    this.selectedtask.set(undefined);
    await this.saves.settled(); // else the plan may lack the last changes
    this.filterdetails();
  }

  /**
   * Saves the progress set in the dialog. Plan and task are read at the start, as the selection
   * can change while the request runs. A task that is being added has no id yet, so there is
   * nothing to save.
   */
  protected readonly taskStatusUpdateonEdit = async (position: number): Promise<boolean> => {
    const [plan, task] = [this.plan(), this.selectedtask()];
    if (!plan || !task || task === 'new') return false;
    const isSaved = await this.sendStatus(plan, task, position);
    const isClosed = this.selectedtask() !== task; // then the dialog can't show the failure
    if (!isSaved && isClosed) this._base._alertService.error('SOMETHING_WENT_WRONG');
    return isSaved;
  };

  protected readonly addmodifyTask = async (
    entry: TaskEntry,
    says: (fault: string) => void,
  ): Promise<boolean> => {
    // Kept for the whole save, so closing the dialog or loading another tree meanwhile can't
    // change which task is written.
    const [plan, selected] = [this.plan(), this.selectedtask()];
    if (!plan || !selected) return false;
    const isNew = selected === 'new';
    const save = async () => {
      await this.saves.settled(); // else earlier changes may arrive after this one
      if (isNew) {
        const record = taskRecord(this.context, plan, undefined, entry);
        await whenDone(this.cms.createActionPlanTask(record));
      } else {
        // Three versions are combined: the task as stored now, the task as it was opened, and the
        // entry. The opened one is needed to tell the user's own changes from those of colleagues.
        const task = await this.asStored(selected);
        const record = taskRecord(this.context, plan, task, entryOver(task, selected, entry));
        await whenDone(this.cms.updateActionPlanTask(record));
      }
      return true;
    };
    const adding = isNew && this.dialog();
    const name = isNew ? 'addTask' : 'editTask';
    // A run that ends without a result counts as not saved.
    const isSaved = (await this.page.run(name, save, { adding, says })) ?? false;
    if (!isSaved) this.filterdetails(); // shows behind the dialog whether it was saved after all
    return isSaved;
  };

  /** A task with what colleagues have changed meanwhile, since a save sends all its fields. */
  private async asStored(task: Task): Promise<Task> {
    // This tree is used for the comparison alone. It doesn't go into `tree`, so the list on the
    // page stays as it is.
    const tree = await askFor(() => this.askForTree());
    const plan = this.find(tree)?.ActionPlan || undefined;
    // If the task is no longer found in the plan, the given one is used and the save still goes
    // ahead.
    return asList((plan?.Tasks || undefined)?.Task).find(isSame(task)) ?? task;
  }

  private askForTree(): Promise<StrategyTree> {
    // The service takes four strings, so two swapped arguments would still compile. It expects the
    // user, the subsidiary's name, the year and the level.
    const { levelID, subsidiary, userID, year } = this.context;
    return this.cms.StrategyAndTacticsDetails(userID, subsidiary, year, levelID);
  }

  /**
   * A date that can't be read is shown as it came, and a lacking one as an empty text.
   */
  protected dueDay({ Due_Date = '' }: Task): string {
    const day = dayFirst(Due_Date);
    return day ? this.dayText(day, { day: 'numeric', month: 'long', year: 'numeric' }) : Due_Date;
  }

  /**
   * Gives the keys under which `saves` knows the fields of one task, such as "Status 17",
   * "Schedular 17" and "IsActive 17".
   */
  protected keysOf(task: Task): readonly string[] {
    return changeable.map((field) => keyOf(task, field));
  }

  /**
   * Walks down from area to strategy to tactic by the ids in the address. Those are text while ids
   * in the tree may be numbers, hence the conversions. If an area, strategy or tactic isn't found,
   * the result is undefined.
   */
  private find({ Areas }: StrategyTree): Tactic | undefined {
    const { areaID, strategyID, TacticID } = this.ids;
    const area = Areas?.Area.find(({ ID }) => String(ID) === areaID);
    const strategy = area?.Strategies?.Strategy.find(({ ID }) => String(ID) === strategyID);
    return strategy?.Roles?.Tactics.Tactic.find(({ Unique_ID }) => String(Unique_ID) === TacticID);
  }

  /**
   * The percentage made from the slider's position is both sent and shown meanwhile. This request
   * spells its key `TaskId`, whereas the two switches use `TaskID`.
   */
  private sendStatus(plan: ActionPlan, task: Task, position: number): Promise<boolean> {
    const SliderValue = percentAt(position);
    const query = taskQuery({ TaskId: task.Unique_ID, SliderValue }, this.context, plan);
    return this.change(task, 'Status', SliderValue, () => this.cms.updateSlider_IC(query));
  }

  /** Shows a new value at once, and the stored one again if it can't be saved. */
  private async change(
    task: Task,
    field: Changeable,
    value: string,
    request: () => Observable<unknown>,
  ): Promise<boolean> {
    const key = keyOf(task, field);
    // A new map is needed, because the signal wouldn't notice an entry added to the old one.
    this.changes.update((all) => new Map(all).set(key, value));
    // The control must have shown the new value, or it wouldn't go back to the stored one.
    const drawn = new Promise<void>((resolve) => {
      // The injector is passed because this runs long after construction, outside an injection
      // context. It is set up before sending, so that even a quick failure has a drawing to wait
      // for.
      afterNextRender(() => resolve(), { injector: this.injector });
    });
    const isSaved = await this.send(key, request);
    if (isSaved) return true;
    await drawn;
    // Removes this key alone, so other unsaved changes of the same task stay visible.
    this.changes.update((all) => new Map([...all].filter(([one]) => one !== key)));
    return false;
  }

  /** Saves a value. If that fails, the value is taken back, and not sent again. */
  private async send(key: string, request: () => Observable<unknown>): Promise<boolean> {
    const isSaved = await this.saves.save(key, request);
    if (!isSaved) this.saves.forget([key]);
    return isSaved;
  }

  /**
   * Asks for the tree after success and failure alike. After success, the new tree is what lets
   * `changes` drop the saved entry.
   */
  private async show(saving: Promise<boolean>): Promise<void> {
    if (!(await saving)) this._base._alertService.error('SOMETHING_WENT_WRONG');
    this.filterdetails();
  }
}

/**
 * `changes` and `saves` must use the same key for a value, so both get it from here. One task can
 * have several fields under way without them clashing.
 */
function keyOf({ Unique_ID }: Task, field: Changeable): string {
  return `${field} ${Unique_ID}`;
}

/**
 * Compares as text, so that 17 and "17" count as the same task.
 */
function isSame({ Unique_ID }: Task): (other: Task) => boolean {
  return (other) => String(other.Unique_ID) === String(Unique_ID);
}
