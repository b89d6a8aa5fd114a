/** Lets a plain click on an entry of a list box change only that one; browsers would drop all others. */
export function toggleByClick(main: HTMLElement, signal: AbortSignal): void {
  /** The list that a click has changed, until the button is let go. */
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
  // After keys were used, browsers tell of the same change again when the button is let go.
  const skip = (event: Event) => {
    if (event.isTrusted && event.target === changed) event.stopImmediatePropagation();
  };
  main.addEventListener('change', skip, { signal, capture: true });
}
