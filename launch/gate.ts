import { say, translatePage } from './say';

const phones = /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini/i;

/**
 * Whether a window shows our site. Others could open or frame this page, and pass off theirs as
 * ours.
 */
function isOurs(other: Window): boolean {
  try {
    return other.origin === location.origin;
  } catch {
    return false;
  }
}

/** Whether the app has opened this page. On phones the page doesn't know its opener. */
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

const sign = () => document.getElementById('waiting');

/** Shows the loading sign, and beside it what the learner waits for. */
export function sayWaiting(text: string): void {
  const words = sign()?.lastChild;
  if (words) words.textContent = text;
  sign()?.removeAttribute('hidden');
}

export function stopWaiting(): void {
  sign()?.setAttribute('hidden', '');
}

/** Closes a page whose launch data doesn't come from the app: nothing is played or sent. */
export function refuse(): void {
  stopWaiting();
  window.close();
}

/** The query of the window, which holds the launch data also when this page stands in a frame. */
export function launchQuery(): string {
  try {
    return window.parent.location.search;
  } catch {
    return location.search;
  }
}
