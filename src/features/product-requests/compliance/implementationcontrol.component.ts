/*
 * Shows the tree of areas, strategies and tactics with links to action plans, and lets users read
 * and add notes on an area. The tree loads once the context proves complete. The notes depend on
 * the signal `noteArea`: setting it opens the dialog and loads that area's notes, and clearing it
 * closes the dialog. Texts not yet sent are kept by area, so they outlast closing the dialog, and
 * leaving the page asks first while there are any.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { map } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { askBeforeLoss } from '#core/leaving';
import { openPage } from '#core/open-page';
import { whenDone } from '#core/when-done';
import { dayFirst } from '#protocol/dates';
import { numberOf } from '#protocol/number-of';
import type { NoteQuery, NotesReply } from '#protocol/product-requests/compliance';
import {
  type Area,
  asList,
  type Note,
  type Tactic,
} from '#protocol/product-requests/strategy-tree';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EmptyState } from '#ui/empty-state/empty-state';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { PageLink } from '#ui/page-link';
import { BrenholtCmsService } from './brenholt-cms.service';
import { readComplianceContext } from './compliance-context';
import { enterComplianceTrail } from './compliance-trail';
import { LackingMasters } from './lacking-masters';
import { NoteList } from './note-list';
import { OpenAreas } from './open-areas';
import { ProgressCircle } from './progress-circle';
import { headingOf, strategyTextOf } from './tactic-texts';

const kinds = new Map([
  ['Profiling', { image: 'profiling_img', icon: 'aim' }],
  ['Complement', { image: 'complementary_img', icon: 'plus-square' }],
  ['Compulsory', { image: 'compulsory_img', icon: 'safety-certificate' }],
]);

/**
 * The page with all areas, their strategies and tactics: the progress of each, and notes on areas.
 */
@Component({
  selector: 'app-implementationcontrol',
  templateUrl: './implementationcontrol.component.html',
  styleUrl: './implementationcontrol.component.css',
  imports: [
    DialogFrame,
    EmptyState,
    LackingMasters,
    LoadFailed,
    NoteList,
    NzIconModule,
    PageLink,
    ProgressCircle,
    TranslatePipe,
  ],
})
export class ImplementationcontrolComponent extends BaseComponent {
  private readonly cms = inject(BrenholtCmsService);

  protected readonly page = openPage('ImplementationcontrolModule', {
    component: 'ImplementationcontrolComponent',
  });
  protected readonly context = readComplianceContext(this._base._appSessionObject);
  protected readonly ICheadertxt = headingOf;
  protected readonly ICStrategytxt = strategyTextOf;
  protected readonly openAreas = inject(OpenAreas);
  protected readonly tree = this.page.load(
    'StrategyAndTacticsDetails',
    () => {
      const { lacks, levelID, subsidiary, userID, year } = this.context;
      if (lacks.length) return undefined;
      return this.cms.StrategyAndTacticsDetails(userID, subsidiary, year, levelID);
    },
    {},
  );
  protected readonly ICdetaildata = computed(() => this.tree.value().Areas?.Area ?? []);
  protected readonly ICBreadcrum = computed(() => this.tree.value().Breadcrum ?? '');

  /** The area whose notes show in the dialog. */
  protected readonly noteArea = signal<Area | undefined>(undefined);
  /**
   * Reads `noteArea` inside the loader, so choosing another area loads again. Without an area it
   * returns undefined and nothing is requested.
   */
  protected readonly notes = this.page.load(
    'ICViewComments',
    () => {
      const area = this.noteArea();
      return area && this.cms.ICViewComments(this.noteQuery(area)).pipe(map(newestFirst));
    },
    [] as readonly Note[],
  );
  /** Unsent notes by area. Each change makes a new object. */
  private readonly drafts = signal<ReadonlyMap<Area['ID'], { readonly text: string }>>(new Map());
  /**
   * With no area chosen, the key is "", and the text falls back to "" like that of an area without
   * a draft.
   */
  protected readonly ICNotetxt = computed(
    () => this.drafts().get(this.noteArea()?.ID ?? '')?.text ?? '',
  );
  protected readonly noteFault = signal('');

  constructor() {
    super();
    enterComplianceTrail(['IMPLEMENTATION_CONTROL', '/implementationcontrol']);
    // Looks at the texts, not at the size of the map, because a saved or emptied draft stays in it
    // as "".
    askBeforeLoss(() => [...this.drafts().values()].some(({ text }) => text));
  }

