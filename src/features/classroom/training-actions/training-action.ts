import { Directive, effect, inject, input, output, untracked } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import type { Loaded } from '#core/load';
import { openPage, type PageVisit } from '#core/open-page';
import { lastingReason } from '#core/refusal';
import { injectSay } from '#core/say';
import { TrainingCalenderService } from '../training-calender.service';

/** A session that can be chosen in a dialog. */
export interface ChosenSession {
  readonly timingID: number | string;
  readonly name: string;
}

/** The names under which failures in these dialogs are logged. */
export const failedAction = ['classroomtrainingmodule', 'trainingcalender'] as const;

/** A dialog for an action on a training batch. */
@Directive()
export abstract class TrainingActionDialog extends BaseComponent {
  protected readonly say = injectSay();
  protected readonly service = inject(TrainingCalenderService);

  readonly batchID = input.required<number | string>();
  readonly training = input('');
  /** The page's name in the event log. */
  readonly section = input.required<string>();
  /** Called when the server has new data. */
  readonly changed = output();
  readonly closed = output();

  protected readonly page = openPage(failedAction[0], { component: failedAction[1] });
  protected readonly domainID = this.page.visitor.domainID;
  /** What the dialog shows. */
  protected abstract readonly loaded: Pick<Loaded<unknown>, 'error'>;

  constructor() {
    super();
    effect(() => {
      // The page behind may still show a training that was cancelled.
      if (lastingReason(this.loaded.error())) untracked(() => this.changed.emit());
    });
  }

  /** The dialog's title with the training's name, since the list has many. */
  protected titled(key: string): string {
    return [this.say(key), this.training()].filter(Boolean).join(': ');
  }

  /** Sends a request. A failure is logged, and changes nothing. `options` are those of `run`. */
  protected send<Reply>(
    name: string,
    request: () => Parameters<typeof firstValueFrom<Reply>>[0],
    options?: Parameters<PageVisit['run']>[2],
  ): Promise<{ readonly reply: Reply } | undefined> {
    const work = async () => ({ reply: await firstValueFrom(request()) });
    return this.page.run(name, work, options);
  }
}
