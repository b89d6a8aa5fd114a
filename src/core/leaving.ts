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

/*
 * Nobody loses what he has entered without being asked. Each form has an `Entered`, which knows
 * whether its values are still those that it began with; other pages give reasons of their own by
 * `askBeforeLoss`. `Leaving` holds the reasons of all that is open, and asks before another page
 * opens, before a form closes within its page, and before the window closes. While a form is being
 * sent, the messages that show decide about its input: after a success it counts as saved, after a
 * failure as unsaved.
 */

/**
 * Why a page asks before the user leaves it: the key of the question, or "" to let him go. `next`
 * is the page he goes to, unless he only closes something.
 */
type Reason = (next?: RouterStateSnapshot) => string | Promise<string>;

/** Asks users before they leave a page with unsaved input, or with an upload under way. */
@Service()
export class Leaving {
  private readonly dialog = inject(ConfirmDialogService);
  private readonly reasons = new Set<Reason>();
  /** The forms that are being sent, each with a function that marks its input as unsaved again. */
  private readonly sending = new Map<Entered, () => void>();
  private asking?: Promise<boolean>;
  /** What was asked, and how to learn whether it still has to be: several guards ask at once. */
  private open?: {
    readonly question: string;
    readonly reasons: (() => Promise<string | undefined>)[];
  };
  /** The user has agreed to leave, and the next page isn't there yet: redirects don't ask again. */
  private isLeaving = false;
  private isOver = false;

  constructor() {
    inject(Router).events.subscribe((step) => {
      if (endsTurn(step)) this.isLeaving = false;
    });
    inject(DestroyRef).onDestroy(() => this.end());
  }

  /** Adds a reason to ask before the page is left. The returned function removes it. */
  askWith(reason: Reason): () => void {
    const ask: Reason = (next) => (this.isOver ? '' : reason(next));
    this.reasons.add(ask);
    return () => void this.reasons.delete(ask);
  }

  /**
   * Called before a form opens within a page. The returned function gives the reasons added since:
   * those of the form, which may close while the page stays.
   */
  fromNow(): () => readonly Reason[] {
    const before = new Set(this.reasons);
    return () => [...this.reasons].filter((reason) => !before.has(reason));
  }

  /** The question that the user would get if he left now; nothing if he may go. */
  async reason(
    asked: Iterable<Reason> = this.reasons,
    next?: RouterStateSnapshot,
  ): Promise<string | undefined> {
    const reasons = await Promise.all([...asked].map(async (one) => one(next)));
    return reasons.find(Boolean);
  }

  /** Asks the user if there is a reason to, and tells whether he may leave. */
  async mayLeave(asked?: Iterable<Reason>): Promise<boolean> {
    const reason = () => this.reason(asked);
    const question = await reason();
    return !question || this.ask(question, reason);
  }

  private ask(question: string, reason: () => Promise<string | undefined>): Promise<boolean> {
    if (this.asking) this.open?.reasons.push(reason);
    else {
      this.open = { question, reasons: [reason] };
      this.asking = this.dialog
        .confirm(question, { button: 'LEAVE' })
        .finally(() => (this.asking = undefined));
    }
    return this.asking;
  }

  /** Lets the user go who was asked before a save came through, and would lose nothing any more. */
  private async settle(): Promise<void> {
    const { asking, open } = this;
    if (!asking || !open) return;
    const reasons = await Promise.all(open.reasons.map((one) => one()));
    if (reasons.some(Boolean) || asking !== this.asking) return;
    const isIt = ({ message }: { readonly message: string }) => message === open.question;
    this.dialog.questions().find(isIt)?.answer(true);
  }

  /** For the router: asks before another page opens, and only once if that page redirects. */
  async mayTurn(next: RouterStateSnapshot): Promise<boolean> {
    const reason = () => this.reason(this.reasons, next);
    const question = !this.isLeaving && (await reason());
    return !question || (this.isLeaving = await this.ask(question, reason));
  }

  /** The user is being signed out, or the client ends: from now on nothing asks him to stay. */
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

  /** Called with each message of success: the forms that are being sent count as saved. */
  succeed(): void {
    for (const form of this.sending.keys()) form.forget();
    void this.settle();
  }

  /**
   * Called with each message of failure: the forms that are being sent count as unsaved again, also
   * after a success, since a later step of the save has failed.
   */
  fail(): void {
    for (const takeBack of this.sending.values()) takeBack();
  }

