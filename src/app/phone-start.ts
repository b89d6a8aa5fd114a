import { inject, Service } from '@angular/core';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { ModalService } from '#core/modal.service';
import { MultiLingualService } from '#core/multi-lingual.service';

/** What only phones do when the client starts. */
@Service()
export class PhoneStart {
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly modalService = inject(ModalService);
  private readonly multiLingual = inject(MultiLingualService);

  async prepare(): Promise<void> {
    // What a phone can't do mustn't keep the rest from happening.
    const failed = (error: unknown) => console.warn('The phone refuses:', error);
    await this.device.hideSplash().catch(failed);
    if (await this.commonService.checkForRootedDevice().catch(failed)) return;
    if (this.device.platform === 'android') await this.device.startCrashReporting().catch(failed);
    if (localStorage.getItem('permissions') !== null) return;
    localStorage.setItem('permissions', 'agree');
    await this.multiLingual.initLanguage().catch(() => undefined); // its button has a text
    await this.modalService.success('APP_PERMISSIONS');
  }
}
