import {
  afterNextRender,
  Component,
  computed,
  effect,
  inject,
  Injector,
  input,
  model,
  output,
  signal,
  viewChild,
  viewChildren,
  ViewEncapsulation,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { readVisitor } from '#core/visitor';
import {
  type Answer,
  type Answers,
  type FormValue,
  isList,
  offeredEntries,
  ticksOf,
} from '#data/reports/filter-answers';
import type { ReportField } from '#data/reports/report-fields';
import { type FilterSummary, ReportFilterUtil } from '#data/reports/report-filter-util';
import { ReportService } from '#data/reports/report.service';
import {
  allMasters,
  savedMasterIDs,
  ticksAmongMasters,
  unplacedNames,
} from '#data/reports/saved-answers';
import { listOf } from '#protocol/list-of';
import type { MasterFilterGroup, ReportFilterRow, UserFilterField } from '#protocol/reports/paths';
import type { Ends } from '../day-field/range-field';
import { FormRow } from '../form-row/form-row';
import { MasterPicker, type OfferedMaster } from '../master-picker/master-picker';
import { ticksIn } from '../master-picker/narrow-masters';
import { PickTree } from '../pick-tree/pick-tree';
import { TagField } from '../tag-field/tag-field';
import { TickList } from '../tick-list/tick-list';
import { FilterRange } from './filter-range';

const noEnds: Ends = { from: '', to: '' };
const noAnswers: Answers = new Map();
let forms = 0;

/** The parts of a saved filter that aren't on offer here any more. */
export interface LostFilters {
  readonly fields: readonly string[];
  readonly values: readonly string[];
}

/**
 * The filters of a report as a form. What one types in stands open; lists, trees and masters open
 * with their boxes. It tells its value at the start and after each change.
 */
@Component({
  selector: 'app-formbuilder',
  templateUrl: './form-builder.component.html',
  styleUrl: './form-builder.component.css',
  imports: [FilterRange, FormRow, MasterPicker, PickTree, TagField, TickList, TranslatePipe],
  encapsulation: ViewEncapsulation.None,
})
export class FormBuilderComponent {
  private readonly injector = inject(Injector);
  private readonly reportService = inject(ReportService);
  private readonly domainID = readVisitor(inject(AppSessionObject)).domainID;
  private readonly ranges = viewChildren(FilterRange);
  private readonly picker = viewChild(MasterPicker);

  /** The fields of the form. When they change, choices that the new ones offer stay. */
  readonly fields = input<readonly ReportField[]>([]);
  /** The filter rows that name masters. */
  readonly masterData = input<readonly ReportFilterRow[]>([]);
  readonly masterEnable = input(true);
  readonly btnName = input('');
  readonly hidebtn = input(false);
  /** What the button does, where its name alone doesn't say. */
  readonly gives = input('');
  /** Whether it is the page's main button. */
  readonly isMain = input(false);
  /** Whether the button can't be pressed now. */
  readonly isLocked = input(false);
  /** What the fields say, without the masters. A page may keep it for the way back. */
  readonly answers = model<Answers>(new Map());
  readonly onSubmit = output<FormValue>();
  readonly userFillData = output<FilterSummary>();
  readonly onViewReport = output();

  /**
   * The field in which somebody is typing a word that no tag holds yet. Its box is ticked already, or
   * a press on it to tick it would come after the word is stored, and take it.
   */
  protected readonly begun = signal('');
  protected readonly openMasters = signal<ReadonlySet<string>>(new Set());
  protected readonly masterTicks = signal<ReadonlySet<string>>(new Set());

  protected readonly id = `filter-${(forms += 1)}-`;
  protected readonly typed = computed(() => this.fields().filter((field) => !isList(field)));
  protected readonly lists = computed(() => this.fields().filter(isList));
  protected readonly masters = computed((): readonly OfferedMaster[] =>
    this.masterEnable()
      ? this.masterData().map(({ FilterID, FilterKey }) => ({
          KeyID: FilterID,
          KeyName: FilterKey,
        }))
      : [],
  );
  private readonly offered = computed(() => offeredEntries(this.fields(), this.answers()));
  protected readonly openLists = computed(() =>
    this.lists()
      .filter(({ name }) => this.answers().has(name))
      .map((field) => {
        const entries = this.offered().get(field.name) ?? [];
        const ticked = ticksOf(this.answers(), field.name);
        return { field, entries, ticked, count: entries.filter(({ id }) => ticked.has(id)).length };
      }),
  );

  /** The ticked values of each open master, and those whose master hasn't loaded yet. */
  private readonly masterValues = computed(() => {
    const ticked = this.masterTicks();
    const open = this.picker()?.narrowed() ?? [];
    const known = open.map((master) => ({ master, ids: ticksIn(master, ticked) }));
    const found = new Set(known.flatMap(({ ids }) => ids));
    return { known, others: [...ticked].filter((id) => !found.has(id)) };
  });
  readonly value = computed((): FormValue => {
    const { known, others } = this.masterValues();
    const groups = known.map(({ master, ids }) => [master.KeyName, ids] as const);
    const masters = [...groups, [allMasters, others] as const].filter(([, ids]) => ids.length);
    return {
      ...ReportFilterUtil.createFormControl(this.fields(), this.answers(), this.offered()),
      ...Object.fromEntries(
        masters.map(([name, ids]) => [name, Object.fromEntries(ids.map((id) => [id, true]))]),
      ),
    };
  });
  readonly summary = computed((): FilterSummary => {
    const names = this.masterValues().known.map(({ master, ids }) => {
      const ticked = new Set(ids);
      const values = master.FilterCol.filter(({ MasterDataID: id }) => ticked.has(String(id)));
      return [master.KeyName, values.map(({ MasterDataName }) => MasterDataName).join()];
    });
    return {
      ...ReportFilterUtil.getFormData(this.fields(), this.value()),
      ...(Object.fromEntries(names) as FilterSummary),
    };
  });

  /** How many of the filters are in use. */
  readonly used = computed(() => {
    const lists = this.openLists().filter(({ count }) => count > 0);
    const masters = this.masterValues().known.filter(({ ids }) => ids.length);
    const typed = this.typed().filter((field) => this.isUsed(field));
    return typed.length + lists.length + masters.length;
  });

  constructor() {
    effect(() => this.onSubmit.emit(this.value()));
    effect(() => this.userFillData.emit(this.summary()));
  }

  /**
   * Begins anew, with what a saved filter says of these fields. The names of fields and the ids of
   * values that aren't on offer here filter nothing; they are given back.
   */
  async start(saved: readonly UserFilterField[] = []): Promise<LostFilters> {
    const answers = ReportFilterUtil.updateFormFieldControl(this.fields(), saved);
    const names = this.masters().map(({ KeyName }) => KeyName);
    const listed = names.length ? ticksAmongMasters(this.fields(), answers, saved) : noAnswers;
    const found = new Set([...listed.keys()].flatMap((name) => [...ticksOf(listed, name)]));
    const ids = savedMasterIDs(names, saved).filter((id) => !found.has(id));
    const known = new Map([...answers, ...listed]);
    const fields = unplacedNames(this.fields(), names, known, saved);
    const values: string[] = [];
    for (const { data, name } of this.lists()) {
      const ticked = [...ticksOf(known, name)];
      const isOffered = (id: string) => data.some((entry) => entry.id === id);
      if (ticked.every(isOffered)) continue;
      values.push(...ticked.filter((id) => !isOffered(id)));
      known.set(name, new Set(ticked.filter(isOffered)));
    }
    this.answers.set(known);
    this.openMasters.set(new Set());
    this.masterTicks.set(new Set(ids));
    const others = (await this.picker()?.restore(ids)) ?? ids;
    this.masterTicks.update((ticked) => new Set([...ticked].filter((id) => !others.includes(id))));
    return { fields, values: [...values, ...others] };
  }

  /** Whether all ranges are valid; else focuses the first one that isn't. */
  check(): boolean {
    return this.ranges().every((range) => range.check());
  }

  /** The form may stand within that of a page. */
  protected submit(event: Event): void {
    event.preventDefault();
    event.stopPropagation();
    if (!this.check()) return;
    // Enter may follow the last key so quickly that the page doesn't know of that yet.
    afterNextRender({ write: () => this.onViewReport.emit() }, { injector: this.injector });
  }

  protected readonly loadMaster = ({ KeyName }: OfferedMaster) =>
    this.reportService.masterManagement(this.domainID, KeyName).pipe(
      map((found): MasterFilterGroup => {
        const [master] = listOf(found);
        return { KeyID: '', KeyName, ...master, FilterCol: listOf(master?.FilterCol) };
      }),
    );

  protected text({ name, value = '' }: ReportField): string {
    const answer = this.answers().get(name);
    return typeof answer === 'string' ? answer : value;
  }

  protected ends({ name }: ReportField): Ends {
    const answer = this.answers().get(name);
    return typeof answer === 'object' && 'from' in answer ? answer : noEnds;
  }

  protected tags({ name }: ReportField): ReadonlySet<string> {
    return ticksOf(this.answers(), name);
  }

  /** Whether a field that stands open filters anything. */
  protected isUsed(field: ReportField): boolean {
    const { from, to } = this.ends(field);
    return (
      Boolean(from && to) || this.tags(field).size > 0 || this.text(field) !== (field.value ?? '')
    );
  }

  protected use(field: ReportField, isUsed: boolean, id = ''): void {
    if (!isUsed) this.answer(field, undefined);
    else if (isList(field)) this.answer(field, new Set());
    else document.getElementById(id)?.focus();
  }

  protected begin({ name }: ReportField, { target }: Event): void {
    this.begun.set((target as HTMLInputElement).value.trim() && name);
  }

  protected answer({ name }: ReportField, answer: Answer | undefined): void {
    const answers = new Map(this.answers());
    if (answer === undefined) answers.delete(name);
    else answers.set(name, answer);
    this.answers.set(answers);
  }
}
