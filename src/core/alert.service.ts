import { computed, inject, Service, type Signal, signal, untracked } from '@angular/core';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { Leaving } from './leaving';
import { failureText } from './refusal';

export interface AlertMessage {
  readonly type: 'success' | 'danger' | 'warning';
  readonly text: string;
}

/** The message at the top of the page; the next navigation clears it unless it is to be kept. */
@Service()
export class AlertService {
  private readonly leaving = inject(Leaving);
  private readonly message = signal<AlertMessage | null>(null);
  private failed?: { readonly attempt: object; readonly told: AlertMessage | null };

  /** Holds for one navigation, however often that is redirected on its way. */
  keepAfterNavigationChange = false;
  readonly latest = this.message.asReadonly();

  constructor() {
    inject(Router).events.subscribe((step) => {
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

  /** As `error`, until whoever says it begins to `retry`. */
  failOf(attempt: object, error?: unknown, text = failureText(error)): void {
    this.error(text);
    this.failed = { attempt, told: this.message() };
  }

  retry(attempt: object): void {
    if (this.failed?.attempt === attempt && this.failed.told === this.message()) this.clear();
  }

  /** What fails from now on, for a dialog that lies over the message; "" for nothing. */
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

  clear(): void {
    this.keepAfterNavigationChange = false;
    this.message.set(null);
  }

  private show(type: AlertMessage['type'], text: string, keep: boolean): void {
    this.keepAfterNavigationChange = keep;
    this.message.set(text ? { type, text } : null);
  }
}
