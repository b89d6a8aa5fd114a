import { DestroyRef, inject, Service } from '@angular/core';

/*
 * An element loses the focus when it is removed, hidden or locked, or when its dialog closes. Each
 * place that gets the focus is noted, with the one from which its dialog was opened. When the page
 * has changed and nothing has the focus any more, there are two ways:
 *
 * - `giveBack` returns it at once, for everybody, when a dialog has closed or has freed its button.
 * - `check` leads on from what has gone, only for people who work by keyboard. It waits until
 *   nothing loads any more, since the page may focus something by itself.
 */

const controls =
  ':is(a[href], button, input, select, textarea, summary, [tabindex="0"]):not([aria-disabled=true])';

/** Whether something loads that can be seen; pages above this one may stay in the document. */
function isBusy(): boolean {
  const all = document.querySelectorAll('.m-page--loading-non-block, #content [aria-busy=true]');
  return [...all].some((one) => one.checkVisibility());
}

/**
 * An element that had the focus, with its position in each element around it, from inside to
 * outside. By that its successor is found when it has gone.
 */
interface Place {
  readonly element: HTMLElement;
  readonly around: readonly { readonly parent: Element; readonly at: number }[];
  readonly dialog: HTMLDialogElement | null;
  /** What had the focus before the element's dialog was opened. */
  readonly opener?: Place | undefined;
}

function canHold(element: HTMLElement): boolean {
  return (
    element.checkVisibility({ visibilityProperty: true }) &&
    !element.matches(':disabled') &&
    !element.closest('[inert]')
  );
}

function placeOf(element: HTMLElement, last?: Place): Place {
  const around = [];
  for (let one: Element = element; one.parentElement; one = one.parentElement) {
    const parent = one.parentElement;
    around.push({ parent, at: [...parent.children].indexOf(one) });
  }
  const dialog = element.closest('dialog');
  const opener = dialog === last?.dialog ? last.opener : dialog ? last : undefined;
  return { element, around, dialog, opener };
}

/** The last place outside closed dialogs: what had opened them. */
function openPlace(place: Place): Place {
  let one = place;
  while (one.opener && !(one.dialog?.isConnected && one.dialog.open)) one = one.opener;
  return one;
}

/**
 * The control that gets the focus after a button that is locked once it has acted, such as "Save":
 * the next one beside it, or else on the page.
 */
function besideLocked(element: HTMLElement): HTMLElement | undefined {
  const within = (place: Element | null) =>
    [...(place?.querySelectorAll<HTMLElement>(controls) ?? [])].filter(canHold);
  const isAfter = (one: Element) =>
    Boolean(element.compareDocumentPosition(one) & Node.DOCUMENT_POSITION_FOLLOWING);
  const beside = within(element.parentElement);
  const page = within(element.closest('dialog, main'));
  return beside.find(isAfter) ?? beside.at(-1) ?? page.find(isAfter);
}

/**
 * The control that gets the focus in place of one that has gone: the same one in the row or part
 * that now stands there, else the next one. On another page it is the title.
 */
function successorOf({ around, element }: Place, changed?: Place): HTMLElement | undefined {
  if (element.isConnected && element.matches(':disabled')) {
    const list = element.closest('app-admin-grid');
    // A list's buttons are locked when nothing is ticked: the focus goes to the tick that was
    // changed last.
    const isInList = changed?.around.some(({ parent }) => parent === list);
    const next = changed && isInList ? successorOf(changed) : besideLocked(element);
    if (next) return next;
  }
  const steps: number[] = [];
  for (const { at, parent } of around) {
    const next = parent.children[Math.min(at, parent.children.length - 1)];
    if (parent.isConnected && next) {
      const title = [...parent.querySelectorAll<HTMLElement>('h1')].find(canHold);
      if (title) {
        title.tabIndex = -1;
        return title;
      }
      const twin = steps.reduce<Element | undefined>((one, step) => one?.children[step], next);
      const all = [...parent.querySelectorAll<HTMLElement>(controls)].filter(canHold);
      const isAfter = (one: Element) =>
        next.contains(one) ||
        Boolean(next.compareDocumentPosition(one) & Node.DOCUMENT_POSITION_FOLLOWING);
      const found = all.find((one) => one === twin) ?? all.find(isAfter) ?? all.at(-1);
      if (found) return found;
    }
    steps.unshift(at);
  }
  return undefined;
}

