/*
 * Sends the requests for compliance to the paths in `brenholtcms`. The strategy tree is read into
 * its own type and given as a promise, while the other methods hand on the reply as an observable.
 * Task and note records arrive complete from the caller and are posted unchanged.
 */
import { Service } from '@angular/core';
import { firstValueFrom, map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  BarometerReply,
  BarometerRequest,
  NoteQuery,
  NoteRecord,
  NotesReply,
  StrategyTreeRequest,
  TaskCountReply,
  TaskRecord,
} from '#protocol/product-requests/compliance';
import { brenholtcms } from '#protocol/product-requests/paths';
import {
  readStrategyTree,
  type StrategyTree,
  type StrategyTreeReply,
} from '#protocol/product-requests/strategy-tree';
import { queryText } from '#protocol/query-text';

/** Requests for compliance. The last three change a task, though they are GETs. */
@Service()
export class BrenholtCmsService extends BaseService {
  GetICTaskCount(
    SubsidiaryName: string,
    PGLevel: string,
    LoggedUserId: string,
  ): Observable<TaskCountReply | null> {
    // The shorthand makes the parameter names the keys of the query, so renaming a parameter
    // changes the request.
    const query = { SubsidiaryName, PGLevel, LoggedUserId };
    return this.api.get(queryText(brenholtcms.getICTaskCount, query));
  }

  /**
   * The raw reply may be null; `readStrategyTree` deals with that, so callers receive a tree.
   */
  StrategyAndTacticsDetails(
    SwitchUserId: string,
    SubsidiaryName: string,
    Year: string,
    PhLevelId: string,
  ): Promise<StrategyTree> {
    const request: StrategyTreeRequest = { SwitchUserId, SubsidiaryName, Year, PhLevelId };
    return firstValueFrom(
      this.api
        .post<StrategyTreeReply | null>(brenholtcms.strategyAndTacticsDetails, request)
        .pipe(map(readStrategyTree)),
    );
  }

  /**
   * Takes the subsidiary's id, whereas the tree and the task count take its name. The level comes
   * before the year here, the other way round than for the tree, and the compiler can't notice a
   * swap of two strings.
   */
  LoadBarometer(
    REF_USER_ID: string,
    REF_SUBSIDIARY_ID: string,
    PG_LEVEL: string,
    Year: string,
  ): Observable<BarometerReply | null> {
    const request: BarometerRequest = { REF_USER_ID, REF_SUBSIDIARY_ID, PG_LEVEL, Year };
    return this.api.post(brenholtcms.loadBarometer, request);
  }

  createActionPlanTask(task: TaskRecord): Observable<unknown> {
    return this.api.post(brenholtcms.createActionPlanTask, task);
  }

  updateActionPlanTask(task: TaskRecord): Observable<unknown> {
    return this.api.post(brenholtcms.updateActionPlanTask, task);
  }

  /**
   * A read, though it is a POST: the query travels as the body.
   */
  ICViewComments(query: NoteQuery): Observable<NotesReply | null> {
    return this.api.post(brenholtcms.GetNote, query);
  }

  submitNote(note: NoteRecord): Observable<unknown> {
    return this.api.post(brenholtcms.SubmitNote, note);
  }

  /**
   * Changes a task's progress. `query` begins with "?" and is sent as it is, as for the next two.
   */
  updateSlider_IC(query: string): Observable<unknown> {
    // Path and query are simply joined, so a missing "?" would turn the query into part of the
    // path.
    return this.api.get(brenholtcms.UpdateSlider_IC + query);
  }

  /**
   * Nothing is switched over here; the query has to state the new value, as the action plan does
   * with "1" or "0".
   */
  ICScheduleRemainder(query: string): Observable<unknown> {
    return this.api.get(brenholtcms.scheduleRemainder + query);
  }

  ICActive_Deactivate_Task(query: string): Observable<unknown> {
    return this.api.get(brenholtcms.active_Deactivate_Task + query);
  }
}
