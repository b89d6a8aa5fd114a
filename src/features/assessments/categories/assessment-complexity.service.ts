/*
 * Loads, saves and changes the state of categories and complexity levels. Loading and saving share
 * one path and one method for each kind, and a name in the record tells the two apart. Overloads
 * give each use its own reply type, though the request is the same post in both cases.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type {
  AssessmentCategoryNode,
  AssessmentCategoryRecord,
  CategoryActionRecord,
  CategoryReply,
  ComplexityActionRecord,
  ComplexityRecord,
} from '#protocol/assessments/categories';
import { AdminAssessment } from '#protocol/assessments/paths';
import { queryText } from '#protocol/query-text';
import type { ComplexityEntry } from '#protocol/reports/filter-lists';

/** Requests for the categories and levels of assessments and questions. */
@Service()
export class AssessmentComplexityService extends BaseService {
  /** Saves a category if the record has a name; otherwise returns all. */
  getAssessmentCategory(
    record: AssessmentCategoryRecord & { readonly name: string },
  ): Observable<CategoryReply>;
  /**
   * The overload with the required name must stay first. TypeScript takes the first one that fits,
   * and a record with a name fits this one too, so a save would be typed as a list.
   */
  getAssessmentCategory(
    record: AssessmentCategoryRecord,
  ): Observable<readonly AssessmentCategoryNode[] | null>;
  getAssessmentCategory(record: AssessmentCategoryRecord): Observable<unknown> {
    // Nothing is decided here: the record goes out as it is, so a caller who only wants the list
    // must leave the name out.
    return this.api.post(AdminAssessment.Category, record);
  }

  deleteCategory(record: CategoryActionRecord): Observable<CategoryReply> {
    return this.api.post(AdminAssessment.ManageCategory, record);
  }

  /** Saves a level if the record has a name; otherwise returns all. */
  getAssessmentComplex(
    record: ComplexityRecord & { readonly name: string },
  ): Observable<CategoryReply>;
  getAssessmentComplex(record: ComplexityRecord): Observable<readonly ComplexityEntry[] | null>;
  /**
   * Follows the same pattern as the categories, with its own path and record.
   */
  getAssessmentComplex(record: ComplexityRecord): Observable<unknown> {
    return this.api.post(AdminAssessment.Complexity, record);
  }

  getAssessmentComplexity(
    domainID: number | string,
  ): Observable<readonly ComplexityEntry[] | null> {
    // Reads the levels with a GET at the path that the method above posts to, with the domain in
    // the query.
    return this.api.get(queryText(AdminAssessment.Complexity, { domainID, ComplexityName: '' }));
  }

  deleteComplexity(record: ComplexityActionRecord): Observable<CategoryReply> {
    return this.api.post(AdminAssessment.ManageComplexity, record);
  }
}
