/*
 * Picks one of four dialogs by the action and passes its inputs down and its `changed` and
 * `closed` events up. It holds no state and doesn't hide itself: after `closed`, the parent has to
 * remove it.
 */
import { Component, input, output } from '@angular/core';
import type { TrainingRole } from '#protocol/classroom/trainings';
import { AttendanceDialog } from './attendance-dialog';
import { NominationDialog } from './nomination-dialog';
import { ParticipantsDialog } from './participants-dialog';
import { SessionCodes } from './session-codes';
import type { ChosenSession } from './training-action';

/**
 * The template names three of these cases. 'nominate' and 'requests' both fall to the default
 * branch and share a dialog, told apart by `kind`, so a new action without its own case would open
 * as USERREQUESTS.
 */
export type TrainingAction = 'attendance' | 'codes' | 'nominate' | 'participants' | 'requests';

/**
 * Opens the dialog for an action of managers or trainers. It is open as long as this component
 * exists.
 */
@Component({
  selector: 'app-training-actions',
  template: `
    @switch (action()) {
      @case ('attendance') {
        <app-attendance-dialog
          [batchID]="batchID()"
          [section]="section()"
          [sessions]="sessions()"
          [training]="training()"
          (changed)="changed.emit()"
          (closed)="closed.emit()"
        />
      }
      @case ('codes') {
        <app-session-codes
          [batchID]="batchID()"
          [section]="section()"
          [timingID]="sessions().length === 1 ? sessions()[0]?.timingID : undefined"
          (changed)="changed.emit()"
          (closed)="closed.emit()"
        />
      }
      @case ('participants') {
        <app-participants-dialog
          [batchID]="batchID()"
          [role]="role()"
          [section]="section()"
          [training]="training()"
          (changed)="changed.emit()"
          (closed)="closed.emit()"
        />
      }
      @default {
        <app-nomination-dialog
          [batchID]="batchID()"
          [kind]="action() === 'nominate' ? 'USERNOMINATION' : 'USERREQUESTS'"
          [role]="role()"
          [section]="section()"
          [training]="training()"
          (changed)="changed.emit()"
          (closed)="closed.emit()"
        />
      }
    }
  `,
  imports: [AttendanceDialog, NominationDialog, ParticipantsDialog, SessionCodes],
})
export class TrainingActions {
  readonly action = input.required<TrainingAction>();
  /**
   * Handed on to whichever dialog opens, as the key of the batch it loads or acts on.
   */
  readonly batchID = input.required<number | string>();
  readonly training = input.required<string>();
  /**
   * Reaches only the participants and nomination dialogs; the other two get no role.
   */
  readonly role = input.required<TrainingRole>();
  /** The page's name in the event log. */
  readonly section = input.required<string>();
  /** The sessions on offer, for actions on one of them. */
  readonly sessions = input<readonly ChosenSession[]>([]);
  /** Called when the server has new data. */
  readonly changed = output();
  readonly closed = output();
}
