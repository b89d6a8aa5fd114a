import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import { Icon } from '../icon/icon';

const looks = {
  success: { style: 'ant-alert-success', icon: 'check-circle' },
  danger: { style: 'ant-alert-error', icon: 'close-circle' },
  warning: { style: 'ant-alert-warning', icon: 'exclamation-circle' },
} as const;

/** The message at the top of the page, also for those who hear it. One stands in each frame. */
@Component({
  selector: 'app-alert',
  templateUrl: './alert.component.html',
  imports: [Icon, TranslatePipe],
})
export class AlertComponent {
  protected readonly alerts = inject(AlertService);

  /**
   * The regions that screen readers announce: a success waits until they have finished their
   * sentence, all else interrupts them.
   */
  protected readonly regions = computed(() => {
    const latest = this.alerts.latest();
    const alerts = latest ? [{ ...latest, ...looks[latest.type] }] : [];
    const isGood = latest?.type === 'success';
    return [
      { role: 'status', alerts: isGood ? alerts : [] },
      { role: 'alert', alerts: isGood ? [] : alerts },
    ];
  });
}
