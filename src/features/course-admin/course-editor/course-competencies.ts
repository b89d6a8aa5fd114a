import {
  Component,
  computed,
  input,
  linkedSignal,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import type { Loaded } from '#core/load';
import { renewShown, whenBack } from '#core/when-back';
import { noCompetencies } from '#data/competencies/competencies-by-type';
import type { ModuleCompetency } from '#protocol/course-admin/courses';
import type { Competencies } from '#protocol/reports/filter-lists';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { choicesFrom } from '#ui/choice-field/choices-from';
import { FormRow } from '#ui/form-row/form-row';
import { TickList } from '#ui/tick-list/tick-list';
import { competencyRow, withCompetency } from './competency-rows';

const codesOf = ({ ProficiencyCode }: ModuleCompetency) => [
  ...new Set(ProficiencyCode.split(',').filter(Boolean)),
];

/** The competencies that a course teaches, with their levels. */
@Component({
  selector: 'app-course-competencies',
  templateUrl: './course-competencies.html',
  styles: `
    @layer page {
      ul {
        margin-bottom: var(--s2);
      }
      li {
        display: flex;
        align-items: center;
      }
      li span {
        flex: 1;
      }
    }
  `,
  imports: [ChoiceField, FormRow, NzIconModule, TickList, TranslatePipe],
})
export class CourseCompetencies {
  private readonly list = viewChild(TickList);

  readonly catalogue = input.required<Loaded<Competencies>>();
  readonly canAdd = input(true);
  readonly value = model.required<readonly ModuleCompetency[]>();
  /** Called when the user needs a competency or type that doesn't exist yet. */
  readonly missed = output<'competency' | 'competencyType'>();

  protected readonly type = signal('');
  protected readonly code = signal('');
  protected readonly ticked = signal<ReadonlySet<string>>(new Set());
  /** The competency that was chosen of each other type, with its ticks. */
  private readonly earlier = new Map<
    string,
    readonly [code: string, ticked: ReadonlySet<string>]
  >();
  /** The row in the form; undefined for a new one. */
  protected readonly edited = signal<ModuleCompetency | undefined>(undefined);

  /** What the catalogue offers. It stays when it can't be loaded anew, as after a type was added. */
  private readonly known = linkedSignal<Competencies | undefined, Competencies>({
    source: () => (this.catalogue().isReady() ? this.catalogue().value() : undefined),
    computation: (now, before) => now ?? before?.value ?? noCompetencies,
  });
  private readonly types = computed(() =>
    this.known().competencyType.map(({ competencyTypeCode, competencyTypeName }) => ({
      id: competencyTypeCode,
      text: competencyTypeName,
    })),
  );
  protected readonly typeChoices = computed(() =>
    choicesFrom(this.catalogue(), () => this.types()),
  );
  protected readonly offered = computed(() =>
    this.known()
      .competency.filter(({ competencyTypeCode }) => competencyTypeCode === this.type())
      .map(({ competencyCode, competencyName }) => ({ id: competencyCode, text: competencyName })),
  );
  protected readonly competency = computed(() =>
    this.known().competency.find(
      ({ competencyCode, competencyTypeCode }) =>
        competencyCode === this.code() && competencyTypeCode === this.type(),
    ),
  );
  protected readonly proficiencies = computed(() =>
    (this.competency()?.proficiency ?? []).map(({ proficiencyCode, proficiencyName }) => ({
      id: proficiencyCode,
      text: proficiencyName,
    })),
  );
  /** Only proficiencies on show are added; a changed row keeps those that a search hides. */
  protected readonly chosen = computed(() => {
    const counted = this.edited() ? this.proficiencies() : (this.list()?.shown() ?? []);
    return new Set(counted.map(({ id }) => id).filter((id) => this.ticked().has(id)));
  });

  /** Ticks in the form that aren't in a row yet. */
  readonly open = computed(() => {
    const row = this.edited();
    const stored = row?.CompetencyCode === this.code() ? codesOf(row) : [];
    const ticked = this.ticked();
    const isOpen = ticked.size !== stored.length || stored.some((code) => !ticked.has(code));
    return isOpen && this.competency() ? [this.code(), ticked] : undefined;
  });
  protected readonly isRefused = linkedSignal({ source: this.open, computation: () => false });

  constructor() {
    // A competency can get its first levels on their own page, in another tab.
    whenBack(() => {
      if (this.competency() && !this.proficiencies().length) renewShown(this.catalogue());
    });
  }

  /** Whether all ticks are in a row. Otherwise a message says so. */
  check(): boolean {
    this.isRefused.set(this.open() !== undefined);
    return !this.isRefused();
  }

  /** Changes the type. What was chosen of another one comes back with that. */
  protected chooseType(type: string): void {
    if (type === this.type()) return;
    this.earlier.set(this.type(), [this.code(), this.ticked()]);
    const [code, ticked] = this.earlier.get(type) ?? ['', new Set<string>()];
    this.type.set(type);
    this.code.set(code);
    this.ticked.set(ticked);
  }

  protected competencyNameSelectionChange(code: string): void {
    this.code.set(code);
    this.ticked.set(new Set());
  }

  protected getDataFilled(row: ModuleCompetency): void {
    this.earlier.clear();
    this.edited.set(row);
    this.type.set(this.types().find(({ text }) => text === row.CompetencyType)?.id ?? '');
    this.code.set(row.CompetencyCode);
    this.ticked.set(new Set(codesOf(row)));
  }

  protected addCompProfGridData(): void {
    const competency = this.competency();
    const type = this.types().find(({ id }) => id === this.type())?.text;
    if (!competency || !type) return;
    const row = competencyRow(type, competency, this.chosen());
    this.value.update((rows) => withCompetency(rows, row, this.edited()));
    this.stop();
  }

  protected stop(): void {
    this.edited.set(undefined);
    this.type.set('');
    this.competencyNameSelectionChange('');
    this.earlier.clear();
  }

  protected remove(row: ModuleCompetency): void {
    this.value.update((rows) => rows.filter((one) => one !== row));
    if (this.edited() === row) this.stop();
  }
}
