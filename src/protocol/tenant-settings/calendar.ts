/** Holidays and years: paths. */
export const calendarManagement = {
  getYears: 'v2/Calendar/GetYears',
  getMonths: 'v2/Calendar/GetMonths',
  getWeekDays: 'v2/Calendar/GetWeekDays',
  getDays: 'v2/Calendar/GetDays',
  getHolidays: 'v2/Calendar/GetHolidays',
  manageHolidays: 'v2/Calendar/ManageHolidays',
  deleteHolidays: 'v2/Calendar/DeleteHoliday',
  getDomainYearMapping: 'v2/Calendar/GetDomainYearMapping',
  manageDomainYearMapping: 'v2/Calendar/ManageDomainYearMapping',
  getCalendars: 'v2/Calendar/GetCalendars',
  manageCalendars: 'v2/Calendar/ManageCalendars',
  deleteCalendars: 'v2/Calendar/DeleteCalendar',
} as const;

/** A choice for a part of a holiday's date. */
export interface CalendarPart {
  readonly Code: number | string;
  readonly Name: string;
}

/** A holiday. The parts of its date are codes of the lists. */
export interface Holiday {
  /** 0 for a new one. */
  readonly HolidayCode: number | string;
  readonly HolidayName: string;
  readonly YearCode: number | string;
  readonly MonthCode: number | string;
  readonly DayCode: number | string;
}

/** The year for which a tenant has a calendar. */
export interface DomainYear {
  readonly Ref_Domain_ID?: number | string;
  readonly YearCode?: number | string;
}
