import { Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { MasterAction, Outcome } from '#protocol/classroom/masters';
import { classroomTrainingModuleKeys as paths } from '#protocol/classroom/paths';
import type { TrainingTemplate, TrainingTemplateRow } from '#protocol/classroom/templates';
import { listOf } from '#protocol/list-of';
import { queryText } from '#protocol/query-text';

/** Requests for the templates of batches' forms. */
@Service()
export class TrainingTemplateService extends BaseService {
  /** Saves a template. The reply is an empty list, or the reason for a refusal. */
  setTemplate(template: TrainingTemplate): Observable<Outcome[] | null> {
    return this.api.post(paths.template, template);
  }

  /** Returns a template, or all for the id 0. */
  getTemplateList(
    DomainID: number,
    Template_ID: number,
  ): Observable<readonly TrainingTemplateRow[]> {
    const path = queryText(paths.getTemplateList, { DomainID, Template_ID });
    return this.api.get<readonly TrainingTemplateRow[] | null>(path).pipe(map(listOf));
  }

  setActiveDeActiveDeleteTemplate(
    domainID: number,
    templateIDs: string,
    Action: MasterAction,
  ): Observable<string> {
    const body = { domainID, templateIDs, Action };
    return this.api.post(paths.setActiveDeActiveDeleteTemplate, body);
  }
}