/**
 * Brings the focus back when the element that has it goes. Else people who work by keyboard would
 * begin at the top of the page, and a screen reader would say nothing. The returned function ends
 * that.
 */
function keepFocus(leadsOn: () => boolean): () => void {
  const stop = new AbortController();
  const options = { capture: true, signal: stop.signal };
  /** Where the focus was last. */
  let last: Place | undefined;
  /** The control that was changed last, such as the tick of a row. */
  let changed: Place | undefined;
  /** Whether the user works by keyboard or screen reader. */
  let isByKey = true;
  /** When a mouse or finger was pressed or lifted last. */
  let pressedAt = 0;
  /** Whether the page has taken the focus away; else it is on the browser's own buttons. */
  let isGone = false;
  /** Whether nothing was loading at the last check. */
  let isCalm = false;
  /** Until the next check. */
  let timer: ReturnType<typeof setTimeout> | undefined;

  const check = () => {
    timer = undefined;
    if (!leadsOn()) return;
    const { activeElement: now, body } = document;
    if (now instanceof HTMLElement && now !== body && canHold(now)) {
      isGone = false;
      return;
    }
    if (!last || !isByKey) return;
    const place = openPlace(last);
    isGone ||= place !== last || !canHold(place.element);
    if (!isGone) return; // the focus is on the browser's own buttons
    const wasCalm = isCalm;
    isCalm = !isBusy();
    if (!wasCalm || !isCalm)
      wait(100); // what has loaded shows, and is free again, a turn later
    else (canHold(place.element) ? place.element : successorOf(place, changed))?.focus();
  };
  const wait = (time: number) => {
    timer ??= setTimeout(check, time); // what the page focuses by itself goes first
  };
  /**
   * Gives the focus back at once when a dialog has closed, or has freed its button that was locked
   * while it acted. People with a mouse go on there too.
   */
  const giveBack = (changes: readonly MutationRecord[]) => {
    if (!last || (document.activeElement ?? document.body) !== document.body) return;
    const { element } = last;
    const place = openPlace(last);
    const isFree =
      place.dialog &&
      changes.some(({ target, type }) => type === 'attributes' && target === element);
    if ((place !== last || isFree) && canHold(place.element)) place.element.focus();
  };

  document.addEventListener(
    'focusin',
    ({ target }) => {
      isGone = false;
      isCalm = false;
      if (target instanceof HTMLElement) last = placeOf(target, last);
    },
    options,
  );
  document.addEventListener(
    'change',
    ({ target }) => {
      if (target instanceof HTMLElement) changed = placeOf(target);
    },
    options,
  );
  document.addEventListener('keydown', () => (isByKey = true), options);
  for (const type of ['pointerdown', 'pointerup']) {
    const press = ({ timeStamp }: Event) => {
      isByKey = false;
      pressedAt = timeStamp;
      last &&= openPlace(last); // who presses elsewhere isn't called back from there
    };
    document.addEventListener(type, press, options);
  }
  // A screen reader's click comes without a key or pointer, and counts as one by keyboard. So would
  // the click that a label passes on to its control, right after that of the pointer.
  document.addEventListener(
    'click',
    ({ detail, timeStamp }) => {
      if (!detail && timeStamp - pressedAt > 500) isByKey = true;
    },
    options,
  );
  /**
   * Whether a change of the page has taken the focus from its element: by removing, moving, hiding
   * or locking it. It may be usable again soon.
   */
  const isTakenBy = ({ removedNodes, target, type }: MutationRecord) =>
    type === 'attributes'
      ? target.contains(last?.element ?? null)
      : [...removedNodes].some((one) => last && one.contains(last.element));
  const watch = new MutationObserver((changes) => {
    isGone ||= changes.some(isTakenBy);
    giveBack(changes);
    wait(50);
  });
  watch.observe(document.body, {
    attributeFilter: ['disabled', 'hidden', 'inert'],
    childList: true,
    subtree: true,
  });
  return () => {
    stop.abort();
    watch.disconnect();
    clearTimeout(timer);
  };
}

/** Keeps the focus on all pages, and alone brings it back after a dialog. */
@Service()
export class KeptFocus {
  /**
   * Whether the focus moves on when what had it has gone, such as a deleted row. Pages without a
   * frame lead on by themselves.
   */
  leadsOn = () => false;

  constructor() {
    inject(DestroyRef).onDestroy(keepFocus(() => this.leadsOn()));
  }
}
