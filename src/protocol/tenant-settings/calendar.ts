/** An entry of the lists that days are put together from. */
export interface CalendarPart {
  readonly Code: number | string;
  readonly Name: string;
}

/** A day off. Its parts are codes of the lists. */
export interface Holiday {
  /** 0 for a new one. */
  readonly HolidayCode: number | string;
  readonly HolidayName: string;
  readonly YearCode: number | string;
  readonly MonthCode: number | string;
  readonly DayCode: number | string;
}

/** A year in which a tenant's calendar is kept. */
export interface DomainYear {
  readonly Ref_Domain_ID?: number | string;
  readonly YearCode?: number | string;
}