  /** Whether a form is being sent, which isn't saved before its files have arrived. */
  isSending(): boolean {
    return this.sending.size > 0;
  }

  /**
   * The returned function tells what the forms that are being sent now hold whenever it is called;
   * "" without forms. It shows whether the user sends the same a second time.
   */
  held(): () => string {
    const forms = [...this.sending.keys()];
    return () => String(forms.map((form) => form.written()));
  }

  async send<Result>(form: Entered, send: () => Promise<Result>): Promise<Result> {
    // "Save" was pressed twice: the first press does the bookkeeping.
    if (this.sending.has(form)) return send();
    this.sending.set(form, form.remember());
    try {
      return await send();
    } finally {
      this.sending.delete(form);
      void this.settle();
    }
  }
}

/** Whether a navigation ends with this event. A redirect doesn't end it. */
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
 * Faults of what the user has entered but the form's value doesn't hold: an unreadable day, a
 * refused file, or one that is still being uploaded. Forms count them as unsaved input.
 */
export function untaken(form: FieldTree<unknown>): readonly unknown[] {
  const faults = form().errorSummary();
  return faults.flatMap(({ formField, message }) => (formField ? [message] : []));
}

const isEmptySet = (value: unknown) => value instanceof Set && !value.size;

/** The events by which a user begins to change a form. */
const beginnings = ['pointerdown', 'keydown', 'click', 'input', 'change', 'drop'];

/**
 * The unsaved input of the component that creates it; asks before that gets lost. Values that
 * arrive before the user's first key or click, such as a stored record, don't count as his. While
 * `values` gives nothing, there is nothing to lose.
 */
export class Entered {
  private readonly leaving = inject(Leaving);
  private readonly ask = askBeforeLoss((next) => !this.stays?.(next) && this.isUnsaved());
  /** The values, as JSON, when the user began; undefined before that. */
  private start: string | undefined;
  /**
   * Counts saves and discards, so that the same values entered anew aren't taken for a second try.
   */
  private round = 0;

  /** `stays` tells whether the form is still there behind the next page. */
  constructor(
    private readonly values: () => object | false | '' | undefined,
    private readonly stays?: (next?: RouterStateSnapshot) => boolean,
  ) {
    const { nativeElement } = inject<ElementRef<HTMLElement>>(ElementRef);
    const begin = () => {
      const values = this.read();
      this.start = values && (this.start ?? values);
    };
    // In the capture phase, so before a control changes its value.
    for (const event of beginnings) nativeElement.addEventListener(event, begin, true);
  }

  isUnsaved(): boolean {
    const values = this.start && this.read();
    return Boolean(values) && values !== this.start;
  }

  /** The present values are saved or discarded: they are no longer unsaved. */
  forget(): void {
    this.start = undefined;
    this.round++;
  }

  /**
   * The returned function undoes a `forget` that came since, as after a save that failed halfway.
   */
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

  /** Sends the form. A message of success meanwhile marks its input as saved. */
  send<Result>(send: () => Promise<Result>): Promise<Result> {
    return this.leaving.send(this, send);
  }

  /** The values without their files, to see whether the user sends the same thing a second time. */
  written(): readonly unknown[] {
    return [this.round, this.read(false)];
  }

  private read(tellsFiles = true): string | undefined {
    const values = untracked(this.values);
    if (!values) return undefined;
    return JSON.stringify(values, (_, value: unknown) => {
      if (value instanceof File)
        return tellsFiles ? [value.name, value.size, value.lastModified] : '';
      // Sorted, since unticking and ticking again changes only the order.
      if (value instanceof Set) return [...(value as Set<unknown>)].sort();
      if (value instanceof Map) return [...value].filter(([, one]) => !isEmptySet(one)).sort();
      return value;
    });
  }
}

/**
 * The sign-out page opens without a question: whoever chose to sign out was asked before, and all
 * others come there because their session has ended.
 */
const mayLeave: CanDeactivateFn<unknown> = (_, __, ___, next) =>
  /^\/logout\b/.test(next.url) || inject(Leaving).mayTurn(next);

/** Adds the question about unsaved input to every page of a route table. */
export function askBeforeLeaving(table: Routes): Routes {
  return table.map((route) => {
    const children = route.children && { children: askBeforeLeaving(route.children) };
    const isPage = Boolean(route.loadComponent ?? route.component) && route.path !== '';
    const canDeactivate = [...(route.canDeactivate ?? []), mayLeave];
    return { ...route, ...children, ...(isPage && { canDeactivate }) };
  });
}
