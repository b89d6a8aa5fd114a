/*
 * Collects a task's texts and due day in a signal form, and its progress in a slider beside it,
 * because the two are saved differently. The form goes out as a whole through `send`, which calls
 * `save`. A slider move goes through `move`: for a stored task it calls `rate` at once, for a new
 * one the place waits in `position` until the save. Once `position` is set, it overrules the
 * task's own status in the template.
 */
import { Component, input, linkedSignal, output, signal } from '@angular/core';
import { form, FormField, required } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import type { Task } from '#protocol/product-requests/strategy-tree';
import { DayField } from '#ui/day-field/day-field';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { PercentSlider } from './percent-slider';
import { entryOf, positionOf, type TaskEntry } from './task-record';

/** The form for a task of an action plan. */
@Component({
  selector: 'app-task-dialog',
  template: `
    <app-dialog-frame
      id="add_task_ap"
      button="SAVE"
      [title]="task() ? 'Edit Task' : 'Add Task'"
      [form]="form"
      [holds]="[form().value(), task() ? 0 : position()]"
      [busy]="form().submitting()"
      [fault]="fault()"
      (closed)="closed.emit()"
    >
      <app-form-row label="TASK_NAME" for="task-name" [field]="form.taskNametxt">
        <input class="ant-input" id="task-name" autocomplete="off" [formField]="form.taskNametxt" />
      </app-form-row>
      <app-form-row label="TASK_PERSON" for="task-person" [field]="form.responsiblePersontxt">
        <input
          class="ant-input"
          id="task-person"
          autocomplete="off"
          [formField]="form.responsiblePersontxt"
        />
      </app-form-row>
      <app-form-row label="TASK_DUE" for="task-due" [field]="form.taskdueDatetxt">
        <app-day-field id="task-due" [formField]="form.taskdueDatetxt" />
      </app-form-row>
      <p>{{ 'TASK_DONE' | translate }}</p>
      <app-percent-slider
        [label]="'TASK_DONE' | translate"
        [position]="position() ?? positionOf(task()?.Status)"
        (moved)="move($event)"
      />
    </app-dialog-frame>
  `,
  styles: '@layer page { app-percent-slider { max-width: 320px; margin: 0 8px var(--s3); } }',
  imports: [DayField, DialogFrame, FormField, FormRow, PercentSlider, TranslatePipe],
})
export class TaskDialog {
  readonly task = input<Task>();
  /** Saves the task. Resolves with whether the server has stored it, and tells `says` why not. */
  readonly save =
    input.required<(entry: TaskEntry, says: (fault: string) => void) => Promise<boolean>>();
  /**
   * Stores the slider's place, from 0 to 4, for a task that exists already. On false, the slider
   * goes back.
   */
  readonly rate = input.required<(position: number) => Promise<boolean>>();
  readonly closed = output();

  /**
   * The linked signal is an editable copy of the task's values: typing changes the copy and not
   * the task, and a new value of `task` starts the form over.
   */
  protected readonly form = form(
    linkedSignal(() => entryOf(this.task())),
    (field) => {
      needed(field.taskNametxt, 'TASK_NAME_MISSING');
      needed(field.responsiblePersontxt, 'TASK_PERSON_MISSING');
      required(field.taskdueDatetxt, { message: 'TASK_DUE_MISSING' });
    },
    { submission: { action: () => this.send() } },
  );
  /** Where the user has moved the slider. */
  protected readonly position = signal<number | undefined>(undefined);
  /** The slider's place that the server has stored since. */
  private stored: number | undefined;
  protected readonly fault = signal('');
  protected readonly positionOf = positionOf;

  /** Called when the slider was moved. For a stored task, that is saved at once. */
  protected async move(position: number): Promise<void> {
    // This comes before the request, so that the slider's input has really changed and stepping
    // back after a failure is a change too. The slider resets its own state only on such a change.
    this.position.set(position);
    this.fault.set('');
    if (!this.task()) return;
    if (await this.rate()(position)) {
      this.stored = position;
    } else {
      // Goes back to the last place that was stored here, or to undefined if there was none. With
      // a status of "25", a refused move to 3 shows 1 again; had a move to 2 been stored before,
      // it would show 2.
      this.position.set(this.stored);
      this.fault.set('SOMETHING_WENT_WRONG');
    }
  }

  private async send(): Promise<void> {
    this.fault.set('');
    // An untouched slider leaves `position` undefined, which `taskRecord` reads as keeping the
    // status.
    const entry = { ...this.form().value(), position: this.position() };
    if (await this.save()(entry, (fault) => this.fault.set(fault))) this.closed.emit();
  }
}
