import { inject, Injector, Service } from '@angular/core';
import type { ValidationError } from '@angular/forms/signals';
import type { Loaded } from '#core/load';
import { whenEnded } from '#core/when-ended';

/** What somebody has chosen in a drop-down. */
export interface MadeChoice {
  readonly list: Pick<Loaded<unknown>, 'error' | 'isLoading' | 'reload'>;
  /** The fault that shows if the list no longer has it. */
  readonly faultIfGone: () => ValidationError.WithFieldTree | undefined;
}

/**
 * What was chosen in a form from lists that colleagues may shorten meanwhile. Its drop-downs join by
 * themselves; the form asks before it is sent.
 */
@Service({ autoProvided: false })
export class MadeChoices {
  private readonly injector = inject(Injector);
  private readonly fields = new Set<() => MadeChoice | undefined>();

  /** Adds a drop-down, which tells nothing while it is as stored. The returned function removes it. */
  add(field: () => MadeChoice | undefined): () => void {
    this.fields.add(field);
    return () => void this.fields.delete(field);
  }

  all(): MadeChoice[] {
    return [...this.fields].flatMap((read) => read() ?? []);
  }

  /** Loads the lists anew, and gives a fault for each choice that is gone. */
  async findGone(): Promise<ValidationError.WithFieldTree[]> {
    const choices = this.all();
    // Several fields may share a list.
    const lists = [...new Map(choices.map(({ list }) => [list.isLoading, list])).values()];
    for (const list of lists) list.reload();
    for (const list of lists) {
      if (!(await whenEnded(list.isLoading, this.injector))) return []; // the page was left
      const failure = list.error();
      if (failure) throw failure;
    }
    return choices.flatMap(({ faultIfGone }) => faultIfGone() ?? []);
  }
}
