import { say, translatePage } from './say';

const phones = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i;

/** Other sites may open this page or frame it; what it would show then passes for the company's. */
function isOurs(other: Window): boolean {
  try {
    return other.origin === location.origin;
  } catch {
    return false;
  }
}

/** A phone's app opens the page in a window that knows no opener. */
function isLaunched(): boolean {
  const opener = window.opener as Window | null;
  return isOurs(window.parent) && (opener ? isOurs(opener) : phones.test(navigator.userAgent));
}

/** Runs the page's work once its document is there, if the app has opened it. */
export function whenLaunched(work: () => void): void {
  translatePage();
  const start = () => {
    if (isLaunched()) {
      work();
      return;
    }
    alert(say('Course can be launched only from the LMS.'));
    stopWaiting();
  };
  if (document.readyState === 'loading') addEventListener('DOMContentLoaded', start);
  else start();
}

/** What one waits for, beside the sign that says so. */
export function sayWaiting(text: string): void {
  const words = document.getElementById('waiting')?.lastChild;
  if (words) words.textContent = text;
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
