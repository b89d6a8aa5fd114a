import { Service } from '@angular/core';
import type { Observable } from 'rxjs';
import { BaseService } from '#core/base.service';
import { AdminAssessment } from '#protocol/assessments/paths';
import { credentials } from '#protocol/signing/signature';

/** Takes questions into their banks. */
@Service()
export class QuestionBankService extends BaseService {
  /** The service wants the tenant's own key for it, and nobody's signature. */
  uploadQuestionBank(form: FormData, apiKey: string, apiId: string): Observable<unknown> {
    const address = `${this.api.url}/${AdminAssessment.uploadQuestionBank}`;
    const headers = { Authorization: credentials(apiId, apiKey) };
    return this.api.postExternal(address, form, { headers });
  }
}
