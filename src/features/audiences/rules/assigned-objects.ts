/*
 * Shows a rule's rows in a grid whose cells can be changed, with checkboxes above it that set a
 * flag on many rows at once. Changes replace rows in the two-way `rows` model, so the owner sees
 * them at once. Removal is only asked for, through `removed`. A typed day is kept as text beside
 * the end that was read from it, so a text that can't be read yet stays in its field. Before a
 * save the owner calls hasFaults, which also makes missing first days show.
 */
import { Component, computed, input, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import type { End } from '#protocol/audiences/rules';
import { dayText } from '#protocol/dates';
import { AdminGrid, type RowCommand } from '#ui/admin-grid/admin-grid';
import { type GridColumn, rowsAtHand } from '#ui/admin-grid/grid-rows';
import { dayOrder } from '#ui/day-field/day-input';
import { ticksAmong } from '#ui/lists/ticks';
import { type EndName, endText, isEarned, readEnd, type RuleRow } from './rule-rows';

/** The list of things that a rule assigns, with fields for their days. */
@Component({
  selector: 'app-assigned-objects',
  template: `
    @if (rows().length) {
      <p>{{ 'ENDS_TEXT' | translate }}</p>
      <fieldset [disabled]="!page().can('edit')">
        <legend>{{ 'FLAGS_OF_ALL' | translate }}</legend>
        @for (flag of flags; track flag.name) {
          <label>
            <input
              type="checkbox"
              #all
              [checked]="areAll()[flag.name]"
              (change)="setAll(flag.name, all.checked)"
            />
            {{ flag.title | translate }}
          </label>
        }
      </fieldset>
    }
    <app-admin-grid
      emptyTitle="NO_ASSIGNMENTS"
      emptyText="NO_ASSIGNMENTS_TEXT"
      rowKey="key"
      [page]="page()"
      [rows]="shown"
      [columns]="columns()"
      [commands]="commands"
      [(ticked)]="ticked"
    >
      @if (page().can('edit')) {
        <button
          class="ant-btn bordered_btn"
          type="button"
          [disabled]="!ticked().size"
          (click)="remove()"
        >
          {{ 'REMOVE' | translate }}
        </button>
      }
    </app-admin-grid>
  `,
  styles: `
    @layer page {
      fieldset {
        display: flex;
        flex-wrap: wrap;
        gap: var(--s1) var(--s3);
        margin-block: var(--s2);
      }
      legend {
        font: inherit;
        font-weight: 600;
      }
    }
  `,
  imports: [AdminGrid, TranslatePipe],
})
export class AssignedObjects {
  private readonly order = dayOrder();
  private readonly say = injectSay();
  /**
   * A day in milliseconds: 24 × 60 × 60 × 1000 = 86,400,000. Both the change and the fault of an
   * end column hand this day to readEnd, so they judge a text alike.
   */
  private readonly yesterday = dayText(new Date(Date.now() - 86_400_000));

  readonly page = input.required<PageVisit>();
  /** Whether each thing is assigned at a time of its own. */
  readonly isProgressive = input.required<boolean>();
  readonly rows = model.required<readonly RuleRow[]>();
  /**
   * Rows that the user wants gone. They stay in the list until the owner takes them out of `rows`,
   * since stored ones have to be deleted at the server first.
   */
  readonly removed = output<readonly RuleRow[]>();

  protected readonly shown = rowsAtHand(this.rows);
  protected readonly ticked = ticksAmong(() => this.rows().map(({ key }) => key));
  protected readonly commands: readonly RowCommand<RuleRow>[] = [
    { title: 'REMOVE', icon: 'delete', act: (row) => this.removed.emit([row]) },
  ];
  protected readonly flags = [
    { name: 'catalog', title: 'MAPPING_CATALOGUE', short: 'SHORT_CATALOGUE' },
    { name: 'isRecommended', title: 'RULE_RECOMMENDED', short: 'RULE_RECOMMENDED' },
    { name: 'isAssignment', title: 'RULE_ASSIGNS', short: 'SHORT_ASSIGNED' },
  ] as const;
  /**
   * Whether each flag is on for all rows that aren't earned. Earned rows are left out here because
   * setAll passes over them: one without the flag would keep the box unticked for good. The length
   * is checked since `every` is true for an empty list.
   */
  protected readonly areAll = computed(() => {
    const learned = this.rows().filter((row) => !isEarned(row));
    const areAll = (name: (typeof this.flags)[number]['name']) =>
      learned.length > 0 && learned.every((row) => row[name]);
    return {
      catalog: areAll('catalog'),
      isRecommended: areAll('isRecommended'),
      isAssignment: areAll('isAssignment'),
    };
  });
  /** Whether the user has tried to save, so that missing values show. */
  private readonly isChecked = signal(false);

  /**
   * The fault functions are plain closures, so isChecked is read here to get new columns, and with
   * them a new look at the faults, when it changes.
   */
  protected readonly columns = computed((): readonly GridColumn<RuleRow>[] => {
    this.isChecked(); // shows missing values from then on
    return [
      {
        field: 'objectName',
        title: 'RULE_OBJECT',
        text: (row) => row.objectName || row.objectID,
      },
      {
        field: 'moduleName',
        title: 'PICK_MODULE',
        text: ({ moduleName: name, selectAll }) =>
          selectAll ? this.say('WHOLE_MODULE', { name }) : name,
      },
      ...(this.isProgressive() ? [this.endColumn('start', 'RULE_START')] : []),
      this.endColumn('expiry', 'RULE_EXPIRY'),
      this.endColumn('due', 'RULE_DUE'),
      {
        field: 'noOfAssignments',
        title: 'RULE_COUNT',
        change: (row, text) => this.change(row, { noOfAssignments: String(text).trim() }),
        // An empty count is allowed, and so is “12”; “-1” and “1.5” are not.
        fault: ({ noOfAssignments }) => (/^\d*$/.test(noOfAssignments) ? '' : 'NO_NUMBER'),
      },
      ...this.flags.map(({ name, short: title }): GridColumn<RuleRow> => ({
        field: name,
        title,
        change: (row, isOn) => this.change(row, { [name]: isOn === true }),
      })),
    ];
  });

  /** Whether one of these rows has a fault. From then on the list shows them. */
  hasFaults(rows: readonly RuleRow[]): boolean {
    // Must come before the faults are asked for: until it is set, a missing first day counts as no
    // fault.
    this.isChecked.set(true);
    const columns = this.columns();
    return rows.some((row) => columns.some(({ fault }) => fault?.(row)));
  }

  protected setAll(name: (typeof this.flags)[number]['name'], isOn: boolean): void {
    this.rows.update((rows) => rows.map((row) => (isEarned(row) ? row : { ...row, [name]: isOn })));
  }

  protected remove(): void {
    const ticked = this.ticked();
    this.removed.emit(this.rows().filter(({ key }) => ticked.has(key)));
  }

  /**
   * Makes the column of one of a row's ends. The text in the field and the end that would be saved
   * are kept apart, in `typed` and in the row's own field.
   */
  private endColumn(name: EndName, title: string): GridColumn<RuleRow> {
    const shown = (end: End) => endText(end, this.order, name === 'expiry');
    return {
      field: name,
      title,
      value: (row) => row.typed[name]?.text ?? shown(row[name]),
      change: (row, entered) => {
        const text = String(entered);
        const { [name]: last, ...others } = row.typed;
        // The end from before the first typing, carried along through later ones. Say the field
        // showed A: after typing B and then A again, the text equals that of `before`, so the old
        // end returns and the entry in `typed` goes. The row is then as it was, and doesn't count
        // as changed.
        const before = last?.before ?? row[name];
        const isBack = text === shown(before);
        // A text that can't be read leaves the last end in place; the fault below tells of it.
        const end = isBack ? before : (readEnd(text, this.order, this.yesterday) ?? row[name]);
        const typed = isBack ? others : { ...others, [name]: { text, before } };
        this.change(row, { [name]: end, typed });
      },
      fault: (row) => {
        // Only typed text is tested for being readable, so a stored end that nobody touched gives
        // no NO_END.
        const text = row.typed[name]?.text;
        if (text !== undefined && !readEnd(text, this.order, this.yesterday)) return 'NO_END';
        const isMissing = name === 'start' && !row.start.days && !row.start.on;
        return isMissing && this.isChecked() ? 'NO_START' : '';
      },
    };
  }

  /**
   * Finds the row by its key and lays the part over its current state, not over the copy that the
   * grid passed in.
   */
  private change({ key }: RuleRow, part: Partial<RuleRow>): void {
    this.rows.update((rows) => rows.map((row) => (row.key === key ? { ...row, ...part } : row)));
  }
}
