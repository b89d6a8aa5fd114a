import { Component, inject } from '@angular/core';
import { defer } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Build } from '#core/build';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { LoginService } from '#core/login.service';
import { MailedLink } from '#core/mailed-link';
import { MultiTenancy } from '#core/multi-tenancy';
import { keepsTarget } from '#core/navigation.service';
import { openPage } from '#core/open-page';
import { inAdminFrame, PageExit } from '#core/page-address';
import { partnerName } from '#core/partner-name';
import { TenantEdition } from '#data/edition';
import { enAppSession } from '#protocol/session-keys';
import { LoadFailed } from '#ui/load-failed/load-failed';
import { Organisations } from '../login/organisations';

/** The partner whose page the user signed in at. It is still needed after the session. */
interface Partner {
  readonly name: string;
  readonly logo: string;
  /** Whether the user signed in with a coupon, on the portal's own page. */
  readonly hasCoupon: boolean;
}

/** Ends the session and opens the sign-in page of the tenant or partner. */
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
  private readonly build = inject(Build);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly events = inject(EventBus);
  private readonly exit = inject(PageExit);
  private readonly loginService = inject(LoginService);
  private readonly mailedLink = inject(MailedLink);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly organisations = inject(Organisations);

  protected readonly page = openPage('logout');
  // Read now, since the end of the session removes it.
  private readonly partner = this.readPartner();
  protected readonly signingOut = this.page.load(
    'signOut',
    () => defer(() => this.underLoader()),
    undefined,
  );

  /** Hides the page during the sign-out. If that fails, it is shown with a button to try again. */
  private async underLoader(): Promise<void> {
    const { _commonService } = this._base;
    _commonService.showMainUI(false);
    try {
      await this.signOut();
    } catch (error) {
      _commonService.showMainUI(true);
      throw error;
    }
  }

  /** The log entries are sent before the session ends, since they need the user's signature. */
  private async signOut(): Promise<void> {
    const { _appSessionObject, _commonService, _loggingService, _navigation } = this._base;
    const isChecked = this.device.isPhone && this.build.refusesRootedPhones;
    if (isChecked && (await _commonService.checkForRootedDevice())) {
      await _navigation.navigate(['/rootederror']);
      return;
    }
    if (_appSessionObject.isSignedIn()) {
      this.multiTenancy.setProjetIconTitle();
      await _loggingService.setDeviceInfo('LOGOUT');
      this.page.log({
        module: 'LOGOUT',
        section: 'LOGOUT',
        action: 'LOGOUTBUTTONCLICKED',
        message: 'USERHASLOGOUTFROMAPP',
        result: 'LOGOUT',
      });
      await _loggingService.lastEntrySent(); // while the session can still sign the request
      await this.loginService.logout();
      this.mailedLink.forget();
      this.organisations.present().untold.set(undefined);
    }
    await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
    localStorage.setItem('LMSver', this.build.version);
    // Messages such as "password changed" are to be seen on the sign-in page.
    this._base._alertService.keepAfterNavigationChange = true;
    await this.leave();
  }

  private async leave(): Promise<void> {
    const { _encryptedStorage, _navigation } = this._base;
    const isB2c = this.edition.isB2c();
    const { hasCoupon, logo, name } = this.partner;
    // The portal's forms don't use the stored password, but requests would still be signed with it.
    if (isB2c) _encryptedStorage.set(enAppSession.PassWord, '');
    if (isB2c && name) {
      _encryptedStorage.set(enAppSession.thirdPartyName, name);
      _encryptedStorage.set(enAppSession.tpLogoUrl, logo);
      localStorage.setItem('tp', name);
      if (hasCoupon) await _navigation.navigate(['/b2chome']);
      else if (this.device.isPhone) this.events.publish('checkForThirdParty', name);
      else await _navigation.navigate(['/b2cthirdpartylogin', name], {}, keepsTarget);
    } else if (isB2c && this.device.isPhone) await _navigation.navigate(['/b2chome']);
    else if (isB2c) {
      this._base._alertService.outliveReload();
      this.exit.leave('/b2chome');
    } else if (!this.device.isPhone && inAdminFrame()) {
      this.exit.leaveWhole('/admin/admin_home.aspx');
    } else await _navigation.navigate(['/login'], {}, keepsTarget);
  }

  private readPartner(): Partner {
    const session = this._base._appSessionObject;
    return {
      name: session.text(enAppSession.thirdPartyName) || partnerName(),
      logo: session.text(enAppSession.tpLogoUrl),
      hasCoupon: session.text(enAppSession.isCouponCode) === 'true',
    };
  }
}
