import { inject, Service } from '@angular/core';
import type { Stored } from '#core/encrypted-storage';
import { LoginService } from '#core/login.service';
import { B2cLoginService } from './b2c-login.service';
import type { B2cSignInReply } from '#protocol/sign-in/paths';

/** The steps of the portal's sign-in. Most are requests of `B2cLoginService`. */
@Service()
export class B2cSignInService {
  private readonly account = inject(B2cLoginService);
  private readonly loginService = inject(LoginService);

  readonly login = this.account.login.bind(this.account);
  readonly validateRegisterationOTP = this.account.validateRegisterationOTP.bind(this.account);
  readonly IsCoupanCode = this.account.IsCoupanCode.bind(this.account);
  readonly setCoupanSession = this.account.setCoupanSession.bind(this.account);
  readonly logout = this.account.logout.bind(this.account);

  /** Stores the user's name, but never the password. */
  setRemeberDetails(userName: Stored, _password: Stored, remember: Stored): void {
    this.account.setRemeberDetails(userName, remember);
  }

  /** Stores the session and waits until the user's modules are loaded. */
  async setUserSession(
    user: B2cSignInReply,
    password: string,
    remember: boolean,
    userName: string,
  ): Promise<true> {
    await this.account.setUserSession(user, password, remember, userName);
    await this.loginService.getUserModules();
    return true;
  }
}
