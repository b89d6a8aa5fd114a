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

  /**
   * The phone's files by their full paths, for what has no operation here, such as reading and
   * unpacking.
   */
  readonly files = this.device.files;
  /** The full paths of both folders, with "/" at the end; "" in a browser. */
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

  /**
   * Makes a folder; an existing one keeps its contents. A failure shows when something is saved
   * there.
   */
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

  /** Makes an empty file; an existing one stays as it is. */
  async createFile(name: string): Promise<void> {
    const path = this.folderDirectory + name;
    if (!(await this.files.exists(path))) await this.files.write(path, '');
  }

  /** Removes a folder if it is empty; `removeRecursively` takes the others. */
  async removeDir(folder: string): Promise<void> {
    const path = this.folderDirectory + folder;
    const entries = await this.files.list(path).catch(ignore);
    if (entries?.length === 0) await this.files.remove(path).catch(ignore);
  }

  /** Removes a file from the folder with this full path, which is `folderDirectory` for a table. */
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

  /** Removes a folder with all in it from the one with this full path. A failure is ignored. */
  async removeRecursively(folderPath: string, folder: string): Promise<void> {
    await this.files.remove(inside(folderPath, folder)).catch(ignore);
  }

  /** Writes a new file; fails for one that exists, which stays as it is. */
  async writeFile(name: string, text: string): Promise<void> {
    const path = this.folderDirectory + name;
    if (await this.files.exists(path)) throw new DeviceError('refused', `${path} exists`);
    await this.files.write(path, text);
  }

  /** Writes a file anew, whether it exists or not. */
  writeExistingFile(folder: string, name: string, text: string): Promise<void> {
    return this.files.write(inside(this.folderDirectory + folder, name), text);
  }

  /** Moves a file from the external folder to the data folder. */
  moveFile(folder: string, name: string, newFolder: string, newName: string): Promise<void> {
    return this.files.move(
      inside(this.externalFolderDirectory + folder, name),
      inside(this.folderDirectory + newFolder, newName),
    );
  }

  /** Downloads a file. Resolves with its full path. */
  download(address: string, path: string, progress?: Progress): Promise<string> {
    return this.save(address, this.folderDirectory + path, progress);
  }

  externalDownload(address: string, path: string, progress?: Progress): Promise<string> {
    return this.save(address, this.externalFolderDirectory + path, progress);
  }

  /**
   * Downloads a file into "app/" in the data folder, since no phone lets an app write to its
   * program folder.
   */
  downloadInApp(address: string, path: string, progress?: Progress): Promise<string> {
    return this.save(address, `${this.folderDirectory}app/${path}`, progress);
  }

  /**
   * Keeps a copy of a picture. Resolves with its full path, or with a text that says why there is
   * none.
   */
  async offlineImagesStore(image: string, folder: string): Promise<string> {
    const name = this.localName(image);
    if ((await this.checkFile(folder, name)) === 'file found') return 'file exists';
    await this.createDir(folder);
    if (!this.commonService.isOnLine()) return 'no internet';
    return this.download(escapeAddress(image), `${folder}/${name}`).catch(
      () => 'Download Failed, please try again.',
    );
  }

  /**
   * Downloads a spreadsheet in place of the last one of that name. Resolves with its full path, or
   * "Failed".
   */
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
