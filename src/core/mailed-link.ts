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

/** The stored page of a link, and when the link was kept, with its id. */
const [pageKey, idKey] = ['deeplinkReturnURL', 'deeplinkID'] as const;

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
    this.storage.set(pageKey, JSON.stringify(target));
    this.storage.set(idKey, `${Date.now()}/${id}`);
    for (const key of [pageKey, idKey]) {
      sessionStorage.setItem(key, localStorage.getItem(key) ?? '');
    }
  }

  /**
   * The page that waits for the sign-in, if any. It counts once, and only for an hour: later
   * somebody else may sign in here.
   */
  take(): readonly string[] {
    for (const key of [pageKey, idKey]) {
      const own = sessionStorage.getItem(key); // another tab may have kept a link since
      if (own) localStorage.setItem(key, own);
      sessionStorage.removeItem(key);
    }
    try {
      const words = JSON.parse(this.session.text(pageKey) || '[]') as unknown;
      if (!Array.isArray(words) || !words.length) return [];
      const kept = this.session.text(idKey);
      for (const key of [pageKey, idKey]) this.storage.remove(key);
      if (Date.now() - parseInt(kept) > 3_600_000) return [];
      const target = words.map(String);
      if (kept) this.tellOnceOpened(kept.slice(kept.indexOf('/') + 1), target);
      return target;
    } catch {
      return []; // damaged
    }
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
