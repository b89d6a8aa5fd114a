import { inject, Service } from '@angular/core';
import { CommonService } from './common.service';
import { Device, DeviceError, type DownloadProgress } from './device/device';
import { escapeAddress } from './file-address';

type Progress = (progress: DownloadProgress) => void;

/**
 * The app's own files on a phone. Folders and addresses are relative to the data folder, unless
 * said otherwise. In a browser nothing is found and nothing can be written.
 */
@Service()
export class FileManagerService {
  private readonly commonService = inject(CommonService);
  private readonly device = inject(Device);

  /** For what has no operation here, as reading and unpacking; it takes full paths. */
  readonly files = this.device.files;
  /** Both end with "/"; "" in a browser. */
  folderDirectory = '';
  externalFolderDirectory = '';

  constructor() {
    this.checkfolderstrucute();
  }

  checkfolderstrucute(): void {
    this.folderDirectory = this.device.isPhone ? 'data/' : '';
    this.externalFolderDirectory = this.device.isPhone ? 'external/' : '';
  }

  async checkdir(folder: string): Promise<'Directory found' | 'Directory not found'> {
    const isFound = await this.isThere(this.folderDirectory + folder);
    return isFound ? 'Directory found' : 'Directory not found';
  }

  checkFile(folder: string, name: string): Promise<'file found' | 'file not found'> {
    return this.findFile(inside(this.folderDirectory + folder, name));
  }

  checkExternalFile(folder: string, name: string): Promise<'file found' | 'file not found'> {
    return this.findFile(inside(this.externalFolderDirectory + folder, name));
  }

  /** An existing folder keeps its contents. A failure shows when something is saved there. */
  async createDir(folder: string): Promise<void> {
    await this.files.createFolder(this.folderDirectory + folder).catch(ignore);
  }

  async createExternalDir(folder: string): Promise<void> {
    await this.files.createFolder(this.externalFolderDirectory + folder).catch(ignore);
  }

  /** The files in a folder, without its folders; nothing when it can't be read. */
  async readDirectory(folder: string) {
    const entries = await this.files.list(this.folderDirectory + folder).catch(ignore);
    return entries?.filter(({ isFolder }) => !isFolder);
  }

  /** An existing file stays as it is. */
  async createFile(name: string): Promise<void> {
    const path = this.folderDirectory + name;
    if (!(await this.files.exists(path))) await this.files.write(path, '');
  }

  /** Only an empty folder goes; `removeRecursively` takes the others. */
  async removeDir(folder: string): Promise<void> {
    const path = this.folderDirectory + folder;
    const entries = await this.files.list(path).catch(ignore);
    if (entries?.length === 0) await this.files.remove(path).catch(ignore);
  }

  /** The folder's full path, as `folderDirectory` for a table. */
  async removeFile(
    folderPath: string,
    name: string,
  ): Promise<'file deleted' | 'file deleted error'> {
    const path = inside(folderPath, name);
    if (!(await this.isThere(path))) return 'file deleted error';
    return this.files.remove(path).then(
      () => 'file deleted',
      () => 'file deleted error',
    );
  }

  /** Takes the full path of the folder around it; a failure is ignored. */
  async removeRecursively(folderPath: string, folder: string): Promise<void> {
    await this.files.remove(inside(folderPath, folder)).catch(ignore);
  }

  /** Writes a new file; fails for one that exists, which stays as it is. */
  async writeFile(name: string, text: string): Promise<void> {
    const path = this.folderDirectory + name;
    if (await this.files.exists(path)) throw new DeviceError('refused', `${path} exists`);
    await this.files.write(path, text);
  }

  /** Replaces all that the file holds. */
  writeExistingFile(folder: string, name: string, text: string): Promise<void> {
    return this.files.write(inside(this.folderDirectory + folder, name), text);
  }

  /** From the external folder to the data folder. */
  moveFile(folder: string, name: string, newFolder: string, newName: string): Promise<void> {
    return this.files.move(
      inside(this.externalFolderDirectory + folder, name),
      inside(this.folderDirectory + newFolder, newName),
    );
  }

  /** The full path of the saved file. */
  download(address: string, path: string, progress?: Progress): Promise<string> {
    return this.save(address, this.folderDirectory + path, progress);
  }

  externalDownload(address: string, path: string, progress?: Progress): Promise<string> {
    return this.save(address, this.externalFolderDirectory + path, progress);
  }

  /** No phone lets an app write where it is installed: a folder of the data folder stands for it. */
  downloadInApp(address: string, path: string, progress?: Progress): Promise<string> {
    return this.save(address, `${this.folderDirectory}app/${path}`, progress);
  }

  /** The full path of the picture's new copy, or a text that says why there is none. */
  async offlineImagesStore(image: string, folder: string): Promise<string> {
    const name = this.localName(image);
    if ((await this.checkFile(folder, name)) === 'file found') return 'file exists';
    await this.createDir(folder);
    if (!this.commonService.isOnLine()) return 'no internet';
    return this.download(escapeAddress(image), `${folder}/${name}`).catch(
      () => 'Download Failed, please try again.',
    );
  }

  /** The full path of the spreadsheet, which replaces the last of that name; "Failed" without. */
  async downloadExcleFileInExrenal(address: string, folder: string): Promise<string> {
    const name = this.localName(address);
    await this.createExternalDir(folder);
    return this.externalDownload(escapeAddress(address), `${folder}/${name}`).catch(() => 'Failed');
  }

  private async save(address: string, path: string, progress?: Progress): Promise<string> {
    try {
      await this.files.download(address, path, progress);
      return path;
    } catch (error) {
      console.warn('Source not found. Reson: ', error);
      throw error;
    }
  }

  private localName(address: string): string {
    const prepared = this.commonService.downloadUrlPrepare(address);
    return this.commonService.getFileNameFromPath(prepared).replace(/\s/g, '');
  }

  private async findFile(path: string): Promise<'file found' | 'file not found'> {
    return (await this.isThere(path)) ? 'file found' : 'file not found';
  }

  private isThere(path: string): Promise<boolean> {
    return this.files.exists(path).catch(() => false);
  }
}

/** The path of something in a folder, which may end with "/". */
function inside(folder: string, name: string): string {
  return folder.replace(/([^/])$/, '$1/') + name;
}

function ignore(): undefined {
  return undefined;
}
