/** Holidays and years of a tenant: paths and records. */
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
