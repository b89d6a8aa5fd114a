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
  /** Below the app's data folder. */
  readonly folder: string;
  readonly name: string;
}

/** An unpacked archive. */
export interface Archive {
  readonly name: string;
  readonly files: readonly LocalFile[];
}

/** The whole address of a document; "" for one that must not be opened. */
export function documentAddress(url: string, domainUrl: string, protocol: string): string {
  const path = url.trim();
  const isWhole = /^[a-z][a-z\d+.-]*:/i.test(path) && !/^[^/]+:\d/.test(path); // else it is a port
  const isOfTenant = /^[~.]*\/(?!\/)/.test(path);
  const address = isWhole
    ? path
    : isOfTenant
      ? `${domainUrl}${path.replace(/^[~.]+/, '')}`
      : protocol + path.replace(/^\/\//, '');
  const known = path ? URL.parse(address) : null;
  return known && ['http:', 'https:'].includes(known.protocol) ? known.href : '';
}

/** Documents that belong to steps. Phones keep a copy of each that was opened. */
export class ReferenceDocuments {
  private readonly alertService = inject(AlertService);
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);
  private readonly fileManager = inject(FileManagerService);
  private readonly launcher = inject(CourseLauncher);
  private readonly paths = inject(LearningPathService);
  /** Whose each name is, since documents of one name would else open one another. */
  private readonly owners = new DeviceTable<Readonly<Record<string, string>>>(
    this.device,
    'referenceDocuments.json',
  );

  /** The archive whose files the learner chooses from. */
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

  /** Opens a file on the phone by its kind. */
  async openofflineRefDoc({ folder, name }: LocalFile): Promise<void> {
    const path = `${this.fileManager.folderDirectory}${folder}/${name}`;
    const ending = endingOf(name);
    if (ending === 'zip') return this.unpack({ folder, name });
    if (ending === 'mp3' || ending === 'mp4') {
      this.unzipContents.set(undefined); // it would lie over the player
      // The page stays free while it plays.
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

  /** The folder of a name; only a second document of that name gets one of its own. */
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

  /** False when nothing has been unpacked yet. */
  private async showArchive({ folder, name }: LocalFile): Promise<boolean> {
    const files = await this.filesBelow(folder);
    // An archive that is still there was never unpacked to its end.
    const isPacked = files.some((file) => file.folder === folder && file.name === name);
    if (!files.length || isPacked) return false;
    this.unzipContents.set({ name, files });
    return true;
  }

  /** Archives may hold folders. */
  private async filesBelow(folder: string): Promise<LocalFile[]> {
    const { files, folderDirectory } = this.fileManager;
    const entries = await files.list(folderDirectory + folder).catch(() => []);
    const found = entries.map(async ({ isFolder, name }) =>
      isFolder ? this.filesBelow(`${folder}/${name}`) : [{ folder, name }],
    );
    return (await Promise.all(found)).flat();
  }

  /** Each look at the server's document counts. */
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
