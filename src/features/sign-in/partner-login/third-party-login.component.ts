/*
 * Shows the sign-in form of one partner, whose name is taken from the address. The page first
 * loads the partner, and the form appears once that load has given true; the choice of an
 * organisation, where it is open, takes its place. A sign-in sends the entry to the service, and a
 * genuine welcome leads either to a change of password or to `finishSignIn`. The partner's name
 * and logo are stored at the load and again at the sign-in, since other tabs can overwrite what
 * lies in `localStorage`.
 */
import { Component, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { defer, firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { Build } from '#core/build';
import { Device } from '#core/device/device';
import { injectHasLeft } from '#core/has-left';
import { MultiTenancy } from '#core/multi-tenancy';
import { keepsTarget } from '#core/navigation.service';
import { openPage } from '#core/open-page';
import { decoded } from '#protocol/decoded';
import type { ReplyTable } from '#core/reply-table';
import { UserSession } from '#core/user-session';
import { isOn } from '#protocol/is-on';
import { enAppSession } from '#protocol/session-keys';
import { isGenuineReply } from '#protocol/sign-in/paths';
import { exitOnBack } from '#ui/exit-on-back';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { Organisations } from '../login/organisations';
import { PhoneSignInComponent } from '../login/phone-sign-in.component';
import { type SignInEntry, SignInForm } from '../login/sign-in-form';
import { namePattern } from '../passwords/password-rules';
import { refusals, welcome } from '../sign-in-replies';
import { ThirdPartyLoginService } from './third-party-login.service';

/**
 * The '*' entry stands after the spread, so it replaces a '*' that `refusals` may bring along.
 */
const replies: ReplyTable = {
  ...refusals,
  '*': { type: 'error', text: 'LOGINFAILEDPLEASECHECKUSERNAMEANDMPIN' },
};

/** The sign-in page of a partner, with his logo. The address contains his name. */
@Component({
  selector: 'app-third-party-login',
  template: `
    @if (organisations.isChoosing()) {
      <app-phone-sign-in />
    } @else if (partner.value()) {
      <app-plain-frame title="SIGN_IN_TITLE">
        <app-sign-in-form
          asksWay
          [isBusy]="page.busy()"
          [nameRule]="nameRule"
          (entered)="signin($event)"
        />
        @if (signUp) {
          <a class="ant-btn ant-btn-text" routerLink="/b2cinvestorregistration">
            {{ 'REGISTER' | translate }}
          </a>
        }
        @if (isPhone) {
          <button class="ant-btn ant-btn-text" type="button" (click)="goBackToDomainSelection()">
            {{ (build.isClientBinding ? 'OTHER_ORGANISATION' : 'PORTAL_SIGN_IN') | translate }}
          </button>
        } @else {
          <button class="ant-btn ant-btn-text" type="button" (click)="goBackToHome()">
            {{ 'PORTAL_SIGN_IN' | translate }}
          </button>
        }
      </app-plain-frame>
    }
  `,
  imports: [PhoneSignInComponent, PlainFrame, RouterLink, SignInForm, TranslatePipe],
})
export class ThirdPartyLoginComponent extends BaseComponent {
  protected readonly build = inject(Build);
  protected readonly isPhone = inject(Device).isPhone;
  private readonly hasLeft = injectHasLeft();
  private readonly loginService = inject(ThirdPartyLoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  protected readonly organisations = inject(Organisations);
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly userSession = inject(UserSession);
  private readonly name = decoded(this.route.paramMap.get('tpid') ?? '');

  protected readonly page = openPage('thirdpartylogin');
  protected readonly nameRule = namePattern(
    this._base._appSessionObject.settingValues('chkLoginAuthenticationType'),
  );
  protected readonly signUp = isOn(
    this._base._appSessionObject.readSettings('rbtSignUp').rbtSignUp,
  );
  /**
   * `logo` gets its initial '' after this field is set. That can't wipe out a loaded logo, because
   * `loadThirdParty` assigns it only after an `await`.
   */
  protected readonly partner = this.page.load(
    'checkForThirdParty',
    () => defer(() => this.loadThirdParty()),
    false,
  );

  /** The partner's logo, as `takePartner` has stored it. */
  private logo = '';

  constructor() {
    super();
    exitOnBack(99);
  }

  /** Loads the partner. If he is unknown, the "not found" page opens. */
  private async loadThirdParty(): Promise<boolean> {
    const { _appSessionObject, _navigation } = this._base;
    // The text 'null' is what a missing name becomes when an address is put together from it, as
    // in `/${null}`. Both cases lead to the portal's page and leave 'tp' as it was.
    if (!this.name || this.name === 'null') {
      await _navigation.navigate(['/b2chome']);
      return false;
    }
    localStorage.setItem('tp', this.name);
    // A signed-in visitor goes straight to his index. The result is false, so the form doesn't
    // flash up during the navigation.
    if (_appSessionObject.isSignedIn()) {
      await _navigation.navigate(['b2c', 'index']);
      return false;
    }
    // A request that fails counts as an unknown partner, so both end on the same page instead of
    // rejecting the load.
    const isKnown = await this.multiTenancy.takePartner(this.name).catch(() => false);
    if (!isKnown) await _navigation.navigate(['/b2cnotfound']);
    // Kept in a field, because the stored logo may belong to another partner by the time of the
    // sign-in. `keepPartner` writes this copy back.
    this.logo = _appSessionObject.text(enAppSession.tpLogoUrl);
    sessionStorage.setItem('partner', this.name); // for the way back from a company account
    return isKnown;
  }

  /** Called at the sign-in: another tab may have opened the portal's page or another partner's. */
  private keepPartner(): void {
    const { _encryptedStorage } = this._base;
    localStorage.setItem('tp', this.name);
    _encryptedStorage.set(enAppSession.thirdPartyName, this.name);
    _encryptedStorage.set(enAppSession.tpLogoUrl, this.logo);
    this.multiTenancy.loadLogoManagement();
  }

  /**
   * Forgets the partner. Apps for several clients then ask for one, others open the portal's
   * sign-in.
   */
  protected goBackToDomainSelection(): void {
    localStorage.setItem('tp', '');
    if (this.build.isClientBinding) void this.organisations.goBackToDomainSelection();
    else this.goBackToHome();
  }

  /** Opens the portal's own sign-in. */
  protected goBackToHome(): void {
    void this._base._navigation.navigate(['/b2chome']);
  }

  protected signin({ name, password, remember }: SignInEntry): Promise<void> {
    const signIn = async () => {
      const { _alertService, _commonService, _encryptedStorage, _navigation } = this._base;
      if (!_commonService.isOnLine()) {
        _alertService.error('Please_check_internet_connectivity');
        return;
      }
      const { domainID } = this.page.visitor;
      const reply = await firstValueFrom(
        this.loginService.b2cThirtPartyLogin(name, password, this.name, domainID),
      );
      // The text alone isn't enough for a welcome: the reply must also pass `isGenuineReply`.
      const isWelcome = reply?.Message === welcome && isGenuineReply(reply);
      if (!reply || !isWelcome) {
        // A reply that says welcome but isn't genuine is told as '', or else its text would be
        // looked up like that of a success. Nothing is told once the visitor has left.
        if (!this.hasLeft()) this.page.tell(reply?.Message === welcome ? '' : reply, replies);
        return;
      }
      // Must come before the first write to the storage, so that an overtaken reply leaves no
      // trace there.
      if (this.page.isOvertaken(reply)) return;
      this.keepPartner();
      _alertService.success('login_success', true);
      _encryptedStorage.set(enAppSession.firsttimeLogin, 1);
      // Such a user must first choose a password, so `finishSignIn` isn't called on this path.
      if (isOn(reply.NeedToRegister)) {
        await _navigation.navigate(['changepassword'], {}, keepsTarget);
      } else {
        const returnUrl = this.route.queryParamMap.get('returnUrl') ?? '';
        await this.userSession.finishSignIn(this.page, reply, {
          password,
          remember,
          userName: name,
          returnUrl,
          opensIndex: true,
        });
      }
    };
    // `hasLeft` is passed as a function, not as its present value, since the visitor may leave
    // while the request is under way.
    return this.page.run('signin', signIn, { quiet: this.hasLeft });
  }
}
