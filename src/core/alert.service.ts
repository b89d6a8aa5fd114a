import { Service, signal } from '@angular/core';

export interface AlertMessage {
  readonly type: 'success' | 'danger' | 'warning';
  readonly text: string;
}

/** The message at the top of the page; the next navigation clears it unless it is to be kept. */
@Service()
export class AlertService {
  private readonly message = signal<AlertMessage | null>(null);

  keepAfterNavigationChange = false;
  readonly latest = this.message.asReadonly();

  success(text: string, keep = false): void {
    this.show('success', text, keep);
  }

  error(text: string, keep = false): void {
    this.show('danger', text, keep);
  }

  warning(text: string, keep = false): void {
    this.show('warning', text, keep);
  }

  clear(): void {
    this.message.set(null);
  }

  private show(type: AlertMessage['type'], text: string, keep: boolean): void {
    this.keepAfterNavigationChange = keep;
    this.message.set({ type, text });
  }
}
