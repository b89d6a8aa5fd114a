/** A plain click on an entry of a list box changes only that one; browsers would drop all others. */
export function toggleByClick(event: MouseEvent): void {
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
}
