import { inject, Service } from '@angular/core';
import { AlertService } from '#core/alert.service';
import { injectSay } from '#core/say';
import { ProgressOutbox } from '../outbox/progress-outbox';

/** Tells the learner why his progress in a course waits, until the server has it. */
@Service()
export class WaitingNotice {
  private readonly alerts = inject(AlertService);
  private readonly outbox = inject(ProgressOutbox);
  private readonly say = injectSay();

  /**
   * `isSaved` tells how the sending ends that is still under way. If a slow server refuses the progress
   * only then, another text says so.
   */
  async show(courseID: number, isSaved: Promise<boolean>): Promise<void> {
    const text = this.outbox.whyProgressWaits(courseID);
    this.tell(text);
    const told = this.alerts.latest();
    void this.alerts.endWith(this.outbox.whenSaved(courseID));
    if ((await isSaved) || this.alerts.latest() !== told) return;
    if (this.outbox.whyProgressWaits(courseID) !== text) await this.show(courseID, isSaved);
  }

  /** Who has to sign in again also learns that nothing is lost until then. */
  tell(reason: string): void {
    const isSignedOut = reason === 'DEVICE_SIGNED_OUT';
    const text = isSignedOut ? [reason, 'PROGRESS_WAITS'].map((key) => this.say(key)) : [reason];
    this.alerts.warning(text.join(' '));
  }
}
