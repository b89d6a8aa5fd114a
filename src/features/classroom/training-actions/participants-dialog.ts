/*
 * Shows who takes part in a batch, with a mark and a translated status for each person. The list
 * is loaded through the service for the batch and the visitor's domain, then `people` feeds the
 * template, which calls `statusOf` for every row. The role doesn't change the request; it picks
 * the name a failure is logged under, and whether the visit is logged.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { load } from '#core/load';
import { answerOf } from '#data/classroom/training-batches';
import { readStatus } from '#data/courses/status';
import type { TrainingRole, TrainingUserRow } from '#protocol/classroom/trainings';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { Waiting } from '#ui/load-failed/waiting';
import { Mark } from '#ui/progress/progress';
import { failedAction, TrainingActionDialog } from './training-action';

/** The dialog with the participants of a training. */
@Component({
  selector: 'app-participants-dialog',
  template: `
    <app-dialog-frame [title]="titled('LISTOFPARTICIPANTS')" (closed)="closed.emit()">
      @if (!loaded.isReady()) {
        <app-waiting box lines="1" [of]="loaded" />
      } @else {
        <ul class="rows plain">
          @for (person of people(); track person.userID) {
            @let status = statusOf(person);
            <li>
              <span>
                <strong>{{ person.userName || person.userCode }}</strong>
                {{ person.userCode }}
              </span>
              <em class="state">
                <app-mark [of]="status.progress" />
                {{ status.text | translate }}
              </em>
            </li>
          } @empty {
            <li>{{ 'NO_PARTICIPANTS' | translate }}</li>
          }
        </ul>
      }
    </app-dialog-frame>
  `,
  styleUrl: './people.css',
  imports: [DialogFrame, Mark, TranslatePipe, Waiting],
})
export class ParticipantsDialog extends TrainingActionDialog {
  readonly role = input.required<TrainingRole>();

  /**
   * The rows spell these fields in camel case while `answerOf` takes capitalised names, so they
   * are renamed here.
   */
  protected readonly statusOf = ({ managerStatus, userStatus }: TrainingUserRow) =>
    answerOf({ ManagerStatus: managerStatus, UserStatus: userStatus }, readStatus);
  /**
   * The note is written when the list arrives, so a failed request leaves no visit in the log, and
   * another successful load writes another entry.
   */
  protected readonly loaded = load(
    () => [
      ...failedAction,
      this.role() === 'MANAGER'
        ? 'getUserListDataforAcceptNomination'
        : 'getUserListDataforTrainerViewParticipants',
    ],
    () =>
      this.service
        .getListofParticipantsForManagerView(this.domainID, this.batchID())
        .pipe(tap(() => this.note())),
    [],
  );
  /**
   * An answer without a list counts as an empty one, which shows NO_PARTICIPANTS.
   */
  protected readonly people = computed(() => this.loaded.value() ?? []);

  /** Writes a log entry, which only trainers' visits have. */
  private note(): void {
    if (this.role() === 'MANAGER') return;
    const section = this.section();
    // The message is TRAINER on the agenda, and elsewhere repeats the section's own name.
    this.page.log({
      module: 'TRAINER',
      section,
      action: 'LISTOFPARTICIPANTS',
      message: section === 'AGENDA' ? 'TRAINER' : section,
      result: 'LISTOFPARTICIPANTS',
    });
  }
}
