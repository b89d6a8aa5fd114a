/*
 * Collects one text, the reason, and gives it to the parent trimmed through `given`. The frame's
 * own closing is passed on through `closed`. Submitting emits the reason and nothing else, so the
 * parent has to change the session and take the dialog away.
 */
import { Component, input, output, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';

/** The dialog for the reason why a trainer is removed from a session that he knows of. */
@Component({
  selector: 'app-reason-dialog',
  template: `
    <app-dialog-frame
      title="TAKE_TRAINER_OFF"
      button="TAKE_OFF"
      [params]="{ name: name(), session: session() }"
      [form]="form"
      (closed)="closed.emit()"
    >
      <app-form-row for="off-reason" label="REASON" [field]="form.reason">
        <textarea class="ant-input" rows="3" id="off-reason" [formField]="form.reason"></textarea>
      </app-form-row>
    </app-dialog-frame>
  `,
  imports: [DialogFrame, FormField, FormRow],
})
export class ReasonDialog {
  readonly name = input.required<string>();
  readonly session = input.required<string>();
  readonly given = output<string>();
  readonly closed = output();

  protected readonly form = form(
    signal({ reason: '' }),
    ({ reason }) => needed(reason, 'REASON_MISSING'),
    {
      submission: {
        action: () => {
          this.given.emit(this.form.reason().value().trim());
          // The submission action has to return a promise, though nothing is awaited here.
          // Resolving without a value means that there is no error to show.
          return Promise.resolve();
        },
      },
    },
  );
}
