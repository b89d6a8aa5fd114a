import {
  Directive,
  ElementRef,
  inject,
  input,
  linkedSignal,
  type Signal,
  signal,
} from '@angular/core';
import { isLeft } from './is-left';

/** Whether somebody is typing in this element. Whoever leaves it, or sends the form, has done so. */
export function injectTyping(): Signal<boolean> {
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const isTyping = signal(false);
  host.addEventListener('input', (event) => {
    if (event instanceof InputEvent) isTyping.set(true); // choices are no typing
  });
  host.addEventListener('focusout', (event) => {
    if (isLeft(event)) isTyping.set(false);
  });
  host.addEventListener('submit', () => isTyping.set(false));
  host.addEventListener('keydown', ({ key, target }) => {
    if (key === 'Enter' && target instanceof HTMLInputElement) isTyping.set(false);
  });
  return isTyping.asReadonly();
}

/** What is wrong in this element. It goes once it is put right, but nothing comes while one types. */
export function calmFault(wrong: () => string): Signal<string> {
  const isTyping = injectTyping();
  return linkedSignal<{ now: string; isTyping: boolean }, string>({
    source: () => ({ now: wrong(), isTyping: isTyping() }),
    computation: ({ now, isTyping: holds }, before) => (holds && now !== before?.value ? '' : now),
  }).asReadonly();
}

/** The same for fields that no form row holds: `#calm="calmFault"` has what may be said now. */
@Directive({ selector: '[appCalmFault]', exportAs: 'calmFault' })
export class CalmFault {
  readonly appCalmFault = input.required<string | undefined>();
  readonly now = calmFault(() => this.appCalmFault() ?? '');
}
