import { inject, Service, signal } from '@angular/core';
import { type NavigationError, Router } from '@angular/router';
import { VersionWatch } from './version-watch';

/** What browsers say when the code of a page doesn't arrive. */
const missingCode = /dynamically imported module|module script/i;

/** Notices pages whose code doesn't arrive: a newer version has replaced it, or the network is away. */
@Service()
export class PageCode {
  private readonly router = inject(Router);
  private readonly versionWatch = inject(VersionWatch);

  /** The address that could not be opened for want of a network. */
  readonly waiting = signal('');

  async explain({ error, url }: NavigationError): Promise<void> {
    if (!missingCode.test(String(error))) return;
    // No version of the service worker answers this itself, so it tells whether the server can.
    const reply = await fetch('/worker.js', { method: 'HEAD', cache: 'no-store' }).catch(
      () => null,
    );
    if (reply?.ok) this.versionWatch.offerNewVersion(url);
    else this.waiting.set(url);
  }

  async tryAgain(): Promise<void> {
    const address = this.waiting();
    this.waiting.set('');
    if (address) await this.router.navigateByUrl(address);
  }
}
