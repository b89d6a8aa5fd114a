import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { of } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { LoginService } from '#core/login.service';
import { openPage } from '#core/open-page';
import type { CountrySite } from '#protocol/environment';
import { Organisations } from './organisations';

/** Leads to the sign-in of another organisation, or of another country's site. */
@Component({
  selector: 'app-domain-select',
  template: `
    @if (choices().length) {
      <label class="ant-form-item-label" for="site">
        {{ (sites() ? 'COUNTRY_SITE' : 'ORGANISATION') | translate }}
      </label>
      <select #site class="ant-input ant-input-lg" id="site" (change)="changeDomain(site)">
        @for (one of choices(); track one.host) {
          <option [selected]="one.host === present" [value]="one.host">{{ one.name }}</option>
        }
      </select>
    }
  `,
  imports: [TranslatePipe],
})
export class DomainSelectComponent extends BaseComponent {
  private readonly loginService = inject(LoginService);
  private readonly organisations = inject(Organisations);

  /** Fixed sites; unless given, the service says what there is. */
  readonly sites = input<readonly CountrySite[]>();

  private readonly page = openPage('domains', { side: 'anybody' });
  private readonly domains = rxResource({
    stream: () => (this.sites() ? of([]) : this.loginService.getAllDomainList()),
  });
  protected readonly present = this.page.visitor.domainUrl.replace(/^https?:\/\//, '');
  protected readonly choices = computed(() => {
    const domains = this.domains.hasValue() ? this.domains.value() : [];
    return (
      this.sites()?.map(({ Abbreviation, DomainName }) => ({
        host: DomainName,
        name: Abbreviation,
      })) ?? domains.map(({ DomainName }) => ({ host: DomainName, name: DomainName }))
    );
  });

  protected changeDomain(site: HTMLSelectElement): void {
    const host = site.value;
    site.value = this.present; // until the other one has opened
    void this.page.run('changeDomain', () => this.organisations.manageMultitenancy(host));
  }
}
