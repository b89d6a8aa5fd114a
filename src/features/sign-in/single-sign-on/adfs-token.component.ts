import { Component, inject, signal } from '@angular/core';
import { ADFSTokenService } from '#core/adfs-token.service';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import { SignOn, SignOnRefused } from './sign-on';
import { SsoFrame, type SsoState } from './sso-frame';

/** Where the company's sign-in leads back to, with a code or with the reason why there is none. */
@Component({
  selector: 'app-auth-adfs-token',
  template: '<app-sso-frame [state]="state()" (back)="btnError()" />',
  imports: [SsoFrame],
})
export class AdfsTokenComponent extends BaseComponent {
  private readonly adfs = inject(ADFSTokenService);
  private readonly device = inject(Device);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly signOn = inject(SignOn);

  protected readonly page = openPage('ADFS SSO', {
    side: 'anybody',
    component: 'ADFSTOKEN.component',
  });
  protected readonly state = signal<SsoState>({ is: 'working' });

  constructor() {
    super();
    // On a phone the page that opened this window exchanges the code, which counts once.
    if (!this.device.isPhone || !window.opener) void this.signIn();
  }

  private signIn(): Promise<void> {
    return this.page.run(
      'readCodeAndAuth',
      async () => {
        await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
        if (this.adfs.getQueryStringValue('error')) {
          this.fail(this.adfs.getQueryStringValue('error_description'), 'ngOnInit');
          return;
        }
        await this.signOn.byCode(this.page).catch((error: unknown) => {
          const text = error instanceof SignOnRefused ? error.text : 'UNABLETOPROCESSREQUEST';
          this.fail(text, 'authenticateUserInLMS');
        });
      },
      { quiet: true },
    );
  }

  private fail(text: string, operation: string): void {
    this.state.set({ is: 'failed', text });
    this.page.report(text, operation);
  }

  protected btnError(): void {
    void this._base._navigation.navigate(['/login']);
  }
}
