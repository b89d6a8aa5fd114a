/*
 * Tells a user who has forgotten the password where to get help, and sends the phone's back button
 * to the splash page while it is open.
 */
import { Component, DestroyRef, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { openPage } from '#core/open-page';
import { PageLink } from '#ui/page-link';

/** The page for a forgotten password. It can't be changed here, so the page says who helps. */
@Component({
  selector: 'app-forgot-process',
  template: `
    <a appLink="/quenby/login">{{ 'BACK' | translate }}</a>
    <h1>{{ 'COACHING_FORGOT' | translate }}</h1>
    <p>{{ 'COACHING_FORGOT_TEXT' | translate }}</p>
  `,
  imports: [PageLink, TranslatePipe],
})
export class ForgotProcessComponent extends BaseComponent {
  protected readonly page = openPage('ForgotProcessComponent', { menuRights: false });

  constructor() {
    super();
    const { router } = this._base._navigation;
    // The handler has to be taken off with the page, or it would redirect the back button on later
    // pages too.
    const release = inject(Device).onBack(9999, () => void router.navigateByUrl('/quenby/splash'));
    inject(DestroyRef).onDestroy(release);
  }
}
