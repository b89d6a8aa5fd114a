import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable, timeout } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { askFor } from '#core/asked-for';
import { checkTaken } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import { same } from './download-kinds';

/** Milliseconds until a request without an answer fails, since others wait behind it. */
const patience = 60_000;

/** Sends requests for one learner. They fail if another one signs in on the phone meanwhile. */
@Service()
export class LearnerRequests {
  private readonly session = inject(AppSessionObject);

  /** Asks for a learner's data. Fails if somebody else has signed in before the answer comes. */
  async ask<Reply>(request: Observable<Reply>, userID = this.present()): Promise<Reply> {
    const reply = await askFor(() => firstValueFrom(request.pipe(timeout(patience))));
    this.check(userID);
    return reply;
  }

  /** Sends what a learner has done. Fails before that if he isn't signed in any more. */
  async tell(userID: string | number | undefined, request: Observable<unknown>): Promise<unknown> {
    this.check(userID);
    const sent = request.pipe(timeout(patience));
    const reply = await firstValueFrom(sent, { defaultValue: undefined });
    checkTaken(reply);
    return reply;
  }

  /** Fails once somebody else has signed in. */
  check(userID: string | number | undefined): void {
    if (!same(userID, this.present())) throw new Error(`Learner ${userID} has signed out`);
  }

  present(): string {
    return this.session.text(enAppSession.id);
  }
}
