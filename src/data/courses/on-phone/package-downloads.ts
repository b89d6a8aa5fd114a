import { inject, Service, signal } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device, DeviceError, type DownloadProgress } from '#core/device/device';
import { EventLog } from '#core/event-log';
import { escapeAddress, escapeHash } from '#core/file-address';
import { ModalService } from '#core/modal.service';
import type { PageLog } from '#core/reply-table';
import { injectSay } from '#core/say';
import type { DownloadManagerEntry } from '#protocol/courses/device-records';
import { enAppSession } from '#protocol/session-keys';
import { TenantEdition } from '../../edition';
import { CourseListStore } from '../course-list-store';
import { downloadKinds, isSameItem, type KeptItem, same } from './download-kinds';
import { OfflineLibrarySharedDataService } from './offline-library-shared-data.service';
import { type PackagePlace, PhonePackages } from './phone-packages';

/** Something to download, as its page knows it. */
export interface Wanted extends KeptItem {
  readonly name: string;
  /** The type of a course, which tells packages from files. */
  readonly type?: string;
  /** With or without its protocol. */
  readonly address: string;
  /** The module that the log names when the download begins, if not the usual one of its kind. */
  readonly loggedIn?: string;
}

/** How far a download is. */
export interface Transfer {
  /** -1 as long as nobody knows. */
  readonly percent: number;
  /** What arrived is being unpacked, which has no percentage. */
  readonly isUnpacking: boolean;
}

const failures: Partial<Record<DeviceError['code'], string>> = {
  full: 'PHONE_IS_FULL',
  damaged: 'PACKAGE_IS_DAMAGED',
  missing: 'NOT_THERE',
};

/** Brings packages and documents onto the phone, as many at a time as are asked for. */
@Service()
export class PackageDownloads {
  private readonly courses = inject(CourseListStore);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly eventLog = inject(EventLog);
  private readonly library = inject(OfflineLibrarySharedDataService);
  private readonly modal = inject(ModalService);
  private readonly packages = inject(PhonePackages);
  private readonly say = injectSay();
  private readonly session = inject(AppSessionObject);

  private readonly transfers = signal<readonly (Transfer & { readonly of: KeptItem })[]>([]);
  private readonly turns = signal(0);
  /** Grows whenever a download begins or ends, so that pages look anew at what the phone has. */
  readonly changes = this.turns.asReadonly();
  /** The downloads under way, by address. */
  private readonly underWay = new Map<string, { of: KeptItem; done: Promise<boolean> }>();

  /** The download under way, if any; follows it. */
  transferOf(item: KeptItem): Transfer | undefined {
    return this.transfers().find(({ of }) => isSameItem(of, item));
  }

  /** The download under way of an entry in the register, which names courses and steps alike. */
  transferOfEntry({ courseid, Module, Ref_UserId }: DownloadManagerEntry): Transfer | undefined {
    return this.transfers().find(
      ({ of }) =>
        same(of.id, courseid) &&
        same(of.userID, Ref_UserId) &&
        downloadKinds[of.kind].module === Module,
    );
  }

  /** Called when a download was deleted: shows that on pages with the course. */
  async showGone({ courseid, Module }: DownloadManagerEntry): Promise<void> {
    if (Module === 'Elearn') await this.courses.showStored(Number(courseid));
  }

  /** Removes what is left of downloads that the app's end has broken off. */
  endBroken(): Promise<void> {
    return this.packages.endBroken((id) => this.transfers().some(({ of }) => same(of.id, id)));
  }

  /**
   * Downloads something. Resolves with whether it is on the phone then; a second call meanwhile
   * shares the answer.
   */
  async download(wanted: Wanted): Promise<boolean> {
    if (!this.device.isOnline()) {
      await this.modal.error('Please check Internet');
      return false;
    }
    const protocol = this.session.text(enAppSession.domainProtoCol);
    const address = /^https?:/.test(wanted.address) ? wanted.address : protocol + wanted.address;
    const running = this.underWay.get(address);
    if (running) {
      const answer = await running.done;
      // A step may be the same package as a course.
      return isSameItem(running.of, wanted) ? answer : this.download(wanted);
    }
    const done = this.bring({ ...wanted, address }).finally(() => this.underWay.delete(address));
    this.underWay.set(address, { of: wanted, done });
    return done;
  }

