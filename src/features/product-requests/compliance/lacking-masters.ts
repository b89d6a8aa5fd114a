import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * A message in place of a page of compliance, for accounts that lack a value in the user masters.
 */
@Component({
  selector: 'app-lacking-masters',
  template: `
    <div class="instead">
      <strong>{{ 'COMPLIANCE_NOT_YOURS' | translate }}</strong>
      <p>{{ 'COMPLIANCE_LACKS' | translate: { names: names().join(', ') } }}</p>
    </div>
  `,
  imports: [TranslatePipe],
})
export class LackingMasters {
  readonly names = input.required<readonly string[]>();
}
