import { DestroyRef, ElementRef, inject, Service, untracked } from '@angular/core';
import type { FieldTree } from '@angular/forms/signals';
import {
  type CanDeactivateFn,
  type Event,
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
  type RouterStateSnapshot,
  type Routes,
} from '@angular/router';
import { ConfirmDialogService } from './confirm-dialog.service';

/**
 * The key of the text that is asked before somebody goes; "" lets him go. A page may first wait.
 * Where he goes is known when he turns to another page.
 */
type Reason = (next?: RouterStateSnapshot) => string | Promise<string>;

/** What people lose, or what goes on without them, when they leave a page. */
@Service()
export class Leaving {
  private readonly dialog = inject(ConfirmDialogService);
  private readonly reasons = new Set<Reason>();
  /** Forms on their way, each with what makes it unsaved again. */
  private readonly sending = new Map<Entered, () => void>();
  private asking?: Promise<boolean>;
  /** He has agreed to leave, and is on his way. */
  private isLeaving = false;
  private isOver = false;

  constructor() {
    inject(Router).events.subscribe((step) => {
      if (endsTurn(step)) this.isLeaving = false;
    });
  }

  /** Asks before the page is left. Ends with the returned function. */
  askWith(reason: Reason): () => void {
    const ask: Reason = (next) => (this.isOver ? '' : reason(next));
    this.reasons.add(ask);
    return () => void this.reasons.delete(ask);
  }

  /** What is asked only because of what opens from now on. */
  fromNow(): () => readonly Reason[] {
    const before = new Set(this.reasons);
    return () => [...this.reasons].filter((reason) => !before.has(reason));
  }

  /** What would be asked now. */
  async reason(
    asked: Iterable<Reason> = this.reasons,
    next?: RouterStateSnapshot,
  ): Promise<string | undefined> {
    const reasons = await Promise.all([...asked].map(async (one) => one(next)));
    return reasons.find(Boolean);
  }

  /** Pages that lie in one another ask once. */
  async mayLeave(asked?: Iterable<Reason>): Promise<boolean> {
    const reason = await this.reason(asked);
    return !reason || this.ask(reason);
  }

  private ask(reason: string): Promise<boolean> {
    this.asking ??= this.dialog
      .confirm(reason, { button: 'LEAVE' })
      .finally(() => (this.asking = undefined));
    return this.asking;
  }

  /** Asks once for a turn, however often that is redirected on its way. */
  async mayTurn(next: RouterStateSnapshot): Promise<boolean> {
    const reason = !this.isLeaving && (await this.reason(this.reasons, next));
    return !reason || (this.isLeaving = await this.ask(reason));
  }

  /** The session ends, and the page with it. */
  end(): void {
    this.isOver = true;
  }

  /** Asks before the window closes or reloads, in the browser's own words. */
  warnWhile(hasUnsaved: () => boolean): () => void {
    const stop = new AbortController();
    const warn = (event: BeforeUnloadEvent) => {
      if (!this.isOver && hasUnsaved()) event.preventDefault();
    };
    addEventListener('beforeunload', warn, { signal: stop.signal });
    return () => stop.abort();
  }

  /** What is said to have succeeded while a form is sent is that form. */
  succeed(): void {
    for (const form of this.sending.keys()) form.forget();
  }

  /** What fails after that is a later step of the same save: the server doesn't have all of it. */
  fail(): void {
    for (const takeBack of this.sending.values()) takeBack();
  }

  /** What the forms on their way hold, now and later; "" without any. */
  held(): () => string {
    const forms = [...this.sending.keys()];
    return () => String(forms.map((form) => form.written()));
  }

  async send<Result>(form: Entered, send: () => Promise<Result>): Promise<Result> {
    if (this.sending.has(form)) return send(); // pressed twice: the first press knows how it ends
    this.sending.set(form, form.remember());
    try {
      return await send();
    } finally {
      this.sending.delete(form);
    }
  }
}

/** Whether nobody is on his way any more; a redirect goes on. */
export function endsTurn(step: Event): boolean {
  if (step instanceof NavigationCancel) return step.code !== NavigationCancellationCode.Redirect;
  return step instanceof NavigationEnd || step instanceof NavigationError;
}

