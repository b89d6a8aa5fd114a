/** Makes a plain click in a list box change only that entry. Browsers would clear all others. */
export function toggleByClick(main: HTMLElement, signal: AbortSignal): void {
  /** The list that was just changed by a click, until the button is released. */
  let changed: EventTarget | undefined;
  const forget = () => {
    changed = undefined;
  };

  function press(event: MouseEvent): void {
    forget();
    const { target, button } = event;
    const hasKey = event.ctrlKey || event.metaKey || event.shiftKey;
    if (!(target instanceof HTMLOptionElement) || button || hasKey) return;
    const list = target.closest('select');
    if (!list?.multiple || list.matches(':disabled')) return;
    event.preventDefault();
    const { scrollTop } = list;
    target.selected = !target.selected;
    list.focus({ preventScroll: true });
    list.dispatchEvent(new Event('change', { bubbles: true }));
    list.scrollTop = scrollTop;
    changed = list;
  }

  main.addEventListener('mousedown', press, { signal });
  main.addEventListener('click', forget, { signal });
  main.addEventListener('keydown', forget, { signal });
  // After the keyboard was used, browsers report the change again when the button is released.
  const skip = (event: Event) => {
    if (event.isTrusted && event.target === changed) event.stopImmediatePropagation();
  };
  main.addEventListener('change', skip, { signal, capture: true });
}
