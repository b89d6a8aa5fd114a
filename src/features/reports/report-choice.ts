import { booleanAttribute, Component, input, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NzSelectModule, type NzSelectOptionInterface } from 'ng-zorro-antd/select';

/** One of the choices in the row above a learner's report. */
@Component({
  selector: 'app-report-choice',
  template: `
    <label class="unseen" [for]="for()">{{ label() }}</label>
    <nz-select
      nzVariant="filled"
      [nzAllowClear]="optional()"
      [nzDropdownMatchSelectWidth]="false"
      [nzId]="for()"
      [nzOptions]="choices()"
      [nzPlaceHolder]="optional() ? label() : ''"
      [nzShowSearch]="searched()"
      [ngModel]="value()"
      (ngModelChange)="value.set($event)"
    />
  `,
  // The unseen label must scroll along with its list.
  styles: '@layer page { :host { display: grid; position: relative; } }',
  imports: [FormsModule, NzSelectModule],
})
export class ReportChoice<Value> {
  /** The id of the field. */
  readonly for = input.required<string>();
  readonly label = input.required<string>();
  readonly choices = input.required<NzSelectOptionInterface[]>();
  readonly value = model.required<Value>();
  /** Whether nothing may be chosen, too. */
  readonly optional = input(false, { transform: booleanAttribute });
  /** Whether one finds a choice by typing. */
  readonly searched = input(false, { transform: booleanAttribute });
}
