import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { homeCalendar, widgetsModuleKeys } from '#protocol/home/paths';
import type { TrainingDay } from '#protocol/home/home-boxes';
import { queryText } from '#protocol/query-text';
import { isEmbedded } from '../index/embedded';

type Id = string | number;

/** Requests for the training calendar as a file, which the server makes for each download. */
@Service()
export class HomeService extends BaseService {
  getCalenderYear(domainID: Id): Observable<(string | number)[] | null> {
    return this.api.get(queryText(homeCalendar.trainingYears, { DomainID: domainID }));
  }

  /** Makes the file, and returns its address; "" if there are no trainings in that year. */
  downloadTrainingCalender(domainID: Id, year: Id): Observable<string> {
    const query = { DomainID: domainID, Year: year, FileType: 'EXCEL' };
    return this.api.get(
      isEmbedded()
        ? queryText(homeCalendar.downloadCalendar, query)
        : queryText(widgetsModuleKeys.trainingCalender, { ...query, FileUrl: 'Get' }),
    );
  }

  deleteFileFromServer(fileName: string, domainID: Id): Observable<unknown> {
    const query = { DomainID: domainID, FileName: fileName };
    return this.api.post(queryText(homeCalendar.downloadCalendar, query), '');
  }
}

/** Requests for the learner's classroom trainings by day. */
@Service()
export class TrainingCalendarService extends BaseService {
  gettrainingCalender(domainID: Id, FromDate: string, ToDate: string): Observable<TrainingDay[]> {
    const query = { DomainID: domainID, FromDate, ToDate };
    return this.api
      .get<TrainingDay[] | null>(queryText(homeCalendar.gettrainingCalender, query))
      .pipe(map((days) => days ?? []));
  }
}
