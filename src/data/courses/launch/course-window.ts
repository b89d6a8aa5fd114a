import { inject, Service } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { Device, type DeviceWindow } from '#core/device/device';
import { escapeHash } from '#core/file-address';
import { bareWindow, openExternal, openWhenReady } from '#core/open-external';
import { WindowBlocked } from '#core/refusal';
import { injectSay } from '#core/say';
import { readVisitor } from '#core/visitor';
import type { CourseRecord } from '#protocol/courses/paths';
import { clearPlaces, ownerIn } from '#protocol/course-run/older-progress';
import { places, presentContext, tell } from '#protocol/course-run/progress-places';
import {
  copyEntry,
  courseOf,
  isSame,
  type Learner,
  nameOf,
  parse,
  supersede,
  type Waiting,
} from '#protocol/course-run/waiting-progress';
import { environment } from '#protocol/environment';
import { numberOf } from '#protocol/number-of';
import { enAppSession } from '#protocol/session-keys';
import { DeviceRuns } from '../on-phone/device-runs';
import { LastWords } from '../outbox/last-words';
import { isMedia, isPackage } from './launch-plan';

/** Keys that the app copies from a phone's course window, whose storage is its own. */
const copied = [
  'communicationid',
  'lesson_status',
  'lesson_score',
  'APIError',
  places.values,
] as const;

/** A phone's course window: films play in the page, and the back button closes the course. */
const options =
  'hardwareback=no,location=no,zoom=no,disallowoverscroll=yes,' +
  'allowInlineMediaPlayback=yes,enableViewportScale=yes,useWideViewPort=no';

const film = 'audio, video';

/** Tells why a course didn't open; its message is the text key for the user. */
export class CourseWindowError extends Error {}

/** Opens another site in a tab of its own. What the browser blocks isn't done. */
export async function openTab(address: Promise<string>): Promise<void> {
  try {
    await openWhenReady(address);
  } catch (error) {
    throw error instanceof WindowBlocked ? new CourseWindowError(error.message) : error;
  }
}

/** The window that a course runs in, from the click that opens it to its end. */
@Service()
export class CourseWindow {
  private readonly appSessionObject = inject(AppSessionObject);
  private readonly device = inject(Device);
  private readonly lastWords = inject(LastWords);
  private readonly runs = inject(DeviceRuns);
  private readonly say = injectSay();
  private leave: () => void = () => undefined;
  private opened?: Window | null;

  /**
   * Opens a course in its window. Must be called within the click, or browsers block that; the
   * address may follow. Resolves when the course has ended, and fails if it doesn't open. `opened`
   * is called once it shows: for films when they can play, and on phones for all when they are there.
   */
  open(
    address: string | Promise<string>,
    course: CourseRecord,
    opened: () => void = () => undefined,
  ): Promise<void> {
    this.leave(); // the window serves one course at a time
    tell('shouldClose', 'no');
    return this.device.isPhone
      ? Promise.resolve(address).then((known) => this.openOnPhone(known, course, opened))
      : this.openInBrowser(address, course, opened);
  }

  /** Brings the course's window to the front; false when it was closed just now. */
  show(): boolean {
    if (this.opened?.closed) {
      this.leave();
      return false;
    }
    this.opened?.focus();
    return true;
  }

  private openInBrowser(
    address: string | Promise<string>,
    course: CourseRecord,
    loaded: () => void,
  ): Promise<void> {
    const width = numberOf(course.Course_Width ?? 0) || screen.width;
    const height = numberOf(course.Course_Height ?? 0) || screen.height - 100;
    // A course that still runs in the window has to go before the next one begins.
    const isKnown = typeof address === 'string' && isOwn(address);
    const first = isKnown ? address : 'about:blank';
    const opened = (this.opened = window.open(first, 'Course', bareWindow(width, height)));
    if (!opened) return Promise.reject(new CourseWindowError('WINDOW_BLOCKED'));
    return new Promise((resolve, reject) => {
      let shown = new URL(first, location.href).href;
      const look = () => {
        if (opened.closed) this.leave();
        else if (playsFilm(opened)) loaded();
      };
      // Windows of other tabs write the same key: only this one's word ends this course.
      const listen = ({ key, newValue, url }: StorageEvent) => {
        if (key === 'shouldClose' && newValue === 'yes' && url === shown) opened.close();
        look();
      };
      const timer = setInterval(look, 1000);
      addEventListener('storage', listen);
      const leave = (this.leave = () => {
        this.leave = () => undefined;
        this.opened = undefined;
        clearInterval(timer);
        removeEventListener('storage', listen);
        resolve();
      });
      const begin = () => {
        if (isPackage(course)) void this.lastWords.getCommunicationID(course.id);
        if (!isMedia(course)) loaded();
      };
      if (isKnown) {
        begin();
        return;
      }
      const lead = (known: string) => {
        if (this.leave !== leave) return; // the window has another course by now
        begin();
        shown = new URL(known, location.href).href;
        // Packages and our own pages look for this window; another site's could lead it elsewhere.
        if (!isOwn(known)) opened.opener = null;
        opened.location.replace(known);
      };
      Promise.resolve(address)
        .then(lead)
        .catch((error: unknown) => {
          if (this.leave !== leave) return; // nobody waits for it
          opened.close();
          reject(error instanceof Error ? error : new Error(String(error)));
          this.leave();
        });
    });
  }

