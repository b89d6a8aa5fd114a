import { inject, Service, signal } from '@angular/core';
import { EncryptedStorage } from '#core/encrypted-storage';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import { enAppSession, type SessionKey } from '#protocol/session-keys';

/** What is known of one tenant only. */
const ownKeys: readonly SessionKey[] = [
  enAppSession.DomainObject,
  enAppSession.languageMaster,
  enAppSession.defaultLanguage,
];

/** Leads visitors who aren't signed in yet to another tenant. */
@Service()
export class Organisations {
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly storage = inject(EncryptedStorage);

  /** Whose sign-in shows. */
  readonly present = signal({ domainID: this.multiTenancy.domainID });

  async manageMultitenancy(host: string): Promise<void> {
    await this.change(host);
    this.storage.set('selected_org', host);
    await this.navigation.router.navigateByUrl('/'); // other tenants may sign in elsewhere
    this.present.set({ domainID: this.multiTenancy.domainID });
  }

  /** The present tenant stays when the other one can't be reached. */
  private async change(host: string): Promise<void> {
    const { domainName } = this.multiTenancy;
    const present = ownKeys.map((key) => [key, this.storage.read(key)] as const);
    for (const key of ownKeys) this.storage.remove(key);
    this.multiTenancy.isDomainCssLoaded = false;
    try {
      await this.multiTenancy.initMultiTenancy(host);
    } catch (error) {
      for (const [key, value] of present) if (value !== null) this.storage.set(key, value);
      await this.multiTenancy.initMultiTenancy(domainName);
      this.multiTenancy.domainName = domainName;
      throw error;
    }
  }
}
