/*
 * Lets the user give trainers a priority in each session, on a copy of the batch's data. The
 * sessions are read once, and `picks` holds the choices until `bindSelectedTrainers` writes them
 * into the form of the batch. Each change ends in `pick`, which replaces the map. Taking a trainer
 * off a session that he knows of waits in `leaving` until there is a reason. Closing without that
 * last step leaves the batch as it was.
 */
import {
  Component,
  computed,
  type ElementRef,
  inject,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { ModalService } from '#core/modal.service';
import { injectSay } from '#core/say';
import { priorities, type TrainerPriority } from '#protocol/classroom/batches';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { rowsInView } from '#ui/lists/rows-in-view';
import { Waiting } from '#ui/load-failed/waiting';
import type { SessionDraft } from './batch-draft';
import { BatchPage, inShort } from './batch-page';
import { trainerClashes } from './booking-clashes';
import { ReasonDialog } from './reason-dialog';
import {
  filterTrainers,
  pickOf,
  readPicks,
  type TrainerEntry,
  type TrainerFilter,
  type TrainerPick,
  type TrainerPicks,
  withPicks,
} from './trainer-picks';

/**
 * The dialog that chooses trainers for all sessions. Those with a priority are chosen, also if it
 * is "none".
 */
@Component({
  selector: 'app-trainer-dialog',
  templateUrl: './trainer-dialog.html',
  styleUrl: './trainer-dialog.css',
  imports: [DialogFrame, FormField, FormRow, ReasonDialog, TranslatePipe, Waiting],
})
export class TrainerDialog {
  private readonly batch = inject(BatchPage);
  private readonly modal = inject(ModalService);
  private readonly say = injectSay();
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');

  readonly closed = output();

  /**
   * A snapshot: later changes in the form don't reach the dialog. The picks refer to sessions by
   * their position in this array, so its order must hold until they are saved.
   */
  private readonly sessions = untracked(this.batch.form.sessions().value);
  protected readonly trainers = this.batch.lists.trainerListData;
  protected readonly priorities = [
    { id: priorities.none, text: this.say('TRAINER_NOT') },
    { id: priorities.primary, text: this.say('TRAINER_PRIMARY') },
    { id: priorities.secondary, text: this.say('TRAINER_SECONDARY') },
  ];
  protected readonly filter = form(
    signal<TrainerFilter>({
      searchedTrainerCodeName: '',
      searchTrainerByCodeName: 'byName',
      trainerCompanyName: '',
      trainerStatusSelected: 'ALL',
    }),
  );
  /** The chosen trainers: at first those of the sessions. */
  protected readonly picks = signal<TrainerPicks>(readPicks(this.sessions));
  /**
   * The trainer who is to be removed from a session that he knows of, in the dialog for the reason.
   */
  protected readonly leaving = signal<
    { readonly trainer: TrainerEntry; readonly session: number } | undefined
  >(undefined);

  private readonly entries = this.batch.lists.trainerEntries;
  protected readonly shown = computed(() => filterTrainers(this.entries(), this.filter().value()));
  /**
   * Counts the chosen trainers whom the filter hides. With picks for the trainers 5 and 6 and only
   * 6 on show, it is 1.
   */
  protected readonly hiddenPicks = computed(() => {
    const shown = new Set(this.shown().map(({ trainer_ID }) => trainer_ID));
    return [...this.picks().keys()].filter((id) => !shown.has(id)).length;
  });
  protected readonly view = rowsInView(this.shown, ({ trainer_ID }) => trainer_ID, this.list, 4);
  /**
   * A session without a name is called by its place, counted from 1.
   */
  protected readonly names = signal(
    this.sessions.map(
      ({ sessionName }, i) => sessionName || this.say('SESSION_NUMBER', { number: i + 1 }),
    ),
  );

  protected aboutOf({ company, isActive, user_Code }: TrainerEntry): string {
    return inShort(user_Code, company, isActive === 'Inactive' && this.say('INACTIVE'));
  }

  protected pickOf({ trainer_ID }: TrainerEntry): TrainerPick {
    return pickOf(this.picks(), trainer_ID, this.sessions.length);
  }

  /**
   * The mark belongs to the trainer as a whole, not to a single session. Setting it also gives an
   * entry to a trainer who had none, so he counts as chosen from then on.
   */
  protected accept(trainer: TrainerEntry, isAutoAccept: boolean): void {
    this.pick(trainer, { ...this.pickOf(trainer), isAutoAccept });
  }

  /** Changes a trainer's priority. If he knows of the session, his removal needs a reason. */
  protected changePrioretyOfTrainer(
    trainer: TrainerEntry,
    session: number,
    choice: HTMLSelectElement,
  ): void {
    const before = this.pickOf(trainer).sessionData[session]?.priority ?? '3';
    const priority = choice.value as TrainerPriority;
    // A new session has the timing id 0, for which `wasOn` is false, so nobody needs a reason to
    // be taken off it.
    const timing = this.sessions[session]?.timing_ID ?? 0;
    if (priority === '3' && before !== '3' && this.batch.wasOn(timing, trainer.trainer_ID)) {
      // The browser has already changed the select element. The picks haven't changed, so no
      // binding would set it back if the user gives up the reason dialog.
      choice.value = before;
      this.leaving.set({ trainer, session });
    } else this.put(trainer, session, { priority });
  }

  protected changeTrainer(rejectionReason: string): void {
    // The session is a position and may be 0, hence the comparison with undefined below.
    const { session, trainer } = this.leaving() ?? {};
    if (trainer && session !== undefined)
      this.put(trainer, session, { priority: '3', rejectionReason });
    this.leaving.set(undefined);
  }

  protected bindSelectedTrainers(): void {
    const picks = this.picks();
    // An entry with nothing but "none" still counts. So all trainers can be taken off and saved,
    // and this stops only if there is no entry at all.
    if (!picks.size) {
      void this.modal.error('Please select trainer');
      return;
    }
    const names = new Map(this.entries().map((one) => [one.trainer_ID, one.userName]));
    // The sessions from the opening are passed, not those in the form, because `withPicks` finds
    // the changes by comparing the picks with them.
    const sessions = withPicks(this.sessions, picks, {
      nameOf: (trainer) => names.get(trainer) ?? '',
      wasOn: ({ timing_ID }, trainer) => this.batch.wasOn(timing_ID, trainer),
    });
    this.batch.form.sessions().value.set(sessions);
    this.checkTrainerAvailability(sessions);
    this.closed.emit();
  }

  /** Warns of trainers who have other bookings at the same time. They stay chosen. */
  private checkTrainerAvailability(sessions: readonly SessionDraft[]): void {
    const { trainingBatchID } = this.batch.form().value();
    const lines = trainerClashes(this.trainers.value(), sessions, trainingBatchID);
    if (lines.length) void this.modal.error(lines.join('\n'));
  }

  /**
   * Sets the choice for one session and keeps the others. The old choice is replaced as a whole,
   * so an earlier reason disappears as soon as the trainer gets a priority again.
   */
  private put(
    trainer: TrainerEntry,
    session: number,
    choice: TrainerPick['sessionData'][number],
  ): void {
    const pick = this.pickOf(trainer);
    this.pick(trainer, { ...pick, sessionData: pick.sessionData.with(session, choice) });
  }

  private pick({ trainer_ID }: TrainerEntry, pick: TrainerPick): void {
    // The map has to be a new one: a signal compares by identity and wouldn't report a change
    // within the same map.
    this.picks.update((picks) => new Map(picks).set(trainer_ID, pick));
  }
}
