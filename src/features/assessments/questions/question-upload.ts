/*
 * Sends questions to the question bank service as JSON in one form field, and builds the log entry
 * for such an upload. injectQuestionUpload needs an injection context, but the function it returns
 * can run later and reads key and ID from the session at each call.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppSessionObject } from '#core/app-session-object';
import type { PageLog } from '#core/reply-table';
import { questionsField, type SentQuestion } from '#protocol/assessments/stored-questions';
import { enAppSession } from '#protocol/session-keys';
import { QuestionBankService } from './question-bank.service';

/** The log entry for an upload. */
export function uploadLog(result: string, status: 'FAILED' | 'SUCCESS' = 'SUCCESS'): PageLog {
  const module = 'QBIMPORTMODULE';
  return {
    module,
    section: module,
    action: 'Question Bank upload click',
    message: module,
    result,
    status,
  };
}

/** Returns a function that saves questions. The request is signed with the tenant's own key. */
export function injectQuestionUpload(): (questions: readonly SentQuestion[]) => Promise<unknown> {
  const service = inject(QuestionBankService);
  const session = inject(AppSessionObject);
  return (questions) => {
    const form = new FormData();
    form.append(questionsField, JSON.stringify({ questions }));
    // The order matters: the key comes first, then the ID.
    const [key, id] = [enAppSession.apiSecretKey, enAppSession.apiId].map((one) =>
      session.text(one),
    );
    // Subscribes to the call; the promise rejects if the call fails.
    return firstValueFrom(service.uploadQuestionBank(form, key ?? '', id ?? ''));
  };
}
