import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { openPage } from '#core/open-page';
import type { CountrySite } from '#protocol/environment';
import { Organisations } from './organisations';

interface Choice {
  readonly id: number;
  readonly host: string;
  readonly name: string;
}

/** A list to switch to the sign-in of another organisation or country site. */
@Component({
  selector: 'app-domain-select',
  template: `
    @if (choices().length) {
      <div class="ant-form-item">
        <div class="ant-form-item-label">
          <label for="site">{{ (sites() ? 'COUNTRY_SITE' : 'ORGANISATION') | translate }}</label>
        </div>
        <select #site class="ant-input ant-input-lg" id="site" (change)="changeDomain(site)">
          @for (one of choices(); track one.id) {
            <option [selected]="one.id === present" [value]="one.host">{{ one.name }}</option>
          }
        </select>
      </div>
    }
  `,
  imports: [TranslatePipe],
  host: { class: 'ant-form ant-form-vertical' },
})
export class DomainSelectComponent extends BaseComponent {
  private readonly loginService = inject(LoginService);
  private readonly organisations = inject(Organisations);

  /** The country sites. Without them, the organisations are loaded from the server. */
  readonly sites = input<readonly CountrySite[]>();

  private readonly page = openPage('domains');
  private readonly domains = this.page.load(
    'getAllDomainList',
    () => (this.sites() ? undefined : this.loginService.getAllDomainList()),
    [],
  );
  protected readonly present = this.page.visitor.domainID;
  protected readonly choices = computed((): readonly Choice[] =>
    (this.sites() ?? this.domains.value()).map((one) => ({
      id: one.Ref_Domain_ID,
      host: one.DomainName,
      name: 'Abbreviation' in one ? one.Abbreviation : one.DomainName,
    })),
  );

  protected changeDomain(site: HTMLSelectElement): void {
    const host = site.value;
    const present = this.choices().find(({ id }) => id === this.present);
    site.value = present?.host ?? ''; // shows the present one until the other has opened
    void this.page.run('changeDomain', () => this.organisations.manageMultitenancy(host));
  }
}
