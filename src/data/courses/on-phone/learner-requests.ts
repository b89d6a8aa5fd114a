import { inject, Service } from '@angular/core';
import { firstValueFrom, type Observable, timeout } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import { checkTaken } from '#protocol/says-no';
import { enAppSession } from '#protocol/session-keys';
import { same } from './download-kinds';

/** Milliseconds; what follows a request waits for it, also on a connection that has stalled. */
const patience = 60_000;

/** Asks and tells the server for one learner, though another may sign in on the phone meanwhile. */
@Service()
export class LearnerRequests {
  private readonly session = inject(AppSessionObject);

  /** The answer is for whoever has asked: it comes to nobody else. */
  async ask<Reply>(request: Observable<Reply>, userID = this.present()): Promise<Reply> {
    const reply = await firstValueFrom(request.pipe(timeout(patience)));
    this.check(userID);
    return reply;
  }

  /** What a learner has done leaves under his name, or not at all. */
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
