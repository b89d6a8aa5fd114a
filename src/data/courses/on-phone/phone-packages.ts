import { inject, Service } from '@angular/core';
import { Device } from '#core/device/device';
import { unlessUnreadable } from '#core/device/device-table';
import { LocalBackendService } from '#core/local-backend.service';
import type { DownloadManagerEntry } from '#protocol/courses/device-records';
import { decoded } from '#protocol/decoded';
import { TenantEdition } from '../../edition';
import { readStatus } from '../status';
import {
  type DownloadKind,
  downloadKinds,
  isRecordOf,
  type KeptItem,
  type KeptRecord,
  same,
} from './download-kinds';
import { isFull, RoomAside } from './room-aside';

const kinds = Object.values(downloadKinds);

/** Where a download goes. */
export interface PackagePlace {
  /** The folder as the address names it. */
  readonly FolderName: string;
  /** The folder below the app's data. */
  readonly localPath: string;
  readonly fileName: string;
}

/** The packages and documents that lie on the phone, and what its lists say of them. */
@Service()
export class PhonePackages {
  private readonly backend = inject(LocalBackendService);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly room = inject(RoomAside);
  readonly register = this.backend.table<readonly DownloadManagerEntry[]>('downloadManager.json');

  /** All that was ever downloaded here; nothing before the first download. */
  async listed(): Promise<readonly DownloadManagerEntry[]> {
    return (await this.register.read().catch(unlessUnreadable)) ?? [];
  }

  /** What the phone's list says of the item. */
  async find(item: KeptItem): Promise<KeptRecord | undefined> {
    const { records, table } = downloadKinds[item.kind];
    const list = await this.backend.table<unknown>(table).read();
    return list ? records(list as never).find((record) => isRecordOf(item, record)) : undefined;
  }

  /**
   * Notes something at the item in its list; false when the list doesn't have it any more, or not in
   * that state.
   */
  async note(item: KeptItem, fields: Partial<KeptRecord>, state?: 'pending'): Promise<boolean> {
    const kind = downloadKinds[item.kind];
    let isThere = false;
    await this.change(kind, (record) => {
      if (!isRecordOf(item, record) || (state && record[kind.state] !== state)) return record;
      isThere = true;
      return { ...record, ...fields };
    });
    return isThere;
  }

  /**
   * Notes a completed course wherever else the phone lists it, among the courses and in paths: the
   * server tells them only once there is a network. Then all paths with the course count it.
   */
  async noteDoneElsewhere({ domainID, id, userID }: KeptItem, status: string): Promise<void> {
    if (readStatus(status).progress !== 'done') return;
    for (const kind of ['course', 'step'] as const) {
      const { progress } = downloadKinds[kind];
      const isBehind = (record: KeptRecord) =>
        isRecordOf({ kind, id, userID, domainID }, record) &&
        readStatus((record[progress.status] as string | null) ?? '').progress !== 'done';
      await this.change(downloadKinds[kind], (record) =>
        isBehind(record)
          ? { ...record, [progress.status]: status, ...(kind === 'course' && { pathsOwed: true }) }
          : record,
      );
    }
  }

