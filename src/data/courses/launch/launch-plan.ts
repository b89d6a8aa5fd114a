import { escapeHash } from '#core/file-address';
import { withScheme } from '#core/open-external';
import { environment } from '#protocol/environment';
import type { CourseRecord, DeviceCourseRecord } from '#protocol/courses/paths';
import { isOn } from '#protocol/is-on';
import type { Edition } from '../../edition';
import { readStatus } from '../status';

type Place =
  | 'outside' // somewhere else, in a tab of its own
  | 'document' // in this page, in the viewer for documents
  | 'page' // in a window, on the launch page that plays it
  | 'window' // in a window, as it is
  | 'frame' // in this page
  | 'nowhere'; // the record has no address that may be opened

type PlaceOnPhone =
  | 'run on phone' // a downloaded package, in this page
  | 'player on phone' // a downloaded film or talk, in this page
  | 'file on phone'; // a downloaded file, in another app

interface PlanFor<Opens> {
  readonly opens: Opens;
  /** What is played: "" where the launch page isn't needed either; a path of the phone's. */
  readonly address: string;
  /** The status to report a second after the launch, since the course reports none by then. */
  readonly reports?: 'done' | 'begun';
}

/** Where a course opens, and what the app itself has to report of it. */
export type LaunchPlan = PlanFor<Place>;
export type PhonePlan = PlanFor<PlaceOnPhone>;

export interface Surroundings {
  readonly isPhone: boolean;
  readonly edition: Edition;
  /**
   * Where packages are played from, with a "/" at its end. In browsers that is this page's own site,
   * since they can't report to another one. The tenant's may differ by a "www.", or be that of the
   * organisation that was chosen at the sign-in.
   */
  readonly site: string;
  /** The tenant's protocol with "://". */
  readonly protocol: string;
  /** A step of a path never runs in the path's page, and is done once it has opened. */
  readonly isStep?: boolean;
}

export function isPackage({ type = '' }: CourseRecord): boolean {
  return ['SCORM Course', 'Microlearning Course'].includes(type);
}

export function isMedia({ type = '' }: CourseRecord): boolean {
  return ['Audio Course', 'Video Course'].includes(type);
}

/** What can be downloaded; a film at a video service, or another site, can't. */
export function isDownloadable(course: CourseRecord): boolean {
  const isFile = isMedia(course) || course.type === 'Single File Course';
  return Boolean(course.downloadURL) && (isFile || isPackage(course));
}

export function launchPlan(
  course: DeviceCourseRecord,
  around: Surroundings,
): LaunchPlan | PhonePlan {
  const path = around.isPhone && course.IsDownloaded === '1' && course.newUpdatedPath;
  if (path && isDownloadable(course)) return planOnPhone(course, path);
  const reports = reportOf(course, around.isPhone || Boolean(around.isStep));
  const address = contentAddress(course, around);
  if (!/^https?:\/\//i.test(address)) return { opens: 'nowhere', address: '' };
  if (course.type === 'Direct Linked Course') return { opens: 'outside', address, reports };
  if (/\.(doc|xls|ppt)\w*$/i.test(fileName(address))) {
    const viewer = absolute(environment.documentViewerUrl) + encodeURIComponent(address);
    return { opens: 'window', address: viewer, reports };
  }
  if (/\.pdf$/i.test(fileName(address))) return { opens: 'document', address, reports };
  const isElsewhere = around.isPhone || around.isStep || around.edition !== 'business';
  const usesPage = isElsewhere || environment.isDevelopmentHost;
  const hasOwnWindow = isOn(course.isLaunchInNewWindow);
  // A package in a window must outlive this page, so it can't have its run-time here.
  const isApart = isPackage(course) && hasOwnWindow;
  if (usesPage || isMedia(course) || isApart) {
    // The launch page refuses what isn't the player's, such as a list of films.
    const player = absolute(environment.videoPlayerUrl);
    const isForeign = course.type === 'You Tube Course' && !address.startsWith(player);
    return { opens: isForeign ? 'window' : 'page', address, reports };
  }
  return { opens: hasOwnWindow ? 'window' : 'frame', address, reports };
}

function planOnPhone(course: CourseRecord, path: string): PhonePlan {
  if (isPackage(course)) {
    return { opens: 'run on phone', address: `${path}/${course.courseStartFile ?? ''}` };
  }
  const opens = isMedia(course) ? 'player on phone' : 'file on phone';
  return { opens, address: path, reports: 'done' };
}

export function isOnPhone(plan: LaunchPlan | PhonePlan): plan is PhonePlan {
  return plan.opens.endsWith('on phone');
}

/** Packages report by themselves, and so does the page that plays audio and video in browsers. */
function reportOf(course: CourseRecord, isDoneAtOnce: boolean): LaunchPlan['reports'] {
  if (isPackage(course)) return undefined;
  if (!isMedia(course) || isDoneAtOnce) return 'done';
  const { progress } = readStatus(course.courseStatus);
  return progress === 'done' ? undefined : 'begun'; // nothing lowers a status
}

/** The file that a course opens; undefined for all that is no single file. */
export function singleFile(course: CourseRecord, around: Surroundings): string | undefined {
  return course.type === 'Single File Course' ? contentAddress(course, around) : undefined;
}

function contentAddress(course: CourseRecord, { protocol, site }: Surroundings): string {
  const { courseStartFile, downloadURL, launchURL, type } = course;
  if (isPackage(course)) {
    return launchURL && courseStartFile ? `${site}${escapeHash(launchURL)}/${courseStartFile}` : '';
  }
  if (type === 'Direct Linked Course') return withScheme(launchURL ?? '');
  if (!downloadURL) return '';
  const address = downloadURL.startsWith('http') ? downloadURL : protocol + downloadURL;
  return type === 'You Tube Course' ? filmAddress(address) : escapeHash(address);
}

/** Where a film of the video service plays, also if its address is the short one for sharing. */
function filmAddress(address: string): string {
  const player = absolute(environment.videoPlayerUrl);
  const { pathname, searchParams } = URL.parse(address) ?? {};
  // The player's own address stays, for it may tell of more than a film.
  const shared = address.startsWith(player) ? '' : (pathname ?? '');
  const film = searchParams?.get('v') ?? /^\/(?:\w+\/)?([\w-]{11})$/.exec(shared)?.[1];
  return film ? player + film : address;
}

function fileName(address: string): string {
  return new URL(address).pathname.split('/').at(-1) ?? '';
}

function absolute(address: string): string {
  return new URL(address, location.origin).href;
}
