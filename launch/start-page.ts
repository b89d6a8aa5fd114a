import '#protocol/older-browsers';
import { deviceProfile } from '#protocol/device-profile';
import { endedCookies, ignoresLastClose, wasClosedLong } from '#protocol/course-run/last-close';
import { holdsAdminPage } from '#protocol/page-address';
import { isRealPhone, phoneKey, simulatedPhone } from '#protocol/phone';
import { enAppSession, keysToClear } from '#protocol/session-keys';
import { askAhead } from './ahead';
import * as pageScripts from './page-scripts';

/** Runs before the app: signs out who was away for long, and locks the browser's back button. */

const isInAdminPage = holdsAdminPage([window.parent, window.top]);

/** Stores the time, by which the next page knows how long the client was closed. */
function onmousemoves(): void {
  localStorage.setItem('closeTime', String(new Date()));
}

function back_block(): void {
  dropOldTrails();
  if (isPhone()) forbidZoom();
  else {
    lockBackButton();
    validateLastCloseTime();
  }
  startHeartbeat();
  if (isInAdminPage) {
    document.getElementById('mainloader')?.classList.add('gone');
    document.body.classList.remove('scroll_off');
  }
}

/** Removes what older versions stored for each address, until storage was full. */
function dropOldTrails(): void {
  const trails = Object.keys(localStorage).filter((key) => key.startsWith(`${location.origin}/`));
  if (trails.length > 10) trails.forEach((key) => localStorage.removeItem(key));
}

/** Signs out users who had the client closed for too long. */
function validateLastCloseTime(): void {
  if (isInAdminPage || ignoresLastClose(location.pathname, document.referrer)) return;
  if (wasClosedLong(localStorage.getItem('closeTime'), Date.now())) {
    if (location.hostname !== 'localhost') deleteAllCookies();
    localStorage.setItem('mode', '');
  }
  onmousemoves(); // a page that opens now must not take this one for closed
}

/**
 * Signs out without the app: ends the server's session, and removes stored values and cookies. The
 * language stays, as it does for those who sign out themselves: nothing else knows a user's choice.
 */
function deleteAllCookies(): void {
  if (!localStorage.getItem(String(enAppSession.hasLoggedIn))) return;
  fetch('/logout.aspx').catch(() => undefined);
  const kept = ['LMSver', String(enAppSession.defaultLanguage)];
  for (const key of keysToClear(Object.keys(localStorage), kept)) localStorage.removeItem(key);
  sessionStorage.clear();
  for (const cookie of endedCookies(document.cookie, location.pathname)) document.cookie = cookie;
}

/**
 * Locks the browser's back button: each step back is followed by one forward. The router doesn't
 * hear of them, or it would build the page anew and lose what was filled in.
 */
function lockBackButton(): void {
  // The entry's state is kept, since it may hold something such as a searched word.
  const repeatAddress = () => history.pushState(history.state, '', location.href);
  repeatAddress();
  addEventListener(
    'popstate',
    (event) => {
      event.stopImmediatePropagation();
      history.forward();
    },
    { capture: true },
  );
  // Each sign-in writes the user anew.
  const storedUser = () => localStorage.getItem(String(enAppSession.id));
  let leftBy = storedUser();
  addEventListener('pagehide', () => (leftBy = storedUser()));
  addEventListener('pageshow', ({ persisted }) => {
    if (!persisted) return;
    if (storedUser() === leftBy) {
      // It needs its entry again, or "forward" would lead to the site that was open meanwhile.
      repeatAddress();
      return;
    }
    // The browser shows the page as it was left, also to whoever is here after a sign-out.
    document.body.style.display = 'none'; // the new page may take a while
    location.reload();
  });
}

/** Stores the time each second, from a worker: in hidden pages, browsers slow all other timers. */
function startHeartbeat(): void {
  const beat = () => setInterval(onmousemoves, 1000);
  try {
    const script = new Blob(['setInterval(() => postMessage(0), 1000)']);
    const worker = new Worker(URL.createObjectURL(script));
    worker.onmessage = onmousemoves;
    worker.onerror = beat;
  } catch {
    beat();
  }
  addEventListener('mousemove', onmousemoves);
  addEventListener('pagehide', onmousemoves);
}

function isPhone(): boolean {
  const simulated = simulatedPhone(location.search, localStorage.getItem(phoneKey));
  return isRealPhone(window) || simulated !== null;
}

function forbidZoom(): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]');
  if (viewport) viewport.content += ', maximum-scale=1, user-scalable=no';
}

window.deviceSpec = deviceProfile(navigator, screen);
Object.assign(window, pageScripts, {
  back_block,
  deleteAllCookies,
  onmousemoves,
  validateLastCloseTime,
});
back_block();
if (!isPhone()) askAhead();
