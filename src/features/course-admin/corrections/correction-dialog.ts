/*
 * Shows what the list tells about a learner's course and sends one data element with its new value
 * to the service. The parent supplies the page visit, the learner, the course and the columns; the
 * record display is derived from the last two. Saving runs through the page visit, whose `busy`
 * state the frame also shows. A failure leaves the dialog open with the typed text, while success
 * only emits `saved`, so taking the dialog away is up to the parent.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { form, FormField } from '@angular/forms/signals';
import { TranslatePipe } from '@ngx-translate/core';
import { AlertService } from '#core/alert.service';
import type { PageVisit } from '#core/open-page';
import { whenDone } from '#core/when-done';
import type { FoundLearner, LearnerCourseRow } from '#protocol/course-admin/corrections';
import { cellText, type GridColumn } from '#ui/admin-grid/grid-rows';
import { dayOrder } from '#ui/day-field/day-input';
import { DialogFrame } from '#ui/dialog-frame/dialog-frame';
import { FormRow } from '#ui/form-row/form-row';
import { UpdateCourseStatusDetailsService } from './update-course-status-details.service';

/** The data elements of SCORM 1.2 on offer. Others can be typed. */
const elements = [
  'cmi.core.lesson_status',
  'cmi.core.score.raw',
  'cmi.core.score.min',
  'cmi.core.score.max',
  'cmi.core.lesson_location',
  'cmi.core.total_time',
  'cmi.core.session_time',
  'cmi.core.exit',
  'cmi.core.entry',
  'cmi.core.credit',
  'cmi.core.lesson_mode',
  'cmi.suspend_data',
  'cmi.launch_data',
  'cmi.comments',
];

/** The dialog that corrects a value in a learner's record of a course. */
@Component({
  selector: 'app-correction-dialog',
  template: `
    <app-dialog-frame
      button="SAVE"
      title="CORRECT_VALUE"
      [busy]="page().busy()"
      [fault]="fault()"
      (acted)="UpdateVale()"
      (closed)="closed.emit()"
    >
      <dl class="facts">
        <div>
          <dt>{{ 'USER_CODE' | translate }}</dt>
          <dd>{{ user().User_Code }}</dd>
        </div>
        <div>
          <dt>{{ 'COURSE' | translate }}</dt>
          <dd>{{ course().CourseName }}</dd>
        </div>
      </dl>
      <app-form-row label="DATA_ELEMENT" for="data-element">
        <input
          class="ant-input"
          autocomplete="off"
          id="data-element"
          list="data-elements"
          [formField]="form.element"
        />
        <datalist id="data-elements">
          @for (element of elements; track element) {
            <option [value]="element"></option>
          }
        </datalist>
      </app-form-row>
      <app-form-row label="VALUE" for="data-value">
        <input class="ant-input" autocomplete="off" id="data-value" [formField]="form.value" />
      </app-form-row>
      <!-- Below the fields, since a record may be long. -->
      <dl class="facts">
        @for (fact of record(); track fact.name) {
          <div>
            <dt>{{ fact.name }}</dt>
            <dd>{{ fact.text }}</dd>
          </div>
        }
      </dl>
    </app-dialog-frame>
  `,
  imports: [DialogFrame, FormField, FormRow, TranslatePipe],
})
export class CorrectionDialog {
  private readonly alertService = inject(AlertService);
  private readonly service = inject(UpdateCourseStatusDetailsService);
  private readonly dayOrder = dayOrder();

  readonly page = input.required<PageVisit>();
  readonly user = input.required<FoundLearner>();
  /**
   * The correction names the course by this row's `Ref_CourseID`, and the record below the fields
   * is read from the same row.
   */
  readonly course = input.required<LearnerCourseRow>();
  /** The columns of the list that has the course. */
  readonly columns = input.required<readonly GridColumn<LearnerCourseRow>[]>();
  readonly closed = output();
  /**
   * Comes without `closed`, so the parent has to handle both.
   */
  readonly saved = output();

  /** What is on record now, as far as the list tells. */
  protected readonly record = computed(() =>
    this.columns().flatMap((column) => {
      // Formatted by the same function and columns as a grid cell, with the day order that
      // `dayOrder` gives.
      const text = cellText(this.course(), column, this.dayOrder);
      // Returning a list of one or none lets `flatMap` drop columns without a name and cells
      // without text. The template tracks facts by name, so column names should differ from each
      // other.
      return column.name && text ? [{ name: column.name, text }] : [];
    }),
  );
  /**
   * A template reaches only members of its class, hence this alias of the constant.
   */
  protected readonly elements = elements;
  protected readonly fault = signal('');
  /**
   * Has no validators; the check in `UpdateVale` is made by hand and reported through `fault`.
   */
  protected readonly form = form(signal({ element: '', value: '' }));

  protected async UpdateVale(): Promise<void> {
    // Read once before the request, so typing while it is under way doesn't alter what is sent.
    const { element, value } = this.form().value();
    if (!element && !value) {
      this.fault.set('Please fill out this text field');
      return;
    }
    // Removes the message of an earlier try, which would otherwise stand there during the new one.
    this.fault.set('');
    const correction = {
      DataElement: element,
      InputValue: value,
      Ref_Domain_ID: this.page().visitor.domainID,
      Ref_User_ID: this.user().Ref_User_ID,
      Ref_CourseID: this.course().Ref_CourseID,
    };
    // `run` gives back what the action returns. The action's `true` is thus the sign that the
    // request was completed, and anything falsy counts as a failure.
    const isSent = await this.page().run(
      ['updatecoursestatusdetails', 'index.component', 'UpdateVale()'],
      async () => {
        // Must be awaited: otherwise `true` would be returned, and success announced, before the
        // service has answered.
        await whenDone(this.service.postCourseManagement(correction));
        return true;
      },
    );
    if (!isSent) {
      this.fault.set('SOMETHING_WENT_WRONG');
      // Leaves before `saved` is emitted, so the entries remain for another try.
      return;
    }
    this.alertService.success('Sync User Missing Data Successfully', true);
    this.saved.emit();
  }
}
