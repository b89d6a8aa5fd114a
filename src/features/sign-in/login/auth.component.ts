import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject, signal } from '@angular/core';
import { form, FormField, FormRoot, required } from '@angular/forms/signals';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { enAppSession } from '#protocol/session-keys';
import type { UserRecord } from '#protocol/user-record';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { UserSession } from '#core/user-session';
import { B2cLoginService } from '#data/b2c-login.service';
import { FormRow } from '#ui/form-row/form-row';
import { SecretRow } from '#ui/form-row/secret-row';
import { PlainFrame } from '#ui/plain-frame/plain-frame';

/** What the server's sentences mean, and its silence. */
const refusals: ReplyTable = {
  'User Login Failed. Please Check Username and Password.': {
    type: 'error',
    text: 'SIGN_IN_REFUSED',
  },
  'You are Locked at Login. Contact Your Reporting Authority.': {
    type: 'error',
    text: 'SIGN_IN_LOCKED',
  },
  'User may be deactivated in the System. Contact System Administrator.': {
    type: 'error',
    text: 'SIGN_IN_DEACTIVATED',
  },
  unreachable: { type: 'error', text: 'SIGN_IN_UNREACHABLE' },
};

const missingHost =
  'ADFS Host URL is not defined in domain management, Kindly contact System administrator';
const missingClient =
  'Client ID is not defined in domain management, Kindly contact System administrator';

/** Sign-in by name and password. */
@Component({
  selector: 'app-auth',
  templateUrl: './auth.component.html',
  imports: [FormField, FormRoot, FormRow, PlainFrame, RouterLink, SecretRow, TranslatePipe],
})
export class AuthComponent extends BaseComponent {
  private readonly b2cLoginService = inject(B2cLoginService);
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly returnUrl = inject(ActivatedRoute).snapshot.queryParamMap.get('returnUrl') ?? '';
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('login', { side: 'anybody' });
  protected readonly settings = this._base._appSessionObject.readSettings(
    'rbtADFSSSO',
    'txtADFSButtonName',
    'txtADFSHostUrl',
    'txtSSOAPPID',
    'txtForgotPasswordTitle',
    'txtLoginUsernameText',
  );
  /** The captions of the tenant's own sign-ins; hosts and clients stand at the same places. */
  protected readonly companyAccounts =
    this.settings.rbtADFSSSO.toUpperCase() === 'YES' && this.settings.txtADFSButtonName
      ? this.settings.txtADFSButtonName.split(',')
      : [];
  protected readonly signIn = form(
    signal({
      name: this.remembered(enAppSession.username),
      password: this.remembered(enAppSession.PassWord),
      remember: this.remembered(enAppSession.remember) === 'true',
    }),
    (field) => {
      required(field.name, { message: 'SIGN_IN_NAME_MISSING' });
      required(field.password, { message: 'SIGN_IN_PASSWORD_MISSING' });
    },
    { submission: { action: () => this.submit() } },
  );

  protected RedirectToADFSServer(place: number): void {
    const { _alertService, _encryptedStorage, _navigation } = this._base;
    const [host, client] = [this.settings.txtADFSHostUrl, this.settings.txtSSOAPPID].map(
      (list) => list.split(',')[place],
    );
    if (!host) _alertService.error(missingHost);
    else if (!client) _alertService.error(missingClient);
    else {
      _encryptedStorage.set(enAppSession.adfsHostURL, host);
      _encryptedStorage.set(enAppSession.adfsClientID, client);
      void _navigation.navigate(['/initiatesso']);
    }
  }

  private remembered(key: 41 | 42 | 43): string {
    return this._base._appSessionObject.text(key);
  }

  private get isPortal(): boolean {
    return this.multiTenancy.currentDomainModel === 'b2c';
  }

  private submit(): Promise<void> {
    return this.page.run('signin', async () => {
      const { name, password, remember } = this.signIn().value();
      const { domainID } = this.page.visitor;
      const reply = this.isPortal
        ? this.b2cLoginService.login(name, password, domainID)
        : this.loginService.login(name, password, domainID);
      const user = await firstValueFrom(reply).catch(unreachable);
      if (!isSignedIn(user)) {
        this.page.tell(user, refusals);
        return;
      }
      const { returnUrl } = this;
      const store = () => this.b2cLoginService.setUserSession(user, password, remember, name);
      const choices = { password, remember, userName: name, returnUrl, followsDeepLink: true };
      await this.userSession.finishSignIn(user, { ...choices, ...(this.isPortal && { store }) });
    });
  }
}

function isSignedIn(reply: UserRecord | string | null): reply is UserRecord {
  return typeof reply === 'object' && reply?.Message === 'User Login Successful.';
}

/** Without a connection nothing went wrong that anybody has to hear of. */
function unreachable(error: unknown): string {
  if (error instanceof HttpErrorResponse && error.status === 0) return 'unreachable';
  throw error;
}
