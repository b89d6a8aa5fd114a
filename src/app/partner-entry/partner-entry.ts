import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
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
  private readonly partnerCheck = inject(PartnerCheck);
  protected readonly isNobody = signal(false);

  constructor() {
    const [name] = inject(ActivatedRoute).snapshot.url;
    void this.enter(name?.path ?? '');
  }

  private async enter(name: string): Promise<void> {
    const isPartner = !isOwnWord(name) && (await this.partnerCheck.enter(name)) === 'partner';
    this.isNobody.set(!isPartner);
  }
}
