/*
 * Decides what an unmatched address shows. Its first word goes to PartnerCheck unless it is one of
 * the system's own, and if a partner is found this component stays empty while the sign-in opens.
 * Otherwise B2C tenants and signed-in learners are led to a not-found route, and everybody else
 * sees the text right here.
 */
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { AppSessionObject } from '#core/app-session-object';
import { MultiTenancy } from '#core/multi-tenancy';
import { TenantEdition } from '#data/edition';
import { NotFoundComponent } from '../not-found/not-found.component';
import { PartnerCheck } from '../partner-check';
import { isOwnWord } from './own-words';

/** Opens for an address that names no page. On some tenants it begins with a partner's name. */
@Component({
  selector: 'app-partner-entry',
  template: `
    @if (isNobody()) {
      <app-not-found />
    }
  `,
  imports: [NotFoundComponent],
})
export class PartnerEntry {
  private readonly edition = inject(TenantEdition);
  private readonly partnerCheck = inject(PartnerCheck);
  private readonly router = inject(Router);
  private readonly session = inject(AppSessionObject);
  private readonly tenancy = inject(MultiTenancy);
  protected readonly isNobody = signal(false);

  constructor() {
    const [name] = inject(ActivatedRoute).snapshot.url;
    void this.enter(name?.path ?? '');
  }

  private async enter(name: string): Promise<void> {
    // The order matters: enter stores the name it is given, so own words must be sorted out first.
    const isPartner = !isOwnWord(name) && (await this.partnerCheck.enter(name)) === 'partner';
    if (isPartner) return;
    // False for visitors who aren't signed in, which leads to the last branch below.
    const ownPage = this.session.isSignedIn() && `/${this.tenancy.currentDomainModel}/404`;
    const inFrame = this.edition.isB2c() ? '/b2cnotfound' : ownPage;
    // The wrong address stays in the address bar, though another route is shown.
    if (inFrame) await this.router.navigateByUrl(inFrame, { skipLocationChange: true });
    else this.isNobody.set(true);
  }
}
