import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { type CourseTopicList, elearn, readCourseList } from '#protocol/courses/paths';
import { queryText } from '#protocol/query-text';
import { ApiService } from './api.service';
import { Device } from './device/device';
import { DeviceTable } from './device/device-table';

/** The phone's JSON tables, and the course calls that keep them up to date. */
@Service()
export class LocalBackendService {
  private readonly apiService = inject(ApiService);
  private readonly device = inject(Device);
  private readonly tables = new Map<string, DeviceTable<unknown>>();

  get isMobile(): boolean {
    return this.device.isPhone;
  }

  /** The phone's table of that name. Change it by its `change`, so that no other change is lost. */
  table<Content>(name: string): DeviceTable<Content> {
    const table = this.tables.get(name) ?? new DeviceTable<unknown>(this.device, name);
    this.tables.set(name, table);
    return table as DeviceTable<Content>;
  }

  /** Reads a table; null for an empty one. Fails when there is none, or when it can't be read. */
  get<Content>(name: string): Promise<Content | null> {
    return this.table<Content>(name).read();
  }

  /**
   * Writes a table. Fails when nothing was written; browsers that simulate no phone keep no tables.
   */
  set<Content>(content: Content, name: string): Promise<Content> {
    return this.table<Content>(name).write(content);
  }

  /** All courses that the user has been assigned. */
  getElearnData(DomainID: string | number): Observable<CourseTopicList> {
    return this.apiService
      .get<CourseTopicList | null>(queryText(elearn.getCourseList, { DomainID }))
      .pipe(map(readCourseList));
  }

  /** The courses that have changed since the date; course 0 stands for all. */
  getLatestElearnData(
    DomainID: string | number,
    CourseID: string | number,
    LastSyncDate: string,
  ): Observable<CourseTopicList> {
    const query = { DomainID, CourseID, LastSyncDate };
    return this.apiService
      .get<CourseTopicList | null>(queryText(elearn.getLatestElearnData, query))
      .pipe(map(readCourseList));
  }

  /** Tells the server that the phone has the course's newest state. */
  postSyncedcall(DomainID: string | number, CourseID: string | number): Observable<unknown> {
    return this.apiService.post(queryText(elearn.postSyncedcall, { DomainID, CourseID }));
  }
}
