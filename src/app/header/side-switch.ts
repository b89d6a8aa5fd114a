import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { Device } from '#core/device/device';
import { NavigationService } from '#core/navigation.service';
import { UserSession } from '#core/user-session';
import { FrameState } from '../frames/frame-state';
import { PageTurns } from '../frames/page-turns';
import { readHeaderSettings } from './header-settings';

/** From the learner's side to the administration, and back to the learner's home. */
@Component({
  selector: 'app-side-switch',
  template: `
    @if (isOffered()) {
      <a class="side-switch" href="#" (click)="switchSide()">
        {{ (frame.isAdmin() ? 'USERVIEW' : 'ADMINISTRATOR') | translate }}
      </a>
    }
  `,
  imports: [TranslatePipe],
})
export class SideSwitch {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly breadcrumbs = inject(BreadcrumbService);
  private readonly device = inject(Device);
  private readonly navigation = inject(NavigationService);
  private readonly pageTurns = inject(PageTurns);
  private readonly userSession = inject(UserSession);
  protected readonly frame = inject(FrameState);

  protected readonly isOffered = computed(() => {
    this.pageTurns.address();
    const { isAdvanceAdmin } = readHeaderSettings(this.appSessionObject);
    return isAdvanceAdmin && this.appSessionObject.isAdministrator() && !this.device.isPhone;
  });

  protected async switchSide(): Promise<void> {
    this.breadcrumbs.clearAll();
    const toAdmin = !this.frame.isAdmin();
    localStorage.setItem('mode', toAdmin ? 'admin' : 'user');
    const home = toAdmin ? ['admin'] : await this.userSession.homePath();
    await this.navigation.router.navigate(['/', ...home]);
  }
}
