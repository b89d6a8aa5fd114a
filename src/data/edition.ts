import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { MultiTenancy } from '#core/multi-tenancy';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';

/**
 * Learner pages come in three editions, of which "b2c" is the portal for customers. A page keeps a
 * record of what differs.
 */
export type Edition = 'business' | 'calculator' | 'b2c';

/** The edition of the present tenant. */
@Service()
export class TenantEdition {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly multiTenancy = inject(MultiTenancy);

  of<Differences>(records: Readonly<Record<Edition, Differences>>): Differences {
    return records[this.name()];
  }

  /** For single differences, which need no record. */
  isB2c(): boolean {
    return this.name() === 'b2c';
  }

  signInPage(): '/b2chome' | '/login' {
    return this.isB2c() ? '/b2chome' : '/login';
  }

  name(): Edition {
    if (this.multiTenancy.currentDomainModel === 'b2c') return 'b2c';
    const domainID = Number(this.appSessionObject.text(enAppSession.domainID));
    return environment.calculatorDomains.includes(domainID) ? 'calculator' : 'business';
  }
}
