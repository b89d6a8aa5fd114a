/*
 * Finds the fittings for a door that opens upwards. The rows of a system are cut down to the
 * topic's kind of door and feed the questions; the rows left after the last answer set the limits
 * for the height. Height and weight, typed or taken from the weight calculator, become the
 * measures from which findLift gets the articles. New rows from the selection clear both fields.
 */
import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import { disabled, form, validate } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { ArticleActions } from '../articles/article-actions';
import { BomCalHelper } from '../data/bom-cal-helper';
import { openRows } from '../data/open-rows';
import { type DoorWeight, SubCalComponent } from '../door-weight/sub-cal.component';
import { measureOf } from '../fields/calc-numbers-only.directive';
import { injectMeasureFault, MeasureField } from '../fields/measure-field';
import { CalculatorData } from '../selection/calculator-data';
import { QuestionList } from '../selection/question-list';
import { bounds } from '../selection/ranges';
import { openSelection, type SelectionPlan } from '../selection/stepwise-selection';
import type { Calculator, CalculatorForm } from '../topics/topic-page';
import {
  areSame,
  findLift,
  type LiftMeasures,
  rowsFor,
  systemOf,
  weightLimits,
} from './lift-rules';

/** Finds weights in the data with and without their unit. */
const narrowInKg: SelectionPlan['narrow'] = (rows, Field, Values) =>
  BomCalHelper.flexFilter(rows, BomCalHelper.appendKg([{ Field, Values }], rows));

/**
 * The calculator for doors that open upwards: first questions, then the door's height and weight.
 */
@Component({
  selector: 'app-liftupsystem',
  template: `
    <app-calculator-data [rows]="rows">
      <app-question-list
        [questions]="selection.questions()"
        (answered)="answer($event.field, $event.value)"
      />
      <div class="ant-form ant-form-vertical measures">
        <app-measure-field
          name="cabinet-height"
          label="FITTING_CABINETHEIGHT"
          [field]="form.height"
          [limits]="heights()"
        />
        <app-measure-field
          name="shutter-weight"
          label="SHUTTER_WEIGHT"
          [field]="form.weight"
          [limits]="weights()"
        >
          <button
            class="ant-btn"
            type="button"
            [disabled]="form.weight().disabled()"
            (click)="loadSubCalculator.set(true)"
          >
            {{ 'CALCULATE_WEIGHT' | translate }}
          </button>
        </app-measure-field>
      </div>
      <button class="ant-btn" type="button" (click)="resetFormField()">
        {{ 'RESET' | translate }}
      </button>
      <app-article-actions
        [rows]="found()"
        [path]="calculator().path"
        [enableAddCartBtn]="calculator().mayOrder"
      />
    </app-calculator-data>
    @if (loadSubCalculator()) {
      <app-subcal
        subCalculatorLoad="door-weight"
        [optional]="{ cabinetHeight: form.height().value() }"
        (returnCalculationValue)="takeWeight($event)"
      />
    }
  `,
  imports: [
    ArticleActions,
    CalculatorData,
    MeasureField,
    QuestionList,
    SubCalComponent,
    TranslatePipe,
  ],
})
export class LiftUpSystemComponent implements CalculatorForm {
  /**
   * Set up in a field because it injects, which needs the injection context; the validators below
   * call it later.
   */
  private readonly faultOf = injectMeasureFault();

  readonly calculator = input.required<Calculator>();

  private readonly system = computed(() => systemOf(this.calculator().name));
  private readonly fields = computed(() => [
    ...['Application', 'Type'],
    ...(this.system() === 'RQ-MINI' ? [] : ['Finish']),
  ]);
  /**
   * Loads by system, not by the topic's own code: "VW Wood" asks for "VW", and the rows for the
   * kind of door are picked afterwards.
   */
  private readonly all = openRows('app-liftupsystem', () => ({
    code: this.system(),
    columns: this.fields(),
  }));
  /**
   * Replaces only the value and keeps the rest of the loaded resource, which the template hands to
   * app-calculator-data. The selection must use this value, or it would offer answers for other
   * kinds of door.
   */
  protected readonly rows = {
    ...this.all,
    value: computed(() => rowsFor(this.calculator().name, this.all.value())),
  };
  protected readonly selection = openSelection(this.rows.value, () => ({
    fields: this.fields(),
    narrow: narrowInKg,
  }));

  protected readonly heights = computed(() =>
    bounds(this.selection.found() ?? [], 'CabinetHeight'),
  );
  /** A changed answer clears the measures. */
  protected readonly form = form(
    linkedSignal({ source: this.selection.found, computation: () => ({ height: '', weight: '' }) }),
    (path) => {
      // Set on the whole form, so both fields stay disabled until the answers give limits for the
      // height.
      disabled(path, { when: () => !this.heights() });
      validate(path.height, ({ value }) => this.faultOf(value(), this.heights()));
      // A search result, even an empty one, suppresses the fault. If RQ-MINI keeps a weight of 25
      // while the height changes from 70 to 40, findLift can return an empty list, and the weight
      // isn't marked as wrong.
      validate(path.weight, ({ value }) =>
        this.found() ? undefined : this.faultOf(value(), this.weights()),
      );
    },
  );
  private readonly measures = computed(
    (): LiftMeasures => {
      // Reads only the values. Reading the form's validity here would close a circle, since the
      // validator for the weight reads found, which depends on these measures.
      const { height, weight } = this.form().value();
      return { rows: this.selection.found(), height: measureOf(height), weight: measureOf(weight) };
    },
    { equal: areSame }, // "25." is the same weight as "25"
  );
  protected readonly weights = computed(() => weightLimits(this.system(), this.measures()));
  /**
   * Linked and not computed, because findLift needs the previous measures and articles: it keeps a
   * result while a measure is missing, and for some systems checks the weight only when that has
   * changed.
   */
  protected readonly found = linkedSignal<LiftMeasures, ReturnType<typeof findLift>>({
    source: this.measures,
    // At the first run there is no earlier result, and before is undefined.
    computation: (measures, before) => findLift(this.system(), measures, before),
  });
  /**
   * The weight calculator exists only while this is true, so each opening starts with a new one.
   */
  protected readonly loadSubCalculator = signal(false);

  /**
   * The values are cleared by the linked signal of the form when the found rows change; reset only
   * takes back the touched and dirty states.
   */
  protected answer(field: string, value: string): void {
    this.selection.answer(field, value);
    this.form().reset(); // so that no fault shows while new measures are typed
  }

  protected resetFormField(): void {
    this.selection.reset();
    this.form().reset();
  }

  /** Takes over a calculated weight, unless the user has closed the dialog without it. */
  protected takeWeight({ Value, hideModal }: DoorWeight): void {
    if (!hideModal) return;
    this.loadSubCalculator.set(false);
    // Has the same effect as typing: the measures change, and the articles are searched again.
    this.form.weight().value.set(Value);
    // A value set by code doesn't count as touched, so without this a calculated weight outside
    // the limits would show no fault.
    this.form.weight().markAsTouched();
  }
}
