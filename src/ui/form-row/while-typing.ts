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

/** Whether the mouse is pressed: a new fault would move the button away before the click. */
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
 * Whether the user is typing in this element, or pressing the mouse anywhere. It ends when he
 * leaves the field or sends the form.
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
 * The fault to show for this element. It disappears as soon as it is corrected, but a new one waits
 * until the user has typed, and nothing changes while the mouse is pressed.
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

/** `calmFault` for fields without a form row: `#calm="calmFault"` has what may be said now. */
@Directive({ selector: '[appCalmFault]', exportAs: 'calmFault' })
export class CalmFault {
  readonly appCalmFault = input.required<string | undefined>();
  readonly now = calmFault(() => this.appCalmFault() ?? '');
}
