/*
 * Loads the holidays together with the lists that explain their codes, and shows them in a table
 * with a form. Each date is worked out from the codes wherever it is needed: for the order, for
 * the column and for the question before deleting. The table reads the lists of the current load,
 * while the form gets a copy that outlives a failed one.
 */
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { forkJoin } from 'rxjs';
import { BaseComponent } from '#core/base.component';
import { writtenDay } from '#core/day-text';
import { openPage } from '#core/open-page';
import type { Holiday } from '#protocol/tenant-settings/calendar';
import type { GridColumn } from '#ui/admin-grid/grid-rows';
import type { ListActions } from '#ui/list-page/list-actions';
import { ListPage } from '#ui/list-page/list-page';
import { HolidayManagementService } from './calendar.services';
import { type CalendarParts, dayOf, inOrder } from './calendar-parts';
import { HolidayForm } from './holiday-form';

/** The list of holidays, the next ones first. */
@Component({
  selector: 'app-holidaymanagement',
  template: `
    <app-list-page
      title="HOLIDAYS"
      emptyTitle="NO_HOLIDAYS"
      add="NEW_HOLIDAY"
      rowKey="HolidayCode"
      [page]="page"
      [rows]="rows"
      [columns]="columns"
      [actions]="actions"
    >
      <ng-template #form let-row>
        <app-holiday-form [row]="row" [lists]="parts()" />
      </ng-template>
    </app-list-page>
  `,
  imports: [HolidayForm, ListPage],
})
export class HolidayManagementComponent extends BaseComponent {
  private readonly service = inject(HolidayManagementService);

  protected readonly page = openPage('holidaymanagement');
  /**
   * The nested forkJoin makes all four requests parts of one load, so no holiday appears before
   * its date can be worked out.
   */
  protected readonly loaded = this.page.load(
    'getHolidays',
    () =>
      forkJoin({
        holidays: this.service.getHolidays(),
        parts: forkJoin({
          years: this.service.getYears(),
          months: this.service.getMonths(),
          days: this.service.getDays(),
        }),
      }),
    { holidays: [], parts: { years: [], months: [], days: [] } satisfies CalendarParts },
  );
  /** They stay for an open form, though its save may fail to load the holidays again. */
  protected readonly parts = linkedSignal<CalendarParts, CalendarParts>({
    source: () => this.loaded.value().parts,
    // An empty list of days means that nothing is loaded. Then the lists from before are kept: 31
    // days followed by none still gives 31. The first time there is nothing before, so the empty
    // lists are used.
    computation: (latest, before) => (latest.days.length ? latest : (before?.value ?? latest)),
  });
  protected readonly rows = {
    ...this.loaded,
    value: computed(() => inOrder(this.loaded.value().holidays, this.loaded.value().parts)),
  };
  protected readonly columns: readonly GridColumn<Holiday>[] = [
    { field: 'HolidayName', title: 'HOLIDAY_NAME', opens: true },
    { field: 'DayCode', title: 'DAY', value: (row) => dayOf(row, this.loaded.value().parts) },
  ];
  protected readonly actions: ListActions<Holiday> = {
    name: 'deleteHolidays',
    nameOf: (row) => {
      // Without a valid day the question shows just the holiday's name.
      const day = dayOf(row, this.loaded.value().parts);
      return [row.HolidayName, day && writtenDay(day)].filter(Boolean).join(', ');
    },
    offered: [
      {
        flag: 'DELETE',
        icon: 'delete',
        right: 'delete',
        question: 'DELETE_HOLIDAY',
      },
    ],
    send: ([row]) => this.service.deleteHolidays(row?.HolidayCode ?? 0),
    replies: { SUCCESS: { type: 'success', text: 'HOLIDAY_DELETED' } },
  };
}
