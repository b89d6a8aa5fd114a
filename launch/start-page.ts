import '#protocol/older-browsers';
import { deviceProfile } from '#protocol/device-profile';
import { endedCookies, ignoresLastClose, wasClosedLong } from '#protocol/course-run/last-close';
import { holdsAdminPage } from '#protocol/page-address';
import { isRealPhone, phoneKey, simulatedPhone } from '#protocol/phone';
import { enAppSession, keysToClear } from '#protocol/session-keys';
import { askAhead } from './ahead';
import * as pageScripts from './page-scripts';

/** Runs before the app: keeps and ends sessions, and keeps people on their page. */

const isInAdminPage = holdsAdminPage([window.parent, window.top]);

/** Tells the next page when this one was last alive. */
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

/** Older versions kept one for each address, until there was no room for anything else. */
function dropOldTrails(): void {
  const trails = Object.keys(localStorage).filter((key) => key.startsWith(`${location.origin}/`));
  if (trails.length > 10) trails.forEach((key) => localStorage.removeItem(key));
}

/** Whoever was away for long signs in anew. */
function validateLastCloseTime(): void {
  if (isInAdminPage || ignoresLastClose(location.pathname, document.referrer)) return;
  if (wasClosedLong(localStorage.getItem('closeTime'), Date.now())) {
    if (location.hostname !== 'localhost') deleteAllCookies();
    localStorage.setItem('mode', '');
  }
  onmousemoves(); // a page that opens now must not take this one for closed
}

/** Signs out at the level of the page: server session, stored values, cookies. */
function deleteAllCookies(): void {
  if (!localStorage.getItem(String(enAppSession.hasLoggedIn))) return;
  fetch('/logout.aspx').catch(() => undefined);
  for (const key of keysToClear(Object.keys(localStorage), ['LMSver'])) {
    localStorage.removeItem(key);
  }
  sessionStorage.clear();
  for (const cookie of endedCookies(document.cookie, location.pathname)) document.cookie = cookie;
}

/**
 * Every step back is answered by one forward. The router never hears of them: it would build the
 * page anew, and what was filled in would be lost.
 */
function lockBackButton(): void {
  // With what the entry holds, such as the word that was searched.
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
  // A page that the browser kept while another site was open must not go forward to that site.
  addEventListener('pageshow', ({ persisted }) => persisted && repeatAddress());
}

/** Browsers slow the timers of hidden pages to one beat a minute, but not those of workers. */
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
