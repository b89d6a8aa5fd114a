const controls =
  ':is(a[href], button, input, select, textarea, summary, [tabindex="0"]):not([aria-disabled=true])';

/** Whether something loads that can be seen; pages above this one may stay in the document. */
function isBusy(): boolean {
  const all = document.querySelectorAll('.m-page--loading-non-block, #content [aria-busy=true]');
  return [...all].some((one) => one.checkVisibility());
}

/** Where somebody was: the element, and its place in each one around it, from inside to outside. */
interface Place {
  readonly element: HTMLElement;
  readonly around: readonly { readonly parent: Element; readonly at: number }[];
  readonly dialog: HTMLDialogElement | null;
  /** From where the dialog was opened. */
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

/** Whatever is locked has done its work, as "Save" has: on to what stands beside it, or follows. */
function besideLocked(element: HTMLElement): HTMLElement | undefined {
  const within = (place: Element | null) =>
    [...(place?.querySelectorAll<HTMLElement>(controls) ?? [])].filter(canHold);
  const isAfter = (one: Element) =>
    Boolean(element.compareDocumentPosition(one) & Node.DOCUMENT_POSITION_FOLLOWING);
  const beside = within(element.parentElement);
  const page = within(element.closest('dialog, main'));
  return beside.find(isAfter) ?? beside.at(-1) ?? page.find(isAfter);
}

/** The same control in what stands there now, or else the next one; the title of another page. */
function successorOf({ around, element }: Place, changed?: Place): HTMLElement | undefined {
  if (element.isConnected && element.matches(':disabled')) {
    const list = element.closest('app-admin-grid');
    // What acts on a list's rows is locked without ticks: on with the rows, where he ticked last.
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
 * Whoever works by keyboard stays where he was when that goes, as a deleted row does: else he would
 * begin at the top of the page, and a screen reader would say nothing. Gives what ends it.
 */
export function keepFocus(isTurning: () => boolean): () => void {
  const stop = new AbortController();
  const options = { capture: true, signal: stop.signal };
  let last: Place | undefined;
  let changed: Place | undefined;
  let isByKey = true;
  let pressedAt = 0;
  let isGone = false;
  let isCalm = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const check = () => {
    timer = undefined;
    const { activeElement: now, body } = document;
    if (now instanceof HTMLElement && now !== body && canHold(now)) {
      isGone = false;
      return;
    }
    let place = last;
    if (!place || !isByKey || isTurning()) return;
    while (place.opener && !(place.dialog?.isConnected && place.dialog.open)) place = place.opener;
    isGone ||= place !== last || !canHold(place.element);
    if (!isGone) return; // he has left the page for the browser's own buttons
    const wasCalm = isCalm;
    isCalm = !isBusy();
    if (!wasCalm || !isCalm)
      wait(100); // what has loaded shows, and is free again, a turn later
    else (canHold(place.element) ? place.element : successorOf(place, changed))?.focus();
  };
  const wait = (time: number) => {
    timer ??= setTimeout(check, time); // what the page focuses by itself goes first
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
    };
    document.addEventListener(type, press, options);
  }
  // Screen readers press without a key that the page hears of; labels pass presses on.
  document.addEventListener(
    'click',
    ({ detail, timeStamp }) => {
      if (!detail && timeStamp - pressedAt > 500) isByKey = true;
    },
    options,
  );
  /** A control that is locked or moved loses the focus, though it is there again. */
  const isTakenBy = ({ removedNodes, target, type }: MutationRecord) =>
    type === 'attributes'
      ? target.contains(last?.element ?? null)
      : [...removedNodes].some((one) => last && one.contains(last.element));
  const watch = new MutationObserver((changes) => {
    isGone ||= changes.some(isTakenBy);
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
