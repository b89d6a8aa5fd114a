/*
 * Fetches the agenda of one training and shows it in a dialog frame, with a waiting box until the
 * answer is ready. The user type is used twice: in the request, and again when `readAgenda` turns
 * the answer into what the view shows.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { BaseComponent } from '#core/base.component';
import { load } from '#core/load';
import { TrainingMasterDataService } from '#data/classroom/training-master-data.service';
import { enAppSession } from '#protocol/session-keys';
import { AgendaView } from '../agenda-view/agenda-view';
import { readAgenda } from '../agenda-view/read-agenda';
import { DialogFrame } from '../dialog-frame/dialog-frame';
import { Waiting } from '../load-failed/waiting';

/** What a training was about, for whoever is asked for his opinion. */
@Component({
  selector: 'app-agenda-dialog',
  template: `
    <app-dialog-frame [title]="name()" (closed)="closed.emit()">
      @if (!details.isReady()) {
        <app-waiting box lines="1" [of]="details" />
      } @else {
        <app-agenda-view [agenda]="agenda()" />
      }
    </app-dialog-frame>
  `,
  imports: [AgendaView, DialogFrame, Waiting],
})
export class AgendaDialog extends BaseComponent {
  private readonly service = inject(TrainingMasterDataService);

  readonly batchID = input.required<number | string>();
  readonly name = input.required<string>();
  /** As whom one looks at the training. */
  readonly userType = input.required<'MANAGER' | 'USER'>();
  /**
   * Only passes on the frame's wish to close; the parent has to take the dialog away.
   */
  readonly closed = output();

  /**
   * The inputs are read inside the function, not beside it: required inputs have no value yet
   * while the fields are set up, and reading them then throws.
   */
  protected readonly details = load(
    ['agenda', 'agenda.component', 'getTrainingAgendaDetails()'],
    () => {
      const domainID = this._base._appSessionObject.text(enAppSession.domainID);
      return this.service.getTrainingAgendaDetails(domainID, this.batchID(), this.userType());
    },
    null,
  );
  /**
   * Computed lazily: the template asks for it only once `details` is ready.
   */
  protected readonly agenda = computed(() => readAgenda(this.details.value(), this.userType()));
}
