/*
 * Signs a user in with the id from the route as soon as the page is created. The constructor
 * starts signIn, which runs open inside attempt and a turn. The turn tells open whether to
 * exchange the id at the server or just to move on for a user who is in already. The template
 * draws the state signal and offers another try until isUsed is set.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { openPage } from '#core/open-page';
import { isOnEntry, PageExit } from '#core/page-address';
import { hopelessIn } from '#core/refusal';
import { environment } from '#protocol/environment';
import type { UserRecord } from '#protocol/sign-in/user-record';
import { isWelcome, recordOf } from '#protocol/sign-in/v10-record';
import { welcome } from '../sign-in-replies';
import { attempt } from './attempt';
import { injectTurns, type Turn } from './in-turn';
import { reasonOf, SignOn } from './sign-on';
import { SsoFrame, type SsoState } from './sso-frame';

/** The single sign-on with an id that another system got from the server for this user. */
@Component({
  selector: 'app-SSO-Login',
  template: `
    <app-sso-frame
      [canRetry]="!isUsed()"
      [state]="state()"
      (back)="signOn.leave()"
      (retry)="signIn()"
    />
  `,
  imports: [SsoFrame],
})
export class SsoLoginComponent extends BaseComponent {
  private readonly exit = inject(PageExit);
  private readonly loginService = inject(LoginService);
  protected readonly signOn = inject(SignOn);
  private readonly inTurn = injectTurns();
  /**
   * Empty if the route has no "ssoid"; the exchange then still runs and sends the empty id.
   */
  private readonly uniqueID = inject(ActivatedRoute).snapshot.paramMap.get('ssoid') ?? '';

  readonly page = openPage('ssologin');
  readonly state = signal<SsoState>({ is: 'working' });
  /** Whether the server has taken or refused the id. It counts once, so another try can't help. */
  protected readonly isUsed = signal(false);

  constructor() {
    super();
    void this.signIn();
  }

  protected signIn(): Promise<void> {
    const explain = (error: unknown) => {
      // A failure that isn't hopeless, such as an outage, leaves the id unused, so the button for
      // another try stays.
      if (hopelessIn(error)) this.isUsed.set(true);
      this.signOn.log(this.page, reasonOf(error));
      this.page.report(error, 'initialize');
      return 'SSOLOGINFAIL';
    };
    return attempt(this, 'initialize', () => this.inTurn((turn) => this.open(turn)), explain);
  }

  private async open({ isIn }: Turn): Promise<void> {
    if (!isIn) {
      this.signOn.forgetLastUser(); // before the tenant is loaded
      localStorage.setItem('LMSver', environment.version);
      localStorage.setItem('deviceId', '');
      await this.exchange();
    } else if (isOnEntry('b2cadminsso')) this.openOlderAdministration();
    else await this.signOn.goHome();
  }

  /**
   * The tenant has to be found first, because the settings read below choose the request and how
   * the reply is read.
   */
  private async exchange(): Promise<void> {
    await this.signOn.findTenant();
    this._base._loggingService.initializeGoogleAnalytics();
    const { rbtAppRedirectVersion: version, rbtEncryptionTechnique: technique } =
      this._base._appSessionObject.readSettings('rbtAppRedirectVersion', 'rbtEncryptionTechnique');
    const body = { uniqueID: this.uniqueID };
    // "v9" becomes "V9" and takes the older request. An empty or other version takes the newer
    // one, whose reply recordOf turns into the same kind of record.
    const isOlder = ['V8', 'V9'].includes(version.toUpperCase());
    const user = isOlder
      ? await firstValueFrom(this.loginService.sSOLogin(body))
      : recordOf(await firstValueFrom(this.loginService.v10_ssoLogin(body)), 'sign-on');
    // Set as soon as a reply is there, before finish, so a failure in the later steps offers no
    // second use of the id.
    this.isUsed.set(true);
    // Replies that isWelcome accepts get the one welcome text. A refusal or an empty reply goes to
    // finish unchanged.
    const record = user && isWelcome(user.Message) ? welcomed(user) : user;
    const choices = {
      technique: isOlder ? technique : 'md5', // in the newer reply, the secret isn't encrypted
      linkComesFirst: true,
      ...(isOnEntry('b2cadminsso') && { land: () => this.openOlderAdministration() }),
    };
    const words = { silence: 'SSOLOGINFAIL', unknown: 'SSOLOGINFAIL' };
    await this.signOn.finish(this.page, record, choices, words);
  }

  /**
   * Serves both paths: open calls it for a user who is in already, and finish gets it as "land"
   * after a new sign-on.
   */
  private openOlderAdministration(): void {
    this.exit.leave('/admin/admin_home.aspx');
  }
}

function welcomed(user: UserRecord): UserRecord {
  return { ...user, Message: welcome };
}
