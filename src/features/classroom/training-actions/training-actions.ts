import { Component, input, output } from '@angular/core';
import type { TrainingRole } from '#protocol/classroom/trainings';
import { AttendanceDialog } from './attendance-dialog';
import { NominationDialog } from './nomination-dialog';
import { ParticipantsDialog } from './participants-dialog';
import { SessionCodes } from './session-codes';
import type { ChosenSession } from './training-action';

export type TrainingAction = 'attendance' | 'codes' | 'nominate' | 'participants' | 'requests';

/** What managers and trainers do with a batch: a dialog that is open as long as it exists. */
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
          (closed)="closed.emit()"
        />
      }
      @case ('participants') {
        <app-participants-dialog
          [batchID]="batchID()"
          [role]="role()"
          [section]="section()"
          [training]="training()"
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
  readonly batchID = input.required<number | string>();
  readonly training = input.required<string>();
  readonly role = input.required<TrainingRole>();
  /** What the event log calls the page. */
  readonly section = input.required<string>();
  /** One session or all of the batch, for what is done by session. */
  readonly sessions = input<readonly ChosenSession[]>([]);
  /** The server has something new. */
  readonly changed = output();
  readonly closed = output();
}
