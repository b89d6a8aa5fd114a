import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { pageAddress } from '#core/page-address';
import { MenuLists } from '#data/menus/menu-lists';

/**
 * Stands in place of an administration page that the user's rights profiles don't open. The menu
 * that led here may be older than his rights.
 */
@Component({
  selector: 'app-no-access',
  template: `
    <div class="page-head">
      <div>
        <h1>{{ 'NO_ACCESS' | translate }}</h1>
        <p>{{ (isInMenu ? 'NO_ACCESS_TEXT' : 'NO_MENU_ENTRY') | translate }}</p>
      </div>
    </div>
  `,
  imports: [TranslatePipe],
})
export class NoAccessComponent extends BaseComponent {
  protected readonly page = openPage('noaccess', { menuRights: false });
  /** The rights are those of a menu entry; a page without one stands below the entry 0. */
  protected readonly isInMenu = !pageAddress().includes('/subpagelist/0/');

  constructor() {
    super();
    void inject(MenuLists).renewEntries();
  }
}
