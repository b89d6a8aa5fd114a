import { Service, signal } from '@angular/core';

export interface ModalMessage {
  readonly type: 'success' | 'danger' | 'exception';
  /** An object is shown in the form of an exception. */
  readonly text: string | object;
}

/** The one dialog for messages that need attention; it stays until the user closes it. */
@Service()
export class ModalService {
  private readonly message = signal<ModalMessage | null>(null);
  private closed: (() => void)[] = [];

  readonly latest = this.message.asReadonly();

  /** Resolves when the user has closed the message. */
  success(text: string): Promise<void> {
    return this.show({ type: 'success', text });
  }

  error(text: string | object): Promise<void> {
    return this.show({ type: 'danger', text });
  }

  exception(text: string | object): Promise<void> {
    return this.show({ type: 'exception', text });
  }

  close(): void {
    this.message.set(null);
    for (const resolve of this.closed.splice(0)) resolve();
  }

  private show(message: ModalMessage): Promise<void> {
    this.message.set(message);
    return new Promise((resolve) => this.closed.push(resolve));
  }
}
