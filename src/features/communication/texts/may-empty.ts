import { inject } from '@angular/core';
import { ConfirmDialogService } from '#core/confirm-dialog.service';

const questions = {
  EMPTY_TEXTS: 'EMPTY_TEXTS_QUESTION',
  REPLACE_TEXTS: 'REPLACE_TEXTS_QUESTION',
};

/** Returns a function that asks before typed texts are cleared. */
export function injectMayEmpty() {
  const dialogs = inject(ConfirmDialogService);
  return async (texts: readonly string[], button: keyof typeof questions = 'EMPTY_TEXTS') =>
    !texts.some((text) => text.trim()) ||
    dialogs.confirm(questions[button], { button, isDanger: true });
}

/**
 * Returns a function that asks before a box that changes the languages clears typed texts. If they
 * stay, the box changes back. Forms lock it until the texts are there, or nobody would be asked.
 */
export function injectMaySwitch() {
  const mayEmpty = injectMayEmpty();
  return async (box: HTMLInputElement, texts: readonly string[]): Promise<boolean> => {
    const may = await mayEmpty(texts);
    if (!may) box.checked = !box.checked;
    return may;
  };
}
