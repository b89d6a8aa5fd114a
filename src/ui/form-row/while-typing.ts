import {
  computed,
  Directive,
  ElementRef,
  inject,
  input,
  linkedSignal,
  type Signal,
  signal,
} from '@angular/core';
import { isLeft } from './is-left';

/** Whether the mouse is pressed. What a fault moved meanwhile would escape the click. */
const isPressed = signal(false);
// Node reads the route tables too, and with them this file.
if ('document' in globalThis) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const endIn = (milliseconds: number) => {
    clearTimeout(timer);
    timer = setTimeout(() => isPressed.set(false), milliseconds);
  };
  const press = () => {
    isPressed.set(true);
    endIn(1000); // an open drop-down or menu keeps the release to itself
  };
  document.addEventListener('mousedown', press, true);
  document.addEventListener('mouseup', () => endIn(0), true); // the click comes first
}

/**
 * Whether somebody is typing in this element, or pressing anything. Whoever leaves it, or sends the
 * form, has typed.
 */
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
  return computed(() => isTyping() || isPressed());
}

/**
 * What is wrong in this element. It goes once it is put right, but nothing comes while one types, and
 * nothing changes during a press.
 */
export function calmFault(wrong: () => string): Signal<string> {
  const isTyping = injectTyping();
  return linkedSignal<{ now: string; isTyping: boolean; isPressed: boolean }, string>({
    source: () => ({ now: wrong(), isTyping: isTyping(), isPressed: isPressed() }),
    computation: ({ now, isTyping: holds, isPressed: stays }, before) => {
      if (stays && before) return before.value;
      return holds && now !== before?.value ? '' : now;
    },
  }).asReadonly();
}

/** The same for fields that no form row holds: `#calm="calmFault"` has what may be said now. */
@Directive({ selector: '[appCalmFault]', exportAs: 'calmFault' })
export class CalmFault {
  readonly appCalmFault = input.required<string | undefined>();
  readonly now = calmFault(() => this.appCalmFault() ?? '');
}
