/*
 * Edits one section of a question set: its criteria, the categories and complexities with their
 * counts, and the operator. Each edit replaces the section in `value` with a changed copy, from
 * which the computed fields are derived again. The choices come from `offer`, which the parent
 * works out from the ticked banks. Two cases need more than an update: a criterion ticked without
 * a bank is refused, and a complexity chosen twice is cleared after a short delay.
 */
import { Component, computed, inject, input, model, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AlertService } from '#core/alert.service';
import {
  type Criterion,
  type offerOf,
  repeatedLevels,
  type SelectionSection,
  tickCriterion,
} from '#data/assessments/question-set';
import { ChoiceField } from '../choice-field/choice-field';
import { NumbersDirective } from '../fields/numbers.directive';
import { FormRow } from '../form-row/form-row';
import { TickList } from '../tick-list/tick-list';

/** Questions by category, by complexity, or by both. */
@Component({
  selector: 'app-section-fields',
  templateUrl: './section-fields.html',
  styleUrl: './section-fields.css',
  imports: [ChoiceField, FormRow, NumbersDirective, NzIconModule, TickList, TranslatePipe],
})
export class SectionFields {
  private readonly alertService = inject(AlertService);

  readonly id = input.required<string>();
  /** The number of the section, from 1. */
  readonly number = input.required<number>();
  readonly offer = input.required<ReturnType<typeof offerOf>>();
  /** Whether there is a bank to draw from. */
  readonly hasBanks = input.required<boolean>();
  /** The assessment's name for messages, where there are several. */
  readonly of = input('');
  readonly value = model.required<SelectionSection>();
  /** Tells that somebody ticks a criterion, though there are no banks yet. */
  readonly refused = output();

  protected readonly criteria = [
    { id: 'CATEGORY', text: 'BY_CATEGORY' },
    { id: 'COMPLEX', text: 'BY_COMPLEXITY' },
  ] as const;
  protected readonly operators = [
    { id: 'AND', text: 'AND' },
    { id: 'OR', text: 'OR' },
  ];
  protected readonly categories = computed(() =>
    [...this.offer().categories].map(([id, one]) => ({ id, text: one.QuestionCategory })),
  );
  protected readonly levels = computed(() =>
    [...this.offer().complexities].map(([id, one]) => ({ id, text: one.QuestionComplexity })),
  );
  protected readonly ticked = computed(() => new Set(this.value().categories.keys()));
  protected readonly slots = computed(() => this.value().slots.filter((one) => one !== undefined));
  /**
   * The section stores "Select" for no operator, while the control gets an empty text; `join`
   * translates the other way.
   */
  protected readonly operator = computed(() => {
    const { condition = '' } = this.value();
    return condition === 'Select' ? '' : condition;
  });

  protected addQuestionType(criterion: Criterion, box: HTMLInputElement): void {
    if (box.checked && !this.hasBanks()) {
      // The browser has ticked the box already and the section stays as it was, so the box has to
      // be reset by hand.
      box.checked = false;
      this.refused.emit();
    } else this.value.update((section) => tickCriterion(section, criterion, box.checked));
  }

  protected join(condition: string): void {
    this.value.update((section) => ({ ...section, condition: condition || 'Select' }));
  }

  /**
   * Ticked ids keep their count, new ones start empty and the others are dropped: with 3 → "5" and
   * 4 → "2", the ids 4 and 7 give 4 → "2" and 7 → "".
   */
  protected tickCategories(ids: ReadonlySet<string>): void {
    this.value.update((section) => ({
      ...section,
      categories: new Map([...ids].map((id) => [id, section.categories.get(id) ?? ''])),
    }));
  }

  /**
   * Works on a copy of the map, because the parent may hold the old section to restore it when the
   * user declines the loss of a bank.
   */
  protected countCategory(id: string, count: string): void {
    this.value.update((section) => ({
      ...section,
      categories: new Map(section.categories).set(id, count),
    }));
  }

  /**
   * Without an index it appends an empty row. The index of the first row is 0, hence the test for
   * undefined.
   */
  protected addRemoveComplexity(at?: number): void {
    this.value.update((section) => ({
      ...section,
      levels:
        at === undefined
          ? [...section.levels, { id: '', count: '' }]
          : section.levels.filter((_, i) => i !== at),
    }));
  }

  protected changeLevel(at: number, change: { id: string } | { count: string }): void {
    this.value.update((section) => ({
      ...section,
      levels: section.levels.map((level, i) => (i === at ? { ...level, ...change } : level)),
    }));
    // Only a new id can create a repetition, and the check reads `value`, so it has to follow the
    // update.
    if ('id' in change) this.onComplexityChange(change.id);
  }

  /** The later one of two equal complexities goes, once its drop-down has shown it. */
  private onComplexityChange(id: string): void {
    if (!repeatedLevels(this.value()).length) return;
    const name = this.levels().find((level) => level.id === id)?.text;
    this.alertService.error(
      `Complexity ${name} is already selected for section no. ${this.number()}${this.of()}`,
    );
    setTimeout(() => {
      // Looks for repetitions again, since rows may have changed during the delay. Of the ids "1"
      // and "1" the second becomes empty, and its row keeps the count.
      const repeated = repeatedLevels(this.value());
      this.value.update((section) => ({
        ...section,
        levels: section.levels.map((level, i) =>
          repeated.includes(i) ? { ...level, id: '' } : level,
        ),
      }));
    }, 50);
  }
}
