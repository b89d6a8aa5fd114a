import { Directive, ElementRef, inject, input } from '@angular/core';

/** A field that takes only these characters, typed or pasted, such as "0-9 +". */
@Directive({ selector: 'input[appOnly]', host: { '(beforeinput)': 'take($event)' } })
export class OnlyCharactersDirective {
  private readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly appOnly = input.required<string>();

  protected take(event: InputEvent): void {
    const { data } = event;
    const allowed = data?.replace(new RegExp(`[^${this.appOnly()}]`, 'g'), '') ?? null;
    if (allowed === data) return;
    event.preventDefault();
    if (!allowed) return;
    const { selectionEnd, selectionStart, value } = this.field;
    const start = selectionStart ?? value.length;
    this.field.setRangeText(allowed, start, selectionEnd ?? start, 'end');
    this.field.dispatchEvent(new Event('input', { bubbles: true }));
  }
}
