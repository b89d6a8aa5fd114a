import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { defer, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { isForUsers, pageIn } from '#core/guards';

/**
 * Base of services for pages to sign in, to register and to set a password. Whoever is signed in
 * here, as in another tab, signs their requests only on pages of his own: elsewhere somebody else
 * may sit here, or his password may be outdated.
 */
export abstract class EntryService extends BaseService {
  private readonly router = inject(Router);

  protected get<Reply>(path: string): Observable<Reply> {
    return defer(() =>
      this.isOwnPage() ? this.api.get<Reply>(path) : this.api.getAsVisitor<Reply>(path),
    );
  }

  protected post<Reply>(path: string, body: unknown): Observable<Reply> {
    return defer(() =>
      this.isOwnPage()
        ? this.api.post<Reply>(path, body)
        : this.api.signIn<Reply>(path, () => body),
    );
  }

  private isOwnPage(): boolean {
    return isForUsers(pageIn(this.router.routerState.snapshot));
  }
}
