import { inject, Service } from '@angular/core';
import { NavigationEnd } from '@angular/router';
import { filter, first, firstValueFrom, map, startWith } from 'rxjs';
import { decoded } from '#protocol/decoded';
import { enAppSession } from '#protocol/session-keys';
import type { DeepLinkRequest } from '#protocol/sign-in/paths';
import { ApiService } from './api.service';
import { AppSessionObject } from './app-session-object';
import { EncryptedStorage } from './encrypted-storage';
import { GlobalErrorHandler } from './global-error-handler';
import { LoginService } from './login.service';
import { NavigationService } from './navigation.service';

/** Keeps the page of a mailed link until somebody signs in, and tells the sender of the visit. */
@Service()
export class MailedLink {
  private readonly api = inject(ApiService);
  private readonly errors = inject(GlobalErrorHandler);
  private readonly loginService = inject(LoginService);
  private readonly navigation = inject(NavigationService);
  private readonly session = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);
  /** The links whose pages are being opened, so that the sender hears of each only once. */
  private readonly awaited = new Set<string>();

  /**
   * Stores the page of a mailed link for a sign-in within the hour. In this tab it wins over links
   * from other tabs. With `user` it opens for him alone, and only in this tab.
   */
  keep(id: string, target: readonly string[], user = ''): void {
    const link = { deeplinkReturnURL: JSON.stringify(target), deeplinkID: `${Date.now()}/${id}` };
    for (const [key, value] of Object.entries(link)) {
      const text = this.storage.encrypt(value);
      sessionStorage.setItem(key, text);
      if (!user) localStorage.setItem(key, text);
    }
    sessionStorage.setItem('deeplinkUser', user);
  }

  /** The user may have an outdated session: then the page waits until he has signed in again. */
  keepIfRefused(id: string, target: readonly string[]): void {
    const user = this.session.text(enAppSession.id);
    this.api.refused = () => {
      if (isAt(this.navigation.router.url, target)) this.keep(id, target, user);
    };
  }

  /**
   * Called when a user signs out. He may have signed in by another tab, which has opened the link;
   * this one would open it for whoever comes next.
   */
  forget(): void {
    if (!sessionStorage.getItem('deeplinkUser')) sessionStorage.removeItem('deeplinkReturnURL');
  }

  /** Tells the sender once the page shows. Some users have to enter data before that. */
  tellOnceOpened(id: string, target: readonly string[]): void {
    if (this.awaited.has(id)) return;
    this.awaited.add(id);
    const { events, url } = this.navigation.router;
    const shown = events.pipe(
      filter((step) => step instanceof NavigationEnd),
      map(({ urlAfterRedirects }) => urlAfterRedirects),
      startWith(url),
      first((address) => isAt(address, target)),
    );
    void firstValueFrom(shown).then(() => this.tellSender(id));
  }

  /** Tells the sender that the link was opened. A failure is only logged. */
  private async tellSender(UniqueUrl: string): Promise<void> {
    const [DomainID, apiId, apiKey] = [
      enAppSession.domainID,
      enAppSession.apiId,
      enAppSession.apiSecretKey,
    ].map((key) => this.session.text(key)) as [string, string, string];
    const opened: DeepLinkRequest = { DomainID, UniqueUrl, Status: 'OPENED' };
    const reply = this.loginService.updateDeeplinkStatusDetails(opened, apiId, apiKey);
    await firstValueFrom(reply).catch((error: unknown) => {
      this.errors.logError(error, 'deeplink', 'deeplink', 'updateDeeplinkStatus');
    });
  }
}

function isAt(address: string, target: readonly string[]): boolean {
  const page = `/${target.join('/')}`.replace('//', '/');
  return decoded(address).endsWith(page); // ids end with "="
}
