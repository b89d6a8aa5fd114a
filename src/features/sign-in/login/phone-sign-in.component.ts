import { Component, inject, signal } from '@angular/core';
import { form, FormField, FormRoot } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiService } from '#core/api.service';
import { BaseComponent } from '#core/base.component';
import { Build } from '#core/build';
import { EventBus } from '#core/event-bus';
import { openPage } from '#core/open-page';
import type { OfferedDomain } from '#protocol/environment';
import { queryText } from '#protocol/query-text';
import { credentials } from '#protocol/signing/signature';
import { multitenancy } from '#protocol/tenant-settings/paths';
import { closeSearch } from '#ui/close-search';
import { exitOnBack } from '#ui/exit-on-back';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { PlainFrame } from '#ui/plain-frame/plain-frame';
import { Branding, NotBranded } from './branding';
import { Organisations } from './organisations';

const notForApps =
  'This is not yet configured for the Mobile App. Requesting you to access the LMS in a web browser.';
const unknownName = 'The LMS Name does no exists. Please try to put the Name of your organisation.';

/** The first page of apps for several organisations: asks for one of them. */
@Component({
  selector: 'app-phone-sign-in',
  templateUrl: './phone-sign-in.component.html',
  imports: [FormField, FormRoot, FormRow, PlainFrame, TranslatePipe],
})
export class PhoneSignInComponent extends BaseComponent {
  private readonly api = inject(ApiService);
  private readonly branding = inject(Branding);
  private readonly build = inject(Build);
  protected readonly organisations = inject(Organisations);

  protected readonly page = openPage('organisation');
  /** Whether the user can type the name of any organisation, besides those on the list. */
  protected readonly isDynamic = this.build.isDynamicBinding;
  protected readonly offered = this.build.domainList.filter(
    ({ clientName }) => this.isDynamic || clientName === this.build.clientName,
  );
  protected readonly form = form(signal({ domain_abbreviation: '' }), {
    submission: { action: () => this.gotoOrganization(), onInvalid: showFirstFault },
  });

  constructor() {
    super();
    const events = inject(EventBus);
    // Handled before the portal, which would go back a page.
    exitOnBack(999, () => closeSearch(events));
    void this.begin();
  }

  private async begin(): Promise<void> {
    await this.branding.keepLogos().catch((error: unknown) => {
      this.page.report(error, 'offlineImagesStore');
    });
    const chosen = this._base._appSessionObject.text('selected_org');
    if (this.organisations.isChoosing() && this.isDynamic && chosen) {
      await this.choose(JSON.parse(chosen) as OfferedDomain[]);
    }
  }

  private async gotoOrganization(): Promise<void> {
    const { _commonService, _modalService } = this._base;
    const name = this.form.domain_abbreviation().value().trim();
    if (!name) await _modalService.error('The LMS Name is Mandatory to proceed');
    else if (!_commonService.isOnLine()) {
      await _modalService.error('Please check Internet and try again');
    } else {
      await this.page.run('gotoOrganization', async () => this.open(await this.find(name)));
    }
  }

  private async find(DomainName: string): Promise<readonly OfferedDomain[]> {
    const address = queryText(`${this.api.url}/${multitenancy.getDomainURL}`, { DomainName });
    const headers = { Authorization: credentials(this.build.apiId, this.build.apiSecretKey) };
    const reply = this.api.getExternal<OfferedDomain[] | null>(address, { headers });
    return (await firstValueFrom(reply)) ?? [];
  }

  protected choose(found: readonly OfferedDomain[]): Promise<void> {
    return this.page.run('manageMultitenancy', () => this.open(found));
  }

  /** Opens the first of the organisations that were found. */
  private async open(found: readonly OfferedDomain[]): Promise<void> {
    const [organisation] = found;
    if (!organisation) {
      void this._base._modalService.error(unknownName);
      return;
    }
    const { BrandingUrl, DomainUrl } = organisation;
    const dynamic = {
      choice: JSON.stringify(found),
      prepare: () => this.branding.download(BrandingUrl),
    };
    try {
      await this.organisations.manageMultitenancy(DomainUrl, this.isDynamic ? dynamic : {});
    } catch (error) {
      if (!(error instanceof NotBranded)) throw error;
      this.page.report(error, 'manageMultitenancy');
      void this._base._modalService.error(notForApps);
    }
  }
}
