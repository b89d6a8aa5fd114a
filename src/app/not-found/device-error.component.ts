/*
 * Shows a translated refusal as an alert, with nothing to press.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { openPage } from '#core/open-page';

/** For phones whose protection was taken off; nobody signs in there. */
@Component({
  selector: 'app-device-error',
  template: `
    <main class="stopped">
      <div class="instead" role="alert">
        <strong>{{ 'DEVICE_REFUSED' | translate }}</strong>
        <p>{{ 'DEVICE_REFUSED_TEXT' | translate }}</p>
      </div>
    </main>
  `,
  imports: [TranslatePipe],
})
export class DeviceErrorComponent {
  /**
   * Field initializers run in the injection context while the component is built, so openPage can
   * inject what it needs.
   */
  protected readonly page = openPage('rootederror', { menuRights: false });
}
