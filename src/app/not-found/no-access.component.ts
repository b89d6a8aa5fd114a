import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';

/** Stands in place of an administration page that the user's rights profiles don't open. */
@Component({
  selector: 'app-no-access',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'NO_ACCESS' | translate }}</h1>
        <p>{{ 'NO_ACCESS_TEXT' | translate }}</p>
      </div>
    </div>
  `,
  imports: [TranslatePipe],
})
export class NoAccessComponent extends BaseComponent {
  protected readonly page = openPage('noaccess', { menuRights: false });
}
