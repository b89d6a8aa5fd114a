import { inject, Service } from '@angular/core';
import { Device, DeviceError } from '#core/device/device';
import { FileManagerService } from '#core/file-manager.service';
import { Helpers } from '#core/helpers';
import { LocalBackendService } from '#core/local-backend.service';
import { UserSession } from '#core/user-session';
import type { CourseListFile, DeviceCourseRecord } from '#protocol/courses/paths';
import { type Edition, TenantEdition } from '../../edition';
import { WayHere } from '../../way-here';
import { OfflineElearnSharedDataService } from './offline-elearn-shared-data.service';
import { PackageDownloads } from './package-downloads';
import { PhoneOutbox } from './phone-outbox';
import { PhonePackages } from './phone-packages';

/** What a phone keeps of its learners, in the order in which it is erased. */
const common = [
  'courseList.json',
  'scormTable.json',
  'UserCourseStatusDetails.json',
  'UserCourseStatusDetailsHistory.json',
  'downloadManager.json',
  'libraryList.json',
  'learningpathList.json',
  'localLogData.json',
  'commonImages',
  'downloadedpackeged',
] as const;
const withCalculator = [
  ...common,
  'calcTopic',
  'calcTopicListDetails.json',
  'calcFlatData.json',
  'calcFlatDataDue.json',
  'storedOfflineAddtoCard.json',
  'storeOfflineWishList.json',
  'offlineWishList.json',
  'doorMaterialValue.json',
];
const kept: Readonly<Record<Edition, readonly string[]>> = {
  business: withCalculator,
  calculator: withCalculator,
  b2c: [...common, 'LPWithCourseDetails.json'],
};
/** An attempt is sent together with its status and history. */
const attempts = common.slice(1, 4);
/** Everything in it waits to be sent. */
const queue = 'storedOfflineAddtoCard.json';
/** Its entries are the server's own, but for what was deleted here. */
const wishList = 'offlineWishList.json';
/** What marks rows, at any depth of a table, that the server doesn't have yet. */
const unsentRow = /"(IsSyn|isSync)": ?"0"|"(updatedPersentage|pathsOwed)": ?(true|1)/;

interface Owned {
  readonly Ref_Domain_ID?: string | number;
  readonly Ref_UserId?: string | number;
}

/** Sends at sign-in what was done without a network, and erases what a phone keeps. */
@Service()
export class PhoneData {
  private readonly backend = inject(LocalBackendService);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly files = inject(FileManagerService);
  private readonly offline = inject(OfflineElearnSharedDataService);
  private readonly outbox = inject(PhoneOutbox);
  private readonly packageDownloads = inject(PackageDownloads);
  private readonly packages = inject(PhonePackages);
  private readonly userSession = inject(UserSession);
  private readonly wayHere = inject(WayHere);
  private readonly downloads = this.packages.register;

  async synchronise(): Promise<void> {
    this.files.checkfolderstrucute();
    await this.outbox.send({ stopsAtFailure: true });
    const isListed = await isDone(() => this.offline.getfirttimeElearnData(true));
    if (isListed) this.wayHere.showOwn();
  }

  /** When the app starts: cleans up after downloads that were cut off, and sends what waits. */
  async begin(): Promise<void> {
    await this.packageDownloads.endBroken();
    await this.send();
  }

  async send(): Promise<void> {
    await this.outbox.send();
  }

  /** Called with each page: sends again what the server has refused before. */
  async sendLeft(): Promise<void> {
    if (this.outbox.hasToWait) await this.outbox.send();
  }

  /** Erases what the phone keeps, when another user signs in or the app was replaced. */
  async eraseAll(): Promise<void> {
    await this.outbox.send();
    await this.device.clearCache().catch(() => undefined);
    await this.erase(this.edition.of(kept));
  }

  /** Erases what the phone keeps, as the user wants; false if the device refuses to. */
  async eraseByHand(): Promise<boolean> {
    await this.outbox.send();
    if (!(await isDone(() => this.device.clearCache()))) return false;
    const names = this.edition.isB2c() ? common.filter((one) => one !== 'commonImages') : null;
    await this.erase(names ?? this.edition.of(kept));
    return true;
  }

