/*
 * Narrows one loaded list of codes down to a calculator in two steps, group and then calculator.
 * Both lists of choices are derived from the same rows, the second also from the chosen group. The
 * choice itself belongs to the parent through the two-way "chosen" model, and each change sets a
 * whole new object.
 */
import { Component, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Loaded } from '#core/load';
import type { CalculatorCodeRow } from '#protocol/fittings/admin';
import { type Choice, ChoiceField } from '#ui/choice-field/choice-field';
import { FormRow } from '#ui/form-row/form-row';

/** The codes of a calculator's group and of the calculator; "" for none. */
export interface ChosenCalculator {
  /**
   * The code as the server has it, perhaps with blanks around it. Only comparisons and the
   * displayed text are trimmed.
   */
  readonly mappingCode: string;
  readonly calculatorCode: string;
}

export const noCalculator: ChosenCalculator = { mappingCode: '', calculatorCode: '' };

/** Two fields to choose a calculator: first its group, then the calculator. */
@Component({
  selector: 'app-mapping-code-choice',
  template: `
    <app-form-row label="MAPPING_CODE" for="mappingCalCode">
      <app-choice-field
        id="mappingCalCode"
        [list]="mappingCalCodeName()"
        [none]="'Select Calculator Mapping Code' | translate"
        [value]="chosen().mappingCode"
        (valueChange)="selectionMapping($event)"
      />
    </app-form-row>
    <app-form-row label="CALCULATOR_CODE" for="calculatorCode">
      <app-choice-field
        id="calculatorCode"
        [disabled]="!chosen().mappingCode"
        [list]="filterMappingData()"
        [none]="'Select Calculator' | translate"
        [value]="chosen().calculatorCode"
        (valueChange)="chosen.set({ mappingCode: chosen().mappingCode, calculatorCode: $event })"
      />
    </app-form-row>
  `,
  styles: '@layer page { :host { display: contents; } }',
  imports: [ChoiceField, FormRow, TranslatePipe],
})
export class MappingCodeChoice {
  readonly codes = input.required<Loaded<readonly CalculatorCodeRow[]>>();
  readonly chosen = model.required<ChosenCalculator>();

  /** The groups, each once. Blanks around a code don't matter. */
  protected readonly mappingCalCodeName = computed((): Loaded<readonly Choice[]> => {
    const codes = this.codes();
    // A signal of its own, so the choices follow the rows when these arrive or are reloaded.
    const value = computed(() => {
      const entries = new Map<string, Choice>();
      for (const { MappingCalCode } of codes.value()) {
        const id = MappingCalCode ?? '';
        const text = id.trim();
        // The trimmed code decides what counts as the same group, and the first spelling wins:
        // 'LIFT-UP ' followed by 'LIFT-UP' gives one entry with the id 'LIFT-UP ' and the text
        // 'LIFT-UP'. Rows with no code or only blanks give none.
        if (text && !entries.has(text)) entries.set(text, { id, text });
      }
      return [...entries.values()];
    });
    // Takes over the rest of the loaded state from the rows. Writing does nothing, because the
    // list is derived.
    return { ...codes, value, set: () => undefined };
  });
  protected readonly filterMappingData = computed((): readonly Choice[] => {
    // Both sides are trimmed, so rows match whichever spelling of the group was chosen. With no
    // group the list is empty, and rows without a calculator code are left out.
    const wanted = this.chosen().mappingCode.trim();
    return this.codes()
      .value()
      .filter(({ MappingCalCode }) => wanted && MappingCalCode?.trim() === wanted)
      .flatMap(({ CalculatorCode: id }) => (id ? { id, text: id } : []));
  });

  /** Changes the group, which clears the calculator. */
  protected selectionMapping(mappingCode: string): void {
    // Both codes change in one step, so no reader sees the new group with a calculator of the old
    // one.
    this.chosen.set({ mappingCode, calculatorCode: '' });
  }
}
