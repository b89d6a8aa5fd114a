import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { ask } from '#core/asked-for';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { lastingReason } from '#core/refusal';
import { type AttendanceEntry, emptyAction } from '#protocol/classroom/trainings';
import { saysNo } from '#protocol/says-no';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { Waiting } from '#ui/load-failed/waiting';
import { type Choices, choicesText, choose, noChoices } from './choices';
import { type ChosenSession, TrainingActionDialog } from './training-action';

/** The dialog in which trainers mark who attends a session. */
@Component({
  selector: 'app-attendance-dialog',
  templateUrl: './attendance-dialog.html',
  styleUrl: './people.css',
  imports: [DialogFrame, TranslatePipe, Waiting],
})
export class AttendanceDialog extends TrainingActionDialog {
  private readonly confirmDialog = inject(ConfirmDialogService);

  readonly sessions = input.required<readonly ChosenSession[]>();

  /** The session's id, which stays the same when the sessions load again in another order. */
  protected readonly timingID = linkedSignal<readonly ChosenSession[], string>({
    source: this.sessions,
    computation: (sessions, before) => {
      const isThere = sessions.some(({ timingID }) => String(timingID) === before?.value);
      return isThere && before ? before.value : String(sessions[0]?.timingID ?? '');
    },
  });
  protected readonly at = computed(() =>
    this.sessions().findIndex(({ timingID }) => String(timingID) === this.timingID()),
  );
  protected readonly loaded = this.page.load(
    'getUserListForMarkingAttendance',
    () =>
      this.service
        .getListofUsersForMarkingAttendance(this.domainID, this.batchID(), this.timingID())
        .pipe(
          tap(() => this.note('CLASSROOMTRAINING', 'LISTOFPARTICIPANTS', 'LISTOFPARTICIPANTS')),
        ),
    [],
  );
  private readonly added = linkedSignal<unknown, readonly AttendanceEntry[]>({
    source: this.loaded.value,
    computation: () => [],
  });
  /** The session's lists of participants. Without one, nobody can be added. */
  protected readonly lists = computed(() =>
    (this.loaded.value() ?? []).filter((row) => String(row.timing_ID) === this.timingID()),
  );
  protected readonly people = computed(() => [
    ...this.lists().flatMap(({ attendances }) => attendances ?? []),
    ...this.added(),
  ]);
  /** The marks for the open session. They never go over to another one. */
  protected readonly marks = linkedSignal<string, Choices>({
    source: this.timingID,
    computation: () => noChoices,
  });
  protected readonly fault = signal('');
  private readonly codeBox = viewChild<ElementRef<HTMLInputElement>>('code');

  protected idOf({ userCode = '', userID }: AttendanceEntry): string {
    // Users who were added by their codes have no id here.
    return Number(userID) ? String(userID) : userCode;
  }

  protected isPresent(entry: AttendanceEntry): boolean {
    const mark = this.marks().get(this.idOf(entry));
    const known = ['present', 'equivalentattended'].includes(
      entry.userAttendance?.toLowerCase() ?? '',
    );
    return mark === undefined ? known : mark === '1';
  }

  protected onChangAttendence(entry: AttendanceEntry, isPresent: boolean): void {
    this.marks.update((marks) => choose(marks, this.idOf(entry), isPresent ? '1' : '0'));
  }

  /**
   * Marks a participant as present by his user code, and adds him if he isn't listed. The code can't
   * have characters that separate codes in the request.
   */
  protected addOtherUserForAttendence(box: HTMLInputElement): void {
    const userCode = box.value.trim();
    if (/[|,]/.test(userCode)) {
      this.fault.set('CODE_WITHOUT_SEPARATORS');
      return;
    }
    box.value = '';
    this.fault.set('');
    if (!userCode) return;
    const none = '-';
    const listed = this.people().find((one) => one.userCode === userCode);
    const entry: AttendanceEntry = listed ?? {
      userID: 0,
      timing_ID: this.timingID(),
      userName: userCode,
      userAttendance: none,
      trainerFeedback: none,
      userFeedback: none,
      userStatus: none,
      managerStatus: none,
      userCode,
    };
    if (!listed) this.added.update((added) => [...added, entry]);
    if (!this.isPresent(entry)) this.onChangAttendence(entry, true);
  }

  protected async sessionChnage(by: 1 | -1): Promise<void> {
    const next = this.sessions()[this.at() + by];
    if (!next) return;
    const count = this.marks().size;
    if (
      count &&
      !(await this.confirmDialog.confirm('DROP_MARKS', { params: { count }, button: 'DROP' }))
    )
      return;
    this.timingID.set(String(next.timingID));
  }

  protected async listofUsersForMarkingAttendance(): Promise<void> {
    const { _modalService } = this._base;
    const box = this.codeBox()?.nativeElement;
    if (box?.value.trim()) {
      this.addOtherUserForAttendence(box); // who is typed there would be missing
      if (this.fault()) return;
    }
    if (!this.marks().size) return _modalService.success('SELECTCHECKBOXFORMARKATTENDENCE');
    this.fault.set('');
    const done = await this.send(
      'listofUsersForMarkingAttendance Trainer',
      () =>
        this.service.postListofUsersForMarkingAttendance({
          ...emptyAction(),
          domainID: this.domainID,
          trainingBatch_ID: this.batchID(),
          participants: choicesText(this.marks()),
          timing_ID: this.timingID(),
        }),
      { says: (text) => this.fault.set(text) },
    );
    if (!done) {
      const lost = await this.lostSession();
      if (lost) this.fault.set(lost);
      this.changed.emit(); // the session may be gone, or the marks stored though no answer came
      return;
    }
    const { message, Operation: unknown } = done.reply?.[0] ?? {};
    if (!unknown && saysNo(message ?? '')) {
      this.fault.set(message ?? '');
      return;
    }
    const text = unknown
      ? `${this.say('USER_CODE_INVALID', { code: unknown })} ${message ?? ''}`
      : message || 'SUCCESS';
    const said = this.section() === 'AGENDA' ? undefined : (message ?? '');
    this.note(this.section(), 'CLASSROOMTRAININGATTENDANCE', text, said);
    await (unknown ? _modalService.error(text) : _modalService.success(text));
    this.changed.emit();
    if (!unknown) {
      this.closed.emit();
      return;
    }
    // Cleared only now, so that the marks showed until the new list has arrived.
    this.marks.set(noChoices);
    this.loaded.reload();
  }

  /** Says that the session can't be found if a colleague has deleted it, or its training; else "". */
  private async lostSession(): Promise<string> {
    const { name = '' } = this.sessions()[this.at()] ?? {};
    const isThere = await ask(
      this.service.getTrainningSessionDetails(this.domainID, this.batchID()),
    ).then(
      (rows) => rows?.some(({ timingID }) => String(timingID) === this.timingID()),
      (error: unknown) => lastingReason(error) === undefined,
    );
    return isThere ? '' : `${name}: ${this.say('NOT_THERE')}`;
  }

  /**
   * Writes a log entry. On the agenda it has the message that showed, in the calendar the server's
   * reply.
   */
  private note(section: string, action: string, result: string, said?: string): void {
    this.page.log({ module: 'MARKATTENDANCE', section, action, message: 'TRAINER', result, said });
  }
}
