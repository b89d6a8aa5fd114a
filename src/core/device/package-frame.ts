import { emptySession } from '#protocol/course-run/empty-session';
import type { ScormApi } from '#protocol/course-run/scorm';
import type { PackageFrame } from './device';
import { fileAddress, fileWorker } from './file-worker';

/** Shows a downloaded course package below `host`. */
export async function showPackage(
  host: HTMLElement,
  startFile: string,
  api: ScormApi,
): Promise<PackageFrame> {
  const fileEnd = startFile.search(/[?#]|$/);
  const address = fileAddress(startFile.slice(0, fileEnd)) + startFile.slice(fileEnd);
  await fileWorker();
  // Where packages in a frame look for it.
  const parent = window as { API?: ScormApi };
  parent.API = api;
  const bringBack = emptySession();
  const frame = document.createElement('iframe');
  frame.id = 'offlinecourseHolder';
  frame.title = document.title;
  frame.src = address;
  host.append(frame);
  return {
    async end() {
      // Packages set their last values while they are left, some only if it isn't by removal.
      if (frame.contentWindow) {
        const isLeft = new Promise((resolve) => (frame.onload = resolve));
        frame.contentWindow.location.replace('about:blank');
        await Promise.race([isLeft, new Promise((resolve) => setTimeout(resolve, 2000))]);
      }
      frame.remove();
      bringBack();
      if (parent.API === api) delete parent.API;
    },
  };
}
