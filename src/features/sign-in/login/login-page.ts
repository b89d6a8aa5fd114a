import { Component, inject } from '@angular/core';
import { Device } from '#core/device/device';
import { AuthComponent } from './auth.component';
import { Organisations } from './organisations';
import { PhoneSignInComponent } from './phone-sign-in.component';

/** The sign-in page of the present tenant. After a change of tenant it is built anew. */
@Component({
  selector: 'app-login-page',
  template: `
    @if (isPhone) {
      @defer (on immediate) {
        <app-phone-sign-in />
      }
    }
    @if (!organisations.isChoosing()) {
      @for (tenant of [organisations.present()]; track tenant.domainID) {
        <app-auth />
      }
    }
  `,
  imports: [AuthComponent, PhoneSignInComponent],
})
export class LoginPage {
  protected readonly isPhone = inject(Device).isPhone;
  protected readonly organisations = inject(Organisations);

  constructor() {
    this.organisations.begin();
  }
}
