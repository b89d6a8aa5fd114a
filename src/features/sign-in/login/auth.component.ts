import { HttpErrorResponse } from '@angular/common/http';
import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import type { UserRecord } from '#protocol/user-record';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import type { ReplyTable } from '#core/reply-table';
import { UserSession } from '#core/user-session';
import { B2cLoginService } from '#data/b2c-login.service';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { type SignInEntry, SignInForm } from './sign-in-form';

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

/** Sign-in by name and password. */
@Component({
  selector: 'app-auth',
  template: `
    <app-plain-frame title="SIGN_IN_TITLE">
      <app-sign-in-form [isBusy]="page.busy()" (entered)="signin($event)" />
    </app-plain-frame>
  `,
  imports: [PlainFrame, SignInForm],
})
export class AuthComponent extends BaseComponent {
  private readonly b2cLoginService = inject(B2cLoginService);
  private readonly loginService = inject(LoginService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly returnUrl = inject(ActivatedRoute).snapshot.queryParamMap.get('returnUrl') ?? '';
  private readonly userSession = inject(UserSession);

  protected readonly page = openPage('login', { side: 'anybody' });

  private get isPortal(): boolean {
    return this.multiTenancy.currentDomainModel === 'b2c';
  }

  protected signin({ name, password, remember }: SignInEntry): Promise<void> {
    return this.page.run('signin', async () => {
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
