import { inject, signal } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { AppSessionObject } from '#core/app-session-object';
import { CommonService } from '#core/common.service';
import { Device } from '#core/device/device';
import { DeviceTable } from '#core/device/device-table';
import { FileManagerService } from '#core/file-manager.service';
import { fileType } from '#core/file-type';
import type { PageVisit } from '#core/open-page';
import { openExternal } from '#core/open-external';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import { LearningPathService } from '#data/learning-paths/learning-path.service';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import type { LaunchStep } from './launch-rules';

const documents = 'downloadedpackeged/LearningpathDocuments';

/** A document on the phone. */
export interface LocalFile {
  /** Its folder, below the app's data. */
  readonly folder: string;
  readonly name: string;
}

/** An unpacked archive. */
export interface Archive {
  readonly name: string;
  readonly files: readonly LocalFile[];
}

/** The complete address of a document; "" if it must not be opened. */
export function documentAddress(url: string, domainUrl: string, protocol: string): string {
  const path = url.trim();
  // "host:8080" has a port, not a scheme.
  const isWhole = /^[a-z][a-z\d+.-]*:/i.test(path) && !/^[^/]+:\d/.test(path);
  const isOfTenant = /^[~.]*\/(?!\/)/.test(path);
  const address = isWhole
    ? path
    : isOfTenant
      ? `${domainUrl}${path.replace(/^[~.]+/, '')}`
      : protocol + path.replace(/^\/\//, '');
  const known = path ? URL.parse(address) : null;
  return known && ['http:', 'https:'].includes(known.protocol) ? known.href : '';
}

/** The reference documents of steps. Phones store each one that was opened. */
export class ReferenceDocuments {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly fileManager = inject(FileManagerService);
  private readonly launcher = inject(CourseLauncher);
  private readonly paths = inject(LearningPathService);
  /** The document to which a file name belongs, since several may have the same. */
  private readonly owners = new DeviceTable<Readonly<Record<string, string>>>(
    this.device,
    'referenceDocuments.json',
  );

  /** The archive whose files show, to open one of them. */
  readonly unzipContents = signal<Archive | undefined>(undefined);

  constructor(private readonly page: PageVisit) {}

  async openRefDoc(step: LaunchStep): Promise<void> {
    const address = documentAddress(
      step.DocumentUrl ?? '',
      this.page.visitor.domainUrl,
      this.appSessionObject.text(enAppSession.domainProtoCol),
    );
    if (!address) {
      this.alertService.error('DOCUMENT_HAS_NO_ADDRESS');
    } else if (!this.device.isPhone) {
      this.count(step, address);
      if (/\.(zip|rar|7z)/i.test(address)) window.open(address, 'zip', 'noopener');
      else openExternal(this.device, address);
    } else if (numberOf(step.Ref_Document_ID) === 0) {
      openExternal(this.device, address);
    } else {
      await this.page.run('openRefDoc', () => this.openCopy(step, address));
    }
  }

  /** Opens a file on the phone, by its type. */
  async openofflineRefDoc({ folder, name }: LocalFile): Promise<void> {
    const path = `${this.fileManager.folderDirectory}${folder}/${name}`;
    const ending = endingOf(name);
    if (ending === 'zip') return this.unpack({ folder, name });
    if (ending === 'mp3' || ending === 'mp4') {
      this.unzipContents.set(undefined); // it would cover the player
      // Not awaited, so that the page can be used while it plays.
      void this.launcher.playFile(ending === 'mp4' ? 'Video Course' : 'Audio Course', path, name);
      return;
    }
    if (ending !== 'pdf' || this.device.platform === 'ios') {
      return this.device.openFile(path, fileType(name));
    }
    const address = await this.device.files.address(path);
    const close = () => this.launcher.document.set(null);
    this.launcher.document.set({ address, name, close });
  }

  private async openCopy(step: LaunchStep, address: string): Promise<void> {
    const name = this.commonService
      .getFileNameFromPath(this.commonService.downloadUrlPrepare(address))
      .replace(/\s/g, '');
    const base = endingOf(name) === 'zip' ? (name.split('.', 1)[0] ?? '') : '';
    const place = await this.placeOf(base ? `${base}/` : name, numberOf(step.Ref_Document_ID));
    const folder = base ? `${place}/${base}` : place;
    if (base && (await this.showArchive({ folder, name }))) return;
    const found = await this.fileManager
      .offlineImagesStore(address, folder)
      .catch(() => 'refused' as const);
    if (found === 'refused') openExternal(this.device, address);
    else if (found === 'no internet') {
      this.alertService.error('Please check your Internet connectivity.');
    } else if (found === 'Download Failed, please try again.') this.alertService.error(found);
    else {
      if (found !== 'file exists') this.count(step, address);
      await this.openofflineRefDoc({ folder, name });
    }
  }

  /** The folder for a document. Only a second one with the same name gets its own. */
  private async placeOf(name: string, documentID: number): Promise<string> {
    const owner = `${this.page.visitor.domainID} ${documentID}`;
    const owners = await this.owners.change({}, (known) => ({ [name]: owner, ...known }));
    return owners[name] === owner ? documents : `${documents}/${documentID}`;
  }

  private async unpack({ folder, name }: LocalFile): Promise<void> {
    const { files, folderDirectory } = this.fileManager;
    await files.unzip(`${folderDirectory}${folder}/${name}`, folderDirectory + folder);
    await this.fileManager.removeFile(folderDirectory + folder, name);
    await this.showArchive({ folder, name });
  }

  /** Shows the files of an archive. Resolves with false if it isn't unpacked yet. */
  private async showArchive({ folder, name }: LocalFile): Promise<boolean> {
    const files = await this.filesBelow(folder);
    // If the archive itself is still there, it wasn't unpacked completely.
    const isPacked = files.some((file) => file.folder === folder && file.name === name);
    if (!files.length || isPacked) return false;
    this.unzipContents.set({ name, files });
    return true;
  }

  /** All files in a folder, with those in folders below. */
  private async filesBelow(folder: string): Promise<LocalFile[]> {
    const { files, folderDirectory } = this.fileManager;
    const entries = await files.list(folderDirectory + folder).catch(() => []);
    const found = entries.map(async ({ isFolder, name }) =>
      isFolder ? this.filesBelow(`${folder}/${name}`) : [{ folder, name }],
    );
    return (await Promise.all(found)).flat();
  }

  /** Reports that the learner has opened the server's document. */
  private count(step: LaunchStep, address: string): void {
    const { domainID } = this.page.visitor;
    const { ModuleID, Ref_Document_ID = 0, Ref_LearningPath_ID: pathID } = step;
    this.paths
      .updateDownloadCount(domainID, pathID, ModuleID || 0, Ref_Document_ID, address)
      .subscribe({ error: (error: unknown) => this.page.report(error, 'openRefDoc') });
  }
}

function endingOf(name: string): string {
  return name.slice(name.lastIndexOf('.') + 1).toLowerCase();
}