  private async bring(wanted: Wanted): Promise<boolean> {
    const { clicked, log } = downloadKinds[wanted.kind];
    this.log(wanted, { ...clicked, module: wanted.loggedIn ?? clicked.module });
    this.show(wanted, { percent: 0, isUnpacking: false });
    let place: PackagePlace | undefined;
    try {
      place = await this.packages.enter(wanted, wanted.address, wanted.name);
      this.turns.update((count) => count + 1);
      await this.fetch(wanted, place);
      this.log(wanted, { ...log, result: 'DOWNLOADSUCCESSFUL' });
      return true;
    } catch (error) {
      console.error(error);
      await this.fail(wanted, place);
      this.log(wanted, { ...log, result: 'DOWNLOADFAILED', status: 'FAILED' });
      const text = error instanceof DeviceError ? failures[error.code] : undefined;
      void this.modal.error(`${wanted.name}: ${this.say(text ?? 'DOWNLOAD_HAS_FAILED')}`);
      return false;
    } finally {
      if (wanted.kind === 'course') await this.courses.showStored(Number(wanted.id));
      this.show(wanted, undefined);
      this.turns.update((count) => count + 1);
    }
  }

  private async fetch(wanted: Wanted, place: PackagePlace): Promise<void> {
    const { fileName, localPath } = place;
    const { isArchive, state } = downloadKinds[wanted.kind];
    const folder = `data/${localPath}`;
    const file = `${folder}/${fileName}`;
    const { files } = this.device;
    const begun = { [state]: 'pending', fileName, dUrl: wanted.address, localPath };
    if (!(await this.packages.note(wanted, begun))) {
      throw new Error(`The phone's list doesn't have "${wanted.name}"`);
    }
    let last: DownloadProgress | undefined;
    const source = escapeHash(escapeAddress(wanted.address));
    await files.download(source, file, (progress) => {
      last = progress;
      const { lengthComputable, loaded, total } = progress;
      const percent = lengthComputable ? Math.floor((100 * loaded) / total) : -1;
      if (percent !== this.transferOf(wanted)?.percent) {
        this.show(wanted, { percent, isUnpacking: false });
      }
    });
    if (last?.lengthComputable) {
      const downloadProgress = { ...last };
      await this.packages.noteInRegister(wanted, { downloadProgress, size: last.total });
    }
    await this.device.keepPages(); // the way to what is downloaded has to open as well
    const isPacked = isArchive(wanted);
    if (isPacked) {
      this.show(wanted, { percent: -1, isUnpacking: true });
      await files.unzip(file, folder);
      await files.remove(file).catch(() => undefined);
    }
    const unpacked = isPacked && wanted.kind === 'document' ? await files.list(folder) : undefined;
    const done = {
      newUpdatedPath: isPacked ? folder : file,
      [state]: '1',
      ...(unpacked && { unzipContent: unpacked.filter(({ isFolder }) => !isFolder) }),
    };
    // If the package was removed during the download, some of its files may be missing.
    const isKept = await this.packages.note(wanted, done, 'pending');
    if (!isKept) throw new Error(`"${wanted.name}" was erased meanwhile`);
    await this.packages.noteInRegister(wanted, { DownloadStatus: 'Done', IsDownloaded: 1 });
    if (wanted.kind !== 'document') return;
    const { domainID, id, userID } = wanted;
    await this.library
      .PointsTablejson(userID, id, domainID, 'DOCUMENT DOWNLOAD', 'completed')
      .catch(console.error); // the document is there all the same
  }

  private async fail(wanted: Wanted, place: PackagePlace | undefined): Promise<void> {
    const { state } = downloadKinds[wanted.kind];
    const steps = [
      () => this.packages.note(wanted, { [state]: '0', newUpdatedPath: '' }),
      () => place && this.packages.removeRest(wanted, place.localPath, place.fileName),
    ];
    // A full phone may refuse to write any of it; the next start does the rest.
    for (const step of steps) await Promise.resolve(step()).catch(console.error);
  }

  private show(wanted: Wanted, transfer: Transfer | undefined): void {
    this.transfers.update((all) => {
      const others = all.filter(({ of }) => !isSameItem(of, wanted));
      return transfer ? [...others, { ...transfer, of: wanted }] : others;
    });
  }

  /** Only the portal for customers logs downloads of steps, and the calculator none of courses. */
  private log({ kind, name }: Wanted, words: PageLog): void {
    const isDocument = kind === 'document';
    const isLogged = { business: kind !== 'step', b2c: true, calculator: isDocument };
    if (!this.edition.of(isLogged)) return;
    this.eventLog.write({ ...words, about: name });
  }
}