  private openOnPhone(address: string, course: CourseRecord, loaded: () => void): Promise<void> {
    const score = Number(course.Score);
    const status = this.say(course.courseStatus ?? '');
    const owner = this.learner();
    const { id: userID } = readVisitor(this.appSessionObject);
    clearPlaces(owner);
    tell('lesson_status', status);
    tell('lesson_score', Number.isFinite(score) ? String(score) : '0');
    const stored = isPackage(course) ? this.lastWords.getCommunicationID(course.id) : undefined;
    void stored?.then((attempt) => supersede(owner, course.id, attempt?.communicationid ?? ''));
    return new Promise((resolve, reject) => {
      let timer: ReturnType<typeof setTimeout> | undefined;
      const hear: Parameters<Device['openWindow']>[1] = (event) => {
        if (event === 'loadstart') {
          tell('shouldClose', 'no');
          void this.device.lockOrientation(orientationOf(course));
        }
        if (event === 'loadstop') {
          void whenLoaded(opened).then(loaded);
          if (isPackage(course)) timer ??= setTimeout(() => void follow(), 5000);
        }
        if (event === 'loaderror') {
          reject(new CourseWindowError('Network error ! Please try again.'));
          opened.close();
          this.leave();
        }
        if (event === 'exit') this.leave();
      };
      const opened = this.device.openWindow(address, hear, { target: 'Course', options });
      const progress: Progress = { course, owner, userID };
      const follow = async () => {
        tell('courseLaunchEnvironment', await read(opened, 'courseLaunchEnvironment'));
        while (timer !== undefined) {
          await this.showFile(opened, course);
          if (await this.copyProgress(opened, progress)) {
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
        if (progress.copy?.text) this.lastWords.listen();
        resolve();
      };
    });
  }

  /** Copies what the window has stored. True when the course has ended there. */
  private async copyProgress(opened: DeviceWindow, progress: Progress): Promise<boolean> {
    const { copy, course, owner, userID } = progress;
    const hasEnded = (await read(opened, 'shouldClose')) === 'yes';
    const values = new Map<string, string>();
    for (const key of copied) values.set(key, await read(opened, key));
    const entry = await recordIn(opened, owner, values.get('communicationid') ?? '', copy);
    // Until the course has opened, the window's storage holds the progress of the last one.
    if (!entry || (entry.text && courseOf(entry) !== String(course.id))) return hasEnded;
    values.forEach((value, key) => tell(key, value));
    progress.copy = entry;
    if (copyEntry(entry, copy) && entry.text) {
      this.runs.stepBack(course.id, userID).catch(console.error);
    }
    return hasEnded;
  }

  /** Shows the document that the course asks for. */
  private async showFile(opened: DeviceWindow, { launchURL }: CourseRecord): Promise<void> {
    const file = await read(opened, 'pdfurl');
    if (!file) return;
    await opened.run(`localStorage.setItem('pdfurl', '')`);
    const folder = `${this.appSessionObject.text(enAppSession.domainUrl)}/${escapeHash(launchURL ?? '')}/`;
    openExternal(this.device, URL.parse(file, folder)?.href ?? '');
  }

  private learner(): Learner {
    return {
      domainID: this.appSessionObject.text(enAppSession.domainID),
      userCode: this.appSessionObject.text(enAppSession.UserCode),
    };
  }
}

/** What has been copied out of a phone's course window. */
interface Progress {
  copy?: Waiting;
  readonly course: CourseRecord;
  readonly owner: Learner;
  readonly userID: number;
}

/** The attempt's record as the window has it. Older builds of the window have only the plain key. */
async function recordIn(
  opened: DeviceWindow,
  owner: Learner,
  of: string,
  last: Waiting | undefined,
): Promise<Waiting | undefined> {
  const news = { kind: 'record', owner, of } as const;
  const name = nameOf(news);
  const entry = parse(await read(opened, name)) as Waiting | null;
  const text = entry ? '' : await read(opened, places.record);
  if (!text || !isSame(ownerIn(text, owner), owner)) return entry ?? undefined;
  if (text === last?.text) return last;
  const context = presentContext();
  return { ...news, name, text, context, at: Date.now(), refusals: 0, isReported: false };
}

async function read(opened: DeviceWindow, key: string): Promise<string> {
  // Names of entries hold the user code, which may have an apostrophe.
  const value = await opened.run(`localStorage.getItem(${JSON.stringify(key)})`);
  return typeof value === 'string' ? value : '';
}

function orientationOf({ CourseOrientations }: CourseRecord): 'landscape' | 'portrait' | null {
  if (CourseOrientations === 'Landscape') return 'landscape';
  return CourseOrientations === 'Portrait' ? 'portrait' : null;
}

/** Whether the film in a window of ours can play. */
function playsFilm(opened: Window): boolean {
  try {
    const player = opened.document.querySelector<HTMLMediaElement>(film);
    return player !== null && player.readyState > 0;
  } catch {
    return false; // it has led to another site
  }
}

/**
 * Resolves at once unless our own page plays a film or shows a picture; never if it can't load that.
 * What other sites' pages hold beside a document tells nothing.
 */
async function whenLoaded(opened: DeviceWindow): Promise<void> {
  const isLoading =
    `document.querySelector('#waiting ~ :is(${film})')?.readyState === 0 || ` +
    `document.querySelector('#waiting ~ img')?.naturalWidth === 0`;
  while ((await opened.run(isLoading)) === true) {
    await new Promise((next) => setTimeout(next, 500));
  }
}

/** Whether an address is this site's. The viewer for documents isn't, even at our address. */
function isOwn(address: string): boolean {
  const viewer = new URL(environment.documentViewerUrl, location.href).href;
  const isHere = URL.parse(address, location.href)?.origin === location.origin;
  return isHere && !address.startsWith(viewer);
}
