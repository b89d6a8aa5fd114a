/*
 * Offers a button for each granted role that isn't the current one, and shows nothing to a user
 * with a single role. A press rewrites the stored user-master rows, initialises the shared request
 * service again, tells the parent and then navigates to the enquiries. The current role is always
 * asked of that service, so this component holds no copy of it.
 */
import { Component, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '#core/base.component';
import { enAppSession } from '#protocol/session-keys';
import { XrqManageRequestService } from './xrq-manage-request.service';

/** The choice of a role, for users who have two. */
@Component({
  selector: 'app-xrq-xrqform',
  template: `
    @if (roles.length > 1) {
      <p class="filter-actions">
        {{ 'XRQ_YOUR_ROLE' | translate: { role: service.getUserType() } }}
        @for (role of roles; track role) {
          @if (role !== service.getUserType()) {
            <button type="button" class="ant-btn" (click)="switchTo('CMS', role)">
              {{ 'XRQ_WORK_AS' | translate: { role } }}
            </button>
          }
        }
      </p>
    }
  `,
  styles: '@layer page { p { margin-block: var(--s2) var(--s3); } }',
  imports: [TranslatePipe],
})
export class XrqRoleSwitchComponent extends BaseComponent {
  protected readonly service = inject(XrqManageRequestService);

  /** Called when the new role is stored. */
  readonly afterSwitch = output();
  protected readonly roles = this.service.granted();

  /** Stores the role until the next sign-in, and opens its enquiries. */
  switchTo(userType: string, designation: string): void {
    const { _appSessionObject, _encryptedStorage, _navigation } = this._base;
    const masters = _appSessionObject.list(enAppSession.UserMasters);
    if (masters.length) {
      const values: Readonly<Record<string, string>> = {
        UserType: userType,
        Designation: designation,
      };
      // `values` has entries for two row names only. A row with another name finds nothing there,
      // so `??` keeps its data.
      const changed = masters.map((row) => {
        const UserMasterData_Name = values[row.UserMaster_Name] ?? row.UserMasterData_Name;
        return { ...row, UserMasterData_Name };
      });
      // Must come before the event, which promises that the role is stored.
      _encryptedStorage.set(enAppSession.UserMasters, JSON.stringify(changed));
      this.service.init();
      this.afterSwitch.emit();
    }
    // Runs even without rows; then nothing was stored and no event sent.
    void _navigation.navigate(['xrq', 'managerequest']);
  }
}
