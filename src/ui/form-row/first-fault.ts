import type { FieldTree, ReadonlyFieldTree } from '@angular/forms/signals';

/** Leads to the first control that isn't right yet; in long forms it may lie out of sight. */
export function showFirstFault(form: FieldTree<unknown>): void {
  const field = form().errorSummary()[0]?.fieldTree;
  if (field) showControl(field);
}

export function showControl(field: ReadonlyFieldTree<unknown>): void {
  for (const { element } of field().formFieldBindings()) {
    const section = element.closest('details');
    if (section) section.open = true; // what is closed takes no focus
  }
  field().focusBoundControl();
}
