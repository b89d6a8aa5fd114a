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
  // Packages look for the `API` in the page around their frame.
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
      // Packages set their last values when their page is left. Some don't when the frame is
      // removed, so it opens an empty page first.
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
