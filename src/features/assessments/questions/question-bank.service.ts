import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import type { UploadReply } from '#core/file-address';
import { AdminAssessment } from '#protocol/assessments/paths';
import type { QuestionBankRow } from '#protocol/assessments/question-banks';
import { AdminLearningPath } from '#protocol/learning-path-admin/paths';
import { queryText } from '#protocol/query-text';
import { credentials } from '#protocol/signing/signature';
import { questionFilePath } from './question-files';

/** Requests for question banks and their spreadsheets. */
@Service()
export class QuestionBankService extends BaseService {
  /** Uploads a file for a question, in the field "uploadFile". */
  uploadDocumentToServer(
    domainID: string,
    userID: string,
    form: FormData,
  ): Observable<UploadReply | null> {
    return this.api.post(questionFilePath({ domainID, userID }), form);
  }

  /**
   * Uploads questions. The service wants the tenant's own key for that, not the user's signature.
   */
  uploadQuestionBank(form: FormData, apiKey: string, apiId: string): Observable<unknown> {
    const address = `${this.api.url}/${AdminAssessment.uploadQuestionBank}`;
    const headers = { Authorization: credentials(apiId, apiKey) };
    return this.api.postExternal(address, form, { headers });
  }

  /**
   * Makes an empty spreadsheet and returns its path. Called with that path instead of "GET", it
   * removes the file.
   */
  downloadQuestionBankExcel(
    DomainID: number,
    NoOfOptions: number,
    QuestionInstruction: boolean,
    QuestionLevelFeedback: boolean,
    OptionsLevelFeedback: boolean,
    FileUrl: string,
  ): Observable<unknown> {
    const columns = { QuestionInstruction, QuestionLevelFeedback, OptionsLevelFeedback };
    const query = { DomainID, NoOfOptions, ...columns, FileUrl };
    return this.api.get(queryText(AdminAssessment.downloadQuestionImportExcel, query));
  }

  /** Makes a spreadsheet with a bank's questions; `downloadQuestionBankExcel` makes an empty one. */
  getModiftQuestionBankExcel(
    DomainID: number,
    QuestionBankName: string,
    FileUrl: string,
  ): Observable<unknown> {
    const query = { DomainID, QuestionBankName, FileUrl };
    return this.api.get(queryText(AdminAssessment.downloadQuestionModifyExcel, query));
  }

  getQuestionBankList(DomainID: number): Observable<readonly QuestionBankRow[]> {
    return this.api.get(queryText(AdminLearningPath.getQuestionBank, { DomainID }));
  }
}
