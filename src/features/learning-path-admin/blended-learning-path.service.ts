/*
 * Reads and stores one blended path through the API client inherited from PathStepsService. The
 * read sends both ids as query text, while the write packs the whole record into one form field.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import type {
  BlendedLearningPathRecord,
  StoredLearningPath,
} from '#protocol/learning-path-admin/path-records';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import { PathStepsService } from './path-steps.service';

const { blended } = AdminLearningPath;

/** Requests for paths of courses, assessments and trainings. */
@Service()
export class BlendedLearningPathService extends PathStepsService {
  getBlendedLearningPathDetails(
    DomainID: number,
    LearningPathID: number,
  ): Observable<StoredLearningPath | null> {
    return this.api.get(queryText(blended.getLearningPathDetails, { DomainID, LearningPathID }));
  }

  setBlendedLearningPathDetails(path: BlendedLearningPathRecord): Observable<unknown> {
    const form = new FormData();
    // The record travels as JSON text in a single field, since a form can't hold nested values by
    // itself.
    form.append('learningPathData', JSON.stringify(path));
    return this.api.post(blended.setLearningPathDetails, form);
  }
}
