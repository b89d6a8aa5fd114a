import { inject, Service } from '@angular/core';
import { enAppSession } from '#protocol/session-keys';
import { CommonService } from './common.service';
import { ConfirmDialogService } from './confirm-dialog.service';
import { Device } from './device/device';
import { EncryptedStorage } from './encrypted-storage';

/** Asks for the finger or face of whoever has signed in on a phone. */
@Service()
export class OwnerCheck {
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly dialogs = inject(ConfirmDialogService);
  private readonly storage = inject(EncryptedStorage);

  /**
   * Asks, and closes the app for a wrong finger or face. False for a user who would rather sign in
   * with his password.
   */
  async passes(): Promise<boolean> {
    this.commonService.showMainUI(false);
    try {
      await this.commonService.loginbyfingerprint();
      return true;
    } catch (error) {
      const { message } = error as Error;
      if (!message.includes('not successfully verified')) return true; // the phone has no such check
      const about = this.device.isOnline() ? '' : 'SIGN_IN_NEEDS_NETWORK';
      const options = { about, button: 'SIGN_IN_BY_PASSWORD', otherwise: 'CLOSE' };
      if (await this.dialogs.confirm(message, options)) {
        this.storage.set(enAppSession.remember, 0); // or the sign-in would hold his password
        return false;
      }
      await this.device.exit();
      return this.passes(); // not every phone lets an app close itself
    }
  }
}
