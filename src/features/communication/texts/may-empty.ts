/*
 * Guards typed texts with a question, which blank ones such as ['', ' '] skip.
 */
import { inject } from '@angular/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';

const questions = {
  EMPTY_TEXTS: 'EMPTY_TEXTS_QUESTION',
  REPLACE_TEXTS: 'REPLACE_TEXTS_QUESTION',
};

/** Returns a function that asks before typed texts are cleared. */
export function injectMayEmpty() {
  // Injected here, since the returned function runs later, outside an injection context.
  const dialogs = inject(ConfirmDialogService);
  return async (texts: readonly string[], button: keyof typeof questions = 'EMPTY_TEXTS') =>
    !texts.some((text) => text.trim()) ||
    dialogs.confirm(questions[button], { button, isDanger: true });
}
