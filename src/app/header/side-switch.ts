/*
 * Offers a link that leads from the learner's pages to the administration or back, depending on
 * the side the frame is on. Following it stores the side it leads to, clears the breadcrumbs and
 * then navigates. It shows only for administrators whose header settings include isAdvanceAdmin,
 * and not on phones.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { BreadcrumbService } from '#core/breadcrumb.service';
import { Device } from '#core/device/device';
import { NavigationService } from '#core/navigation.service';
import { UserSession } from '#core/user-session';
import { PageLink } from '#ui/page-link';
import { FrameState } from '../frames/frame-state';
import { PageTurns } from '../frames/page-turns';
import { readHeaderSettings } from './header-settings';

/** From the learner's side to the administration, and back to the learner's home. */
@Component({
  selector: 'app-side-switch',
  template: `
    @if (isOffered()) {
      <a
        class="side-switch"
        [appLink]="frame.isAdmin() ? '/' : '/admin'"
        (mousedown)="noteSide()"
        (followed)="switchSide()"
      >
        {{ (frame.isAdmin() ? 'USERVIEW' : 'ADMINISTRATOR') | translate }}
      </a>
    }
  `,
  imports: [PageLink, TranslatePipe],
})
export class SideSwitch {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly breadcrumbs = inject(BreadcrumbService);
  private readonly device = inject(Device);
  private readonly navigation = inject(NavigationService);
  private readonly pageTurns = inject(PageTurns);
  private readonly userSession = inject(UserSession);
  protected readonly frame = inject(FrameState);

  /**
   * Reading the address ties this to page turns, so the session's values are looked at again with
   * each page.
   */
  protected readonly isOffered = computed(() => {
    this.pageTurns.address();
    const { isAdvanceAdmin } = readHeaderSettings(this.appSessionObject);
    return isAdvanceAdmin && this.appSessionObject.isAdministrator() && !this.device.isPhone;
  });

  /** The way home leads to the side that was chosen last, also in a tab of its own. */
  protected noteSide(): void {
    // Stores the side being entered, not the present one: from the administration that is 'user'.
    localStorage.setItem('mode', this.frame.isAdmin() ? 'user' : 'admin');
  }

  /**
   * The side is noted and the target worked out before navigating, since isAdmin() may answer
   * differently afterwards. The parts follow the root, so ['admin'] becomes /admin.
   */
  protected async switchSide(): Promise<void> {
    this.noteSide();
    this.breadcrumbs.clearAll();
    const home = this.frame.isAdmin() ? await this.userSession.homePath() : ['admin'];
    await this.navigation.router.navigate(['/', ...home]);
  }
}
