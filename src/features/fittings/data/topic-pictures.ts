/*
 * Stores topic pictures on phones while there is a network, and finds the address under which a
 * picture can be shown. `keep` downloads in the background; `find` gives the server's address or,
 * on a phone offline, that of the stored copy.
 */
import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { fileName, tenantFile } from '#core/file-address';
import { FileManagerService } from '#core/file-manager.service';
import { decoded } from '#protocol/decoded';
import type { CalcTopic } from '#protocol/fittings/records';
import { enAppSession } from '#protocol/session-keys';

const folder = 'calcTopic';

/** The pictures of topics. Phones store them for times without a network. */
@Service()
export class TopicPictures {
  private readonly device = inject(Device);
  private readonly files = inject(FileManagerService);
  private readonly session = inject(AppSessionObject);
  private running: Promise<unknown> = Promise.resolve();

  /** Downloads pictures to the phone in the background, a few at a time. */
  keep(topics: readonly CalcTopic[]): void {
    if (!this.device.isPhone || !this.device.isOnline()) return;
    const images = [...new Set(topics.map(({ image }) => image).filter((image) => !!image))];
    const fetchNext = async (): Promise<void> => {
      const image = images.pop();
      if (!image) return;
      // A failed picture is skipped. Otherwise `running` would reject, and no later batch would
      // start.
      await this.files.offlineImagesStore(this.addressOf(image), folder).catch(() => undefined);
      return fetchNext();
    };
    // Three loops empty the same list, so at most three downloads run at once. A later batch waits
    // for this one.
    this.running = this.running.then(() => Promise.all([fetchNext(), fetchNext(), fetchNext()]));
  }

  /** The address of a picture; "" if it can't be loaded now. */
  async find(image = ''): Promise<string> {
    if (!image) return '';
    const address = this.addressOf(image);
    if (!this.device.isPhone || this.device.isOnline()) return address;
    // Turns "a%20b.png" into "ab.png". Decoding comes first, or the escaped blank would stay.
    const name = decoded(fileName(address), decodeURI).replace(/\s/g, '');
    const kept = await this.files.checkFile(folder, name);
    return kept === 'file found' ? this.device.files.address(`data/${folder}/${name}`) : '';
  }

  private addressOf(image: string): string {
    return tenantFile(this.session.text(enAppSession.domainUrl), image);
  }
}
