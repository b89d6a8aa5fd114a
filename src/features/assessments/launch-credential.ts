import { inject, Service } from '@angular/core';
import { type CanActivateFn, RedirectCommand, Router } from '@angular/router';

/** Stands in the address for a credential until the learner is signed in with it. */
const spent = 'used';

/** A sign-in that an address has brought, for the page that opens. */
@Service()
export class LaunchCredential {
  private text?: string;

  /** Without it the address holds no sign-in any more. */
  withoutIt(url: string, mark = ''): string {
    return url.replace(/;crunch=[^;/?#]*/, mark && `;crunch=${mark}`);
  }

  keep(text: string): void {
    this.text = text;
  }

  /** The credential, for a single page. */
  take(): string | undefined {
    const { text } = this;
    delete this.text;
    return text;
  }
}

/**
 * The credential leaves the address before the page opens. The router forgets it too, or a cancelled
 * way out would bring it back.
 */
export const takeCredential: CanActivateFn = ({ params }, { url }) => {
  const crunch = params['crunch'] as string | undefined;
  if (!crunch || crunch === spent) return true;
  const credential = inject(LaunchCredential);
  credential.keep(crunch);
  const address = inject(Router).parseUrl(credential.withoutIt(url, spent));
  return new RedirectCommand(address, { replaceUrl: true });
};
