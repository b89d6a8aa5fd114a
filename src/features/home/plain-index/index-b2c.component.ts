/*
 * Lists the user's modules as menu rows and lets him sign out. Both the loading and the sign-out
 * run through the page object, under the names 'getUserModules' and 'logout'.
 */
import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { NzButtonModule } from 'ng-zorro-antd/button';
import { BaseComponent } from '#core/base.component';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import { UserSession } from '#core/user-session';
import { menuRows } from '#data/menus/menu-lists';
import { LoadFailed } from '#ui/load-failed/load-failed';

/** Where a user begins: his modules, and the way out. */
@Component({
  selector: 'app-index-b2c',
  templateUrl: './index-b2c.component.html',
  imports: [LoadFailed, NzButtonModule, RouterLink, TranslatePipe],
})
export class Indexb2cComponent extends BaseComponent {
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('index', { menuRights: false });
  protected readonly model = inject(MultiTenancy).currentDomainModel;
  /**
   * The modules are awaited first; menuRows then arranges them according to whether this is a
   * mobile device. The empty array is the fallback.
   */
  protected readonly modules = this.page.load(
    'getUserModules',
    async () => menuRows(await this.userSession.modules(), this._base._commonService.isMobile()),
    [],
  );

  protected signOut(): Promise<void> {
    return this.page.run('logout', () => this.userSession.leaveToLogout());
  }
}
