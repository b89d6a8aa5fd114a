import type { FieldTree, ReadonlyFieldTree } from '@angular/forms/signals';

/** What a control that consists of several gets with the focus: which of them is wrong. */
export interface FaultFocus extends FocusOptions {
  readonly fault?: string | undefined;
}

/** Leads to the first control that isn't right yet; in long forms it may lie out of sight. */
export function showFirstFault(form: FieldTree<unknown>): void {
  const [fault] = form().errorSummary();
  if (fault) showControl(fault.fieldTree, fault.kind);
}

export function showControl(field: ReadonlyFieldTree<unknown>, fault?: string): void {
  for (const { element } of field().formFieldBindings()) {
    const section = element.closest('details');
    if (section) section.open = true; // what is closed takes no focus
  }
  const options: FaultFocus = { fault };
  field().focusBoundControl(options);
}

/** Leads to the first fault on view, for what the page itself checks: the form knows nothing of it. */
export function showToldFault(page: Element): void {
  const faults = [...page.querySelectorAll('.ant-form-item-explain-error')];
  const first = faults.find(({ textContent }) => textContent.trim());
  const section = first?.closest('details');
  if (section) section.open = true;
  focusPart(first?.closest('.ant-form-item') ?? first?.parentElement ?? null);
}

const controls = 'input, button, textarea, select';

/** Leads to the control whose id ends so, or to the first one within what bears that id. */
export function focusPart(place: Element | null, end = ''): void {
  const part = place?.querySelector(`[id$='-${end}']`) ?? place;
  const control = part?.matches(controls) ? part : part?.querySelector(controls);
  (control as HTMLElement | null | undefined)?.focus();
}
