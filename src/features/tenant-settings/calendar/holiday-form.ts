/*
 * Edits a new or a stored holiday, whose date is three codes from the lists of days, months and
 * years. The row is turned into plain text values that fill the form, and the rules check these on
 * each change. Only when all three codes are chosen are they tested together as a date. Saving
 * hands FormHost a function that builds the request from what was entered, what was opened and the
 * latest stored holiday.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { form, FormField, required, validate } from '@angular/forms/signals';
import type { ReplyTable } from '#core/reply-table';
import type { Holiday } from '#protocol/tenant-settings/calendar';
import { ChoiceField } from '#ui/choice-field/choice-field';
import { EditForm } from '#ui/edit-form/edit-form';
import { FormHost } from '#ui/edit-form/form-host';
import { overLatest } from '#ui/edit-form/over-latest';
import { FormRow } from '#ui/form-row/form-row';
import { needed } from '#ui/form-row/needed';
import { HolidayManagementService } from './calendar.services';
import { type CalendarParts, choicesOf, dayOf } from './calendar-parts';

const replies: ReplyTable = {
  SUCCESS: { type: 'success', text: 'HOLIDAY_SAVED' },
  EXISTS: { type: 'error', text: 'HOLIDAY_EXISTS' },
};

/**
 * These codes mean a date only together, so overLatest is given them as one list.
 */
const dayParts = ['DayCode', 'MonthCode', 'YearCode'] as const;

/**
 * Gives form values for a stored holiday, and empty ones for undefined. Codes become text, as the
 * ids of the choices are text, so 2 and "2" count as the same choice.
 */
const readHoliday = ({
  DayCode = '',
  HolidayName = '',
  MonthCode = '',
  YearCode = '',
}: Partial<Holiday> = {}) => ({
  HolidayName,
  DayCode: String(DayCode),
  MonthCode: String(MonthCode),
  YearCode: String(YearCode),
});

/** The form of a holiday. */
@Component({
  selector: 'app-holiday-form',
  template: `
    <app-edit-form [title]="row() ? 'CHANGE_HOLIDAY' : 'NEW_HOLIDAY'" [form]="form">
      <div class="fields">
        <app-form-row class="whole" label="HOLIDAY_NAME" for="name" [field]="form.HolidayName">
          <input class="ant-input" id="name" autocomplete="off" [formField]="form.HolidayName" />
        </app-form-row>
        @for (part of parts; track part.name) {
          <app-form-row [label]="part.label" [for]="part.name" [field]="form[part.name]">
            <app-choice-field
              [id]="part.name"
              [formField]="form[part.name]"
              [list]="choicesOf(lists()[part.list])"
            />
          </app-form-row>
        }
      </div>
    </app-edit-form>
  `,
  imports: [ChoiceField, EditForm, FormField, FormRow],
})
export class HolidayForm {
  private readonly list = inject(FormHost);
  private readonly service = inject(HolidayManagementService);

  /** The holiday; undefined for a new one. */
  readonly row = input<Holiday>();
  readonly lists = input.required<CalendarParts>();

  protected readonly choicesOf = choicesOf;
  /**
   * One entry for each drop-down: the field, its label and the list it offers. The template and
   * the rules both loop over it, so a further part needs only one new entry here, besides its
   * field and list.
   */
  protected readonly parts = [
    { name: 'DayCode', label: 'DAY', list: 'days' },
    { name: 'MonthCode', label: 'MONTH', list: 'months' },
    { name: 'YearCode', label: 'YEAR', list: 'years' },
  ] as const;
  protected readonly form = form(
    linkedSignal(() => readHoliday(this.row())),
    (field) => {
      needed(field.HolidayName);
      for (const { name } of this.parts) required(field[name], { message: 'FIELD_MISSING' });
      // The error appears at the day, but valueOf also reads the month and the year, so a change
      // to either one checks the day again.
      validate(field.DayCode, ({ valueOf }) => {
        const codes = {
          DayCode: valueOf(field.DayCode),
          MonthCode: valueOf(field.MonthCode),
          YearCode: valueOf(field.YearCode),
        };
        // While a code is still empty, the required rules speak alone.
        const isWhole = Object.values(codes).every(Boolean);
        // The year of a stored holiday may not be on offer any more.
        const isStored = this.parts.every(({ name }) => codes[name] === String(this.row()?.[name]));
        // Day 31 with February would roll over into March, so dayOf gives undefined and the form
        // refuses it. A new holiday has no row, so its codes are compared with "undefined" and it
        // is checked in full.
        const isWrong = isWhole && !isStored && !dayOf(codes, this.lists());
        return isWrong ? { kind: 'day', message: 'NO_SUCH_DAY' } : undefined;
      });
    },
    { submission: { action: () => this.save() } },
  );

  private save(): Promise<void> {
    // It is a function because the values depend on the stored holiday at the time of saving.
    // Without one, the code 0 marks a new holiday.
    const request = (latest?: Holiday) => {
      // The opened values are read from the row again, so they show what the user really changed.
      const [entered, opened] = [this.form().value(), readHoliday(this.row())];
      const values = overLatest(entered, opened, readHoliday(latest), dayParts);
      return this.service.manageHolidays({ HolidayCode: latest?.HolidayCode ?? 0, ...values });
    };
    return this.list.save('manageHolidays', request, replies);
  }
}
