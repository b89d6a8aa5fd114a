/*
 * Shows the user's photo from the first source that works, and a figure if there is none. The
 * stored path becomes an address, `find` decides between that address and a copy on the phone, and
 * the template draws the outcome. An empty string means "no photo" at every step.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { defer } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { fileName, tenantFile } from '#core/file-address';
import { FileManagerService } from '#core/file-manager.service';
import { load } from '#core/load';
import { OwnLook } from '#data/users/own-look';
import { decoded } from '#protocol/decoded';
import { environment } from '#protocol/environment';
import { enAppSession } from '#protocol/session-keys';

const folder = 'commonImages';

/** The user's photo, or a figure in its place. Phones keep a copy for times without a network. */
@Component({
  selector: 'app-user-photo',
  template: `
    @if (shown(); as photo) {
      <img class="user-photo" [src]="photo" alt="" (error)="shown.set('')" />
    } @else {
      <nz-icon aria-hidden="true" nzType="user" />
    }
  `,
  imports: [NzIconModule],
})
export class UserPhoto {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly files = inject(FileManagerService);
  private readonly ownLook = inject(OwnLook);

  private readonly address = computed(() => {
    const stored = this.ownLook.user().photo;
    if (stored.includes('user_icon')) return ''; // the figure stands for it
    // Empty values and full web addresses pass unchanged; only the remaining paths get the
    // tenant's address.
    if (!stored || /^https?:/.test(stored)) return stored;
    const path = stored.replace(environment.photoFolderPrefix, '').replaceAll('\\', '/');
    return tenantFile(this.appSessionObject.text(enAppSession.domainUrl), path);
  });
  private readonly photo = load(
    'unlogged',
    () => {
      const [address, isOnline] = [this.address(), this.device.isOnline()];
      return defer(() => this.find(address, isOnline));
    },
    '',
  );
  /**
   * Writable, so that an image that fails to load can set it to empty; the next loaded value
   * replaces that again.
   */
  protected readonly shown = linkedSignal(this.photo.value);

  private async find(address: string, isOnline: boolean): Promise<string> {
    if (!address || !this.device.isPhone) return address;
    // Runs on phones with a network too, although its answer goes unused then: that is when a copy
    // can be fetched for later.
    const kept = await this.files.offlineImagesStore(address, folder);
    if (isOnline) return address;
    // The local name has no white space: "my photo.png" is looked up as "myphoto.png".
    const name = decoded(fileName(address), decodeURI).replace(/\s/g, '');
    return kept === 'file exists' ? this.device.files.address(`data/${folder}/${name}`) : '';
  }
}
