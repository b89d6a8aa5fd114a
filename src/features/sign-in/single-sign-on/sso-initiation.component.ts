import { Component, inject, signal } from '@angular/core';
import { ADFSTokenService } from '#core/adfs-token.service';
import { BaseComponent } from '#core/base.component';
import { Device, type DeviceWindow } from '#core/device/device';
import { queryValue } from '#core/file-address';
import { openPage } from '#core/open-page';
import { PageExit } from '#core/page-address';
import { markPhone } from '#data/sign-in/outside/provider-window';
import { queryText } from '#protocol/query-text';
import { enAppSession } from '#protocol/session-keys';
import { SignOn, SignOnRefused } from './sign-on';
import { SsoFrame, type SsoState } from './sso-frame';

/**
 * Opens the company's own sign-in page. On phones, it opens in another window, and this page waits
 * for the result.
 */
@Component({
  selector: 'app-auth-ssoinitiation',
  template: `
    <app-sso-frame
      [canRetry]="true"
      [state]="state()"
      (back)="gotoLogin()"
      (retry)="redirectToADFSServer()"
    />
  `,
  imports: [SsoFrame],
})
export class SsoInitiationComponent extends BaseComponent {
  private readonly adfs = inject(ADFSTokenService);
  private readonly device = inject(Device);
  private readonly exit = inject(PageExit);
  private readonly signOn = inject(SignOn);

  protected readonly page = openPage('ADFS SSO', {
    component: 'SSOINITIATION.component',
  });
  protected readonly state = signal<SsoState>({ is: 'working' });
  /** The company account that was chosen at another site; "" if it was chosen here. */
  private readonly client = queryValue('client', location.search);

  constructor() {
    super();
    if (this.client) this.choose(this.client);
    void this.redirectToADFSServer();
  }

  protected redirectToADFSServer(): Promise<void> {
    this.state.set({ is: 'working' });
    if (!this._base._appSessionObject.text(enAppSession.adfsHostURL)) {
      this.fail('Choose your company account at the sign-in', 'redirectToADFSServer');
      return Promise.resolve();
    }
    return this.attempt('redirectToADFSServer', async () => {
      if (!this.device.isPhone) {
        await this.adfs.initADFS();
        const { adfsConfig, callbackURL } = this.adfs;
        const { origin } = new URL(callbackURL);
        // The company's page leads back to the tenant's own site, which only accepts what began there.
        // This one may differ by a "www.", or be that of another organisation.
        if (origin === location.origin || this.client) await this.adfs.authorize();
        else {
          const { clientID: client } = adfsConfig;
          this.exit.leave(queryText(`${origin}/initiatesso`, { client }), true);
        }
        return;
      }
      localStorage.setItem('deviceId', await this._base._loggingService.deviceID());
      localStorage.setItem('isMObile', 'yes');
      this.waitForCode(await this.adfs.authorizeInMobile());
    });
  }

  /** Only accounts from the tenant's settings can be chosen. */
  private choose(client: string): void {
    const { _appSessionObject, _encryptedStorage } = this._base;
    const settings = _appSessionObject.readSettings('txtADFSHostUrl', 'txtSSOAPPID');
    const place = settings.txtSSOAPPID.split(',').indexOf(client);
    const host = settings.txtADFSHostUrl.split(',')[place] ?? '';
    _encryptedStorage.set(enAppSession.adfsHostURL, host);
    _encryptedStorage.set(enAppSession.adfsClientID, client);
  }

  private waitForCode(address: string): void {
    let isAnswered = false;
    const opened: DeviceWindow = this.device.openWindow(address, (event, url) => {
      if (isAnswered) return;
      if (event === 'exit') {
        // A message about a failure stays.
        if (this.state().is === 'working') this.state.set({ is: 'idle' });
      } else if (event === 'loaderror') {
        this.fail('Error occured while opening the ADFS page', 'loaderror');
      } else if (event === 'loadstart') {
        this.state.set({ is: 'working', text: 'loading please wait ...' });
      } else if (isCallback(url)) {
        void opened.run(markPhone);
        const [error, code] = ['error', 'code'].map((name) => queryValue(name, url));
        if (!error && !code) return; // another page follows
        isAnswered = true;
        opened.close();
        if (error) this.fail(queryValue('error_description', url), 'redirectToADInMobile');
        else void this.signIn(code ?? '', queryValue('state', url));
      }
    });
  }

  private signIn(code: string, state: string): Promise<void> {
    return this.attempt('authenticateUserInLMS', () => this.signOn.byCode(this.page, code, state));
  }

  /** Runs an action. If it fails, the page shows a message and a button to try again. */
  private attempt(operation: string, action: () => Promise<void>): Promise<void> {
    const run = () =>
      action().catch((error: unknown) => {
        const refusal = error instanceof SignOnRefused ? error : undefined;
        this.fail(refusal?.text ?? 'UNABLETOPROCESSREQUEST', refusal?.operation ?? operation);
      });
    return this.page.run(operation, run, { quiet: true });
  }

  private fail(text: string, operation: string): void {
    this.state.set({ is: 'failed', text });
    this.page.report(text, operation);
  }

  protected gotoLogin(): void {
    void this.signOn.leave();
  }
}

/**
 * Whether the address is the one that the company's sign-in returns to. The sign-in page itself
 * contains that address, too, but only in its query.
 */
function isCallback(url: string): boolean {
  const { pathname } = new URL(url, location.origin);
  return /\/(home|redirect)/.test(pathname) && !pathname.includes('/oauth2/authorize');
}
