/*
 * Holds a schedule in one writable signal that the form edits, and derives from its choices which
 * blocks of texts are needed and so have to be complete. Reminders are added and removed by
 * replacing their array. A submit renews the signatures if a needed block uses some, looks at
 * those blocks again, builds the record and sends it within the page's `run`. `sent` follows the
 * end of the request, failed or not, while `stored` needs a reply for which the page's `tell`
 * returns true.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { applyEach, form, FormField, validate, type ValidationError } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { PageVisit } from '#core/open-page';
import { injectSay } from '#core/say';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { EditForm } from '#ui/edit-form/edit-form';
import { NumbersDirective } from '#ui/fields/numbers.directive';
import { showFirstFault } from '#ui/form-row/first-fault';
import { FormRow } from '#ui/form-row/form-row';
import { FormSection } from '#ui/form-row/form-section';
import { injectTellGaps, lacksOnlySignatures } from '../tell-gaps';
import { injectMayEmpty } from '../texts/may-empty';
import { checkRecipients, RecipientRows } from '../texts/recipient-rows';
import { nobody } from '../texts/recipients';
import { templateReplies } from '../texts/template-record';
import { MiniSchedulerService } from './mini-scheduler.service';
import { blankBlock, signaturesIn, writtenIn } from './schedule-block';
import { checkBlock, ScheduleBlockForm } from './schedule-block-form';
import type { ScheduleLists } from './schedule-lists';
import {
  neededBlocks,
  type PointValues,
  refrencePointKeys,
  scheduleRecord,
  type ScheduleValues,
} from './schedule-record';

/** The blocks of texts: at the assignment, for all reminders, and for single ones. */
const blockNames = ['main', 'reminder', 'own'] as const;

/** A new reminder. It must be a new object each time, since the form identifies it by that. */
const newPoint = (): PointValues => ({
  noOfDays: '0',
  refPoint: '',
  to: nobody,
  cc: nobody,
  bcc: nobody,
  hasOwnText: false,
});

/** The form of a schedule, with the mail at an assignment, and its reminders. */
@Component({
  selector: 'app-schedule-form',
  templateUrl: './schedule-form.html',
  styles: `
    @layer page {
      fieldset {
        margin-bottom: var(--s3);
      }
      app-schedule-block + button {
        justify-self: start;
      }
    }
  `,
  imports: [
    ChoiceField,
    DialogFrame,
    EditForm,
    FormField,
    FormRow,
    FormSection,
    NumbersDirective,
    RecipientRows,
    ScheduleBlockForm,
    TranslatePipe,
  ],
})
export class ScheduleForm {
  private readonly mayEmpty = injectMayEmpty();
  private readonly say = injectSay();
  private readonly service = inject(MiniSchedulerService);
  private readonly tellGaps = injectTellGaps();

  readonly page = input.required<PageVisit>();
  readonly lists = input.required<ScheduleLists>();
  /** Called when the schedule was sent, though no answer may have come. */
  readonly sent = output();
  /** Called when the schedule was saved. */
  readonly stored = output();
  /** Called when the form was closed without a save. */
  readonly left = output();

  /**
   * The ids go into the record unchanged as `assignComm`, and `neededBlocks` and the checks below
   * compare with them, so they can't be renumbered here alone.
   */
  protected readonly assignChoices = [
    { id: 1, text: this.say('SEND_ON_ASSIGNMENT') },
    { id: 2, text: this.say('SEND_NOTHING') },
  ];
  /**
   * The ids become `remEscComm`. There is no 2 here, and 3 is the number that turns reminders on
   * throughout.
   */
  protected readonly remindChoices = [
    { id: 1, text: this.say('NO_REMINDING') },
    { id: 3, text: this.say('BY_REFERENCE_POINTS') },
  ];
  protected readonly refrencePoints = refrencePointKeys.map((id) => ({ id, text: id }));
  protected readonly recipientKinds = [
    { name: 'to', label: 'MAIL_TO' },
    { name: 'cc', label: 'MAIL_CC' },
    { name: 'bcc', label: 'MAIL_BCC' },
  ] as const;
  /**
   * Whether the dialog for the reminders' own text is open. A submit opens it too, when a
   * signature in that text is gone.
   */
  protected readonly isOwnOpen = signal(false);

