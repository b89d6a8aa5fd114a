import { Component, inject, signal } from '@angular/core';
import { ADFSTokenService, chosenAccount } from '#core/adfs-token.service';
import { BaseComponent } from '#core/base.component';
import { Device } from '#core/device/device';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import { enAppSession } from '#protocol/session-keys';
import { SignOn, SignOnRefused } from './sign-on';
import { SsoFrame, type SsoState } from './sso-frame';

/** The page that the company's sign-in (ADFS) returns to, with a code or an error message. */
@Component({
  selector: 'app-auth-adfs-token',
  template: `
    <app-sso-frame
      [canRetry]="!multiTenancy.domainID"
      [state]="state()"
      (back)="signOn.leave()"
      (retry)="signIn()"
    />
  `,
  imports: [SsoFrame],
})
export class AdfsTokenComponent extends BaseComponent {
  private readonly adfs = inject(ADFSTokenService);
  private readonly device = inject(Device);
  protected readonly multiTenancy = inject(MultiTenancy);
  protected readonly signOn = inject(SignOn);

  protected readonly page = openPage('ADFS SSO', {
    component: 'ADFSTOKEN.component',
  });
  protected readonly state = signal<SsoState>({ is: 'working' });

  constructor() {
    super();
    // On phones, the page that opened this window uses the code, which is valid only once.
    if (!this.device.isPhone || !window.opener) void this.signIn();
  }

  protected signIn(): Promise<void> {
    this.state.set({ is: 'working' });
    const run = () =>
      this.readCode().catch((error: unknown) => {
        const { operation, text } =
          error instanceof SignOnRefused ? error : { text: 'UNABLETOPROCESSREQUEST' };
        this.fail(text, operation ?? 'authenticateUserInLMS');
      });
    return this.page.run('readCodeAndAuth', run, { quiet: true });
  }

  private async readCode(): Promise<void> {
    await this.signOn.findTenant();
    if (this.adfs.getQueryStringValue('error')) {
      const reason = this.adfs.getQueryStringValue('error_description');
      const text = this.adfs.isAnswer() ? reason : 'UNABLETOPROCESSREQUEST';
      if (this.device.isPhone) this.state.set({ is: 'failed', text });
      else this.fail(text, 'ngOnInit');
    } else {
      this.keepAccount();
      await this.keepPartner();
      await this.signOn.byCode(this.page);
    }
  }

  /**
   * Takes up the account that this tab has chosen: another tab may have chosen another one, or have
   * emptied the storage, as links from mails do.
   */
  private keepAccount(): void {
    const { _encryptedStorage } = this._base;
    const chosen = sessionStorage.getItem(chosenAccount);
    if (!chosen) return;
    const [host, client] = JSON.parse(chosen) as readonly [string, string];
    _encryptedStorage.set(enAppSession.adfsHostURL, host);
    _encryptedStorage.set(enAppSession.adfsClientID, client);
  }

  /** Takes up the partner whose page this tab came from: another tab may have opened the portal's. */
  private async keepPartner(): Promise<void> {
    const name = sessionStorage.getItem('partner') ?? '';
    if (!name || name === this._base._appSessionObject.text(enAppSession.thirdPartyName)) return;
    localStorage.setItem('tp', name);
    await this.multiTenancy.takePartner(name).catch(() => false);
  }

  private fail(text: string, operation: string): void {
    this.state.set({ is: 'failed', text });
    this.page.report(text, operation);
  }
}
