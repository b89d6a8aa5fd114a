import {
  Component,
  computed,
  ElementRef,
  input,
  linkedSignal,
  model,
  untracked,
  viewChild,
} from '@angular/core';
import type { FormValueControl } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProficiencySelection } from '#protocol/assessments/editor';
import type { Competencies } from '#protocol/reports/filter-lists';
import { ChoiceField } from '../choice-field/choice-field';
import { focusPart } from '../form-row/first-fault';
import { TickList } from '../tick-list/tick-list';
import { competenciesOf, keyOf, proficiencyRows } from './proficiency-rows';

/** What an assessment measures: competencies of one type, and which of their levels. */
@Component({
  selector: 'app-assessment-competencies',
  template: `
    <app-choice-field
      id="competency-type"
      [list]="types()"
      [none]="'Select Competency type' | translate"
      [value]="type()"
      (valueChange)="competencyTypeChange($event)"
    />
    @if (competencies().length) {
      <div class="lists">
        <app-tick-list
          [label]="'MEASURED_COMPETENCIES' | translate"
          [items]="competencies()"
          [value]="ticked()"
          (valueChange)="tickCompetencies($event)"
        />
        @if (levels().length) {
          <app-tick-list
            #levelList
            [label]="'MEASURED_LEVELS' | translate"
            [items]="levels()"
            [value]="tickedLevels()"
            (valueChange)="proficencyChange($event)"
          />
        }
      </div>
    }
    <p class="hint" role="status">
      @if (unstorable().length) {
        {{ 'MEASURED_WITHOUT_LEVELS' | translate: { names: unstorable().join(', ') } }}
      }
    </p>
  `,
  styles: `
    @layer page {
      .lists {
        display: grid;
        grid-template-columns: repeat(auto-fit, minmax(232px, 1fr));
        gap: var(--s3);
        margin-top: var(--s2);
      }
    }
  `,
  imports: [ChoiceField, TickList, TranslatePipe],
})
export class AssessmentCompetencies implements FormValueControl<readonly ProficiencySelection[]> {
  private readonly levelList = viewChild<TickList, ElementRef<HTMLElement>>('levelList', {
    read: ElementRef,
  });

  readonly framework = input.required<Competencies>();
  /** The ticked levels. */
  readonly value = model<readonly ProficiencySelection[]>([]);
  /** Codes of the ticked competencies, whose levels are on offer. */
  readonly ticked = model.required<ReadonlySet<string>>();

  protected readonly types = computed(() =>
    this.framework().competencyType.map((one) => ({
      id: one.competencyTypeCode,
      text: one.competencyTypeName,
    })),
  );
  /** The type of all ticked levels, which a stored assessment may not name. */
  protected readonly type = linkedSignal({
    source: this.framework,
    computation: ({ competency }) => {
      const [first] = untracked(this.value);
      const known = competency.find((one) => one.competencyCode === first?.competencyCode);
      return first?.competencyType || known?.competencyTypeCode || '';
    },
  });
  private readonly offered = computed(() => competenciesOf(this.framework(), this.type()));
  protected readonly competencies = computed(() =>
    this.offered().map((one) => ({ id: one.competencyCode, text: one.competencyName })),
  );
  private readonly rows = computed(() => proficiencyRows(this.offered(), this.ticked()));
  protected readonly levels = computed(() =>
    this.rows().map((row) => ({ id: keyOf(row), text: row.proficiencyName })),
  );
  /** Names of ticked competencies that have no levels: only levels are stored. */
  protected readonly unstorable = computed(() =>
    this.offered()
      .filter((one) => this.ticked().has(one.competencyCode))
      .filter((one) => !proficiencyRows([one], this.ticked()).length)
      .map(({ competencyName }) => competencyName),
  );
  protected readonly tickedLevels = computed(() => new Set(this.value().map(keyOf)));

  /** What was ticked in other types, by their codes. */
  private readonly earlier = new Map<
    string,
    { readonly ticked: ReadonlySet<string>; readonly value: readonly ProficiencySelection[] }
  >();

  /** Focuses the levels, since a missing level is what may be wrong here. */
  focus(): void {
    focusPart(this.levelList()?.nativeElement ?? null);
  }

  /** Only one type is measured, but each has its ticks again when it is chosen again. */
  protected competencyTypeChange(code: string): void {
    this.earlier.set(this.type(), { ticked: this.ticked(), value: this.value() });
    const own = this.earlier.get(code);
    this.type.set(code);
    this.ticked.set(own?.ticked ?? new Set());
    this.value.set(own?.value ?? []);
  }

  /** Ticks competencies. One without its tick loses its levels, too. */
  protected tickCompetencies(codes: ReadonlySet<string>): void {
    this.ticked.set(codes);
    this.value.update((rows) => rows.filter(({ competencyCode }) => codes.has(competencyCode)));
  }

  protected proficencyChange(keys: ReadonlySet<string>): void {
    const stored = this.value().filter((row) => keys.has(keyOf(row)));
    const known = new Set(stored.map(keyOf));
    const added = this.rows().filter((row) => keys.has(keyOf(row)) && !known.has(keyOf(row)));
    this.value.set([...stored, ...added]);
  }
}
