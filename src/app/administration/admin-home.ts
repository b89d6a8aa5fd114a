/*
 * Shows the top level of the administration menu as tiles, read from the same menu lists that the
 * search page uses. Opening it empties the breadcrumb trail, since every path through the menu
 * begins here.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { MenuLists } from '#data/menus/menu-lists';
import { MenuState } from './menu-state';
import { MenuTiles } from './menu-tiles';

/** Where administrators begin: the top level of their menu. */
@Component({
  selector: 'app-adminhome-component',
  template: `
    <div class="page-head">
      <h1>{{ 'ADMINISTRATOR' | translate }}</h1>
    </div>
    <app-menu-state><app-menu-tiles [rows]="lists.adminMenu()" /></app-menu-state>
  `,
  imports: [MenuState, MenuTiles, TranslatePipe],
})
export class AdminHome extends BaseComponent {
  protected readonly lists = inject(MenuLists);
  protected readonly page = openPage('adminhome', { menuRights: false });

  constructor() {
    super();
    this._base._breadCrumbService.clearAll();
    // Not awaited: the page is built meanwhile. Asking on each opening lets entries appear that
    // were added since the sign-in.
    void this.lists.renewEntries();
  }
}
