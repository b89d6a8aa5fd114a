/*
 * Wraps the general stage list with the columns, templates and flags that due-diligence requests
 * need. Rows, commands, boxes and tabs come in from the page and pass on to app-stage-list; an
 * opened row goes back out through the opened output, and the chosen tab is bound both ways. The
 * progress column draws its marks from reachedSteps, while the flag column reads and changes a set
 * held in this component.
 */
import {
  Component,
  computed,
  input,
  model,
  output,
  signal,
  type TemplateRef,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageVisit } from '#core/open-page';
import type { DueDiligenceRow } from '../due-diligence/due-diligence-row';
import { dayFirst } from '#protocol/dates';
import type { RowCommand } from '#ui/admin-grid/admin-grid';
import { type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { Tally } from '#ui/progress/progress';
import type { TabLook } from '#ui/tabs/tabs';
import { FlagButton } from '../stage-list/flag-button';
import { type StageBox, StageList } from '../stage-list/stage-list';
import { toggled } from '../stage-list/toggled';
import { reachedSteps } from './reached-steps';

/**
 * A list of due-diligence requests with their progress. Flags in it are kept only as long as the
 * page is open.
 */
@Component({
  selector: 'app-diligence-list',
  template: `
    <app-stage-list
      allShowOthers
      rowKey="DeligenceNo"
      [page]="page()"
      [rows]="loaded"
      [columns]="columns()"
      [commands]="commands()"
      [boxes]="boxes()"
      [stageOf]="stageOf"
      [tabs]="tabs()"
      [(tab)]="tab"
      (opened)="opened.emit($event)"
    />
    <ng-template #steps let-row>
      @let reached = stepsOf(row);
      <span class="state">
        <app-tally [things]="reached.marks" [label]="'STEPS_REACHED' | translate: reached" />
        {{ reached.last }}
      </span>
    </ng-template>
    <ng-template #flag let-row>
      <app-flag-button
        [isFlagged]="flag_list().has(row.DeligenceNo)"
        [label]="'FLAG_REQUEST' | translate: row"
        (pressed)="showFlag(row.DeligenceNo)"
      />
    </ng-template>
  `,
  imports: [FlagButton, StageList, Tally, TranslatePipe],
})
export class DiligenceList {
  readonly page = input.required<PageVisit>();
  readonly rows = input.required<readonly DueDiligenceRow[]>();
  /** How many of a request's steps the progress shows. */
  readonly stepCount = input(7);
  readonly commands = input<readonly RowCommand<DueDiligenceRow>[]>([]);
  readonly boxes = input<readonly StageBox[]>([]);
  readonly tabs = input<readonly TabLook[]>([]);
  readonly tab = model('');
  readonly opened = output<DueDiligenceRow>();

  /**
   * The template queries are undefined until the view exists. The columns are computed, so they
   * pick up both templates as soon as these resolve.
   */
  private readonly steps = viewChild<TemplateRef<unknown>>('steps');
  private readonly flag = viewChild<TemplateRef<unknown>>('flag');

  /**
   * Holds the DeligenceNo of the flagged requests. It starts empty with each new list, and the
   * flag button takes its state from here, not from isOwn, which the flag column names as its
   * field.
   */
  protected readonly flag_list = signal<ReadonlySet<string>>(new Set());
  protected readonly loaded = rowsAtHand(this.rows);
  protected readonly columns = computed((): readonly GridColumn<DueDiligenceRow>[] => [
    { field: 'DeligenceNo', title: 'REQUEST_NUMBER', opens: true },
    { field: 'thirdPartyName', title: 'THIRD_PARTY' },
    { field: 'reqType', title: 'KIND_OF_REQUEST', isSpare: true },
    { field: 'InitiatorName', title: 'ENQUIRY_BY', isSpare: true },
    { field: 'date', title: 'ENQUIRY_SINCE', isSpare: true, value: ({ date }) => dayFirst(date) },
    {
      field: 'completeDateTime',
      title: 'LAST_STEP',
      isSpare: true,
      template: this.steps,
      // The date of the last step reached within stepCount. With dates for three steps and '-' for
      // the rest, it is the third date; with no step reached, last is an empty string.
      value: (row) => dayFirst(this.stepsOf(row).last),
    },
    { field: 'isOwn', title: 'ENQUIRY_FLAG', template: this.flag, isSpare: true },
    { field: 'status', title: 'STATUS' },
  ]);
  /**
   * Handed to the stage list as a value, so it is an arrow function in a field and keeps the same
   * identity between renderings.
   */
  protected readonly stageOf = ({ stage }: DueDiligenceRow) => stage;

  protected stepsOf(row: DueDiligenceRow) {
    // Looks at the first stepCount steps only: with a count of 5, a date in the sixth changes
    // neither marks nor last.
    return reachedSteps(row, this.stepCount());
  }

  protected showFlag(number: string): void {
    // The update has to yield a new set, since a signal takes the same set for no change and the
    // button would not follow.
    this.flag_list.update((all) => toggled(all, number));
  }
}
