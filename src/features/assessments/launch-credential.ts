import { inject, Service } from '@angular/core';
import { type CanActivateFn, RedirectCommand, Router } from '@angular/router';
import { AuthGuard } from '#core/guards';

/** The mark that replaces the credential in the address until the learner is signed in. */
const spent = 'used';

/** Keeps the credential that another system has put into the address, until the page takes it. */
@Service()
export class LaunchCredential {
  private text?: string;

  /** The address without the credential, or with a mark in its place. */
  withoutIt(url: string, mark = ''): string {
    return url.replace(/;crunch=[^;/?#]*/, mark && `;crunch=${mark}`);
  }

  keep(text: string): void {
    this.text = text;
  }

  /** Returns the credential, once. */
  take(): string | undefined {
    const { text } = this;
    delete this.text;
    return text;
  }
}

/**
 * Removes the credential from the address before the page opens. The router's copy is changed, too,
 * or a cancelled navigation would restore it. Without a credential, visitors sign in first.
 */
export const takeCredential: CanActivateFn = (route, state) => {
  const crunch = route.params['crunch'] as string | undefined;
  if (!crunch) return inject(AuthGuard).canActivate(route, state);
  if (crunch === spent) return true;
  const credential = inject(LaunchCredential);
  credential.keep(crunch);
  const address = inject(Router).parseUrl(credential.withoutIt(state.url, spent));
  return new RedirectCommand(address, { replaceUrl: true });
};
