/*
 * Sends what was done offline when somebody signs in on a phone, and erases stored files when an
 * event asks for it. Nothing happens until start() has subscribed to the three events. Signing in
 * uploads first and then fetches the course data. Clearing uploads too, then erases files by name
 * except for tables with waiting rows, and ends in the logout unless the user is leaving already.
 * Erasing a single user works on his packages and on his rows in two tables, and leaves the rows
 * of others as they are.
 */
import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device } from '#core/device/device';
import { EventBus } from '#core/event-bus';
import { FileManagerService } from '#core/file-manager.service';
import { Helpers } from '#core/helpers';
import { LocalBackendService } from '#core/local-backend.service';
import { LoggingService } from '#core/logging.service';
import { MultiTenancy } from '#core/multi-tenancy';
import { pageAddress } from '#core/page-address';
import { UserSession } from '#core/user-session';
import type { CourseListFile, DownloadManagerEntry, ScormTableRow } from '#protocol/courses';
import { OfflineElearnSharedDataService } from './offline-elearn-shared-data.service';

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
const kept = {
  learner: [
    ...common,
    'calcTopic',
    'calcTopicListDetails.json',
    'calcFlatData.json',
    'storedOfflineAddtoCard.json',
    'storeOfflineWishList.json',
    'offlineWishList.json',
    'doorMaterialValue.json',
  ],
  portal: [...common, 'LPWithCourseDetails.json'],
};

/** Sends at sign-in what was done without a network, and erases what a phone keeps. */
@Service()
export class PhoneData {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly backend = inject(LocalBackendService);
  private readonly device = inject(Device);
  private readonly events = inject(EventBus);
  private readonly files = inject(FileManagerService);
  private readonly loggingService = inject(LoggingService);
  private readonly multiTenancy = inject(MultiTenancy);
  private readonly offline = inject(OfflineElearnSharedDataService);
  private readonly userSession = inject(UserSession);
  /**
   * The erasure under way, if there is one. A second clearUserData meanwhile starts nothing; once
   * the erasure has ended, well or badly, the field is emptied and the next event erases again.
   */
  private erasing?: Promise<void>;

  /** Begins with the client: frames come too late for some of these events. */
  start(): void {
    this.events.subscribe('signIn', () => void this.synchronise());
    this.events.subscribe('clearUserData', () => {
      this.erasing ??= this.eraseAll().finally(() => (this.erasing = undefined));
    });
    this.events.subscribe('eraseUserofflineData', (domainID, userID) => {
      void this.eraseUser(domainID, userID);
    });
  }

  private async synchronise(): Promise<void> {
    if (!this.device.isPhone) return;
    this.files.checkfolderstrucute();
    // This catches its own failures, so the list below is fetched even if sending stopped
    // half-way.
    await this.upload();
    try {
      await this.offline.getfirttimeElearnData();
      // Reached only when the fetch has succeeded; after a failure the mark keeps the value that
      // it had.
      localStorage.setItem('AssingedCourse', 'true');
    } catch (error) {
      console.error(error); // the list that the phone has goes on serving
    }
  }

  /** One after another; a failure ends the row, not what follows it. */
  private async upload(): Promise<void> {
    try {
      await this.offline.synDataWithDatabseForScormData();
      await this.loggingService.setEventLogFromLocaljsonToServer();
      await this.offline.synDataforSinglefile();
      await this.offline.synDataforLearningpath();
    } catch (error) {
      console.error(error);
    }
  }

  /** Nothing that the server doesn't have yet is erased. */
  private async eraseAll(): Promise<void> {
    if (this.device.isPhone) {
      // Sending has to come before the look for unsent rows: what gets through now needn't be held
      // back below.
      await this.upload();
      await this.device.clearCache().catch(() => undefined);
      const unsent = await this.unsentTables();
      const isPortal = this.multiTenancy.currentDomainModel === 'b2c';
      // With a waiting row in scormTable.json, three of the portal's eleven names drop out and
      // eight are erased.
      const names = (isPortal ? kept.portal : kept.learner).filter((name) => !unsent.has(name));
      for (const name of names) {
        await this.remove(name);
        // JSON files are tried a second time under a longer name, such as courseList.json.damaged.
        // Where there is none, remove() swallows the failure and the loop goes on.
        if (name.endsWith('.json')) await this.remove(`${name}.damaged`);
      }
    }
    // A mandatory update is found anew on each page; whoever is signing out must not begin again.
    const isLeaving = !this.appSessionObject.isSignedIn() || pageAddress() === '/logout';
    // Only the erasing is limited to phones; this step is reached on other devices as well.
    if (!isLeaving) await this.userSession.leaveToLogout();
  }

