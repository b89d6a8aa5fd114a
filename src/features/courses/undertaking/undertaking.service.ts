import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { Undertaking } from '#protocol/courses/undertaking';

@Service()
export class UndertakingService extends BaseService {
  /** The server reads who has signed the request, and nothing else. */
  setUndertaking(): Observable<unknown> {
    return this.api.post(Undertaking.setUndertaking, 'DUMMY');
  }
}
