import type { ScormApi } from '#protocol/scorm';
import type { PackageFrame } from './device';
import { fileAddress, fileWorker } from './file-worker';

declare global {
  interface Window {
    /** Where a course package in a frame looks for it. */
    API?: ScormApi;
  }
}

/** Shows a downloaded course package below `host`. */
export async function showPackage(
  host: HTMLElement,
  startFile: string,
  api: ScormApi,
): Promise<PackageFrame> {
  const fileEnd = startFile.search(/[?#]|$/);
  const address = fileAddress(startFile.slice(0, fileEnd)) + startFile.slice(fileEnd);
  await fileWorker();
  window.API = api;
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
      delete window.API;
    },
  };
}