  /** Tables with rows that still wait; their packages are gone all the same. */
  private async unsentTables(): Promise<ReadonlySet<string>> {
    const unsent = new Set<string>();
    const list = await this.backend.get<CourseListFile>('courseList.json').catch(() => null);
    // A course waits if its IsSyn is '0' or if updatedPersentage holds something. One such course
    // keeps the whole file.
    if (list?.courses.some((course) => course.IsSyn === '0' || course.updatedPersentage)) {
      unsent.add('courseList.json');
      // The folder downloadedpackeged is erased even when this list stays, so the list must stop
      // calling its courses downloaded and pointing to their paths.
      const courses = list.courses.map(
        (course) => ({ ...course, IsDownloaded: '0', newUpdatedPath: '' }) as const,
      );
      await this.backend.set({ ...list, courses }, 'courseList.json');
    }
    const scorm = await this.backend.get<ScormTableRow[]>('scormTable.json').catch(() => null);
    if (scorm?.some(({ IsSyn }) => IsSyn === '0')) {
      // Positions 1 to 3 of `common`: scormTable.json and the two files of
      // UserCourseStatusDetails. They stay or go together, and whoever reorders the beginning of
      // that list changes what is kept here.
      for (const name of common.slice(1, 4)) unsent.add(name);
    }
    return unsent;
  }

  private async eraseUser(domainID: string, userID: string): Promise<void> {
    // Without a domain no row could be matched: nothing is erased, the session is left alone and
    // only the loading state ends.
    if (!domainID) {
      Helpers.setLoading(false);
      return;
    }
    try {
      await this.erasePackages(domainID, userID);
    } catch {
      // without its tables the phone holds nothing of his
    }
    // Comes after a failed erasure too, because the catch above lets it pass.
    await this.userSession.leaveToLogout();
  }

  /**
   * Removes folders first, then marks the rows in the download table, then those in the course
   * list. Rows are marked, not taken out. If the user has no downloads, the course list isn't
   * touched either.
   */
  private async erasePackages(domainID: string, userID: string): Promise<void> {
    // Ids may be stored as numbers or as texts, so both sides are compared as texts: 12 matches
    // '12'.
    const isHis = (row: { Ref_Domain_ID?: string | number; Ref_UserId?: string | number }) =>
      String(row.Ref_Domain_ID) === domainID && String(row.Ref_UserId) === userID;
    const downloads =
      (await this.backend.get<DownloadManagerEntry[]>('downloadManager.json')) ?? [];
    if (!downloads.some(isHis)) return;
    // Folders can be shared. If users 7 and 8 both have folder A and 7 is erased, A stays as long
    // as the entry of 8 isn't marked as deleted.
    const needed = new Set(
      downloads
        .filter((entry) => !isHis(entry) && !entry.IsDeleted)
        .map((one) => this.folderOf(one)),
    );
    for (const folder of new Set(downloads.filter(isHis).map((entry) => this.folderOf(entry)))) {
      // An empty folder would make remove() work on data/ itself, with everything in it.
      if (folder && !needed.has(folder)) await this.remove(folder);
    }
    await this.backend.set(
      downloads.map((entry) => (isHis(entry) ? { ...entry, IsDeleted: 1 } : entry)),
      'downloadManager.json',
    );
    const list = await this.backend.get<CourseListFile>('courseList.json');
    if (!list?.courses.some(isHis)) return;
    const courses = list.courses.map((course) =>
      isHis(course)
        ? ({ ...course, newUpdatedPath: '', IsDownloaded: '0', Active: '0' } as const)
        : course,
    );
    await this.backend.set({ ...list, courses }, 'courseList.json');
  }

  /** Where downloads put the package. */
  private folderOf({ FolderName, localPath }: DownloadManagerEntry): string {
    // White space is cut out: "My Course 1" lies in downloadedpackeged/MyCourse1, or in MyCourse1
    // on iOS. A localPath in the entry goes before both, and an empty FolderName without one gives
    // "", which the caller skips.
    const folder = FolderName.replace(/\s/g, '');
    const usual = this.device.platform === 'ios' ? folder : `downloadedpackeged/${folder}`;
    return localPath ?? (folder && usual);
  }

  private async remove(name: string): Promise<void> {
    await this.device.files.remove(`data/${name}`).catch(() => undefined);
  }
}
