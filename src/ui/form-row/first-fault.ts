import type { FieldTree } from '@angular/forms/signals';

/** Leads to the first control that isn't right yet; in long forms it may lie out of sight. */
export function showFirstFault(form: FieldTree<unknown>): void {
  form().errorSummary()[0]?.fieldTree().focusBoundControl();
}
