import { Component, inject, resource } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import { LoadFailed } from '#ui/load-failed/load-failed';

/** Ends the session and leads to the sign-in. */
@Component({
  selector: 'app-logout',
  template: `
    @if (signingOut.error()) {
      <app-load-failed
        title="The learning service cannot be reached"
        (retry)="signingOut.reload()"
      />
    }
  `,
  imports: [LoadFailed],
})
export class LogoutComponent extends BaseComponent {
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);

  protected readonly page = openPage('logout', { side: 'anybody' });
  protected readonly signingOut = resource({ loader: () => this.signOut() });

  private async signOut(): Promise<void> {
    const { _appSessionObject, _loggingService, _navigation } = this._base;
    if (_appSessionObject.isSignedIn()) {
      await _loggingService.setDeviceInfo('LOGOUT'); // still signed by the user
      await this.loginService.logout();
    }
    await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
    await _navigation.navigate(['/login']);
  }
}
