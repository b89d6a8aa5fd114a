import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { TenantEdition } from '#data/edition';
import { enAppSession } from '#protocol/session-keys';

/** Who is signed in, and the way to a new password. */
@Component({
  selector: 'app-user-profile',
  template: `
    <div class="page-head">
      <h1>{{ 'MY_PROFILE' | translate }}</h1>
    </div>
    <dl class="facts">
      <div>
        <dt>{{ 'NAME' | translate }}</dt>
        <dd>{{ page.visitor.fullName }}</dd>
      </div>
      <div>
        <dt>{{ 'EMAIL' | translate }}</dt>
        <dd>{{ email }}</dd>
      </div>
    </dl>
    <button class="ant-btn ant-btn-default" type="button" (click)="changePassword()">
      {{ 'CHANGEPASSWORD' | translate }}
    </button>
  `,
  imports: [TranslatePipe],
})
export class UserProfileComponent extends BaseComponent {
  private readonly edition = inject(TenantEdition);

  protected readonly page = openPage('userprofile');
  protected readonly email = this._base._appSessionObject.text(enAppSession.Email);

  /** Tenants of the newest edition know people by fields that they configured; customers have an MPIN. */
  protected changePassword(): void {
    if (this.edition.isB2c()) {
      void this._base._navigation.navigate(['b2c/passwordmanagement']);
      return;
    }
    const key = 'rbtAppRedirectVersion';
    const isOlder = ['V8', 'V9'].includes(this._base._appSessionObject.readSettings(key)[key]);
    const page = isOlder ? 'passwordmanagement' : 'managepassword';
    void this._base._navigation.navigate([page, 'changepassword']);
  }
}
