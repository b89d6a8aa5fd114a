/*
 * Lists, saves and deletes assessment categories through two paths. One path both lists and saves,
 * and the record decides which.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  AssessmentCategoryNode,
  AssessmentCategoryRecord,
  CategoryActionRecord,
  CategoryReply,
} from '#protocol/assessments/categories';
import { AdminAssessment } from '#protocol/assessments/paths';

/** What assessments and their questions are filed under. */
@Service()
export class AssessmentComplexityService extends BaseService {
  /** Saves a record that has a name, else tells all categories. */
  getAssessmentCategory(
    record: AssessmentCategoryRecord & { readonly name: string },
  ): Observable<CategoryReply>;
  /**
   * Overloads are tried from the top, so this one must stay below the narrower one, or records
   * with a name would get the list's type. The request itself is the same for both.
   */
  getAssessmentCategory(
    record: AssessmentCategoryRecord,
  ): Observable<readonly AssessmentCategoryNode[] | null>;
  getAssessmentCategory(record: AssessmentCategoryRecord): Observable<unknown> {
    return this.api.post(AdminAssessment.Category, record);
  }

  deleteCategory(record: CategoryActionRecord): Observable<CategoryReply> {
    return this.api.post(AdminAssessment.ManageCategory, record);
  }
}