/**
 * Asks before what somebody has entered gets lost, whether he leaves the page, reloads it or closes
 * the window. The returned function asks when only this goes, and the page stays.
 */
export function askBeforeLoss(
  hasUnsaved: (next?: RouterStateSnapshot) => boolean,
): () => Promise<boolean> {
  const leaving = inject(Leaving);
  const reason: Reason = (next) => (hasUnsaved(next) ? 'LEAVE_UNSAVED' : '');
  const releases = [leaving.askWith(reason), leaving.warnWhile(hasUnsaved)];
  inject(DestroyRef).onDestroy(() => releases.forEach((release) => release()));
  return () => leaving.mayLeave([reason]);
}

/**
 * What stands in a form's fields but can't be taken yet: an unreadable day, a refused file or one that
 * is still on its way. The form's value doesn't have it.
 */
export function untaken(form: FieldTree<unknown>): readonly unknown[] {
  const faults = form().errorSummary();
  return faults.flatMap(({ formField, message }) => (formField ? [message] : []));
}

const isEmptySet = (value: unknown) => value instanceof Set && !value.size;

/** How somebody begins to change something. */
const beginnings = ['pointerdown', 'keydown', 'click', 'input', 'change', 'drop'];

/**
 * What somebody has entered in this component, from when he began until it is accepted; it asks
 * before that gets lost. What comes by itself before he begins, such as a stored record, isn't his.
 * While `values` gives nothing, there is nothing to lose.
 */
export class Entered {
  private readonly leaving = inject(Leaving);
  private readonly ask = askBeforeLoss((next) => !this.stays?.(next) && this.isUnsaved());
  /** What was there when he began. */
  private start: string | undefined;
  /** How often it was accepted or given up: what is entered after that is something else. */
  private round = 0;

  /** `stays` tells whether the form is still there behind the next page. */
  constructor(
    private readonly values: () => unknown,
    private readonly stays?: (next?: RouterStateSnapshot) => boolean,
  ) {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const begin = () => {
      const values = this.read();
      this.start = values && (this.start ?? values);
    };
    // Before the controls hear of it.
    for (const event of beginnings) nativeElement.addEventListener(event, begin, true);
  }

  isUnsaved(): boolean {
    const values = this.start && this.read();
    return Boolean(values) && values !== this.start;
  }

  /** What is there now was accepted or given up. */
  forget(): void {
    this.start = undefined;
    this.round++;
  }

  /** The returned function brings back what was forgotten since. */
  remember(): () => void {
    const { start } = this;
    return () => {
      this.start = start;
    };
  }

  async mayLeave(): Promise<boolean> {
    const mayLeave = await this.ask();
    if (mayLeave) this.forget();
    return mayLeave;
  }

  /** Sends it; what the server accepts meanwhile isn't unsaved any more. */
  send<Result>(send: () => Promise<Result>): Promise<Result> {
    return this.leaving.send(this, send);
  }

  /** What stands here, with whatever files: another one doesn't make it something else. */
  written(): readonly unknown[] {
    return [this.round, this.read(false)];
  }

  private read(tellsFiles = true): string | undefined {
    const values = untracked(this.values);
    if (!values) return undefined;
    return JSON.stringify(values, (_, value: unknown) => {
      if (value instanceof File)
        return tellsFiles ? [value.name, value.size, value.lastModified] : '';
      // Who takes a tick away and sets it again has changed nothing.
      if (value instanceof Set) return [...(value as Set<unknown>)].sort();
      if (value instanceof Map) return [...value].filter(([, one]) => !isEmptySet(one)).sort();
      return value;
    });
  }
}

/** The sign-out doesn't wait: who asks for it was asked before, others have no session any more. */
const mayLeave: CanDeactivateFn<unknown> = (_, __, ___, next) =>
  /^\/logout\b/.test(next.url) || inject(Leaving).mayTurn(next);

/** The pages, each of which may ask before it is left. */
export function askBeforeLeaving(table: Routes): Routes {
  return table.map((route) => {
    const children = route.children && { children: askBeforeLeaving(route.children) };
    const isPage = Boolean(route.loadComponent ?? route.component) && route.path !== '';
    const canDeactivate = [...(route.canDeactivate ?? []), mayLeave];
    return { ...route, ...children, ...(isPage && { canDeactivate }) };
  });
}