  /**
   * Enters a download, and finds a folder for it that nothing else needs. Reserves room first if
   * there is enough, so that it can be removed again from a full phone.
   */
  async enter(item: KeptItem, address: string, FileName: string): Promise<PackagePlace> {
    await this.room.set().catch(() => undefined);
    const { folderPart, module: Module } = downloadKinds[item.kind];
    const path = (address.split('?', 1)[0] ?? '').replaceAll('\\', '/');
    const parts = path.split('/');
    const FolderName = parts[folderPart + 2] ?? '';
    // What a course opens ends before a "?" or "#", so no name on the phone holds one.
    const fileName = decoded(parts.at(-1) ?? '').replace(/[\s/\\?#]/g, '');
    const own = `${Module}${item.id}`;
    const namesFile = item.kind === 'course' && !this.edition.isB2c();
    const wanted = FolderName.includes('#') ? '' : folderText(FolderName);
    const isOnDisk = wanted !== '' && (await this.exists(this.usualPlace(wanted)));
    let localPath = '';
    await this.register.change([], (entries) => {
      // Another tenant's course may have the same number.
      const isIts = (entry: DownloadManagerEntry) =>
        same(entry.courseid, item.id) &&
        entry.Module === Module &&
        same(entry.Ref_Domain_ID, item.domainID);
      const lying = entries.filter(({ IsDeleted }) => !IsDeleted);
      const usual = this.usualPlace(wanted);
      const isTaken = (folder: string) =>
        lying.some((entry) => !isIts(entry) && this.folderOf(entry) === folder);
      const isFree =
        wanted !== '' && !isOnDisk && !lying.some((entry) => this.folderOf(entry) === usual);
      const place = this.usualPlace(own);
      // Whoever else has it shares the folder.
      const known = lying.find(isIts) ?? entries.find(isIts);
      const before = known && this.folderOf(known);
      if (before && !isTaken(before)) localPath = before;
      else if (isFree) localPath = usual;
      else localPath = isTaken(place) ? `${place}-${item.domainID}` : place;
      const entry: DownloadManagerEntry = {
        FileName,
        FilePath: namesFile ? fileName : '',
        FolderName,
        courseid: item.id,
        downloadProgress: '',
        size: '',
        DownloadStatus: 'pending',
        IsDownloaded: 0,
        IsDeleted: 0,
        Ref_UserId: item.userID,
        Ref_Domain_ID: item.domainID,
        Module,
        fileType: path.slice(path.lastIndexOf('.') + 1),
        localPath,
      };
      const at = entries.findIndex((one) => isIts(one) && same(one.Ref_UserId, item.userID));
      return at < 0 ? [...entries, entry] : entries.with(at, { ...entries[at], ...entry });
    });
    return { FolderName, localPath, fileName: fileName || own };
  }

  async noteInRegister(item: KeptItem, fields: Partial<DownloadManagerEntry>): Promise<void> {
    const { module } = downloadKinds[item.kind];
    await this.register.change([], (entries) =>
      entries.map((entry) =>
        same(entry.courseid, item.id) &&
        same(entry.Ref_UserId, item.userID) &&
        entry.Module === module
          ? { ...entry, ...fields }
          : entry,
      ),
    );
  }

  /**
   * Removes a package; whoever has it on this phone can download it again. The lists hear of it first
   * and the register last: if the app ends meanwhile, no half package shows, and the rest can go later.
   */
  async remove(localPath: string): Promise<void> {
    if (!localPath) return; // it may never have been downloaded
    try {
      await this.room.use(() => this.takeFromLists(localPath));
    } catch (error) {
      if (!isFull(error)) throw error;
      await this.removeStart(localPath); // else what is left would pass for whole if the app ends now
      await this.removeFolder(localPath); // the lists need some of its room
      await this.takeFromLists(localPath);
    }
    await this.removeFolder(localPath);
    await this.register.change([], (entries) =>
      entries.map((entry) =>
        this.folderOf(entry) === localPath ? { ...entry, IsDeleted: 1, IsDownloaded: 0 } : entry,
      ),
    );
  }

  /** Removes the file that opens a package: its launch then finds that the package has gone. */
  private async removeStart(localPath: string): Promise<void> {
    for (const record of await this.ownersOf(localPath)) {
      const { courseStartFile, ModuleStartFile, newUpdatedPath = '' } = record;
      const [file] = (courseStartFile ?? ModuleStartFile ?? '').split(/[?#]/, 1);
      if (file) await this.device.files.remove(`${newUpdatedPath}/${file}`).catch(() => undefined);
    }
  }

  private async takeFromLists(localPath: string): Promise<void> {
    for (const kind of kinds) {
      await this.change(kind, (record) =>
        record.localPath === localPath ? reset(record, kind) : record,
      );
    }
  }

  /** Marks packages as not downloaded in the lists, before they are removed. */
  async forget(isMeant: (record: KeptRecord) => boolean): Promise<void> {
    for (const kind of kinds) {
      const isThere = (record: KeptRecord) => (record[kind.state] ?? '0') !== '0';
      await this.change(kind, (record) =>
        isThere(record) && isMeant(record) ? reset(record, kind) : record,
      );
    }
  }

  /** Removes what a broken download has left, unless somebody has the whole package there. */
  async removeRest(item: KeptItem, localPath: string, fileName?: string): Promise<void> {
    const owners = await this.ownersOf(localPath);
    if (!owners.length) await this.removeFolder(localPath);
    else if (fileName) {
      const file = `${localPath}/${fileName}`;
      const isHad = owners.some(({ newUpdatedPath }) => newUpdatedPath === `data/${file}`);
      if (!isHad) await this.removeFolder(file);
    }
    // The learner may have it as a course, and as a step of a path.
    const isStillHis = owners.some(({ Ref_UserId }) => same(Ref_UserId, item.userID));
    await this.noteInRegister(
      item,
      isStillHis
        ? { DownloadStatus: 'Done', IsDownloaded: 1, IsDeleted: 0 }
        : { DownloadStatus: '', IsDownloaded: 0, IsDeleted: 1 },
    );
  }

  private ownersOf(localPath: string): Promise<readonly KeptRecord[]> {
    return this.recordsThat((one, { state }) => one[state] === '1' && one.localPath === localPath);
  }

  /** The learner's films and files that are done, while the server hasn't heard of it. */
  async unsentFiles(userID: string | number): Promise<readonly number[]> {
    const waits = (one: KeptRecord) => one['IsSyn'] === '0' && same(one.Ref_UserId, userID);
    const records = await this.recordsThat(waits);
    return records.map(({ id, ModuleID }) => Number(id ?? ModuleID));
  }

  private async recordsThat(
    isMeant: (record: KeptRecord, kind: DownloadKind) => boolean,
  ): Promise<readonly KeptRecord[]> {
    const found = kinds.map(async (kind) => {
      const list = await this.backend
        .table<unknown>(kind.table)
        .read()
        .catch(() => null);
      return list ? kind.records(list as never).filter((one) => isMeant(one, kind)) : [];
    });
    return (await Promise.all(found)).flat();
  }

  /** Removes what is left of downloads that ended with the app, so that they can begin anew. */
  async endBroken(isRunning: (id: unknown) => boolean): Promise<void> {
    const entries = (await this.register.read().catch(() => null)) ?? [];
    const broken = entries.filter(
      (one) => one.DownloadStatus === 'pending' && !isRunning(one.courseid),
    );
    for (const entry of broken) {
      const { courseid = '', Module, Ref_Domain_ID: domainID, Ref_UserId: userID } = entry;
      const kind = Module === 'Library' ? 'document' : 'course';
      const item: KeptItem = { kind, id: courseid, userID, domainID };
      await this.removeRest(item, this.folderOf(entry));
    }
    for (const kind of kinds) {
      const isPending = (record: KeptRecord) =>
        record[kind.state] === 'pending' && !isRunning(record[kind.id]);
      await this.change(kind, (record) => (isPending(record) ? reset(record, kind) : record));
    }
  }

  /** Where downloads put the package; "" for an entry that names no folder. */
  folderOf({ FolderName, localPath }: DownloadManagerEntry): string {
    return localPath ?? this.usualPlace(folderText(FolderName));
  }

  async removeFolder(localPath: string): Promise<void> {
    if (localPath) await this.device.files.remove(`data/${localPath}`).catch(() => undefined);
  }

  /** Writes a list only when something in it changes; one that isn't there has nothing to change. */
  private async change(
    kind: DownloadKind,
    change: (record: KeptRecord) => KeptRecord,
  ): Promise<void> {
    const table = this.backend.table<unknown>(kind.table);
    const list = await table.read().catch(unlessUnreadable);
    if (!list || !kind.records(list as never).some((record) => change(record) !== record)) return;
    await table.change(kind.empty, (now) => kind.change(now as never, change));
  }

  private usualPlace(folder: string): string {
    return this.device.platform === 'ios' || !folder ? folder : `downloadedpackeged/${folder}`;
  }

  private exists(localPath: string): Promise<boolean> {
    return this.device.files.exists(`data/${localPath}`).catch(() => true); // no name for a folder
  }
}

/** What the app itself keeps beside packages. */
const ownNames =
  /\.json(\.\w+)?$|^(downloadedpackeged|commonImages|calcTopic|LearningpathDocuments)$/i;

/** Without white space; "" for what can't name a folder of its own. */
function folderText(name: string): string {
  const folder = name.replace(/\s/g, '');
  return ['.', '..'].includes(folder) || ownNames.test(folder) ? '' : folder;
}

function reset(record: KeptRecord, { state }: DownloadKind): KeptRecord {
  const files = 'unzipContent' in record ? { unzipContent: '' } : {};
  return { ...record, ...files, [state]: '0', newUpdatedPath: '' };
}
