/*
 * Runs a course in a separate window and turns its end into the settling of one promise. In a
 * browser the window shares this page's `localStorage`, so watching the `shouldClose` flag and the
 * window itself is enough. On a phone the window has its own storage, which a loop reads and
 * copies every few seconds while a package runs. Both ways keep their clean-up in `leave`, which
 * the next `open` calls before it starts.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device, type DeviceWindow } from '#core/device/device';
import type { CourseRecord } from '#protocol/courses';
import { enAppSession } from '#protocol/session-keys';
import { labelValues, setAsideOthers } from '#protocol/waiting-progress';
import { isPackage } from './launch-plan';

/** What a phone's course window keeps in a storage of its own. */
const copied = [
  'communicationid',
  'UserKeyValues',
  'lesson_status',
  'lesson_score',
  'APIError',
  'pending_SCORM_data',
] as const;

/** Why no course runs; the text says it to the user. */
export class CourseWindowError extends Error {}

/** The window that a course runs in, from the click that opens it to its end. */
@Service()
export class CourseWindow {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly translate = inject(TranslateService);
  /**
   * Ends the course that runs now, and does nothing while there is none. Each implementation first
   * resets this field, so the clean-up runs once even if several signs of the end arrive.
   */
  private leave: () => void = () => undefined;

  /**
   * Must be called within the click; an address may follow. Resolves once, when the course has
   * ended, and refuses with the reason why none runs.
   */
  open(address: string | Promise<string>, course: CourseRecord): Promise<void> {
    this.leave(); // the window serves one course at a time
    // A "yes" left by the course before would close the new window at the first look.
    localStorage.setItem('shouldClose', 'no');
    return this.device.isPhone
      ? Promise.resolve(address).then((known) => this.openOnPhone(known, course))
      : this.openInBrowser(address, course);
  }

  private openInBrowser(address: string | Promise<string>, course: CourseRecord): Promise<void> {
    // Only a missing size is replaced: on a screen of 1920 by 1080 that gives 1920 by 980.
    const width = course.Course_Width ?? screen.width;
    const height = course.Course_Height ?? screen.height - 100;
    const features =
      'toolbar=no, location=no, directories=no, status=no, menubar=no,navigationbar=no, ' +
      'scrollbars=Yes, resizable=Yes, copyhistory=no, ' +
      `width=${width}px, height=${height}px, top=0, left=0`;
    // A pending address opens an empty window now, since opening it later would fall outside the
    // click. The fixed name lets the browser reuse a course window that is still there.
    const opened = window.open(typeof address === 'string' ? address : '', 'Course', features);
    if (!opened) return Promise.reject(new CourseWindowError('COURSE_WINDOW_BLOCKED'));
    return new Promise((resolve, reject) => {
      // The window shares this storage: an event tells at once, the timer serves other ends.
      const look = () => {
        if (localStorage.getItem('shouldClose') === 'yes') opened.close();
        if (opened.closed) this.leave();
      };
      // Browsers send no `storage` event to the page that wrote the value. When `PageRun` sets
      // `shouldClose` from this page, only the timer notices, within about a second.
      const timer = setInterval(look, 1000);
      addEventListener('storage', look);
      this.leave = () => {
        this.leave = () => undefined;
        clearInterval(timer);
        removeEventListener('storage', look);
        resolve();
      };
      if (typeof address === 'string') return;
      address.then(
        (known) => opened.location.replace(known),
        (error: unknown) => {
          opened.close();
          // Has to come before `leave`, which resolves: the first call settles the promise, so the
          // other order would pass a failure off as an ended course.
          reject(error instanceof Error ? error : new Error(String(error)));
          this.leave();
        },
      );
    });
  }

