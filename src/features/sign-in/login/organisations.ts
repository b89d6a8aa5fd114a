import { computed, inject, Service, signal } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Build } from '#core/build';
import { Device } from '#core/device/device';
import { EncryptedStorage } from '#core/encrypted-storage';
import { MultiTenancy } from '#core/multi-tenancy';
import { NavigationService } from '#core/navigation.service';
import { isOn } from '#protocol/is-on';
import { enAppSession, type SessionKey } from '#protocol/session-keys';

/** The stored values that belong to one tenant. */
const ownKeys: readonly SessionKey[] = [
  enAppSession.DomainObject,
  enAppSession.languageMaster,
  enAppSession.defaultLanguage,
];

/** What the sign-in form fills in. */
const signInKeys = [enAppSession.username, enAppSession.PassWord, enAppSession.remember] as const;

interface Change {
  /** What is stored as the chosen organisation, by default its host. */
  readonly choice?: string;
  /** Runs before the new tenant's pages are shown, e.g. to download its styles. */
  readonly prepare?: () => Promise<void>;
}

/** Switches to another tenant before the sign-in. */
@Service()
export class Organisations {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);
  private readonly storage = inject(EncryptedStorage);

  private readonly isPhone = inject(Device).isPhone;
  private readonly build = inject(Build);
  /** Apps for several organisations ask for one before the sign-in. */
  private readonly asksFirst = this.isPhone && !this.build.singleDomain;
  readonly isChoosing = signal(false);
  /** The tenant whose sign-in is shown. */
  readonly present = signal(this.tenant());

  /**
   * Whether there is a button for another organisation. In a browser, it leads from a chosen tenant
   * back to the one of the address, if the page has no list of tenants.
   */
  readonly canLeave = computed(() => {
    this.present();
    const { isClientBinding, isDynamicBinding } = this.build;
    if (this.isPhone) return this.asksFirst && (isClientBinding || isDynamicBinding);
    const key = 'rbtIsDomainDropdown';
    const hasList = isOn(this.appSessionObject.readSettings(key)[key]);
    return !hasList && this.isChosen() && this.host() !== location.hostname;
  });

  private tenant() {
    return {
      domainID: this.multiTenancy.domainID,
      /** Tells why a sign-in failed. It waits here while the visitor is at another form or page. */
      untold: signal<(() => unknown) | undefined>(undefined),
    };
  }

  /** Asks for the organisation if none is chosen, as after a sign-out. */
  begin(): void {
    this.isChoosing.set(this.asksFirst && !this.isChosen());
  }

  private host(): string {
    return URL.parse(this.appSessionObject.text(enAppSession.domainUrl))?.hostname ?? '';
  }

  private isChosen(): boolean {
    const host = this.host();
    return Boolean(host) && this.appSessionObject.text('selected_org').includes(host);
  }

  async manageMultitenancy(host: string, { choice = host, prepare }: Change = {}): Promise<void> {
    await this.change(host, prepare);
    this.storage.set('selected_org', choice);
    this.isChoosing.set(false);
    await this.navigation.router.navigateByUrl('/'); // other tenants may have another sign-in page
    this.present.set(this.tenant());
  }

  async goBackToDomainSelection(): Promise<void> {
    if (!this.isPhone) {
      await this.manageMultitenancy(location.host);
      return;
    }
    this.multiTenancy.isDomainCssLoaded = false;
    this.storage.remove('selected_org');
    this.isChoosing.set(true);
  }

  /** If the other tenant can't be reached, the present one is restored. */
  private async change(host: string, prepare?: () => Promise<void>): Promise<void> {
    await this.multiTenancy.waitForToday(); // else the present tenant's styles might come last
    const { domainID, domainName } = this.multiTenancy;
    const present = ownKeys.map((key) => [key, this.storage.read(key)] as const);
    for (const key of ownKeys) this.storage.remove(key);
    this.multiTenancy.isDomainCssLoaded = Boolean(prepare); // it loads the styles
    try {
      await this.multiTenancy.initMultiTenancy(host);
      await prepare?.();
      // What was remembered belongs to the other tenant. Phones find theirs here after a sign-out.
      if (domainID && domainID !== this.multiTenancy.domainID) {
        for (const key of signInKeys) this.storage.remove(key);
      }
    } catch (error) {
      for (const [key, value] of present) if (value !== null) this.storage.set(key, value);
      this.multiTenancy.isDomainCssLoaded = false;
      await this.multiTenancy.initMultiTenancy(domainName);
      this.multiTenancy.domainName = domainName;
      throw error;
    }
  }
}