  protected tacticsIn({ Strategies }: Area): number {
    const strategies = Strategies?.Strategy ?? [];
    return strategies.flatMap(({ Roles }) => Roles?.Tactics.Tactic ?? []).length;
  }

  /** A tactic's progress: the average of its tasks, not rounded. */
  percentCount({ ActionPlan }: Tactic): string {
    // `asList` lets a plan with a single task be treated like one with several. Statuses 100, 0
    // and 0 give "33.333333333333336"; a tactic without a plan or tasks gives "0", where the
    // division would give NaN.
    const tasks = asList(((ActionPlan || undefined)?.Tasks || undefined)?.Task);
    const sum = tasks.reduce((all, { Status }) => all + numberOf(Status), 0);
    return String(tasks.length ? sum / tasks.length : 0);
  }

  /** The address of a tactic's action plan. */
  protected rediecttoAP(
    areaID: Area['ID'],
    strategyID: Area['ID'],
    planID: Area['ID'],
    { Unique_ID }: Tactic,
  ): string {
    // The order is fixed by the route: area 2, strategy 111, tactic 1004 and plan 5004 give
    // actionplan/2/111/1004/5004.
    const ids = [areaID, strategyID, Unique_ID, planID].map(String);
    return this._base._navigation.addressOf(['actionplan', ...ids]);
  }

  /**
   * A tactic without a plan gets 0. It still has an address, and the page there says that there is
   * no plan yet.
   */
  protected planID({ ActionPlan }: Tactic): Area['ID'] {
    return (ActionPlan || undefined)?.Unique_ID ?? 0;
  }

  taticsImg(kind: string): string {
    return kinds.get(kind)?.image ?? '';
  }

  protected iconOf(kind: string): string {
    return kinds.get(kind)?.icon ?? '';
  }

  /**
   * Clears the fault first, so a failure from one area doesn't show in the dialog of the next.
   */
  protected viewComments(area: Area): void {
    this.noteFault.set('');
    this.noteArea.set(area);
  }

  /**
   * Copies the map, since a signal tells its readers only when it gets a new value; changing the
   * old map in place would leave the text field stale.
   */
  protected write({ ID }: Area, text: string): void {
    this.drafts.update((all) => new Map(all).set(ID, { text }));
  }

  protected async addNote(area: Area): Promise<void> {
    const Comments = this.ICNotetxt();
    this.noteFault.set('');
    if (!Comments) {
      await this._base._modalService.error('please add note');
      return;
    }
    const note = { ...this.noteQuery(area), Comments, CommentedBy: this.context.userName };
    // `adding` is the draft object itself, and `write` makes a new one for each change. So sending
    // the same draft again after an unclear failure raises a question, while a changed text goes
    // out as a new note. `whenDone` is mapped to true, so that success can be told from a failed
    // or declined run.
    const isSaved = await this.page.run(
      'addNote',
      () => whenDone(this.cms.submitNote(note)).then(() => true),
      { adding: this.drafts().get(area.ID), says: (text) => this.noteFault.set(text) },
    );
    if (isSaved) {
      // Empties the draft, or the sent text would come back when the dialog opens again, and
      // leaving the page would still ask.
      this.write(area, '');
      this.noteArea.set(undefined);
    } else this.notes.reload(); // the note may have been saved though no answer came
  }

  private noteQuery({ ID }: Area): NoteQuery {
    const { levelID, subsidiary, userID, year } = this.context;
    return {
      SwitchUserId: userID,
      SubsidiaryName: subsidiary,
      Year: year,
      PhLevelId: levelID,
      Ref_Area_ID: ID,
    };
  }
}

/** The notes, newest first. The service adds new ones at the end, and some have no date. */
function newestFirst(reply: NotesReply | null): readonly Note[] {
  // Reversing comes first because the sort is stable: notes with equal times keep the later one in
  // front. Undated notes count as 0 and go last. With A and C on the same day and B undated, A, B,
  // C becomes C, B, A and then C, A, B.
  const notes = asList((reply?.Notes || undefined)?.Note);
  const time = ({ CommentedOn }: Note) => dayFirst(CommentedOn)?.getTime() ?? 0;
  return notes.toReversed().sort((one, other) => time(other) - time(one));
}
