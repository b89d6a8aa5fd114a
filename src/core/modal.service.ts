import { computed, inject, Service, signal, untracked } from '@angular/core';
import { type Observable, Subject } from 'rxjs';
import { Leaving } from './leaving';

export interface ModalMessage {
  readonly type: 'success' | 'danger' | 'exception';
  /** An object is shown in the form of an exception. */
  readonly text: string | object;
}

interface Waiting extends ModalMessage {
  /** Called when the user has closed the message. */
  readonly callers: (() => void)[];
}

/** The one dialog for messages that need attention. Each stays until the user has closed it. */
@Service()
export class ModalService {
  private readonly leaving = inject(Leaving);
  private readonly messages = signal<readonly Waiting[]>([]);
  private readonly external = new Subject<ModalMessage>();

  /** The message that shows; the next one follows when it is closed. */
  readonly latest = computed((): ModalMessage | undefined => this.messages()[0]);

  /** Resolves when the user has closed the message. */
  success(text: string): Promise<void> {
    this.leaving.succeed();
    return this.show('success', text);
  }

  error(text: string | object): Promise<void> {
    return this.show('danger', text);
  }

  exception(text: string | object): Promise<void> {
    return this.show('exception', text);
  }

  /**
   * Makes those who listen to `subscibeExternalModel` show a dialog of their own; the one of this
   * service stays closed.
   */
  showModel(): void {
    this.external.next({ type: 'success', text: 'message' });
  }

  subscibeExternalModel(): Observable<ModalMessage> {
    return this.external;
  }

  close(): void {
    const [shown, ...others] = this.messages();
    this.messages.set(others);
    for (const resolve of shown?.callers ?? []) resolve();
  }

  /** Takes a message away that no longer holds, such as that there is no network. */
  withdraw(text: string): void {
    const isIt = (one: Waiting) => one.text === text;
    const gone = untracked(this.messages).filter(isIt);
    if (gone.length) this.messages.update((all) => all.filter((one) => !isIt(one)));
    for (const resolve of gone.flatMap(({ callers }) => callers)) resolve();
  }

  /**
   * Adds a message, unless the same one waits already. Reads the list untracked, so that an effect
   * which shows a message doesn't run again for that.
   */
  private show(type: ModalMessage['type'], text: string | object): Promise<void> {
    const same = untracked(this.messages).find((one) => one.type === type && one.text === text);
    return new Promise((resolve) => {
      if (same) same.callers.push(resolve);
      else this.messages.update((all) => [...all, { type, text, callers: [resolve] }]);
    });
  }
}
