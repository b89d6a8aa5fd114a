/*
 * Manages the sessions of the shared draft: adding and removing them, and taking trainers off
 * them. Edits replace the list of sessions through one method, so the signals that read it notice
 * them. A trainer who had the session when the batch was loaded isn't simply dropped: takeOff
 * first notes him in leaving, and removeTrainerFromList then marks him as rejected with the
 * reason. The trainers' bookings load late, when the user picks trainers or a session with
 * trainers has moved, and are then compared with each session.
 */
import { Component, computed, effect, inject, signal } from '@angular/core';
import { FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { NzIconModule } from 'ng-zorro-antd/icon';
import { AppSessionObject } from '#core/app-session-object';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { injectSay } from '#core/say';
import { readableDay } from '#protocol/dates';
import { enAppSession } from '#protocol/session-keys';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { newSession, type SessionDraft, type TrainerDraft } from './batch-draft';
import { BatchPage, inShort } from './batch-page';
import { trainerClashes } from './booking-clashes';
import { MomentRow } from './moment-row';
import { ReasonDialog } from './reason-dialog';
import { TrainerDialog } from './trainer-dialog';

/** The section for the sessions of the batch, with their trainers. */
@Component({
  selector: 'app-batch-sessions',
  templateUrl: './batch-sessions.html',
  styleUrl: './batch-sessions.css',
  imports: [
    FormField,
    FormRow,
    FormSection,
    MomentRow,
    NumbersDirective,
    NzIconModule,
    ReasonDialog,
    TrainerDialog,
    TranslatePipe,
  ],
})
export class BatchSessions {
  protected readonly batch = inject(BatchPage);
  private readonly questions = inject(ConfirmDialogService);
  private readonly say = injectSay();
  private readonly dayOrder = inject(AppSessionObject).text(enAppSession.DateFormatID);

  protected readonly form = this.batch.form;
  protected readonly attendance = [
    { part: 'attendanceBeforeHours', field: 'Attendence Before', label: 'ATTENDANCE_BEFORE' },
    { part: 'attendanceAfterHours', field: 'Attendence After', label: 'ATTENDANCE_AFTER' },
  ] as const;
  protected readonly isPicking = signal(false);
  /** The trainer who is to be removed from a session, in the dialog for the reason. */
  protected readonly leaving = signal<
    { readonly session: number; readonly trainer: TrainerDraft } | undefined
  >(undefined);
  protected readonly sessionCount = computed(() => this.form.sessions().value().length);
  protected readonly holds = computed(() => {
    const sessions = this.form.sessions().value();
    // Takes the first and the last session by their place in the list, not by date.
    const days = [sessions[0]?.sessionStartDate, sessions.at(-1)?.sessionEndDate];
    const [first, last] = days.map((day) => readableDay(day, this.dayOrder));
    // A batch within one day shows that day once, and a missing day leaves no dash behind. The set
    // names a trainer once, however many sessions he has.
    return inShort(
      this.say('SESSION_COUNT', { count: sessions.length }),
      first === last ? first : [first, last].filter(Boolean).join(' – '),
      ...new Set(
        sessions.flatMap(({ batchTrainer }) => batchTrainer.map((one) => one.trainerName)),
      ),
    );
  });

  constructor() {
    // Runs again whenever the sessions change. It only switches the loading on, so moving a
    // session back doesn't undo it.
    effect(() => {
      if (this.isMoved()) this.batch.lists.areTrainersWanted.set(true);
    });
  }

  /**
   * Whether a session with trainers has another time than before, when they may have other
   * bookings.
   */
  private isMoved(): boolean {
    // Sessions are matched by id rather than by place, so removing one doesn't make the later ones
    // look moved. An added session whose id isn't in the map has no earlier time and counts as
    // moved once it has a trainer.
    const before = new Map(
      this.batch.initial().sessions.map((one) => [one.timing_ID, timeOf(one)]),
    );
    return this.form
      .sessions()
      .value()
      .some((one) => one.batchTrainer.length && timeOf(one) !== before.get(one.timing_ID));
  }

  /**
   * The slice holds one session, or none if there is no such place, so trainerClashes never meets
   * an undefined session. Until there are bookings to compare, the result is empty.
   */
  protected clashesOf(at: number): string[] {
    const { sessions, trainingBatchID } = this.form().value();
    const bookings = this.batch.lists.trainerListData.value();
    return trainerClashes(bookings, sessions.slice(at, at + 1), trainingBatchID);
  }

  protected nameOf(at: number): string {
    const name = this.form.sessions().value()[at]?.sessionName;
    // An unnamed session is called by its number, counted from 1: place 0 becomes number 1.
    return name || this.say('SESSION_NUMBER', { number: at + 1 });
  }

  protected roleOf({ rejectionReason, trainerStatus, trainerType }: TrainerDraft): string {
    const type = { 1: 'TRAINER_PRIMARY', 2: 'TRAINER_SECONDARY', 3: '' }[trainerType];
    const answer = {
      ACCEPT: 'TRAINER_ACCEPTED',
      CANCEL: 'TRAINER_CANCELLED',
      REJECT: 'TRAINER_REJECTED',
      'No Response': 'TRAINER_SILENT',
    }[trainerStatus];
    // A rejected trainer is shown without his type. removeTrainerFromList sets it to '1', so a
    // secondary trainer would otherwise appear as a primary one.
    return inShort(trainerStatus !== 'REJECT' && this.say(type), this.say(answer), rejectionReason);
  }

  /** Adds a session, or removes the one at this place. */
  protected async sessionCountVariation(
    action: 'ADDSESSION' | 'REMOVESESSION',
    at: number,
  ): Promise<void> {
    // If the user declines, nothing changes and the faults on show stay, too.
    if (action === 'REMOVESESSION' && !(await this.mayRemove(at))) return;
    this.change((sessions) =>
      action === 'ADDSESSION' ? [...sessions, newSession()] : sessions.toSpliced(at, 1),
    );
    this.batch.forgetTry();
  }

  /** Asks before a session goes with what somebody has entered there. */
  private async mayRemove(at: number): Promise<boolean> {
    const session = this.form.sessions().value()[at];
    // A missing or untouched session goes without a question.
    if (!session || isBlank(session)) return true;
    const options = { params: { name: this.nameOf(at) }, button: 'REMOVE', isDanger: true };
    return this.questions.confirm('REMOVE_SESSION', options);
  }

  /**
   * The trainers must be asked for here, since their list isn't requested before areTrainersWanted
   * is set.
   */
  protected filterTrainer(): void {
    this.batch.lists.areTrainersWanted.set(true);
    this.isPicking.set(true);
  }

  /** Removes a trainer. If he knows of the session, a reason is needed. */
  protected takeOff(session: number, trainer: TrainerDraft): void {
    const timing = this.form.sessions().value()[session]?.timing_ID ?? 0;
    // In the first case the draft stays as it is until a reason is given. Otherwise the trainer
    // leaves the list at once.
    if (this.batch.wasOn(timing, trainer.trainer_ID)) this.leaving.set({ session, trainer });
    else
      this.changeTrainers(session, (all) =>
        all.filter(({ trainer_ID }) => trainer_ID !== trainer.trainer_ID),
      );
  }

  /**
   * Keeps the trainer in his place, so that the record can tell the server of the rejection and
   * its reason. With the status REJECT he no longer counts in the search for clashes.
   */
  protected removeTrainerFromList(session: number, trainer: TrainerDraft, reason: string): void {
    const rejected: TrainerDraft = {
      ...trainer,
      trainerStatus: 'REJECT',
      trainerType: '1',
      rejectionReason: reason,
      isAutoAccept: false,
    };
    this.changeTrainers(session, (all) =>
      all.map((one) => (one.trainer_ID === trainer.trainer_ID ? rejected : one)),
    );
    this.leaving.set(undefined);
  }

  /**
   * Copies just the session at this place and gives it the new list. The others stay the same
   * objects.
   */
  private changeTrainers(
    at: number,
    change: (trainers: readonly TrainerDraft[]) => readonly TrainerDraft[],
  ): void {
    this.change((sessions) =>
      sessions.map((one, i) =>
        i === at ? { ...one, batchTrainer: change(one.batchTrainer) } : one,
      ),
    );
  }

  /**
   * The callback must return a new array, since a signal doesn't report a change if it gets the
   * same one back.
   */
  private change(change: (sessions: SessionDraft[]) => SessionDraft[]): void {
    this.form.sessions().value.update(change);
  }
}

/**
 * Compares the texts of both objects, so the members must come in the same order as in newSession.
 * A session with a stored id is never blank, even if its fields are empty.
 */
const isBlank = (session: SessionDraft) => JSON.stringify(session) === JSON.stringify(newSession());

/**
 * Serves only to tell whether two times are equal. A change to any of the four parts gives another
 * text.
 */
const timeOf = (session: SessionDraft) =>
  [
    session.sessionStartDate,
    session.sessionStartTime,
    session.sessionEndDate,
    session.sessionEndTime,
  ].join();
