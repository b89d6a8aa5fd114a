import { inject, Service, signal } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';

export interface QuestionOptions {
  /** Values in the texts, such as the names of what would be lost. */
  readonly params?: Readonly<Record<string, unknown>>;
  /** A second text, which says what else follows from a "yes". */
  readonly about?: string;
  /** The word for "yes", such as "Delete". */
  readonly button?: string;
  /** The word for "no", if more follows from it than that all stays as it is. */
  readonly otherwise?: string;
  /** Whether something is lost. */
  readonly isDanger?: boolean;
  /** The label of a reason to type. */
  readonly reason?: string;
  /**
   * What a "yes" does. The question stays until that gives true, so `page.run` can do it: a
   * failure gives nothing, the question repeats what the page says of it, and the user may try again.
   */
  readonly act?: (reason: string) => Promise<boolean | undefined>;
}

export interface Question extends QuestionOptions {
  readonly message: string;
  answer(isYes: boolean): void;
}

/** Asks the user, who answers once. */
@Service()
export class ConfirmDialogService {
  private readonly waiting = signal<readonly Question[]>([]);

  /** What is asked now; the last one is in front. */
  readonly questions = this.waiting.asReadonly();

  constructor() {
    // A question ends with "no" when the user leaves the page.
    inject(Router).events.subscribe((step) => {
      if (step instanceof NavigationStart) for (const asked of this.waiting()) asked.answer(false);
    });
  }

  /** The message's text key, or the message itself. */
  confirm(message = '', options: QuestionOptions = {}): Promise<boolean> {
    const told = (one: QuestionOptions) => JSON.stringify([one.params, one.about]);
    const isAsked = this.waiting().some(
      (one) => one.message === message && told(one) === told(options),
    );
    if (isAsked) return Promise.resolve(false); // pressed twice
    return new Promise((resolve) => {
      const question: Question = {
        ...options,
        message: message || 'Are you sure?',
        answer: (isYes) => {
          this.waiting.update((all) => all.filter((one) => one !== question));
          resolve(isYes);
        },
      };
      this.waiting.update((all) => [...all, question]);
    });
  }
}
