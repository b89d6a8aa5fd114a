import { Service } from '@angular/core';
import { BaseService } from './base.service';

/** Signs in and out, and keeps what that leaves in the session. */
@Service()
export class LoginService extends BaseService {
  logout(): Promise<'clear'> {
    this._baseServiceHelper._encryptedStorage.clear();
    return Promise.resolve('clear');
  }
}
