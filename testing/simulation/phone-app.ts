/* The pages of the simulated phone app: what they do with the client's real services. */
import { inject } from '@angular/core';
import { Device } from '#core/device/device';
import { CourseListStore } from '#data/courses/course-list-store';
import { CourseLauncher } from '#data/courses/launch/course-launcher';
import { PackageDownloads } from '#data/courses/on-phone/package-downloads';
import { PhoneData } from '#data/courses/on-phone/phone-data';
import { PhonePackages } from '#data/courses/on-phone/phone-packages';
import { ProgressOutbox } from '#data/courses/outbox/progress-outbox';
import type { ScormApi } from '#protocol/course-run/scorm';
import type { DeviceCourseRecord } from '#protocol/courses/paths';

/**
 * Starts the client's services the way the app's pages do, for the steps of a story to call. The
 * public methods return before their work is done and pass no rejection on, so a caller has to let
 * time pass before it looks at the result. `find` and `refresh` deal with course 9, the one that
 * `PhoneService` lists.
 */
export class PhoneApp {
  private readonly courses = inject(CourseListStore);
  private readonly data = inject(PhoneData);
  private readonly device = inject(Device);
  private readonly downloads = inject(PackageDownloads);
  private readonly launcher = inject(CourseLauncher);
  private readonly outbox = inject(ProgressOutbox);
  private readonly packages = inject(PhonePackages);

  /**
   * The outbox is watched before anything is sent. `begin` isn't awaited, so `turn` starts to send
   * while that may still run.
   */
  start(): void {
    this.outbox.watch();
    attempt(this.data.begin());
    this.turn();
  }

  signIn(): void {
    this.turn();
    attempt(this.data.synchronise());
  }

  /** Opens another page, which sends waiting progress. */
  turn(): void {
    attempt(this.data.sendLeft());
    attempt(this.outbox.send());
  }

  /** Opens the list of his courses. */
  list(): void {
    attempt(this.courses.load('own'));
  }

  backOnline(): void {
    attempt(this.data.send());
    attempt(this.refresh());
  }

  /**
   * The interface of the course that runs in the page; undefined if none does, or in a window of
   * its own.
   */
  get api(): ScormApi | undefined {
    return this.launcher.onPhone()?.api;
  }

  open(): void {
    attempt(this.play());
  }

  close(): void {
    this.launcher.onPhone()?.close();
  }

  download(userID: number): void {
    attempt(this.bring(userID));
  }

  removeDownload(userID: number): void {
    attempt(this.removeAll(userID));
  }

  erase(): void {
    attempt(this.data.eraseByHand());
  }

  /**
   * Waits until the launched course has ended before it refreshes the course's entry. Offline, a
   * downloaded course is left as it is.
   */
  private async play(): Promise<void> {
    const course = await this.find();
    if (!course) return;
    const { ended } = this.launcher.launch(course, { openedAt: new Date(), fromPath: '' });
    await ended;
    if (this.device.isOnline() || (await this.find())?.IsDownloaded !== '1') await this.refresh();
  }

  /**
   * Does nothing if the course has no download address or is on the phone already.
   */
  private async bring(userID: number): Promise<void> {
    const course = await this.find();
    if (!course?.downloadURL || course.IsDownloaded === '1') return;
    const { downloadURL: address, id, name, type } = course;
    const item = { kind: 'course', id, userID, domainID: 5 } as const;
    await this.downloads.download({ ...item, address, name, type });
  }

  /**
   * Takes one entry after the other and leaves alone those of other users, those marked as deleted
   * and those with a transfer. The folder is removed before the entry is shown as gone, so a
   * removal that fails doesn't show as done.
   */
  private async removeAll(userID: number): Promise<void> {
    for (const entry of await this.packages.listed()) {
      const isHis = !entry.IsDeleted && Number(entry.Ref_UserId) === userID;
      if (!isHis || this.downloads.transferOfEntry(entry)) continue;
      await this.packages.remove(this.packages.folderOf(entry));
      await this.downloads.showGone(entry);
    }
  }

  /**
   * A list that fails to load doesn't end the search: `findCourse` is asked all the same, and
   * undefined comes back if that fails too.
   */
  private async find(): Promise<DeviceCourseRecord | undefined> {
    await this.courses.load('own').catch(() => undefined);
    return this.courses.findCourse(9).catch(() => undefined);
  }

  private async refresh(): Promise<void> {
    if (this.device.isOnline()) await this.courses.refreshCourse(9).catch(() => undefined);
  }
}

/** Ignores a failure, since the app's pages only show it. */
function attempt(work: Promise<unknown>): void {
  work.catch(() => undefined);
}