  /**
   * Begins again with blanks when the languages change, which drops what was typed. The three
   * blocks can start as one object, since an edit in the form makes new objects along its path
   * instead of changing this one.
   */
  private readonly values = linkedSignal((): ScheduleValues => {
    const block = blankBlock(this.lists().languages());
    return {
      assignComm: 1,
      remEscComm: 1,
      isSameTemplate: true,
      main: block,
      reminder: block,
      own: block,
      points: [],
    };
  });
  protected readonly needed = computed(() => neededBlocks(this.values()));
  protected readonly form = form(
    this.values,
    (path) => {
      // `lists` and `needed` are handed over unread: this runs while the class is being built,
      // before its required inputs are set. As functions they also let the checks follow later
      // choices.
      for (const name of blockNames) {
        checkBlock(path[name], this.lists, this.say, () => this.needed()[name]);
      }
      // No mail (2) together with no reminders (1) would leave nothing to send. Reading the other
      // choice by `valueOf` makes this check run again when that one changes.
      validate(path.assignComm, ({ value, valueOf }) =>
        value() === 2 && valueOf(path.remEscComm) === 1
          ? { kind: 'nothing', message: 'NOTHING_TO_SEND' }
          : undefined,
      );
      // Reminders stay in the values when they are turned off. Their checks must rest then, or a
      // half-filled reminder would block a schedule that sends none.
      const reminds = () => this.values().remEscComm === 3;
      validate(path.points, ({ value }) =>
        reminds() && !value().length
          ? { kind: 'required', message: 'REMINDERS_MISSING' }
          : undefined,
      );
      applyEach(path.points, (point) => {
        // The value is a string, so '0' passes and an empty one fails: a reminder may fall on the
        // reference day itself.
        validate(point.noOfDays, ({ value }) =>
          value() || !reminds() ? undefined : { kind: 'days', message: 'WHOLE_DAYS' },
        );
        validate(point.refPoint, ({ value }) =>
          value() || !reminds() ? undefined : { kind: 'required', message: 'FIELD_MISSING' },
        );
        // A reminder must have somebody to go to, but its copies may stay empty.
        checkRecipients(point.to, this.say, { isShown: reminds, isNeeded: () => true });
        checkRecipients(point.cc, this.say, { isShown: reminds, isNeeded: () => false });
        checkRecipients(point.bcc, this.say, { isShown: reminds, isNeeded: () => false });
      });
    },
    {
      submission: {
        action: () => this.submitData(),
        onInvalid: () => {
          if (!lacksOnlySignatures(this.form)) this.tellGaps();
        },
      },
    },
  );

  /** Adds the first reminder. Earlier ones are restored, and so is what was written for them. */
  protected setCommType(): void {
    if (this.form.remEscComm().value() !== 3 || this.form.points().value().length) return;
    this.form.points().value.set([newPoint()]);
  }

  /**
   * `at` counts for REMOVE alone. Its default of -1 matches no index, so a REMOVE without a place
   * changes nothing; with three reminders, REMOVE at 1 keeps those at 0 and 2.
   */
  protected addRemoveRefrencePoint(action: 'ADD' | 'REMOVE', at = -1): void {
    this.form
      .points()
      .value.update((points) =>
        action === 'ADD' ? [...points, newPoint()] : points.filter((_, i) => i !== at),
      );
  }

  /**
   * Empties the reminders' own text once `mayEmpty`, given its bodies and subjects, agrees. The
   * reset also clears the touched and dirty marks, and leaves the block with a single language.
   */
  protected async resetModal(): Promise<void> {
    if (!(await this.mayEmpty(writtenIn(this.form.own().value())))) return;
    this.form.own().reset(blankBlock(this.lists().languages()));
  }

  /** Closes the dialog for a reminder's own text, if that is complete. */
  protected closeOwn(): void {
    this.form.own().markAsTouched();
    if (this.form.own().valid()) this.isOwnOpen.set(false);
    else showFirstFault(this.form.own);
  }

  /**
   * Runs for a valid form. A returned error is put on the form as a whole, and undefined adds
   * none. The signatures must be renewed before validity is read again, as that is what can turn a
   * valid block invalid.
   */
  private async submitData(): Promise<ValidationError.WithFieldTree | undefined> {
    const { keys, languages, modes, renewSignatures, words } = this.lists();
    // The needed blocks with a signature in a chosen mode. If there are none, the renewal is
    // skipped.
    const signed = blockNames.filter(
      (name) => this.needed()[name] && signaturesIn(this.values()[name], modes()).length,
    );
    if (signed.length) await renewSignatures();
    // Nothing was wrong before, so what is wrong now is a signature that a colleague has deleted.
    const wrong = signed.find((name) => this.form[name]().invalid());
    if (wrong === 'own') this.isOwnOpen.set(true); // the dialog that has its field
    if (wrong) return { kind: 'gone', message: 'SIGNATURE_GONE', fieldTree: this.form };
    // Built outside of `save`, since it contains random identifiers: calling `save` again would
    // send the same ones.
    const record = scheduleRecord(this.values(), this.page().visitor, {
      languages: languages(),
      modes: modes(),
      words: words(),
      keys: keys(),
    });
    const save = async () => {
      const sending = firstValueFrom(this.service.CreateUpdate(record));
      // `finally` emits on a failure too, because the server may have carried out the request
      // though its answer was lost. The error then goes on to `run`, and the lines below are
      // skipped.
      const reply = await sending.finally(() => this.sent.emit());
      const { INSERTED } = templateReplies(this.say, 'SCHEDULE');
      if (this.page().tell(reply, INSERTED ? { INSERTED } : {})) this.stored.emit();
    };
    await this.page().run('submitData', save, { adding: this });
    return undefined;
  }
}
