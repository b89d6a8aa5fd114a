import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device, DeviceError } from '#core/device/device';
import { fileType } from '#core/file-type';
import { readVisitor } from '#core/visitor';
import { durationText } from '#protocol/course-run/launch-data';
import type { StatusWords } from '#protocol/course-run/offline-run';
import type { CourseRecord } from '#protocol/courses/paths';
import { dayMinuteText, secondText } from '#protocol/dates';
import { queryText } from '#protocol/query-text';
import { TenantEdition } from '../../edition';
import { CourseListStore } from '../course-list-store';
import { type DeviceRun, DeviceRuns } from '../on-phone/device-runs';
import { downloadKinds, type KeptItem } from '../on-phone/download-kinds';
import { PhonePackages } from '../on-phone/phone-packages';
import { CourseWindowError } from './course-window';

/** Something downloaded that a learner opens. */
export interface KeptCourse {
  readonly item: KeptItem;
  readonly words: StatusWords;
}

/** Runs and opens downloaded courses. Nothing in it waits for the server. */
@Service()
export class DeviceLaunch {
  private readonly courses = inject(CourseListStore);
  private readonly device = inject(Device);
  private readonly edition = inject(TenantEdition);
  private readonly packages = inject(PhonePackages);
  private readonly runs = inject(DeviceRuns);
  private readonly session = inject(AppSessionObject);

  async beginRun({ item, words }: KeptCourse, finished: () => void): Promise<DeviceRun> {
    const isToldLater = this.edition.isB2c() || item.kind === 'step';
    const begun = this.runs.begin(item, readVisitor(this.session), {
      words,
      marks: {
        ...(isToldLater && { updatedPersentage: true }),
        ...(item.kind === 'course' && { pathsOwed: true }),
      },
      finished,
    });
    const run = await begun.catch(sayFull);
    if (!run) throw new CourseWindowError('SYNCHRONISE_COURSE_FIRST');
    return run;
  }

  /** Ends a package's run. The phone shows the result at once, and sends it later. */
  async endRun(run: DeviceRun, { item }: KeptCourse): Promise<void> {
    try {
      await run.end().catch(sayFull); // it is written as soon as there is room
    } finally {
      await this.device.lockOrientation(null).catch(() => undefined);
      await this.showStored(item);
    }
  }

  /** If a download's file is gone, removes the rest, so that the learner can download it again. */
  async check(path: string, { item }: KeptCourse): Promise<void> {
    const [file = ''] = path.split(/[?#]/, 1);
    if (await this.device.files.exists(file).catch(() => false)) return;
    const record = await this.packages.find(item);
    await this.packages.remove(record?.localPath ?? '');
    await this.showStored(item);
    throw new CourseWindowError('DOWNLOAD_IS_GONE');
  }

  openFile(path: string): Promise<void> {
    return this.device.openFile(path, fileType(path));
  }

  /** The app's own page with a player for the file. */
  async playerFor({ type = '' }: Pick<CourseRecord, 'type'>, path: string): Promise<string> {
    const address = await this.device.files.address(path);
    return queryText('/assets/LaunchMedia/Launch.html', { _coursetype: type, _url: address });
  }

  /** Notes a downloaded film or file as done, which it is once it opens. */
  async noteDone(
    { item }: KeptCourse,
    status: string,
    { Course_Time }: CourseRecord,
    openedAt: Date,
  ): Promise<void> {
    const isToldLater = this.edition.isB2c() && item.kind === 'course' && !this.device.isOnline();
    const noted = this.packages.note(item, {
      lastAccessedDate: secondText(openedAt),
      TotalAccessTime: durationText(Number(Course_Time)),
      [downloadKinds[item.kind].progress.status]: status,
      IsSyn: '0',
      ...(item.kind === 'step'
        ? { LastAccessedDate: dayMinuteText(openedAt) }
        : { pathsOwed: true }),
      ...(isToldLater && { updatedPersentage: true }),
    });
    await noted.catch(sayFull);
    await this.packages.noteDoneElsewhere(item, status).catch(console.error); // the server tells it
    await this.showStored(item);
  }

  private async showStored({ id, kind }: KeptItem): Promise<void> {
    if (kind === 'course') await this.courses.showStored(Number(id));
  }
}

function sayFull(error: unknown): never {
  const isFull = error instanceof DeviceError && error.code === 'full';
  throw isFull ? new CourseWindowError('PHONE_IS_FULL', { cause: error }) : error;
}
