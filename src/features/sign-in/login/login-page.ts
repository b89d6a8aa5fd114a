import { Component, inject } from '@angular/core';
import { AuthComponent } from './auth.component';
import { Organisations } from './organisations';

/** The sign-in of the present tenant, which begins anew with another one. */
@Component({
  selector: 'app-login-page',
  template: `
    @for (tenant of [organisations.present()]; track tenant.domainID) {
      <app-auth />
    }
  `,
  imports: [AuthComponent],
})
export class LoginPage {
  protected readonly organisations = inject(Organisations);
}
