/*
 * Shows a course in an iframe of another origin and connects it with the course's SCORM API by
 * messages. The player says that it is ready and receives the start address with a copy of the
 * values; its later messages become calls of the LMS functions. `end` tells the player to stop,
 * and removes the frame once it has answered or three seconds have passed.
 */
import type { ScormApi } from '#protocol/course-run/scorm';
import type { PackageFrame } from './device';
import { filePath } from './file-path';
import { isIos } from './phone-plugins';

/** Values that courses ask for even if their attempt holds none. */
const asked = [
  'cmi.comments',
  'cmi.comments_from_lms',
  'cmi.core.credit',
  'cmi.core.entry',
  'cmi.core.lesson_location',
  'cmi.core.lesson_mode',
  'cmi.core.lesson_status',
  'cmi.core.score.max',
  'cmi.core.score.min',
  'cmi.core.score.raw',
  'cmi.core.student_id',
  'cmi.core.student_name',
  'cmi.core.total_time',
  'cmi.launch_data',
  'cmi.student_data.mastery_score',
  'cmi.suspend_data',
];

interface FromPlayer {
  readonly ready?: boolean;
  readonly begun?: boolean;
  readonly set?: readonly [element: string, value: string];
  readonly committed?: boolean;
  readonly finished?: boolean;
  readonly gone?: boolean;
}

/**
 * Shows a downloaded package. At the app's own origin it could use every plug-in, so it runs at
 * another: a small page there holds what courses look for, and tells of it by messages.
 */
export function showPackage(host: HTMLElement, startFile: string, api: ScormApi): PackageFrame {
  const origin = isIos() ? 'packages://localhost' : 'https://packages.localhost';
  // For "index.html?x=1" this is 10. With neither sign, `$` matches at the end, so the whole text
  // is the path and nothing is left to append.
  const fileEnd = startFile.search(/[?#]|$/);
  const [, , ...names] = filePath(startFile.slice(0, fileEnd)); // below the packages' folder
  const start = `/${names.map(encodeURIComponent).join('/')}${startFile.slice(fileEnd)}`;

  const frame = document.createElement('iframe');
  frame.id = 'offlinecourseHolder';
  frame.title = document.title;
  frame.allow = 'autoplay; fullscreen';
  frame.src = `${origin}/player.html`;
  const say = (message: object) => frame.contentWindow?.postMessage(message, origin);
  const isGone = Promise.withResolvers<unknown>();

  const hear = (event: MessageEvent<FromPlayer>) => {
    // Other frames and windows can post to this page too, so only messages from this very frame at
    // its expected origin count.
    if (event.origin !== origin || event.source !== frame.contentWindow) return;
    const { begun, committed, finished, gone, ready, set } = event.data;
    if (ready) {
      const elements = new Set([...asked, ...Object.keys(api.values)]);
      const values = Object.fromEntries([...elements].map((one) => [one, api.LMSGetValue(one)]));
      say({ start, title: frame.title, values });
    }
    // One message may carry several of these; the order keeps a value ahead of the commit and the
    // finish that cover it.
    if (begun) api.LMSInitialize('');
    if (set) api.LMSSetValue(...set);
    if (committed) api.LMSCommit('');
    if (finished) api.LMSFinish('');
    if (gone) isGone.resolve(gone);
  };
  addEventListener('message', hear);
  host.append(frame);
  return {
    async end() {
      say({ end: true });
      const isLate = new Promise((resolve) => setTimeout(resolve, 3000));
      await Promise.race([isGone.promise, isLate]);
      // The listener stays until here because the player's last values may arrive after it was
      // told to end.
      removeEventListener('message', hear);
      frame.remove();
    },
  };
}
