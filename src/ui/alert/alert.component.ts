import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { NzAlertModule } from 'ng-zorro-antd/alert';
import { AlertService } from '#core/alert.service';

/** The message at the top of the page. */
@Component({
  selector: 'app-alert',
  template: `
    @if (alerts.latest(); as alert) {
      <nz-alert
        nzShowIcon
        nzCloseable
        [nzType]="alert.type === 'danger' ? 'error' : alert.type"
        [nzMessage]="alert.text | translate"
        (nzOnClose)="alerts.clear()"
      />
    }
  `,
  imports: [NzAlertModule, TranslatePipe],
})
export class AlertComponent {
  protected readonly alerts = inject(AlertService);
}
