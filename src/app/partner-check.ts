/*
 * Takes a word from the address as a partner's name and leads the visitor to that partner's
 * sign-in. enter decides whether the tenant has partners at all, keeps the name in localStorage
 * under "tp", and either leaves for an older page or publishes an event. check does the work
 * within this client: it prepares the tenant, then opens the sign-in, the home page or the
 * not-found page.
 */
import { inject, Service, signal } from '@angular/core';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';
import { AppSessionObject } from '#core/app-session-object';
import { EventBus } from '#core/event-bus';
import { MultiTenancy } from '#core/multi-tenancy';
import { keepsTarget, NavigationService } from '#core/navigation.service';
import { PageExit } from '#core/page-address';
import { decoded } from '#protocol/decoded';
import { TenantEdition } from '#data/edition';

/** Opens the sign-in of a partner whose name stands in the address. */
@Service()
export class PartnerCheck {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly edition = inject(TenantEdition);
  private readonly events = inject(EventBus);
  private readonly exit = inject(PageExit);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly navigation = inject(NavigationService);

  /** Pages wait until it is decided which one opens. */
  readonly isRunning = signal(false);

  /** An address that names no page names a partner, on tenants that have partners. */
  async enter(name: string): Promise<'partner' | 'nobody'> {
    const hasOlderPages = this.exit.isHost(environment.clientSites);
    // The business model is awaited only on hosts without older pages; on the others the host
    // alone decides.
    if (!hasOlderPages && (await this.multiTenancy.businessModel) !== 'b2c') return 'nobody';
    localStorage.setItem('tp', name);
    if (hasOlderPages) {
      // Encoding keeps the name one value: "a&b" is sent as "a%26b" and can't begin a second
      // parameter.
      this.exit.leave(`/thirdpartylogin.aspx?usergroup=${encodeURIComponent(name)}`);
    } else {
      this.events.publish('checkForThirdParty', name);
    }
    // Says that the name was taken up, not that such a partner exists; takePartner finds that out
    // later.
    return 'partner';
  }

  async check(partnerName: string): Promise<void> {
    const name = decoded(partnerName);
    this.isRunning.set(true);
    try {
      // Comes before the question about the edition. On a tenant that isn't B2C, check then ends
      // without opening anything.
      await this.multiTenancy.initMultiTenancy(this.multiTenancy.domainName);
      if (this.edition.isB2c()) await this.openPartner(name);
    } catch {
      // Failures of the preparation and of openPartner both end here.
      await this.openNotFound();
    } finally {
      // Runs after a failure too, or the waiting pages would never open.
      this.isRunning.set(false);
    }
  }

  private async openPartner(name: string): Promise<void> {
    if (this.appSessionObject.isSignedIn()) {
      // For somebody signed in the name in the address doesn't count: this replaces what enter may
      // have stored.
      localStorage.setItem('tp', this.appSessionObject.text(enAppSession.thirdPartyName)); // his own
      await this.navigation.navigate(['b2c', 'index']);
      return;
    }
    if (!(await this.multiTenancy.takePartner(name))) {
      await this.openNotFound();
      return;
    }
    await this.navigation.navigate(['b2cthirdpartylogin', name], {}, keepsTarget);
    this.multiTenancy.setProjetIconTitleForTP();
  }

  private async openNotFound(): Promise<void> {
    await this.navigation.navigate([this.multiTenancy.currentDomainModel, 'b2cnotfound']);
  }
}
