import { inject, Service } from '@angular/core';
import { Device } from '#core/device/device';
import { NavigationService } from '#core/navigation.service';
import { inAdminFrame, pageAddress, PageExit } from '#core/page-address';
import { environment } from '#protocol/environment';

/** Where a wrong address leads, if not to its own page. */
@Service()
export class NoPageHere {
  private readonly device = inject(Device);
  private readonly exit = inject(PageExit);
  private readonly navigation = inject(NavigationService);

  /**
   * Pages outside the learner's frame also leave for the older pages of some hosts. False on a
   * phone that is on its way home.
   */
  leave(knowsOlderPages: boolean): boolean {
    if (this.device.isPhone) {
      // Without a home page this is where the way home ends.
      if (pageAddress().endsWith('/index')) return true;
      void this.navigation.navigate(['/index']);
      return false;
    }
    if (inAdminFrame()) this.exit.leaveWhole('/admin/admin_home.aspx');
    else if (knowsOlderPages && this.exit.isHost(environment.clientSites)) {
      this.exit.leave('/Error.htm');
    }
    return true;
  }
}
