import { Directive, ElementRef, inject } from '@angular/core';

/**
 * A field for texts with commas between them. A column copied from a spreadsheet, and addresses as
 * mail programs copy them, get the commas when they are pasted: browsers would make one text of a
 * column, with blanks.
 */
@Directive({ selector: 'input[appPastedList]', host: { '(paste)': 'take($event)' } })
export class PastedList {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  protected take(event: ClipboardEvent): void {
    const text = event.clipboardData?.getData('text/plain') ?? '';
    if (!/[\t\n\r;]/.test(text)) return;
    event.preventDefault();
    const { selectionEnd, selectionStart } = this.field;
    const list = text.split(/[\t\n\r;,]/).flatMap((one) => one.trim() || []);
    this.field.setRangeText(list.join(), selectionStart ?? 0, selectionEnd ?? 0, 'end');
    this.field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}
