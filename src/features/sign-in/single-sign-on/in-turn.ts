import { inject } from '@angular/core';
import { AppSessionObject } from '#core/app-session-object';
import { md5Hex } from '#protocol/signing/encryption';

/** Key of local storage: by which link somebody has just come in, as "<time>/<digest>". */
const justCame = 'cameByLink';
/** Milliseconds in which a link that opens once more was probably clicked twice. */
const doubleClick = 10_000;
/** Milliseconds until a sign-on no longer waits for that of another tab. */
const patience = 30_000;
/** Milliseconds that browsers may take to tell other tabs what was stored. */
const delay = 500;

export interface Turn {
  /** Whether the same link has just signed its user in, in another tab. */
  readonly isIn: boolean;
  /** Lets the next tab begin at once, for links that sign nobody in. */
  readonly end: () => void;
}

/**
 * Lets tabs sign in by links one after the other, since each begins by emptying the storage that
 * they share. A double click opens a link in two tabs. Most links sign in only once, so the second
 * tab has to go on with the session that the first one has brought.
 */
export function injectTurns(): (signOn: (turn: Turn) => Promise<void>) => Promise<void> {
  const session = inject(AppSessionObject);
  const link = md5Hex(location.pathname + location.search);
  const isIn = () => {
    const [time, last] = (localStorage.getItem(justCame) ?? '').split('/');
    return last === link && Date.now() - Number(time) < doubleClick && session.isSignedIn();
  };
  return async (signOn) => {
    const end = await begin();
    try {
      await signOn({ isIn: isIn(), end });
      if (session.isSignedIn()) localStorage.setItem(justCame, `${Date.now()}/${link}`);
    } finally {
      setTimeout(end, delay);
    }
  };
}

/** Waits for this tab's turn, and returns what ends it. */
function begin(): Promise<() => void> {
  return new Promise((begun) => {
    const goOn = () => begun(() => undefined);
    const hold = () => new Promise<void>((end) => begun(end));
    if (!('locks' in navigator)) goOn();
    else {
      const signal = AbortSignal.timeout(patience);
      navigator.locks.request('signOn', { signal }, hold).catch(goOn);
    }
  });
}
