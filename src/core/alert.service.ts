import { computed, inject, Service, type Signal, signal, untracked } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Leaving } from './leaving';
import { failureText } from './refusal';

export interface AlertMessage {
  readonly type: 'success' | 'danger' | 'warning';
  readonly text: string;
  /** Tries again what has failed. */
  readonly again?: (() => unknown) | undefined;
}

/** Key of session storage: the message for the client that loads next in this tab. */
const lastMessage = 'lastMessage';

/** The message at the top of the page; the next navigation clears it unless it is to be kept. */
@Service()
export class AlertService {
  private readonly leaving = inject(Leaving);
  private readonly message = signal<AlertMessage | null>(null);
  private failed?: { readonly attempt: object | string; readonly told: AlertMessage | null };

  /** Keeps the message for the next page, however often the way there is redirected. */
  keepAfterNavigationChange = false;
  readonly latest = this.message.asReadonly();

  constructor() {
    const router = inject(Router);
    const last = sessionStorage.getItem(lastMessage);
    sessionStorage.removeItem(lastMessage);
    if (last) {
      this.message.set(JSON.parse(last) as AlertMessage);
      this.keepAfterNavigationChange = !router.navigated; // the first page may be there already
    }
    router.events.subscribe((step) => {
      if (step instanceof NavigationStart && !this.keepAfterNavigationChange) this.clear();
      if (step instanceof NavigationEnd) this.keepAfterNavigationChange = false;
    });
  }

  success(text: string, keep = false): void {
    this.leaving.succeed();
    this.show('success', text, keep);
  }

  error(text: string, keep = false): void {
    this.leaving.fail();
    this.show('danger', text, keep);
  }

  /**
   * Shows an error about an attempt; `clearOf` removes it. `again` adds a button for another try.
   */
  failOf(
    attempt: object | string,
    error?: unknown,
    text = failureText(error),
    again?: AlertMessage['again'],
  ): void {
    this.error(text);
    if (again) this.message.update((told) => told && { ...told, again });
    this.tellsOf(attempt);
  }

  /** Notes that the message on view is about this attempt, so that `clearOf` removes it. */
  tellsOf(attempt: object | string): void {
    this.failed = { attempt, told: this.message() };
  }

  /** Removes the message about this attempt, as when somebody tries again. Others stay. */
  clearOf(attempt: object | string): void {
    if (this.failed?.attempt === attempt && this.failed.told === this.message()) this.clear();
  }

  /** The text of an error that is shown from now on, for a dialog that covers it; else "". */
  failedSince(): Signal<string> {
    const before = untracked(this.message);
    return computed(() => {
      const now = this.message();
      return now?.type === 'danger' && now !== before ? now.text : '';
    });
  }

  warning(text: string, keep = false): void {
    this.show('warning', text, keep);
  }

  /** Takes the message on view away once it is no longer true, unless another one has followed. */
  async endWith(event: Promise<unknown>): Promise<void> {
    const told = this.message();
    await event;
    if (told && this.message() === told) this.clear();
  }

  /** Called before the client loads anew, which shows the message then. */
  outliveReload(): void {
    if (this.message()) sessionStorage.setItem(lastMessage, JSON.stringify(this.message()));
  }

  clear(): void {
    this.keepAfterNavigationChange = false;
    this.message.set(null);
  }

  private show(type: AlertMessage['type'], text: string, keep: boolean): void {
    this.keepAfterNavigationChange = keep;
    this.message.set(text ? { type, text } : null);
  }
}