  /** Erases these tables and all packages, but no table with something that the server lacks. */
  private async erase(names: readonly string[]): Promise<void> {
    const unsent = await this.unsentTables(names);
    await isDone(() => this.erasePackages());
    for (const name of names.filter((one) => !unsent.has(one))) await this.removeTable(name);
  }

  private async unsentTables(names: readonly string[]): Promise<ReadonlySet<string>> {
    const unsent = new Set<string>();
    for (const name of names.filter((one) => one.endsWith('.json'))) {
      const texts = await Promise.all(
        ['', '.new', '.damaged'].map((rest) => this.textOf(name + rest)),
      );
      const waits = (text: string | null) =>
        text === null ||
        (name === wishList ? /"isDeleted": ?"1"/ : unsentRow).test(text) ||
        (name === queue && text.includes('{'));
      if (texts.some(waits)) unsent.add(name);
    }
    if (attempts.some((name) => unsent.has(name))) attempts.forEach((name) => unsent.add(name));
    return unsent;
  }

  /** A file's text; null if it is there but can't be read, since it may hold anything. */
  private textOf(name: string): Promise<string | null> {
    return this.device.files
      .read(`data/${name}`)
      .catch((error: unknown) =>
        error instanceof DeviceError && error.code === 'missing' ? '' : null,
      );
  }

  /** Removes all packages, and first marks them in the lists as not downloaded. */
  private async erasePackages(): Promise<void> {
    await this.packages.forget(() => true);
    const downloads = await this.downloads.read().catch(() => null);
    for (const entry of downloads ?? []) await this.remove(this.packages.folderOf(entry));
  }

  async eraseUser(domainID: string, userID: string): Promise<void> {
    Helpers.setLoading(Boolean(domainID));
    if (!domainID) return;
    const isHis = ({ Ref_Domain_ID, Ref_UserId }: Owned) =>
      String(Ref_Domain_ID) === domainID && String(Ref_UserId) === userID;
    await isDone(() => this.erasePackagesOf(isHis));
    // What can't be read may hold rows of his.
    for (const name of ['downloadManager.json', 'courseList.json']) {
      await this.remove(`${name}.damaged`);
    }
    await this.userSession.leaveToLogout();
  }

  private async erasePackagesOf(isHis: (row: Owned) => boolean): Promise<void> {
    const downloads = (await this.downloads.read()) ?? [];
    if (!downloads.some(isHis)) return;
    await this.packages.forget(isHis);
    const others = downloads.filter((entry) => !isHis(entry) && !entry.IsDeleted);
    const needed = new Set(others.map((entry) => this.packages.folderOf(entry)));
    for (const folder of new Set(
      downloads.filter(isHis).map((entry) => this.packages.folderOf(entry)),
    )) {
      if (!needed.has(folder)) await this.remove(folder);
    }
    await this.downloads.change([], (entries) =>
      entries.map((entry) => (isHis(entry) ? { ...entry, IsDeleted: 1 } : entry)),
    );
    await this.changeCourses(isHis, (course) => ({ ...course, Active: '0' }));
  }

  private async changeCourses(
    isMeant: (course: DeviceCourseRecord) => boolean,
    change: (course: DeviceCourseRecord) => DeviceCourseRecord,
  ): Promise<void> {
    const table = this.backend.table<CourseListFile>('courseList.json');
    const list = await table.read().catch(() => null);
    if (!list?.courses.some(isMeant)) return;
    await table.change(list, ({ courses, ...rest }) => ({
      ...rest,
      courses: courses.map((course) => (isMeant(course) ? change(course) : course)),
    }));
  }

  /** Removes a table, with what a broken write or a damaged table has left beside it. */
  private async removeTable(name: string): Promise<void> {
    for (const rest of name.endsWith('.json') ? ['.new', '.damaged', ''] : ['']) {
      await this.remove(name + rest);
    }
  }

  private async remove(name: string): Promise<void> {
    if (name) await this.device.files.remove(`data/${name}`).catch(() => undefined);
  }
}

/** Runs a step and tells whether it went well. What failed is tried again at the next sign-in. */
async function isDone(work: () => Promise<unknown>): Promise<boolean> {
  try {
    await work();
    return true;
  } catch (error) {
    console.error(error);
    return false;
  }
}
