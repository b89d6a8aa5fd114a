import { inject } from '@angular/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';
import { hasOptions, type QuestionDraft } from './question-draft';

/** Returns a function that asks before another type of question clears the options. */
export function injectOptionLoss(draft: () => QuestionDraft): () => Promise<boolean> {
  const questions = inject(ConfirmDialogService);
  const options = { button: 'REMOVE_OPTIONS', isDanger: true };
  return async () => !hasOptions(draft()) || questions.confirm('TYPED_OPTIONS_GO', options);
}