  private openOnPhone(address: string, course: CourseRecord): Promise<void> {
    const score = Number(course.Score);
    // `instant` throws when it gets no key, so a missing or empty status skips it and is stored as
    // an empty text.
    const status = course.courseStatus && (this.translate.instant(course.courseStatus) as string);
    localStorage.setItem('lesson_status', status ?? '');
    // A score of "85" is stored as "85"; one that is missing or no number becomes "0".
    localStorage.setItem('lesson_score', Number.isFinite(score) ? String(score) : '0');
    return new Promise((resolve, reject) => {
      let timer: ReturnType<typeof setTimeout> | undefined;
      const opened = this.device.openWindow(address, (event) => {
        if (event === 'loadstart') {
          localStorage.setItem('shouldClose', 'no');
          void this.device.lockOrientation(orientationOf(course));
        }
        if (event === 'loadstop' && isPackage(course)) {
          // `??=` starts one follower, however many pages the package loads. The timer's value
          // stays set after it has fired, and marks the course as open.
          timer ??= setTimeout(() => void follow(), 5000);
        }
        if (event === 'loaderror') {
          // Rejects before `leave` can resolve.
          reject(new CourseWindowError('Network error ! Please try again.'));
          opened.close();
          this.leave();
        }
        if (event === 'exit') this.leave();
      });
      const follow = async () => {
        localStorage.setItem(
          'courseLaunchEnvironment',
          await read(opened, 'courseLaunchEnvironment'),
        );
        // `leave` empties `timer`, which ends the loop at its next check. The pause follows the
        // copying, so two passes never overlap.
        while (timer !== undefined) {
          if (await this.copyProgress(opened, course)) {
            opened.close();
            this.leave();
          }
          await new Promise((next) => setTimeout(next, 2000));
        }
      };
      this.leave = () => {
        this.leave = () => undefined;
        clearTimeout(timer);
        timer = undefined;
        void this.device.lockOrientation(null);
        resolve();
      };
    });
  }

  /** Copies what the window has stored. True when the course has ended there. */
  private async copyProgress(opened: DeviceWindow, course: CourseRecord): Promise<boolean> {
    const values = new Map<string, string>();
    for (const key of copied) values.set(key, await read(opened, key));
    const learner = {
      domainID: this.appSessionObject.text(enAppSession.domainID),
      userCode: this.appSessionObject.text(enAppSession.UserCode),
    };
    const attempt = values.get('communicationid');
    // Until the window holds an attempt nothing is copied, or its empty values would overwrite
    // those stored here.
    if (attempt) {
      // Has to run before the copy, which overwrites the same keys in this page's storage.
      setAsideOthers(localStorage, learner, attempt);
      values.forEach((value, key) => localStorage.setItem(key, value));
      labelValues(localStorage, learner);
    }
    const file = await read(opened, 'pdfurl');
    if (file) {
      // Emptied before the file opens, so that the next pass doesn't open it again.
      await opened.run(`localStorage.setItem('pdfurl', '')`);
      // The closing slash matters to `new URL`: "guide.pdf" against "course7/" gives
      // "course7/guide.pdf", but against "course7" it would replace that last part.
      const folder = `${this.appSessionObject.text(enAppSession.domainUrl)}/${course.launchURL ?? ''}/`;
      await this.device.openOutside(new URL(file, folder).href).catch(() => undefined);
    }
    // Asked last, so the pass that ends the course has copied its values first.
    return (await read(opened, 'shouldClose')) === 'yes';
  }
}

/**
 * A missing key comes back as null and is read as an empty text. The key is pasted into a script,
 * so it must not contain a quote.
 */
async function read(opened: DeviceWindow, key: string): Promise<string> {
  const value = await opened.run(`localStorage.getItem('${key}')`);
  return typeof value === 'string' ? value : '';
}

/**
 * The match is exact, capitals included; any other value gives null.
 */
function orientationOf({ CourseOrientations }: CourseRecord): 'landscape' | 'portrait' | null {
  if (CourseOrientations === 'Landscape') return 'landscape';
  return CourseOrientations === 'Portrait' ? 'portrait' : null;
}
