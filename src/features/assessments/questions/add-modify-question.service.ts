/*
 * Sends the requests for a domain's questions and for the categories, levels and banks they can be
 * filed under. The methods keep no state and hand back the replies unchanged, so callers have to
 * deal with null and with lists of one row.
 */
import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { AssessmentCategoryNode } from '#protocol/assessments/categories';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { BankQuestionRow, QuestionBankRow } from '#protocol/assessments/question-banks';
import type { StoredQuestion } from '#protocol/assessments/stored-questions';
import { queryText } from '#protocol/query-text';
import type { ComplexityEntry } from '#protocol/reports/filter-lists';

/**
 * Null is part of the type, which makes callers choose a fallback before they map the rows.
 */
type Reply<Row> = Observable<readonly Row[] | null>;

/** Requests for questions, their categories and levels. */
@Service()
export class AddModifyQuestionService extends BaseService {
  getSetCategoryList(domainID: number): Reply<AssessmentCategoryNode> {
    return this.api.post(AdminAssessment.categoryListDetails, { domainID });
  }

  getSetComplexityList(domainID: number): Reply<ComplexityEntry> {
    return this.api.post(AdminAssessment.complexityListDetails, { domainID });
  }

  /**
   * The parameter's capitals matter: the shorthand property turns its name into the key in the
   * query.
   */
  getQuestionbankName(DomainID: number): Observable<readonly QuestionBankRow[]> {
    const query = { DomainID, QuestionBankName: '' };
    return this.api.get(queryText(AdminAssessment.getQuestionBankName, query));
  }

  /** The questions of all banks. */
  getQuestions(DomainID: number): Observable<readonly BankQuestionRow[]> {
    return this.api.get(
      queryText(AdminAssessment.getQuestions, { DomainID, QuestionBankName: '' }),
    );
  }

  /** A question, as the only one in a list. */
  getQuestionDetails(DomainID: number, QuestionID: number): Reply<StoredQuestion> {
    return this.api.get(queryText(AdminAssessment.getQuestionDetail, { DomainID, QuestionID }));
  }
}
