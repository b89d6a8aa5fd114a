/*
 * Shows the example request from a supplier's side and adds lists of requirements to two of its
 * steps. The example hands its step to the template inside it: step 2 gets the general
 * requirements, step 3 the measured ones. Each list lives in a signal that the rows write back to,
 * and its button appends a row through `addAnother`. Changes last as long as the page, as the
 * constants they start from are never altered.
 */
import { Component, signal, type WritableSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { enterRequestTrail } from '../request-trail';
import { XrqRoleSwitchComponent } from '../role/xrq-role-switch.component';
import { WorkflowLinks } from '../workflow-links';
import { ExampleRequest, markings, specificationLevels } from './example-request';
import { type RequirementRow, RequirementRows } from './requirement-rows';

/**
 * The index decides how a row shows: 0 to 6 get a checkbox, and the eighth, at index 7, is plain
 * text. Its name equals the seventh's, so names can't serve as keys.
 */
const requirements = [
  ...['REACH', 'ROHS Requirement', 'Durability Test', 'Less than 0.03% per kg', 'USA lead'],
  ...['Salt spray test', 'Lead less than 0.1% per kg', 'Lead less than 0.1% per kg'],
].map((name, i): RequirementRow => ({ name, isCheckboxEditMode: i < 7, isEditMode: false }));

const measured: readonly RequirementRow[] = [
  { name: 'Loading Capacity (kg)*', value: '20', isCheckboxEditMode: true, isEditMode: false },
  { name: 'Life Cycle (times)*', value: '2', isCheckboxEditMode: true, isEditMode: false },
];

/** An example of a request as suppliers see it. */
@Component({
  selector: 'app-xrq-supplierpage',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'EXAMPLE_FOR_SUPPLIERS' | translate }}</h1>
        <p>{{ 'EXAMPLE_TEXT' | translate }}</p>
      </div>
    </div>
    <app-xrq-xrqform />
    <app-example-request [modalValues]="values" [specification]="specification">
      <ng-template #more let-step>
        @if (step === 2) {
          <app-requirement-rows [(rows)]="requirements" (added)="addAnother(requirements)" />
        } @else if (step === 3) {
          <app-requirement-rows [(rows)]="measured" (added)="addAnother(measured)" />
        }
      </ng-template>
    </app-example-request>
    <app-workflow-links />
  `,
  imports: [ExampleRequest, RequirementRows, TranslatePipe, WorkflowLinks, XrqRoleSwitchComponent],
})
export class XRQSupplierPageComponent extends BaseComponent {
  protected readonly page = openPage('XRQSupplierPageModule', {
    component: 'XRQSupplierPageComponent',
  });
  protected readonly specification = specificationLevels({ 1: ['varient'], 2: [], 3: [] });
  /**
   * The spread comes first, so 'no' wins over a value that `markings` may have under this key.
   */
  protected readonly values = { ...markings, 'level1.varient': 'no' };
  protected readonly requirements = signal<readonly RequirementRow[]>(requirements);
  protected readonly measured = signal<readonly RequirementRow[]>(measured);

  constructor() {
    super();
    enterRequestTrail('Product Request');
  }

  /**
   * Takes the signal itself, so one method serves both lists.
   */
  protected addAnother(rows: WritableSignal<readonly RequirementRow[]>): void {
    // `isEditMode` gives the new row a text field, where its name is typed.
    const row = { name: '', isCheckboxEditMode: false, isEditMode: true };
    // Builds a new array, since a signal takes the same one for no change.
    rows.update((all) => [...all, row]);
  }
}
