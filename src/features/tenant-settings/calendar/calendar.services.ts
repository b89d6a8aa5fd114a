/*
 * Builds the requests for the calendar lists, for the years of the tenants and for the holidays.
 * Reading and deleting are GET requests whose query says what is meant, while saving posts a whole
 * record. The two services share no state, and both pass the replies on to their callers unread.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { queryText } from '#protocol/query-text';
import { loginModule } from '#protocol/sign-in/paths';
import {
  calendarManagement,
  type CalendarPart,
  type DomainYear,
  type Holiday,
} from '#protocol/tenant-settings/calendar';
import type { DomainRow } from '#protocol/tenant-settings/paths';

@Service()
export class DomainYearMappingService extends BaseService {
  getYears(): Observable<CalendarPart[]> {
    return this.api.get(calendarManagement.getYears);
  }

  getDomains(): Observable<DomainRow[]> {
    return this.api.get(loginModule.domainList);
  }

  /** The years of all tenants, those of one, or one year. */
  getDomainYearMapping(domainID = 0, yearCode = ''): Observable<DomainYear[]> {
    // The "&" stays if there is no year, as the service expects.
    const domain = domainID > 0 ? `Ref_Domain_ID=${domainID}&` : '';
    const year = yearCode && `YearCode=${encodeURIComponent(yearCode)}`;
    // The sum is tested before "&&", so without a tenant and a year no "?" is added. Tenant 5
    // alone gives "?Ref_Domain_ID=5&", and with the year Y1 it gives
    // "?Ref_Domain_ID=5&YearCode=Y1".
    const query = domain + year && `?${domain}${year}`;
    return this.api.get(calendarManagement.getDomainYearMapping + query);
  }

  manageDomainYearMapping(record: DomainYear): Observable<unknown> {
    return this.api.post(calendarManagement.manageDomainYearMapping, record);
  }

  /**
   * Deletes a tenant's year. The path is the same as for reading, and the query says what to
   * delete.
   */
  deleteDomainYearMapping(query: string): Observable<unknown> {
    // The query is appended as it is, so it must bring its own "?" and be encoded already.
    return this.api.get(calendarManagement.getDomainYearMapping + query);
  }
}

@Service()
export class HolidayManagementService extends BaseService {
  getYears(): Observable<CalendarPart[]> {
    return this.api.get(calendarManagement.getYears);
  }

  getMonths(): Observable<CalendarPart[]> {
    return this.api.get(calendarManagement.getMonths);
  }

  getDays(): Observable<CalendarPart[]> {
    return this.api.get(calendarManagement.getDays);
  }

  getHolidays(): Observable<Holiday[]> {
    return this.api.get(calendarManagement.getHolidays);
  }

  manageHolidays(record: Holiday): Observable<unknown> {
    return this.api.post(calendarManagement.manageHolidays, record);
  }

  deleteHolidays(HolidayCode: number | string): Observable<unknown> {
    // This GET changes data, so it must not be sent just to look something up.
    return this.api.get(queryText(calendarManagement.deleteHolidays, { HolidayCode }));
  }
}
