import { say, translatePage } from './say';

const phones = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i;

/** Runs the page's work once its document is there, if the app has opened it. */
export function whenLaunched(work: () => void): void {
  translatePage();
  const start = () => {
    if (window.opener || phones.test(navigator.userAgent)) {
      work();
      return;
    }
    alert(say('Course can be launched only from the LMS.'));
    stopWaiting();
  };
  if (document.readyState === 'loading') addEventListener('DOMContentLoaded', start);
  else start();
}

export function stopWaiting(): void {
  document.getElementById('waiting')?.remove();
}

/** For launch data that the app never wrote: nothing is sent, nothing is played. */
export function refuse(): void {
  stopWaiting();
  window.close();
}

/** The query belongs to the window, also when the page stands in a frame. */
export function launchQuery(): string {
  try {
    return window.parent.location.search;
  } catch {
    return location.search;
  }
}
