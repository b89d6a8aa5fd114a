/*
 * Enrols the learner in an assessment or a learning path. Both public methods build the same kind
 * of record and send it through one private method, so they differ only in the module type.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { CatalogueEnrolRequest } from '#protocol/courses/paths';
import { generic } from '#protocol/event-log';

/** Requests that enrol the learner in assessments of the catalogue, and in learning paths. */
@Service()
export class EnrollAssessService extends BaseService {
  enrollassess(domainID: string | number, assessmentId: string | number): Observable<unknown> {
    // The id of the assessment goes into Module_ID, which says nothing of its kind; ModuleType has
    // to tell it from a learning path.
    return this.enrol({ DomainID: domainID, Module_ID: assessmentId, ModuleType: 'Assess' });
  }

  enrollLearningPath(domainID: string | number, pathId: string | number): Observable<unknown> {
    return this.enrol({ DomainID: domainID, Module_ID: pathId, ModuleType: 'LearningPath' });
  }

  private enrol(request: CatalogueEnrolRequest): Observable<unknown> {
    return this.api.post(generic.catalogue_enroll, request);
  }
}
