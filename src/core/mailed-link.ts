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

/** The page that a link from a mail stands for, from the press until it shows. */
@Service()
export class MailedLink {
  private readonly errors = inject(GlobalErrorHandler);
  private readonly loginService = inject(LoginService);
  private readonly navigation = inject(NavigationService);
  private readonly session = inject(AppSessionObject);
  private readonly storage = inject(EncryptedStorage);
  /** The sender hears of each once, however often somebody has to try. */
  private readonly awaited = new Set<string>();

  /** Waits for whoever signs in within the hour, whichever way he takes. */
  keep(id: string, target: readonly string[]): void {
    this.storage.set('deeplinkReturnURL', JSON.stringify(target));
    this.storage.set('deeplinkID', `${Date.now()}/${id}`);
  }

  /** Some give data before they see the page, so this may take a while. */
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

  /** Whether the sender hears of it changes nothing for the user. */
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
