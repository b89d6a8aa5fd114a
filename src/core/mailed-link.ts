import { inject, Service } from '@angular/core';
import { NavigationEnd } from '@angular/router';
import { filter, first, firstValueFrom, map, startWith } from 'rxjs';
import { decoded } from '#protocol/decoded';
import { enAppSession } from '#protocol/session-keys';
import type { DeepLinkRequest } from '#protocol/sign-in/paths';
import { AppSessionObject } from './app-session-object';
import { EncryptedStorage } from './encrypted-storage';
import { GlobalErrorHandler } from './global-error-handler';
import { LoginService } from './login.service';
import { NavigationService } from './navigation.service';

const keys = ['deeplinkReturnURL', 'deeplinkID'] as const;

/** Keeps the page of a mailed link until somebody signs in, and tells the sender of the visit. */
@Service()
export class MailedLink {
  private readonly errors = inject(GlobalErrorHandler);
  private readonly loginService = inject(LoginService);
  private readonly navigation = inject(NavigationService);
  private readonly session = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);
  /** The links whose pages are being opened, so that the sender hears of each only once. */
  private readonly awaited = new Set<string>();

  /** Stores the page for the next sign-in, if that comes within an hour; in this tab it goes first. */
  keep(id: string, target: readonly string[]): void {
    this.storage.set('deeplinkReturnURL', JSON.stringify(target));
    this.storage.set('deeplinkID', `${Date.now()}/${id}`);
    for (const key of keys) sessionStorage.setItem(key, localStorage.getItem(key) ?? '');
  }

  /**
   * Called when a user signs out. He may have signed in by another tab, which has opened the link;
   * this one would open it for whoever comes next.
   */
  forget(): void {
    for (const key of keys) sessionStorage.removeItem(key);
  }

  /** Tells the sender once the page shows. Some users have to enter data before that. */
  tellOnceOpened(id: string, target: readonly string[]): void {
    if (this.awaited.has(id)) return;
    this.awaited.add(id);
    const page = `/${target.join('/')}`.replace('//', '/');
    const { events, url } = this.navigation.router;
    const shown = events.pipe(
      filter((step) => step instanceof NavigationEnd),
      map(({ urlAfterRedirects }) => urlAfterRedirects),
      startWith(url),
      first((address) => decoded(address).endsWith(page)), // ids end with "="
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
