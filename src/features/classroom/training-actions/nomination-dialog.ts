import { Component, computed, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { lastValue } from '#core/last-value';
import { load } from '#core/load';
import {
  emptyAction,
  type ListedUsers,
  managerActions,
  nominationTypes,
  type TrainingRole,
} from '#protocol/classroom/trainings';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { Waiting } from '#ui/load-failed/waiting';
import { type Choices, choicesText, choose, noChoices } from './choices';
import { failedAction, TrainingActionDialog } from './training-action';

const looks = {
  USERNOMINATION: {
    title: 'NOMINATE_STAFF',
    empty: 'NOBODY_TO_NOMINATE',
    button: 'SEND_NOMINATIONS',
    log: 'USERNOMINATION',
    choices: [{ value: 'ACCEPT', text: 'NOMINATE' }],
  },
  USERREQUESTS: {
    title: 'VIEWNOMINATIONREQUEST',
    empty: 'NO_TRAINING_REQUESTS',
    button: 'SEND_ANSWERS',
    log: 'VIEWNOMINATIONREQUEST',
    choices: [
      { value: 'ACCEPT', text: 'APPROVE' },
      { value: 'REJECT', text: 'REJECT' },
    ],
  },
} as const;

/**
 * The dialog in which managers nominate people of their team for a batch, or answer their requests.
 */
@Component({
  selector: 'app-nomination-dialog',
  templateUrl: './nomination-dialog.html',
  styleUrl: './people.css',
  imports: [DialogFrame, TranslatePipe, Waiting],
})
export class NominationDialog extends TrainingActionDialog {
  readonly kind = input.required<ListedUsers>();
  readonly role = input.required<TrainingRole>();

  protected readonly look = computed(() => looks[this.kind()]);
  protected readonly loaded = load(
    () => [...failedAction, `getUserListforAcceptorSendNomination ${this.kind()}`],
    () => {
      const [batchID, kind] = [this.batchID(), this.kind()];
      return this.service
        .getListofUsersForSendNominationManagerView(this.domainID, batchID, kind)
        .pipe(tap(() => this.note(looks[kind].log, looks[kind].log)));
    },
    [],
  );
  /**
   * The last list that has arrived. It stays if a reload fails, and so do the manager's answers.
   */
  protected readonly known = lastValue(this.loaded);
  protected readonly people = computed(() => this.known() ?? []);
  private readonly chosen = signal<Choices>(noChoices);
  /** The choices for people who are still in the list. */
  protected readonly choices = computed((): Choices => {
    const ids = new Set(this.people().map(({ userID }) => String(userID)));
    return new Map([...this.chosen()].filter(([id]) => ids.has(id)));
  });
  protected readonly reason = signal('');
  protected readonly fault = signal('');

  protected onRadioChange(id: string, value: string): void {
    const isChosen = this.choices().get(id) === value;
    this.chosen.update((choices) => choose(choices, id, isChosen ? undefined : value));
  }

  protected async acceptRejectTrainingBatchbyManager(): Promise<void> {
    const { _modalService } = this._base;
    if (!this.choices().size) return _modalService.success('ACCEPTREJECTRADIOSELECTALERT');
    const nominates = this.kind() === 'USERNOMINATION';
    this.fault.set('');
    const record = {
      ...emptyAction(),
      domainID: this.domainID,
      trainingBatch_ID: this.batchID(),
      actionBy: this.role(),
      action: nominates ? managerActions.nominate : managerActions.answer,
      nominationType: nominates ? nominationTypes.managerNominates : nominationTypes.managerAnswers,
      nominatedUsers_ID: choicesText(this.choices()),
      reason: this.reason(),
    };
    const done = await this.send(
      'acceptRejectTrainingBatchbyManager',
      () => this.service.postAcceptRejectCancelbyUserManagerTrainer(record),
      { adding: {} }, // no question before another try, since the list shows who still has no answer
    );
    if (!done) {
      this.fault.set('SOMETHING_WENT_WRONG');
      this.loaded.reload(); // the answers may be stored though no answer came
      this.changed.emit();
      return;
    }
    const message = done.reply?.[0]?.message ?? '';
    const isFull = message === 'CAPACITY EXCEED';
    const text = isFull ? 'BATCHCAPACITYEXCEED' : 'MANAGERRESPONSE';
    // On the agenda the log has the message that showed, in the calendar the server's reply.
    this.note('ACCREJBYMANAGER', this.section() === 'AGENDA' ? text : message);
    await (isFull ? _modalService.error(text) : _modalService.success(text));
    this.changed.emit(); // if there are no seats left, others have taken them
    if (!isFull) this.closed.emit();
  }

  private note(action: string, result: string): void {
    this.page.log({
      module: 'ACTIONBYMANAGER',
      section: this.section(),
      action,
      message: 'ACTIONBYMANAGER',
      result,
    });
  }
}
