import { Component, inject, resource } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { enAppSession } from '#protocol/session-keys';
import { BaseComponent } from '#core/base.component';
import { MultiTenancy } from '#core/multi-tenancy';
import { openPage } from '#core/open-page';
import { AuthComponent } from '../login/auth.component';

/** The sign-in under the logo of the partner whom the address names. */
@Component({
  selector: 'app-third-party-login',
  template: `
    @if (partner.value()) {
      <app-auth />
    }
  `,
  imports: [AuthComponent],
})
export class ThirdPartyLoginComponent extends BaseComponent {
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly name = inject(ActivatedRoute).snapshot.paramMap.get('tpid') ?? '';

  protected readonly page = openPage('thirdpartylogin', { side: 'anybody' });
  protected readonly partner = resource({ loader: () => this.checkForThirdParty() });

  /** Whether the partner is known; visitors of any other end at the not-found page. */
  private async checkForThirdParty(): Promise<boolean> {
    const { _commonService, _encryptedStorage, _navigation } = this._base;
    const rows = await firstValueFrom(_commonService.checkForThirdParty(this.name)).catch(
      () => null,
    );
    if (!Array.isArray(rows) || !rows[0]) {
      await _navigation.navigate(['/b2cnotfound']);
      return false;
    }
    _encryptedStorage.set(enAppSession.thirdPartyName, this.name);
    _encryptedStorage.set(enAppSession.tpLogoUrl, rows[0].logoUrl);
    this.multiTenancy.loadLogoManagement();
    return true;
  }
}
