/*
 * Builds the request body for a sign-in with a partner's name and posts it through the shared
 * `api`.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { b2cuser, type B2cSignInRequest, type PartnerSignInReply } from '#protocol/sign-in/paths';

/** Requests for the sign-in on a partner's page. */
@Service()
export class ThirdPartyLoginService extends BaseService {
  /**
   * The form doesn't ask for `ARN` and `EUIN`, so they go out empty. The reply can be null, which
   * the caller must handle.
   */
  b2cThirtPartyLogin(
    UserCode: string,
    Password: string,
    ThirdPartyName: string,
    DomainID: string | number,
  ): Observable<PartnerSignInReply | null> {
    const body: B2cSignInRequest = {
      DomainID,
      UserCode,
      Password,
      ThirdPartyName,
      ARN: '',
      EUIN: '',
      IsAdvancedLogin: false,
    };
    return this.api.signIn(b2cuser.ThirdPartySignin, () => body);
  }
}
