import { Directive, inject, input, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { openPage } from '#core/open-page';
import { injectSay } from '#core/say';
import { TrainingCalenderService } from '../training-calender.service';

/** A session, for those dialogs that are about one. */
export interface ChosenSession {
  readonly timingID: number | string;
  readonly name: string;
}

/** Where failures of these dialogs belong in the log. */
export const failedAction = ['classroomtrainingmodule', 'trainingcalender'] as const;

/** A dialog in which somebody acts on a training's batch. */
@Directive()
export abstract class TrainingActionDialog extends BaseComponent {
  protected readonly say = injectSay();
  protected readonly service = inject(TrainingCalenderService);

  readonly batchID = input.required<number | string>();
  readonly training = input('');
  /** What the event log calls the page. */
  readonly section = input.required<string>();
  /** The server has something new. */
  readonly changed = output();
  readonly closed = output();

  protected readonly page = openPage(failedAction[0], { component: failedAction[1] });
  protected readonly domainID = this.page.visitor.domainID;

  /** With the training's name: one list offers the same for many. */
  protected titled(key: string): string {
    return [this.say(key), this.training()].filter(Boolean).join(': ');
  }

  /** Sends something; a failure is logged, and everything stays as it was. `adding` as for `run`. */
  protected send<Reply>(
    name: string,
    request: () => Parameters<typeof firstValueFrom<Reply>>[0],
    adding?: object,
  ): Promise<{ readonly reply: Reply } | undefined> {
    const work = async () => ({ reply: await firstValueFrom(request()) });
    return this.page.run(name, work, { adding });
  }
}
